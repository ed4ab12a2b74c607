#include "engine/ui/controls.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(Control)
DESCRIBE(Button)
DESCRIBE(Toggle)
DESCRIBE(Slider)
DESCRIBE(TextField)

bool Control::IsInteractable() const { return interactable && IsActiveAndEnabled() && Ui::IsInteractable(Owner()); }

void Control::OnPointerDown(const PointerEvent&) { pressed_ = IsInteractable(); }
void Control::OnPointerUp(const PointerEvent&) { pressed_ = false; }
void Control::OnDisable() {
    pressed_ = false;
    if (Input::Selected() == &Owner()) Input::Select(nullptr);
}

// --- Button

void Button::OnEnable() {
    shown_ = -1;
    Show(false, IsInteractable());
}

void Button::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (IsPressed()) onPress.Raise();
}

void Button::OnPointerUp(const PointerEvent& event) {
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
    Show(false, true);
}

void Button::Show(bool pressed, bool usable) {
    Box* box = Owner().GetComponent<Box>();
    Rect* rect = Rect::Of(Owner());
    // A picture without a box goes down a little too.
    if (const float sunk = !pressed ? 0 : box ? box->Lip() / 2 : 6; sunk != sunk_) {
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
    value = std::clamp(whole ? std::round(wanted) : wanted, min, std::max(min, max));
    Show();
}

void Slider::SetValue(float wanted) {
    const float before = value;
    SetSilently(wanted);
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
    if (area.width > 0) SetValue(min + (max - min) * Clamp01((track->FromScreen(event.position).x - area.x) / area.width));
}

// --- Text field

void TextField::OnEnable() {
    if (label && !align_) align_ = label->align;
    Show();
}

void TextField::OnDisable() {
    EndEdit();
    Control::OnDisable();
}

void TextField::SetSilently(std::string wanted) {
    if (maxLength > 0) {
        std::u32string letters = Utf8ToLetters(wanted);
        if (int(letters.size()) > maxLength) wanted = LettersToUtf8(std::u32string_view(letters).substr(0, maxLength));
    }
    text = std::move(wanted);
    caret_ = std::min(caret_, Utf8ToLetters(text).size());
    Show();
}

void TextField::SetText(std::string wanted) {
    const std::string before = text;
    SetSilently(std::move(wanted));
    if (text != before) onChange.Raise(text);
}

void TextField::Focus() {
    if (!IsInteractable()) return;
    Input::Select(&Owner());
    if (focused_) return;
    focused_ = true;
    caret_ = Utf8ToLetters(text).size();
    blink_ = 0;
    Show();
}

void TextField::EndEdit() {
    if (!focused_) return;
    focused_ = false;
    Show();
    onEndEdit.Raise(text);
}

void TextField::OnPointerClick(const PointerEvent&) { Focus(); }
void TextField::OnDeselect() { EndEdit(); }

void TextField::OnTyped(std::string_view typed) {
    if (!focused_) return;
    std::u32string letters = Utf8ToLetters(text), added = Utf8ToLetters(typed);
    std::erase_if(added, [](char32_t c) { return c < ' '; });
    if (maxLength > 0) added.resize(std::min(added.size(), std::size_t(std::max(0, maxLength - int(letters.size())))));
    letters.insert(caret_, added);
    caret_ += added.size();
    SetText(LettersToUtf8(letters));
}

void TextField::OnKey(Key key) {
    if (!focused_) return;
    std::u32string letters = Utf8ToLetters(text);
    // The caret steps over whole signs: some emoji are written with several letters.
    std::size_t before = 0, after = letters.size();
    for (const std::size_t start : Fonts::SignStarts(letters)) {
        if (start < caret_) before = start;
        if (start > caret_) after = std::min(after, start);
    }
    const auto erase = [&](std::size_t from, std::size_t to) {
        letters.erase(from, to - from);
        caret_ = from;
        SetText(LettersToUtf8(letters));
    };
    switch (key) {
        case Key::Backspace: erase(before, caret_); break;
        case Key::Delete: erase(caret_, after); break;
        case Key::Left: caret_ = before; break;
        case Key::Right: caret_ = after; break;
        case Key::Home: caret_ = 0; break;
        case Key::End: caret_ = letters.size(); break;
        case Key::Enter: {
            const Ref<TextField> self = this;
            onSubmit.Raise(text);
            if (self && focused_) Input::Select(nullptr);  // a listener may have gone on to the next field
            return;
        }
        case Key::Escape: Input::Select(nullptr); return;
        default: return;
    }
    blink_ = 0;
    Show();
}

void TextField::OnUpdate() {
    if (!focused_) return;
    const float before = blink_;
    blink_ = std::fmod(blink_ + Time::UnscaledDelta(), 1.0f);
    if ((before < 0.5f) != (blink_ < 0.5f)) Show();
}

void TextField::Show() {
    if (placeholder) placeholder->SetActive(text.empty() && !focused_);
    if (!label) return;
    label->tags = false;  // what players write is no markup
    std::u32string letters = Utf8ToLetters(text);
    if (focused_ && blink_ < 0.5f) letters.insert(std::min(caret_, letters.size()), 1, U'|');
    label->text = LettersToUtf8(letters);
    // The end of a long line stays in sight while it is written.
    const bool tooLong = focused_ && label->Layout().size.x > label->GetRect().Width();
    label->align = tooLong ? TextAlign::Right : align_.value_or(label->align);
}

}  // namespace talmo
