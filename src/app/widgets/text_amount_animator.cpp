/*
 * Writes an amount with its prefix and suffix, and counts from one amount to another by setting
 * the text at each step of a tween. A new count replaces the one still running, and disabling the
 * object stops it.
 */
#include "app/widgets/text_amount_animator.h"

#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(TextAmountAnimator)

void TextAmountAnimator::SetAmount(int amount, const std::string& prefix, const std::string& suffix) {
    if (!amountTmp) amountTmp = GetComponent<Text>();
    if (amountTmp) amountTmp->text = prefix + NumberFormatter::FormatWithComma(amount) + suffix;
}

void TextAmountAnimator::PlayAnim(int from, int to, float duration, const std::string& prefix, const std::string& suffix,
                                  std::function<void()> onComplete) {
    animTween_.Kill();
    SetAmount(from, prefix, suffix);
    // The affixes are captured by copy, since the references may be gone before the count ends.
    animTween_ = Tween::To(this, [from] { return from; }, [=, this](int amount) { SetAmount(amount, prefix, suffix); }, to, duration)
                     .SetEase(easeType)
                     .SetRealTime(unScaleTime)
                     .OnComplete(std::move(onComplete));
}

}  // namespace talmo
