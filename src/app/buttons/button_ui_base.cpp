/*
 * A button that gives way under the finger, can be locked and can turn grey. Pointer events pass
 * through Button first or last as each needs, and the movement is left to a PressMotion, which
 * remembers where the object rests. Lock and grey are separate states: the lock decides what a
 * click does, grey only how the button looks. ButtonDOTAnim offers the same movement without
 * either.
 */
#include "app/buttons/button_ui_base.h"

#include "app/audio/button_sound_controller.h"
#include "app/localization/localize_font_data.h"

namespace talmo {

DESCRIBE(ButtonUIBase)
DESCRIBE(ButtonDOTAnim)

// --- Locked or not

void ButtonUIBase::SetIsLock(bool lock) {
    isLock_ = lock;
    ResetLockUI(lock);
}

// Changes only what is shown; isLock_, and with it what a click does, stays as it is.
void ButtonUIBase::ResetLockUI(bool lock) {
    for (GameObject* object : lockUI)
        if (object) object->SetActive(lock);
    for (GameObject* object : unlockUI)
        if (object) object->SetActive(!lock);
}

void ButtonUIBase::TurnOnAllLockAndUnlockObj() {
    for (const auto* objects : {&lockUI, &unlockUI})
        for (GameObject* object : *objects)
            if (object) object->SetActive(true);
}

// --- Under the finger

void ButtonUIBase::PushDownAnim() {
    // CustomAnim replaces just the offset; angle, scale and curves still come from the shared
    // settings.
    motion_.Down(Animated(), Parts(), CustomAnim ? anim_ToLocalRelativePos : Settings().toLocalRelativePos, Settings());
}
void ButtonUIBase::PushUpAnim() { motion_.Up(Animated(), Parts(), Settings()); }

void ButtonUIBase::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    if (IsPressed() && !isLock_ && IsUsingAnim) PushDownAnim();
}

void ButtonUIBase::OnPointerUp(const PointerEvent& event) {
    // Asked before the base handles the release, so that the answer is about the press now ending.
    const bool wasPressed = IsPressed();
    Button::OnPointerUp(event);
    // The lock isn't asked here, so a button that gets locked while held down still comes back up.
    if (wasPressed && IsUsingAnim) PushUpAnim();
}

void ButtonUIBase::OnDisable() {
    Button::OnDisable();
    // Puts a button that is disabled in mid-press back at once, so it doesn't reappear halfway
    // down.
    motion_.End(Animated(), Parts());
}

void ButtonUIBase::Click() {
    if (isLock_) {
        // The action runs from a copy, so it may replace or clear lockActionClick while it runs.
        if (const auto action = lockActionClick) action();
        return;
    }
    if (PlaySound) ButtonSoundController::OnClickEffect();
    Button::Click();
}

// --- Grey: there is nothing behind it yet

bool ButtonUIBase::ShowsGrey(bool usable) const {
    return Button::ShowsGrey(usable) || (IsGrey() && imagesNeedToGrey.empty() && textNeedToBeBlack.empty());
}

void ButtonUIBase::SetIsGrey(bool grey) {
    if (!ChangeUIToGrey) return;
    isGrey_ = grey;
    // Pictures may have been added since the last call; their flags start as false.
    uiShinyFlags_.resize(std::max(uiShinyFlags_.size(), imagesNeedToGrey.size()));
    for (std::size_t i = 0; i < imagesNeedToGrey.size(); ++i) {
        Graphic* graphic = imagesNeedToGrey[i];
        if (auto* box = dynamic_cast<Box*>(graphic)) box->grey = grey ? Settings().greyImageMat : 0;
        auto* image = dynamic_cast<Image*>(graphic);
        if (!image) continue;
        image->grey = grey ? Settings().greyImageMat : 0;
        // The old flag is kept because a second call with true finds the shine already at -1. A
        // picture with shine 0 gets its flag and goes to -1, stays flagged through further calls,
        // and returns to 0 when the grey ends.
        if (grey) uiShinyFlags_[i] = uiShinyFlags_[i] || image->shine >= 0;
        if (uiShinyFlags_[i]) image->shine = grey ? -1 : 0;
        if (!grey) uiShinyFlags_[i] = false;
    }
    for (Text* text : textNeedToBeBlack)
        if (text) text->style = grey ? ButtonAnimSettings::GreyFontMat()
                                     : LocalizeDataSource::fontDataSO().GetMaterialLocalizedOf(originFontMat);
}

// --- ButtonDOTAnim

void ButtonDOTAnim::OnPointerDown(const PointerEvent&) {
    // Duration and the choice of parts are the component's own; offset, angle, scale and curves
    // are the shared ones.
    const ButtonDOTAnimSettings& settings = ButtonDOTAnimSettings::Get();
    if (animated) motion_.Down(*animated, Parts(), settings.toLocalRelativePos, settings);
}

void ButtonDOTAnim::OnPointerUp(const PointerEvent&) {
    if (animated) motion_.Up(*animated, Parts(), ButtonDOTAnimSettings::Get());
}

void ButtonDOTAnim::OnDisable() {
    if (animated) motion_.End(*animated, Parts());
}

}  // namespace talmo
