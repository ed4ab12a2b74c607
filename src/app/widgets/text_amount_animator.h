#pragma once
// A number that counts from one value to another.
#include "engine/motion/tween.h"
#include "engine/ui/text.h"

namespace talmo {

class TextAmountAnimator : public Component {
    COMPONENT(TextAmountAnimator, Component);
    FIELD(Ref<Text>, amountTmp);  // none: the text on the same object
    FIELD(Curve, easeType);
    FIELD(bool, unScaleTime) = true;

    void SetAmount(int amount, const std::string& prefix = "", const std::string& suffix = "");
    void PlayAnim(int from, int to, float duration, const std::string& prefix = "", const std::string& suffix = "",
                  std::function<void()> onComplete = {});

protected:
    void OnDisable() override { animTween_.Kill(); }

private:
    Tween animTween_;
};

}  // namespace talmo
