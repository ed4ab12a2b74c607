/*
 * Shows progress in two ways: a bar whose fill and numbers run to a new amount, and steps in a row
 * that change style once the streak reaches them. In the bar, one tween drives the width and
 * another the count, both over the same time.
 */
#include "app/widgets/progress_views.h"

#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(SliderUI)
DESCRIBE(StreakProgress)

namespace {
constexpr float kDuration = 0.75f;
std::string Of(int amount, int max) { return std::to_string(amount) + '/' + std::to_string(max); }
}  // namespace

void SliderUI::ShowFill(float share) { fill->SetSize({share * slider->Width(), fill->Height()}); }

void SliderUI::SetSlide(int amount, int max, bool animate, std::function<void()> onComplete) {
    // A max of 0 or less gives an empty bar instead of a division by zero.
    const float share = max > 0 ? float(amount) / float(max) : 0;
    fillTween_.Kill();
    countTween_.Kill();
    if (!animate) {
        currentAmout = amount;
        return ForceSetSlide(Of(amount, max), share);
    }
    // Read from the drawn width, so a slide that was cut short goes on from where it stood. From
    // 0.3 to 0.7 on a bar 200 wide, an eased way of 0.5 gives 0.5, a fill of 100.
    const float from = slider->Width() > 0 ? fill->Width() / slider->Width() : 0;
    fillTween_ = Tween::Share([this, from, share](float way) { ShowFill(from + (share - from) * way); }, kDuration)
                     .SetEase(Ease::OutFlash).SetTarget(this).SetRealTime().OnComplete(std::move(onComplete));
    if (!txtProgress) return;
    countTween_ = Tween::To(this, [this] { return currentAmout; },
                            [this, max](int count) {
                                currentAmout = count;
                                txtProgress->text = Of(count, max);
                            },
                            amount, kDuration).SetRealTime();
}

void SliderUI::ForceSetSlide(const Words& text, float fill01) {
    if (txtProgress) txtProgress->text = text;
    ShowFill(fill01);
}

void StreakProgress::OnStart() {
    if (txtStreak) txtStreak->text = std::to_string(Index());
}

void StreakProgress::Init(int currentStreak) {
    // The step whose index equals the streak already counts as passed.
    const bool isPassed = currentStreak >= Index();
    if (imgStreakBG) imgStreakBG->style = isPassed ? bgPass : bgNormal;
    if (txtStreak) txtStreak->style = isPassed ? green : blue;
}

}  // namespace talmo
