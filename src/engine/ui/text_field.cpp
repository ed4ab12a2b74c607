/*
 * Lets a player write into a label. Keys and touches change edit_; TakeOver then copies its
 * letters to `text`, shows them and raises onChange, while steps that only move the cursor by
 * touch end in Show. Show brings label, placeholder, height and scroll in line with the state, and
 * TextFieldMarks draws the cursor and the selection from it. Focus and EndEdit enclose the
 * writing, and losing the selection in Input or being disabled also leads to EndEdit.
 */
#include "engine/ui/text_field.h"

#include "engine/core/clipboard.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/painter.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/style.h"

namespace talmo {
namespace {
constexpr float kLongTouch = 0.5f;  // seconds
}

// The cursor and what is selected, below the letters. Takes drags only while the field is written, so that a list scrolls
// under a finger that comes down on one of its fields.
class TextFieldMarks final : public Graphic, public DragListener {
    COMPONENT(TextFieldMarks, Graphic);

    TextFieldMarks() { touchable = false; }
    void OnDrag(const PointerEvent& event) override { Owner().GetComponent<TextField>()->Drag(event); }

    void Draw(Painter& painter) override {
        TextField& field = *Owner().GetComponent<TextField>();
        if (!field.label || !field.focused_) return;
        Rect& room = field.label->GetRect();
        const RectArea own = room.Area(), here = room.AreaIn(GetRect());
        // Takes places in the label's units and moves them into those of this component: with left
        // edges at -100 and -90, a place at 0 lands at 10. Sideways all is cut at the label's
        // edges, since a scrolled text reaches past them; up and down only where the label wraps.
        const auto fill = [&](float left, float right, float low, float high, Color with) {
            left = std::clamp(left, own.x, own.Right()), right = std::clamp(right, own.x, own.Right());
            if (field.label->wrap) low = std::clamp(low, own.y, own.Top()), high = std::clamp(high, own.y, own.Top());
            painter.Plain({left - own.x + here.x, low - own.y + here.y, right - left, high - low}, with);
        };
        const TextEdit& edit = field.edit_;
        const TextPlaces places = field.Places();
        const Color ink = Styles::Text(field.label->style).top;
        if (edit.HasSelection()) {
            // Letters that touch are marked together.
            std::vector<RectArea> spans;
            for (std::size_t i = edit.SelectionStart(); i < edit.SelectionEnd(); ++i) {
                const TextPlaces::Letter& letter = places.Letters()[i];
                // `from` may lie to the right of `to`, so the left edge is the smaller of the two.
                const float left = std::min(letter.from, letter.to), low = letter.Low();
                spans.push_back({left, low, std::abs(letter.to - letter.from), letter.High() - low});
            }
            // Where writing directions mix, neighbours in reading order needn't stand side by
            // side. Sorted by line and then by place, they can be joined in one pass.
            std::ranges::sort(spans, {}, [](const RectArea& span) { return std::pair(span.y, span.x); });
            for (std::size_t i = 0; i < spans.size();) {
                RectArea whole = spans[i];
                // Spans of 0 to 10, 10.3 to 20 and 30 to 40 become 0 to 20 and 30 to 40. Marked
                // one by one, letters that overlap would show darker strips, as the colour is
                // translucent.
                while (++i < spans.size() && spans[i].y == whole.y && spans[i].x <= whole.Right() + 0.5f)
                    whole.width = std::max(whole.width, spans[i].Right() - whole.x);
                fill(whole.x, whole.Right(), whole.y, whole.Top(), {0.35f, 0.65f, 1, 0.45f});
            }
        } else if (field.blink_ < 0.5f) {
            const TextPlaces::Cursor at = places.CursorAt(edit.Caret());
            const float half = (at.high - at.low) * 0.03f;
            // Keeps the whole width of the cursor inside the label. The inner max holds the upper
            // bound at or above the lower one in a label narrower than the cursor, as clamp
            // requires.
            const float x = std::clamp(at.x, own.x + half, std::max(own.x + half, own.Right() - half));
            fill(x - half, x + half, at.low, at.high, ink);
        }
    }
};

DESCRIBE(TextField)
DESCRIBE(TextFieldMarks)
DESCRIBE(TextFieldTool)

// --- Text and focus

void TextField::OnEnable() {
    // Taken only the first time: later Show and Grow have changed the label's alignment and the
    // field's height, and these would pass for the original ones.
    if (label && !align_) {
        align_ = label->align;
        lowest_ = Rect::Of(Owner())->Height();
    }
    OpenMenu(false);
    SetSilently(text);
}

void TextField::OnDisable() {
    // A field that is disabled while it is written still raises onEndEdit.
    EndEdit();
    Control::OnDisable();
}

void TextField::SetSilently(std::string wanted) {
    // Setting the same text again leaves cursor, selection and undo steps alone, which SetText of
    // the editor would reset.
    if (edit_.Text() != wanted) edit_.SetText(wanted, maxLength);
    // Read back, because maxLength may have cut it.
    text = edit_.Text();
    Show();
}

void TextField::SetText(std::string wanted) {
    const std::string before = text;
    SetSilently(std::move(wanted));
    // Compared after the cut: with a limit of 5, setting "abcdef" over "abcde" raises nothing.
    if (text != before) onChange.Raise(text);
}

void TextField::Focus() {
    if (!IsInteractable()) return;
    Input::Select(&Owner());
    if (focused_) return;
    focused_ = true;
    Owner().GetOrAddComponent<TextFieldMarks>()->SetEnabled(true);
    edit_.SelectAll();
    // SelectAll leaves the cursor at the end; moving it to where it stands drops the selection.
    if (!selectsAll) edit_.MoveTo(edit_.Caret());
    Show();
}

void TextField::EndEdit() {
    // EndEdit can be reached by several ways for the same end of writing. The flag is cleared
    // before anything else happens, so onEndEdit comes once.
    if (!focused_) return;
    focused_ = false;
    Owner().GetComponent<TextFieldMarks>()->SetEnabled(false);
    OpenMenu(false);
    Show();
    onEndEdit.Raise(text);
}

void TextField::OnDeselect() { EndEdit(); }

// Keys that only move the cursor come through here too; the text is then the same and onChange
// stays silent. The signal is last, so listeners find text and label already up to date.
void TextField::TakeOver() {
    OpenMenu(false);
    const std::string before = std::exchange(text, edit_.Text());
    Show();
    if (text != before) onChange.Raise(text);
}

// --- Keys

void TextField::OnTyped(std::string_view typed) {
    if (!focused_) return;
    edit_.Insert(typed, maxLength);
    TakeOver();
}

void TextField::OnKey(Key key) {
    if (!focused_) return;
    using enum TextEdit::Reach;
    using enum TextEdit::Way;
    const bool selects = Input::IsKeyDown(Key::Shift);
    // On many keyboards AltGr arrives as Control with Alt and is used to type signs, so it mustn't
    // count as a command.
    const bool controls = Input::IsKeyDown(Key::Control) && !Input::IsKeyDown(Key::Alt);
    const TextEdit::Reach reach = controls ? Word : Sign;
    switch (key) {
        case Key::Backspace: edit_.Erase(Back, reach); break;
        case Key::Delete: edit_.Erase(On, reach); break;
        // The editor goes by reading order, the arrows by sight, so they swap in text that runs
        // from the right.
        case Key::Left: edit_.Move(RunsFromRight() ? On : Back, reach, selects); break;
        case Key::Right: edit_.Move(RunsFromRight() ? Back : On, reach, selects); break;
        case Key::Home: edit_.Move(Back, All, selects); break;
        case Key::End: edit_.Move(On, All, selects); break;
        case Key::Up: if (label) edit_.MoveTo(Places().LetterBeyond(edit_.Caret(), 1), selects); break;
        case Key::Down: if (label) edit_.MoveTo(Places().LetterBeyond(edit_.Caret(), -1), selects); break;
        // These return instead of breaking, since each of the called methods does its own showing.
        // Without Control the key does nothing here; the letter itself comes through OnTyped.
        case Key::A: if (controls) SelectAll(); return;
        case Key::C: if (controls) Copy(); return;
        case Key::X: if (controls) Cut(); return;
        case Key::V: if (controls) Paste(); return;
        case Key::Z:
            if (!controls) return;
            if (selects) edit_.Redo();
            else edit_.Undo();
            break;
        case Key::Y:
            if (!controls) return;
            edit_.Redo();
            break;
        case Key::Tab: return GoToNextField(selects ? -1 : 1);
        case Key::Enter: {
            // A listener may destroy the field, so the reference is asked before focused_ is read.
            const Ref<TextField> self = this;
            onSubmit.Raise(text);
            if (self && focused_) Input::Select(nullptr);  // a listener may have gone on to the next field
            return;
        }
        case Key::Escape: Input::Select(nullptr); return;
        default: return;
    }
    // Reached by the keys that left the switch with break: those that erase, move the cursor, undo
    // or redo.
    TakeOver();
}

void TextField::GoToNextField(int way) {
    const Canvas* canvas = Rect::Of(Owner())->GetRootCanvas();
    if (!canvas) return;
    std::vector<TextField*> fields = canvas->Owner().GetComponentsInChildren<TextField>();
    // Fields that can't be used are skipped. If this one is among them, it isn't found below and
    // nothing happens.
    std::erase_if(fields, [](const TextField* field) { return !field->IsInteractable(); });
    const auto own = std::ranges::find(fields, this);
    if (own == fields.end() || fields.size() < 2) return;
    const int count = int(fields.size());
    // Adding the count keeps the remainder from being negative: from the first of three fields, -1
    // gives (0 - 1 + 3) % 3 = 2, the last.
    fields[std::size_t((int(own - fields.begin()) + way + count) % count)]->Focus();
}

void TextField::SelectAll() {
    edit_.SelectAll();
    Show();
}

void TextField::Copy() {
    if (edit_.HasSelection()) Clipboard::SetText(edit_.Selected());
    OpenMenu(false);
}

void TextField::Cut() {
    if (!focused_ || !edit_.HasSelection()) return;
    // Has to come before Erase, while there is still a selection to copy.
    Copy();
    edit_.Erase(TextEdit::Way::On, TextEdit::Reach::Sign);
    TakeOver();
}

void TextField::Paste() {
    // Ended before and after, so that the pasted text joins neither the letters typed before it
    // nor those that follow, and is undone by itself.
    edit_.EndTyping();
    OnTyped(Clipboard::Text());
    edit_.EndTyping();
}

// --- Touches

void TextField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!IsPressed()) return;
    OpenMenu(false);
    // Starts the wait for a long touch, which OnUpdate counts. The base class decides beforehand
    // whether the press counts at all.
    heldAt_ = event.position;
    heldFor_ = 0;
    clickIsOver_ = false;
}

