/*
 * Declares a component that fades one image, with separate times and curves for each direction.
 * Show, Hide and FadeTo share a single tween, so a new fade replaces the running one.
 */
#pragma once
#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

namespace talmo {

class FadeImageAnim : public Component {
    COMPONENT(FadeImageAnim, Component);
    // Must be set before any of the operations runs, as they use it unchecked.
    FIELD(Ref<Image>, targetImage);
    FIELD(float, fadeInDuration) = 0.25f;
    FIELD(Curve, fadeInAnimationCurve) = Ease::Linear;
    FIELD(float, fadeOutDuration) = 0.15f;
    FIELD(Curve, fadeOutAnimationCurve) = Ease::Linear;

    void Show();
    void Hide();  // the image stays active, unseen
    void ForceHide();
    OPERATION(Show);
    OPERATION(Hide);
    OPERATION(ForceHide);

private:
    void FadeTo(float alpha, float duration, const Curve& curve);

    Tween tw_;
};

}  // namespace talmo
