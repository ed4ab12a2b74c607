/*
 * Fades an image's alpha in and out. Show activates the object before the tween starts, and Hide
 * skips an inactive one.
 */
#include "foundation/view/fade_image_anim.h"

namespace talmo {

DESCRIBE(FadeImageAnim)

void FadeImageAnim::Show() {
    targetImage->Owner().SetActive(true);
    FadeTo(1, fadeInDuration, fadeInAnimationCurve);
}

void FadeImageAnim::Hide() {
    if (targetImage->Owner().IsActiveSelf()) FadeTo(0, fadeOutDuration, fadeOutAnimationCurve);
}

void FadeImageAnim::ForceHide() { targetImage->Owner().SetActive(false); }

void FadeImageAnim::FadeTo(float alpha, float duration, const Curve& curve) {
    // Two tweens would write the same alpha, so the earlier one ends first; the new one starts
    // from the present alpha.
    tw_.Kill();
    Image* image = targetImage;
    tw_ = Tween::To(image, [image] { return image->color.a; }, [image](float a) { image->color.a = a; }, alpha, duration)
              .SetEase(curve);
}

}  // namespace talmo
