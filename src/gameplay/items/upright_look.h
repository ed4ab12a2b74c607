#pragma once
#include "engine/core/component.h"

namespace talmo {

// How an item that must be known at a glance shows itself: upright on the ground, however its body has rolled. It tumbles
// only as it falls.
class UprightLook : public Component {
    COMPONENT(UprightLook, Component);
    FIELD(Ref<GameObject>, mark);          // on the ground around it; goes out as it falls
    FIELD(float, halfHeight) = 0.105f;     // of the item's collider
    FIELD(float, radius) = 0.22f;

protected:
    void OnLateUpdate() override;
};

}  // namespace talmo
