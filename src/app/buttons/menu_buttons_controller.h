#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"

namespace talmo {

// The buttons around the home screen. They slide in once a visit, when the events are known, when gains are to fly to
// them, or after a while; the columns at the sides shrink where they don't fit.
class MenuButtonsController : public Component {
    COMPONENT(MenuButtonsController, Component);
    FIELD(Ref<Rect>, leftButtonsRect);
    FIELD(Ref<Rect>, rightButtonsRect);
    FIELD(Ref<Rect>, topButtonRect);
    FIELD(float, minDelay) = 1;
    FIELD(float, timeOut) = 3;
    FIELD(float, showDuration) = 0.3f;
    FIELD(Ref<Rect>, parentPanel);                 // in which the columns must fit
    FIELD(Ref<ColumnLayout>, leftButtonContainer);
    FIELD(Ref<ColumnLayout>, rightButtonContainer);
    FIELD(float, minScale) = 0.7f;
    FIELD(float, topPadding) = 0;
    FIELD(float, bottomPadding) = 20;

    static inline bool IsShowed = false;  // in this visit
    static inline Signal<> ShowButtonsAction;

    static bool AreInPlace();  // they have slid in, or the screen has none

    void ShowAnimate();
    void ResetForShowAnimation();
    void CheckAndRescaleButtonContainer();
    float CalculateContainerHeight(const ColumnLayout& container) const;
    void ApplyContainerScaling(float scale);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    struct Group {
        Ref<Rect> rect;
        Vec2 rest, away;
        Axis axis;
    };
    Task ShowLater();

    std::vector<Group> groups_;  // with their resting places, known from the first visit on
    TaskHandle delayCo_;
    Tween showSeq_;
};

}  // namespace talmo
