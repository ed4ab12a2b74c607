#pragma once
// A number that is slid or written. The ends of the slider follow the size of the number; all three fields take sums,
// such as 3*1.5.
#include "engine/ui/text_field.h"

namespace talmo {

class SliderMinMaxInput : public Component {
    COMPONENT(SliderMinMaxInput, Component);
    FIELD(Ref<Slider>, slider);
    FIELD(Ref<TextField>, min);
    FIELD(Ref<TextField>, max);
    FIELD(Ref<TextField>, value);
    FIELD(bool, Unsigned) = false;
    FIELD(bool, snap) = false;  // whole numbers only
    FIELD(bool, staticMinMax) = false;  // the ends stay; a number beyond them is shown as it is
    FIELD(float, staticMin) = 0;
    FIELD(float, staticMax) = 0;
    FIELD(Signal<>, onValueChanged);  // by the designer's hand

    void SetValue(float number);                // and the ends
    void SetValueNotUpdateRange(float number);
    void Take(float number);                    // the ends only when it lies beyond them
    float GetValue() const { return Fit(slider->value); }
    static float GetRange(float number);

    void RefreshValue();  // the slider moved
    void RefreshSlider();  // the value was written
    void OnMinRangeChanged();
    void OnMaxRangeChanged();
    OPERATION(RefreshValue);
    OPERATION(RefreshSlider);
    OPERATION(OnMinRangeChanged);
    OPERATION(OnMaxRangeChanged);

private:
    float Fit(float number) const;
    std::string Format(float number) const;
    void ShowRange();
    void ShowValue(float number);
    std::string shown_;
};

}  // namespace talmo
