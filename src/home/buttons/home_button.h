#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "net/events/live_event.h"

namespace talmo {

class ButtonUIBase;
class FlowOutsideShared;
class MenuButtonsController;
class Slider;
class TagEventButtonController;
class TimeCountDownFormatDHM;

// An event's button on the home screen: its picture, what there is of it, what is left of its time, and a dot while
// something waits there. What it shows is said by the event's description (EventButton).
class HomeButton : public Component {
    COMPONENT(HomeButton, Component);
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, tag);
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<GameObject>, dot);
    FIELD(Ref<Text>, count);
    FIELD(Ref<Slider>, progress);
    FIELD(Ref<TagEventButtonController>, newTag);
    FIELD(Ref<FlowOutsideShared>, goal);       // where the event's gains fly
    FIELD(Ref<GameObject>, lockedLook);        // of a wide one, in place of `openLook`
    FIELD(Ref<GameObject>, openLook);

    void Init(const LiveEvent& event);
    void Refresh();
    bool HasNotice() const;
    bool CallsForPlayer() const;      // what is for sale has a dot, but doesn't move for it
    void SetAnimated(bool animated);  // the picture bobs
    void SetSmall(bool small);        // one of many on a pane

    static bool IsShown(const LiveEvent& event);  // it runs, and the schedule has given it its turn
    // Of the events that are still locked only the next one to open shows its button.
    static bool CanShowButtonWhileLocked(const LiveEvent& event);

protected:
    void OnDestroy() override;

private:
    void OnClick();
    void TellUnlockLevel();
    void ShowTag(bool isUnlocked);
    void ShowAmount(bool isUnlocked);
    void ShowTimeLeft(std::int64_t seconds);

    const LiveEvent* event_ = nullptr;
    Tween bobbing_;
};

// All of them, in their places. The ones that call for the player move; while there is none, one at a time does, by chance.
// However many run, they leave the middle free: a full side hands over to the other one, and from five a side on each
// side is a pane that grows upwards from the chests.
class HomeButtons : public Component {
    COMPONENT(HomeButtons, Component);
    FIELD(Ref<GameObject>, left);
    FIELD(Ref<GameObject>, leftPane);
    FIELD(Ref<GameObject>, right);
    FIELD(Ref<GameObject>, rightPane);
    FIELD(Ref<MenuButtonsController>, sizes);
    FIELD(Ref<Rect>, room);                    // in which a pane has to fit
    FIELD(Ref<GameObject>, levelChest);
    FIELD(Ref<GameObject>, starChest);
    FIELD(Ref<GameObject>, meadow);
    FIELD(Ref<GameObject>, abovePlay);
    FIELD(std::vector<Ref<Rect>>, scene);      // makes room for something above Play

    void Refresh();
    HomeButton* Find(std::string_view event) const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    GameObject* ContainerOf(HomePlace place) const;
    void Arrange();
    void LiftScene();
    void RefreshAnimations();
    Task AnimateByTurns();

    Dict<Ref<HomeButton>> buttons_;
    std::vector<float> sceneHeights_;
    TaskHandle turns_;
};

}  // namespace talmo
