/*
 * Plays the mark's entrance by resetting the target and running turn and growth side by side.
 */
#include "foundation/view/tick_anim.h"

namespace talmo {

DESCRIBE(TickAnim)

void TickAnim::Show() {
    const TickAnimPropsSO& props = tickAnimPropsSo;
    Owner().SetActive(true);
    // The old sequence must end before the reset, or it would write over the starting pose.
    seq_.Kill();
    if (!target) return;
    target->SetLocalScale(props.defaultScale);
    target->SetEuler(props.defaultEulerAngle);
    seq_ = Tween::Sequence(target)
               .Insert(0, Tween::Rotate(target, Vec3(0), props.duration).SetEase(props.rotateAnimCurve))
               .Insert(0, Tween::Scale(target, 1, props.duration).SetEase(props.scaleAnimCurve));
}

void TickAnim::ForceHide() {
    seq_.Pause();
    Owner().SetActive(false);
}

}  // namespace talmo
