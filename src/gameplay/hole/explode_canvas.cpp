/*
 * Shows two screen effects, each after its own delay, and hides them together with their canvas.
 */
#include "gameplay/hole/explode_canvas.h"

namespace talmo {

DESCRIBE(ExplodeCanvas)

void ExplodeCanvas::Show() {
    // Drops calls still waiting from an earlier Show, which would start the animators at the wrong
    // time.
    seq_.Kill();
    Owner().SetActive(true);
    seq_ = Tween::Sequence(this);
    const auto showLater = [&](Ref<Animator> animator, float delay) {
        if (!animator) return;
        animator->Owner().SetActive(false);
        seq_.InsertCall(delay, [animator] {
            animator->Owner().SetActive(true);
            animator->Play("Show");
        });
    };
    showLater(borderAnimator, delayBorder);
    showLater(skullAnimator, delaySkull);
}

void ExplodeCanvas::Hide() {
    seq_.Kill();
    Owner().SetActive(false);
}

}  // namespace talmo
