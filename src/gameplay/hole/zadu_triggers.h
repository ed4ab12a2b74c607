#pragma once
#include "engine/physics/listeners.h"

namespace talmo {

// Over the opening: what enters no longer rests on the board, only on the rim around the hole.
class ZaduCatchTrigger : public TriggerListener {
    COMPONENT(ZaduCatchTrigger, TriggerListener);
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    // Of the item's colliders. It goes back onto the board when the last one has left.
    std::vector<Ref<Collider>> inside_;
};

// Inside the opening: pushes falling items down.
class ZaduHut : public TriggerListener {
    COMPONENT(ZaduHut, TriggerListener);
    FIELD(Vec3, force) = Vec3(0);
    FIELD(Vec3, velocity) = Vec3(0, -2, 0);
    void OnTriggerEnter(Collider& other) override;
};

// Names what to follow, for whoever looks for it.
class FollowTarget : public Component {
    COMPONENT(FollowTarget, Component);
    FIELD(Ref<GameObject>, target);
};

}  // namespace talmo
