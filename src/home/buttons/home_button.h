#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "net/events/live_event.h"

namespace talmo {

class ButtonUIBase;
class FlowOutsideShared;
class MenuButtonsController;
class TimeCountDownFormatDHM;

// An event's button on the home screen: its picture, what is left of its time, and a dot while something waits there.
class HomeButton : public Component {
    COMPONENT(HomeButton, Component);
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, tag);
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<GameObject>, dot);
    FIELD(Ref<FlowOutsideShared>, goal);  // where the event's gains fly

    void Init(const LiveEvent& event);
    void Refresh();
    bool HasNotice() const;
    void SetAnimated(bool animated);  // the picture bobs

    // Of the events that are still locked only the next one to open shows its button.
    static bool CanShowButtonWhileLocked(const LiveEvent& event);
    static bool IsUnlocked(const LiveEvent& event);

protected:
    void OnDestroy() override;

private:
    void OnClick();
    void ShowTimeLeft(std::int64_t seconds);

    const LiveEvent* event_ = nullptr;
    Tween bobbing_;
};

// All of them, in their places. The ones with a notice move; while there is none, one at a time does, by chance.
// However many run, they leave the middle free: a full side hands over to the other one, then the buttons shrink a
// little, then each side gets a second column.
class HomeButtons : public Component {
    COMPONENT(HomeButtons, Component);
    FIELD(Ref<GameObject>, left);
    FIELD(Ref<GameObject>, leftInside);   // its second column
    FIELD(Ref<GameObject>, right);
    FIELD(Ref<GameObject>, rightInside);
    FIELD(Ref<MenuButtonsController>, sizes);
    FIELD(Ref<GameObject>, levelChest);
    FIELD(Ref<GameObject>, starChest);

    void Refresh();
    HomeButton* Find(std::string_view event) const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    GameObject* ContainerOf(HomePlace place) const;
    void Arrange();
    void RefreshAnimations();
    Task AnimateByTurns();

    Dict<Ref<HomeButton>> buttons_;
    TaskHandle turns_;
};

}  // namespace talmo