void TextField::OnPointerClick(const PointerEvent& event) {
    if (clickIsOver_ || !IsInteractable()) return;
    const bool begins = !focused_;
    const std::size_t at = LetterUnder(event.position);  // before a long text moves
    Focus();
    // The first touch of a field with selectsAll leaves everything selected as Focus did.
    // Otherwise one touch places the cursor, and Shift extends the selection only if the field was
    // already being written.
    if (event.clicks > 2) edit_.SelectAll();
    else if (event.clicks == 2) edit_.MoveTo(at), edit_.SelectWord();
    else if (!begins || !selectsAll) edit_.MoveTo(at, !begins && Input::IsKeyDown(Key::Shift));
    Show();
}

void TextField::Drag(const PointerEvent& event) {
    if (!focused_) return;
    // The first event of a drag sets the anchor where the finger came down. After a long touch
    // clickIsOver_ is already set, so the drag extends from the selected word instead.
    if (!clickIsOver_) edit_.MoveTo(LetterUnder(event.pressedAt));
    clickIsOver_ = true;
    edit_.MoveTo(LetterUnder(event.position), true);
    Show();
}

void TextField::HoldLong() {
    const std::size_t at = LetterUnder(*heldAt_);
    heldAt_.reset();
    clickIsOver_ = true;
    // Worked out before Focus, which may select everything. A long touch on the selection keeps
    // it, so that the menu can act on it.
    const bool isOnSelected = focused_ && edit_.HasSelection() && at >= edit_.SelectionStart() && at <= edit_.SelectionEnd();
    Focus();
    if (!isOnSelected) {
        edit_.MoveTo(at);
        edit_.SelectWord();
    }
    Show();
    OpenMenu(true);
}

