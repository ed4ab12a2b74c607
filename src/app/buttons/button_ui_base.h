#pragma once
// The game's button. The templates in base/ bring it: it gives way under the finger, clicks, and can be locked.
#include "app/buttons/button_anim_settings.h"
#include "engine/ui/controls.h"

namespace talmo {

class ButtonUIBase : public Button {
    COMPONENT(ButtonUIBase, Button);
    FIELD(bool, IsUsingAnim) = false;
    FIELD(bool, ChangeUIToGrey) = false;     // IsGrey has an effect
    FIELD(bool, CustomAnim) = false;         // gives way by its own offset
    FIELD(bool, PlaySound) = true;
    FIELD(Vec2, anim_ToLocalRelativePos){0};
    FIELD(float, duration) = 0.1f;           // of its way down and of its way up
    FIELD(bool, position) = false;           // what changes on that way
    FIELD(bool, rotation) = false;
    FIELD(bool, scale) = false;
    FIELD(Ref<GameObject>, animated);        // none: the button itself
    FIELD(std::vector<Ref<GameObject>>, lockUI);    // shown only while locked
    FIELD(std::vector<Ref<GameObject>>, unlockUI);  // shown only while not
    // What turns grey; with neither, all that stands on the button.
    FIELD(std::vector<Ref<Graphic>>, imagesNeedToGrey);
    FIELD(std::vector<Ref<Text>>, textNeedToBeBlack);
    FIELD(ContentName<TextStyleNames>, originFontMat);  // the usual look of those texts

    std::function<void()> lockActionClick;  // a click while locked does only this

    static const ButtonAnimSettings& Settings() { return ButtonAnimSettings::Get(); }

    bool IsLock() const { return isLock_; }
    void SetIsLock(bool lock);
    bool IsGrey() const { return ChangeUIToGrey && isGrey_; }
    void SetIsGrey(bool grey);  // nothing without ChangeUIToGrey
    void ResetLockUI(bool lock);
    void TurnOnAllLockAndUnlockObj();

    void PushDownAnim();
    void PushUpAnim();
    void Click() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void OnCreate() override { ResetLockUI(false); }
    void OnDisable() override;
    bool ShowsGrey(bool usable) const override;

private:
    GameObject& Animated() { return animated ? *animated : Owner(); }
    PressMotion::Parts Parts() const { return {position, rotation, scale, duration}; }

    PressMotion motion_;
    bool isLock_ = false, isGrey_ = false;
    std::vector<bool> uiShinyFlags_;  // which of the pictures had their shine on
};

// The same way down and up for what is no ButtonUIBase.
class ButtonDOTAnim : public Component, public PressListener {
    COMPONENT(ButtonDOTAnim, Component);
    FIELD(float, duration) = 0.1f;
    FIELD(bool, position) = false;
    FIELD(bool, rotation) = false;
    FIELD(bool, scale) = false;
    FIELD(Ref<GameObject>, animated);  // none: nothing moves

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void OnDisable() override;

private:
    PressMotion::Parts Parts() const { return {position, rotation, scale, duration}; }
    PressMotion motion_;
};

}  // namespace talmo
