#pragma once
// The board's rim: it throws items back, or lets them fall and collects them.
#include "engine/physics/listeners.h"

namespace talmo {

class BorderCollider : public CollisionListener {
    COMPONENT(BorderCollider, CollisionListener);
    static float CounterForce();  // share of the speed that an item keeps; fixed for the run
    void OnCollisionEnter(const Collision& collision) override;
};

class BorderLootABTest : public Component {
    COMPONENT(BorderLootABTest, Component);
    FIELD(Ref<BorderCollider>, borderCollider);
    FIELD(std::vector<Ref<Collider>>, lootColliderList);

    static void ChangeToLootBorder();
    static void ChangeToCollisionBorder();

protected:
    void OnStart() override;
};

}  // namespace talmo