void TextField::OpenMenu(bool open) {
    if (!menu || menu->IsActiveSelf() == open) return;
    menu->SetActive(open);
    if (!open) return;
    // Above the field, or below it where the screen ends.
    Rect& place = *Rect::Of(*menu);
    // The sign depends on the side the menu hung on last; only the distance is kept.
    const float away = std::abs(place.position.y);
    // Side 1 puts the menu's lower edge at the top of the field, side 0 its upper edge at the
    // bottom.
    const auto hang = [&](float side) {
        place.SetAnchors(Anchors::At({0.5f, side}));
        place.SetPivot({0.5f, 1 - side});
        place.SetPosition({0, side > 0 ? away : -away});
    };
    hang(1);
    if (place.ToScreen({0, place.Area().Top()}).y > Frame::Size().y) hang(0);
    const float left = place.ToScreen({place.Area().x, 0}).x, right = place.ToScreen({place.Area().Right(), 0}).x;
    // Pixels per unit of the menu. If 200 units span 400 pixels and the left edge is at -30, the
    // menu moves 15 units to the right.
    const float scale = (right - left) / place.Width();
    if (left < 0) place.SetPosition(place.position - Vec2(left / scale, 0));
    else if (right > Frame::Size().x) place.SetPosition(place.position - Vec2((right - Frame::Size().x) / scale, 0));
}

