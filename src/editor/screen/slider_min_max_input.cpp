/*
 * Keeps a slider, the fields for its two ends and the field for its value in step. A number from
 * code or from the value field may first move the ends, then sets the slider, then the texts. The
 * slider holds the number as it came, while the fields show it fitted and rounded. Moving the
 * slider or writing a value runs onValueChanged; setting from code doesn't.
 */
#include "editor/screen/slider_min_max_input.h"

#include "foundation/common/math_parser.h"

namespace talmo {

DESCRIBE(SliderMinMaxInput)

float SliderMinMaxInput::GetRange(float number) {
    // The next power of ten above the size of the number: 42 gives 100, 100 gives 1000, 0.5 gives
    // 10 and 0.05 gives 1. Zero has no logarithm and gets 1.
    return number == 0 ? 1 : float(std::pow(10.0, std::trunc(std::log10(std::abs(double(number)))) + 1));
}

// Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2, 3.5 becomes 4.
float SliderMinMaxInput::Fit(float number) const {
    if (Unsigned) number = std::max(number, 0.0f);
    return snap ? std::nearbyint(number) : number;
}

std::string SliderMinMaxInput::Format(float number) const {
    char text[64];
    std::snprintf(text, sizeof(text), snap ? "%.0f" : "%.2f", Fit(number));
    return text;
}

void SliderMinMaxInput::ShowRange() {
    min->SetSilently(Format(slider->min));
    max->SetSilently(Format(slider->max));
}

void SliderMinMaxInput::ShowValue(float number) {
    shown_ = Format(number);
    value->SetSilently(shown_);
}

void SliderMinMaxInput::SetValue(float number) {
    slider->max = staticMinMax ? staticMax : GetRange(number);
    slider->min = staticMinMax ? staticMin : Unsigned ? 0 : -slider->max;
    min->interactable = max->interactable = !staticMinMax;
    ShowRange();
    SetValueNotUpdateRange(number);
}

void SliderMinMaxInput::SetValueNotUpdateRange(float number) {
    slider->SetSilently(number);
    ShowValue(number);
}

void SliderMinMaxInput::Take(float number) {
    if (number < slider->min || number > slider->max) SetValue(number);
    else SetValueNotUpdateRange(number);
}

void SliderMinMaxInput::RefreshValue() {
    ShowValue(slider->value);
    onValueChanged();
}

void SliderMinMaxInput::RefreshSlider() {
    if (value->text == shown_) return;  // it was only looked at; the number may have more decimals
    float number;
    if (!MathParser::TryEvaluateFloat(value->text, 3, number)) {
        Log::Error("Cannot parse float of " + value->text + "...");
        return value->SetSilently(shown_);
    }
    // Fixed ends need staticMin <= staticMax for the clamp. With free ends of -100 and 100, a
    // written 250 passes through SetValue and moves them to -1000 and 1000.
    Take(staticMinMax ? std::clamp(number, staticMin, staticMax) : number);
    onValueChanged();
}

void SliderMinMaxInput::OnMinRangeChanged() {
    // Text that can't be evaluated leaves the end as it was, and ShowRange puts the old number
    // back.
    if (float number; MathParser::TryEvaluateFloat(min->text, 3, number)) slider->min = Fit(number);
    ShowRange();
}

void SliderMinMaxInput::OnMaxRangeChanged() {
    if (float number; MathParser::TryEvaluateFloat(max->text, 3, number)) slider->max = Fit(number);
    ShowRange();
}

}  // namespace talmo
