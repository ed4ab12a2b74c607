#pragma once
// Physics tells the components of a collider's object, and those of its body's object, what it met. It does so
// after the step, so a listener may change layers, bodies and activity. An object that was switched off or
// destroyed meanwhile hears nothing more, and nobody hears of it.
#include "engine/core/component.h"

namespace talmo {

class Body;
class Collider;

// One of the two colliders is a trigger. Resting and kinematic bodies are reported like all others.
class TriggerListener : public Component {
    COMPONENT(TriggerListener, Component);
    virtual void OnTriggerEnter(Collider& other) { (void)other; }
    virtual void OnTriggerStay(Collider& other) { (void)other; }  // every step after the first
    virtual void OnTriggerExit(Collider& other) { (void)other; }
};

struct Collision {
    Collider& other;
    Vec3 point;
    Vec3 normal;  // at the first point, away from the surface of the fixed or kinematic side
    // The other body's motion from before the impact changed it; zero when it has no body.
    Vec3 otherVelocity;
    Vec3 otherAngularVelocity;
};

class CollisionListener : public Component {
    COMPONENT(CollisionListener, Component);
    virtual void OnCollisionEnter(const Collision& collision) { (void)collision; }
};

}  // namespace talmo