void TextField::OnUpdate() {
    // Letting go or dragging calls off the long touch. This must come before the counting, or a
    // finished touch could still open the menu.
    if (heldAt_ && (!IsPressed() || clickIsOver_)) heldAt_.reset();
    if (heldAt_ && (heldFor_ += Time::UnscaledDelta()) >= kLongTouch) HoldLong();
    if (focused_) blink_ = std::fmod(blink_ + Time::UnscaledDelta(), 1.0f);
}

// --- What shows

TextPlaces TextField::Places() { return TextPlaces(*label, edit_.Letters()); }

std::size_t TextField::LetterUnder(Vec2 screen) {
    // Without a label there are no places to search, so the cursor goes to the end.
    return label ? Places().LetterAt(label->GetRect().FromScreen(screen)) : edit_.Letters().size();
}

bool TextField::RunsFromRight() const { return Fonts::BeginsRight(Fonts::Directions(edit_.Letters())); }

void TextField::Show() {
    // Starts the blinking anew, so the cursor is visible right after each change.
    blink_ = 0;
    if (placeholder) placeholder->SetActive(text.empty() && !focused_);
    if (!label) return;
    label->tags = false;  // what players write is no markup
    label->text = text;
    // KeepCursorInSight may have set it to Left, so the label's own alignment is restored each
    // time, before anything is measured.
    label->align = align_.value_or(label->align);
    // Comes before the scrolling, which depends on the height the label ends up with.
    if (tallest > 0) Grow();
    if (focused_) KeepCursorInSight();
    else label->scroll = Vec2(0);
}

void TextField::Grow() {
    Rect& own = *Rect::Of(Owner());
    const Vec2 room = label->GetRect().Size();
    // What the field has around its label is added to the text: a field of 80 with a label of 60
    // and text of 110 becomes 130, within the two bounds.
    own.SetSize({own.Width(), std::clamp(label->PreferredHeight(room.x) + own.Height() - room.y, lowest_, tallest)});
}

void TextField::KeepCursorInSight() {
    // Places are measured without scroll. The old one is kept, so that the text moves only as far
    // as the cursor demands.
    const Vec2 scrolled = std::exchange(label->scroll, Vec2(0));
    const RectArea room = label->GetRect().Area();
    const Vec2 hidden = label->Layout().size - Vec2(room.width, room.height);
    const auto follow = [](float before, float from, float to, float most) {
        // In a room of 300 with 100 hidden, a cursor at 350 scrolls from 0 to 50. Back at 120 the
        // scroll stays at 50; at 20 it drops to 20. It remains between 0 and what is hidden.
        return std::min({std::max({before, to, 0.0f}), std::max(from, 0.0f), most});
    };
    if (label->wrap) {
        if (hidden.y <= 0) return;
        const TextPlaces::Cursor cursor = Places().CursorAt(edit_.Caret());
        // Distances run downwards: how far the cursor's top lies below the room's top, and its
        // bottom below the room's bottom.
        label->scroll.y = follow(scrolled.y, room.Top() - cursor.high, room.y - cursor.low, hidden.y);
    } else if (hidden.x > 0) {
        // The scroll counts from the left edge, whereas a centred line too long for its room would
        // stick out on both sides. Must be set before Places, which would otherwise measure the
        // old alignment.
        label->align = TextAlign::Left;
        const float cursor = Places().CursorAt(edit_.Caret()).x - room.x;
        label->scroll.x = follow(scrolled.x, cursor, cursor - room.width, hidden.x);
    }
}

}  // namespace talmo
