/*
 * Scales the object along a curve in real time, starting over from 1 on each call, then restarts
 * the particles.
 */
#include "app/widgets/popping_object.h"

namespace talmo {

DESCRIBE(PoppingObject)

void PoppingObject::PlayPopping() {
    popping_.Kill();
    Owner().SetLocalScale(1);
    popping_ = Tween::Scale(this, poppingScale, poppingDuration).SetEase(poppingCurve).SetRealTime().OnComplete([this] {
        if (showFx && vfx) vfx->Restart();
    });
}

}  // namespace talmo
