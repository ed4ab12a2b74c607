/*
 * Declares a mark's entrance animation and its settings. Show restarts the sequence from the
 * default pose, and ForceHide pauses it and deactivates the owner.
 */
#pragma once
#include "engine/core/component.h"
#include "engine/motion/tween.h"

namespace talmo {

struct TickAnimPropsSO {
    RECORD(TickAnimPropsSO)
    FIELD(float, duration) = 0.25f;
    FIELD(Vec3, defaultEulerAngle){0, 0, -45};
    // The curve overshoots at 70% of the time: 1.12 of the way from -45 to 0 degrees is 5.4,
    // before it settles.
    FIELD(Curve, rotateAnimCurve){{{0, 0}, {0.7f, 1.12f}, {1, 1}}};
    FIELD(Vec3, defaultScale){0};
    FIELD(Curve, scaleAnimCurve){{{0, 0}, {0.7f, 1.12f}, {1, 1}}};
};

// A mark that turns and grows into place.
class TickAnim : public Component {
    COMPONENT(TickAnim, Component);
    FIELD(Ref<GameObject>, target);
    FIELD(TickAnimPropsSO, tickAnimPropsSo);

    void Show();
    void ForceHide();
    OPERATION(Show);
    OPERATION(ForceHide);

protected:
    void OnDestroy() override { seq_.Kill(); }

private:
    Tween seq_;
};

}  // namespace talmo
