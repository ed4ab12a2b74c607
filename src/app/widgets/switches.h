#pragma once
// What shows and hides, and what switches between the two.
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"

namespace talmo {

// One of a row of tabs; its Toggle changes the look.
class TabToggle : public Component {
    COMPONENT(TabToggle, Component);
    FIELD(Ref<Toggle>, toggle);
    FIELD(int, toggleIndex) = 0;
    FIELD(Signal<>, Onselect);

    void SelectToggle();  // also tells when it is selected already
    void OnValueChange(bool on);
    OPERATION(SelectToggle);

protected:
    void OnCreate() override;
};

// Slides its content aside and back.
class SlideButton : public Component {
    COMPONENT(SlideButton, Component);
    FIELD(Ref<Slider>, slider);
    FIELD(Ref<Button>, btn);
    FIELD(Ref<GameObject>, content);

    void Switch();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Show(float value);
    Vec3 origin_{0};
    Tween slide_;
};

// Passes on to a template's own actions that something shows or hides.
class ScaleShowHide : public Component {
    COMPONENT(ScaleShowHide, Component);
    FIELD(Signal<>, onShowAction);
    FIELD(Signal<>, onHideAction);

    std::function<void()> onHide;  // for the next time only

    void OnShow() { onShowAction.Raise(); }
    void OnHide();
    void Hide() { OnHide(); }
    OPERATION(OnShow);
    OPERATION(OnHide);
    OPERATION(Hide);
};

class GameObjectActiveNotifier : public Component {
    COMPONENT(GameObjectActiveNotifier, Component);
    FIELD(Signal<>, activeEvent);  // it was shown, or it was hidden

protected:
    void OnEnable() override { activeEvent.Raise(); }
    void OnDisable() override { activeEvent.Raise(); }
};

// The red dot that says that something waits. Derived ones know when.
class BaseDotNotice : public Component {
    COMPONENT(BaseDotNotice, Component);
    FIELD(Ref<GameObject>, redDot);
    FIELD(Signal<>, onEnabled);
    FIELD(Signal<>, onDisabled);

    virtual void CheckShowDotNotice() {}
    void ShowDotNotice(bool isShow = true);
    void HideDotNotice() { ShowDotNotice(false); }
    OPERATION(CheckShowDotNotice);
    OPERATION(HideDotNotice);

protected:
    void OnEnable() override { onEnabled.Raise(); }
    void OnDisable() override { onDisabled.Raise(); }
};

}  // namespace talmo
