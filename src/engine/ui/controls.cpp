/*
 * Turns pointer events into presses, clicks, switches and drags, and keeps the look of each
 * control in line with its state. The base class holds one flag, pressed_, which a derived handler
 * must read before the base clears it. Toggle and Slider store the new value, redraw and then
 * raise onChange, so a listener finds the value in place; the silent setters leave the signal out.
 * Button redraws in OnLateUpdate instead.
 */
#include "engine/ui/controls.h"

#include "engine/ui/canvas.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(Control)
DESCRIBE(Button)
DESCRIBE(Toggle)
DESCRIBE(Slider)

bool Control::IsInteractable() const { return interactable && IsActiveAndEnabled() && Ui::IsInteractable(Owner()); }

void Control::OnPointerDown(const PointerEvent&) { pressed_ = IsInteractable(); }
void Control::OnPointerUp(const PointerEvent&) { pressed_ = false; }
void Control::OnDisable() {
    pressed_ = false;
    if (Input::Selected() == &Owner()) Input::Select(nullptr);
}

// --- Button

void Button::OnEnable() {
    // -1 is none of the states 0 to 2, so Show goes on to the colours even if the state is the
    // same as before.
    shown_ = -1;
    Show(false, IsInteractable());
}

void Button::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (IsPressed()) onPress.Raise();
}

void Button::OnPointerUp(const PointerEvent& event) {
    // Read before the base clears it: a press that didn't count, or that OnDisable cut off, raises
    // no release.
    const bool wasPressed = IsPressed();
    Control::OnPointerUp(event);
    if (wasPressed) onRelease.Raise();
}

void Button::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) Click();
}

void Button::Click() {
    const Ref<Button> self = this;  // a listener may destroy it
    onClick.Raise();
    if (self) onNumberClick.Raise(number);
}

void Button::OnLateUpdate() { Show(IsPressed(), IsInteractable()); }

void Button::OnDisable() {
    Control::OnDisable();
    // Passed as usable, so that a button switched off isn't left sunk or grey.
    Show(false, true);
}

void Button::Show(bool pressed, bool usable) {
    Box* box = Owner().GetComponent<Box>();
    Rect* rect = Rect::Of(Owner());
    // A picture without a box goes down a little too.
    if (const float sunk = !pressed ? 0 : box ? box->Lip() / 2 : 6; sunk != sunk_) {
        // A lip of 8 gives a sunk of 4 and moves the content by -4; letting go brings both back to
        // 0.
        sunk_ = sunk;
        if (box) box->sunk = sunk;
        if (rect) rect->contentShift = {0, -sunk};
    }
    if (rect) rect->grey = ShowsGrey(usable);
    const int shown = !usable ? 2 : pressed ? 1 : 0;
    if (shown == shown_) return;
    shown_ = shown;
    // A button that names no colours leaves those of its graphic alone.
    if (normalColor == Color{} && pressedColor == Color{} && disabledColor == Color{}) return;
    if (Graphic* painted = graphic ? graphic.Get() : Owner().GetComponent<Graphic>())
        painted->color = shown == 2 ? disabledColor : shown == 1 ? pressedColor : normalColor;
}

// --- Toggle

void Toggle::OnEnable() { Show(); }

void Toggle::SetSilently(bool wanted) { Set(wanted, false); }
void Toggle::SetOn(bool wanted) { Set(wanted, true); }

void Toggle::Set(bool wanted, bool tell) {
    if (on == wanted) return;
    on = wanted;
    Show();
    // The others go off while this one is already on, and their listeners hear of it before its
    // own. Set(false) never gets in here, which ends the recursion.
    if (on && group)
        for (Component* other : FindAll(StaticType(), false))
            if (auto* toggle = static_cast<Toggle*>(other); toggle != this && toggle->group == group) toggle->Set(false, tell);
    if (tell) onChange.Raise(on);
}

void Toggle::Show() {
    if (whenOn) whenOn->SetActive(on);
    if (whenOff) whenOff->SetActive(!on);
    if (label) label->style = on ? styleOn : styleOff;
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (!IsInteractable() || (on && group)) return;  // one of a group stays on
    SetOn(!on);
}

// --- Slider

void Slider::OnEnable() { SetSilently(value); }

void Slider::SetSilently(float wanted) {
    // std::clamp needs its low end first: where max lies below min, the value becomes min.
    value = std::clamp(whole ? std::round(wanted) : wanted, min, std::max(min, max));
    Show();
}

void Slider::SetValue(float wanted) {
    const float before = value;
    SetSilently(wanted);
    // Compares what was stored: with whole set, a drag from 2.1 to 2.3 stays at 2 and raises
    // nothing.
    if (value != before) onChange.Raise(value);
}

void Slider::Show() {
    if (fill) fill->SetAnchors({fill->anchor.min, {Share(), fill->anchor.max.y}});
    if (handle) handle->SetAnchors({{Share(), handle->anchor.min.y}, {Share(), handle->anchor.max.y}});
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) { Follow(event); }

void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable()) return;
    // The handle moves within its parent, which may be narrower than the slider.
    Rect* track = handle ? handle->ParentRect() : Rect::Of(Owner());
    if (!track) return;
    const RectArea area = track->Area();
    // A pointer at 150 on a track from 100 to 300 gives 0.25, which is 5 in a range of 0 to 20.
    if (area.width > 0) SetValue(min + (max - min) * Clamp01((track->FromScreen(event.position).x - area.x) / area.width));
}

}  // namespace talmo
