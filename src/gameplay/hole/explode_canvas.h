#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"

namespace talmo {

// A border and a skull over the whole screen when a bomb exploded under the hole.
class ExplodeCanvas : public Component {
    COMPONENT(ExplodeCanvas, Component);
    FIELD(Ref<Animator>, borderAnimator);
    FIELD(Ref<Animator>, skullAnimator);
    FIELD(float, delayBorder) = 0;
    FIELD(float, delaySkull) = 0.2f;

    void Show();
    void Hide();

private:
    Tween seq_;
};

}  // namespace talmo
