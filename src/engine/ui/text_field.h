#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/text_edit.h"
#include "engine/ui/text_places.h"

namespace talmo {

// What the player writes: one line, or several where the label wraps. `onSubmit` comes with the enter key, `onEndEdit`
// whenever writing ends.
//
// Shift selects with the arrow keys, Control goes by words and takes A, C, X, V, Z and Y. A double touch selects a word, a third
// one all, a drag what it passes over. A long touch opens `menu`.
class TextField : public Control, public ClickListener, public KeyListener {
    COMPONENT(TextField, Control);
    FIELD(std::string, text);              // read it; SetText changes it
    FIELD(int, maxLength) = 0;             // in characters; 0 is any
    FIELD(bool, selectsAll) = false;       // whoever begins to write replaces what stands there: a number
    FIELD(Ref<Text>, label);               // stands at the top where it wraps
    FIELD(float, tallest) = 0;             // the field grows with its lines up to this height; 0: it keeps its own
    FIELD(Ref<GameObject>, placeholder);   // shown while nothing is written
    FIELD(Ref<GameObject>, menu);          // of TextFieldTools
    FIELD(Signal<std::string>, onChange);
    FIELD(Signal<std::string>, onSubmit);
    FIELD(Signal<std::string>, onEndEdit);

    void SetText(std::string text);
    void SetSilently(std::string text);
    void Focus();
    void EndEdit();
    bool IsFocused() const { return focused_; }
    OPERATION(SetText);
    OPERATION(Focus);

    // What is selected, while it is written.
    void SelectAll();
    void Copy();
    void Cut();
    void Paste();
    std::string Selected() const { return edit_.Selected(); }
    OPERATION(SelectAll);
    OPERATION(Copy);
    OPERATION(Cut);
    OPERATION(Paste);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnDeselect() override;

    void OnTyped(std::string_view typed) override;
    void OnKey(Key key) override;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    friend class TextFieldMarks;
    TextPlaces Places();
    std::size_t LetterUnder(Vec2 screen);
    bool RunsFromRight() const;

    void Drag(const PointerEvent& event);
    void HoldLong();
    void OpenMenu(bool open);
    void GoToNextField(int way);
    void TakeOver();  // what was edited becomes the text
    void Show();
    void KeepCursorInSight();
    void Grow();

    TextEdit edit_;
    std::optional<TextAlign> align_;  // the label's own
    float lowest_ = 0;                // the field's own height
    bool focused_ = false;
    float blink_ = 0;
    std::optional<Vec2> heldAt_;  // a finger rests there
    float heldFor_ = 0;
    bool clickIsOver_ = false;    // the touch was a long one, or a drag
};

// A word of a field's menu. Touching it doesn't end the writing.
class TextFieldTool : public Component, public PressListener, public ClickListener {
    COMPONENT(TextFieldTool, Component);
    FIELD(Signal<>, onClick);
    void OnPointerClick(const PointerEvent&) override { onClick.Raise(); }
};

}  // namespace talmo
