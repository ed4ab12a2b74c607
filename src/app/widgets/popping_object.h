#pragma once
// Swells for a moment: something has landed on it.
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"

namespace talmo {

class PoppingObject : public Component {
    COMPONENT(PoppingObject, Component);
    FIELD(float, poppingDuration) = 0.375f;
    FIELD(float, poppingScale) = 1.2f;
    FIELD(Curve, poppingCurve) = Curve({{0, 0}, {0.35f, 1}, {1, 0}});  // has to come back to 0
    FIELD(Ref<Particles>, vfx);
    FIELD(bool, showFx) = true;

    void PlayPopping();
    OPERATION(PlayPopping);

private:
    Tween popping_;
};

}  // namespace talmo
