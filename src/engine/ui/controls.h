#pragma once
// What the player presses, switches and slides; what he writes into is in text_field.h.
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"

namespace talmo {

// Common to all controls.
class Control : public Component, public PressListener, public HoverListener, public SelectListener {
    COMPONENT(Control, Component);
    FIELD(bool, interactable) = true;

    bool IsInteractable() const;  // also asks the groups above
    bool IsPressed() const { return pressed_; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void OnDisable() override;

private:
    bool pressed_ = false;
};

// Presses its Box down by half of the lip, with all that stands on it.
class Button : public Control, public ClickListener {
    COMPONENT(Button, Control);
    FIELD(Signal<>, onClick);
    FIELD(Signal<>, onPress);
    FIELD(Signal<>, onRelease);
    FIELD(int, number) = 0;             // tells the buttons of a list apart
    FIELD(Signal<int>, onNumberClick);  // with that number
    FIELD(Ref<Graphic>, graphic);       // takes the colours; the button's own where none is named
    FIELD(Color, normalColor);
    FIELD(Color, pressedColor);
    FIELD(Color, disabledColor);
    FIELD(bool, greyWhenDisabled) = true;

    virtual void Click();  // as a touch would
    OPERATION(Click);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    virtual bool ShowsGrey(bool usable) const { return greyWhenDisabled && !usable; }

private:
    void Show(bool pressed, bool usable);
    float sunk_ = 0;
    int shown_ = -1;  // which of the colours
};

class Toggle : public Control, public ClickListener {
    COMPONENT(Toggle, Control);
    FIELD(bool, on) = false;               // read it; SetOn changes it
    FIELD(Ref<GameObject>, whenOn);        // shown only while on
    FIELD(Ref<GameObject>, whenOff);
    FIELD(Ref<Text>, label);               // shown in one of two text styles
    FIELD(ContentName<TextStyleNames>, styleOn);
    FIELD(ContentName<TextStyleNames>, styleOff);
    FIELD(Ref<GameObject>, group);         // of all toggles that name the same object, one is on
    FIELD(Signal<bool>, onChange);

    void SetOn(bool on);        // raises onChange when it changes
    void SetSilently(bool on);
    OPERATION(SetOn);

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void Set(bool on, bool tell);
    void Show();
};

class Slider : public Control, public DragListener {
    COMPONENT(Slider, Control);
    FIELD(float, value) = 0;               // read it; SetValue changes it
    FIELD(float, min) = 0;
    FIELD(float, max) = 1;
    FIELD(bool, whole) = false;            // whole numbers only
    FIELD(Ref<Rect>, fill);                // its right anchor follows the value
    FIELD(Ref<Rect>, handle);
    FIELD(Signal<float>, onChange);

    void SetValue(float value);  // raises onChange when it changes
    void SetSilently(float value);
    float Share() const { return max > min ? (value - min) / (max - min) : 0; }
    OPERATION(SetValue);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void Follow(const PointerEvent& event);
    void Show();
};

}  // namespace talmo
