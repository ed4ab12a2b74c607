#pragma once
// Makes its object move by physics, with the colliders on it and below it as its shape.
#include <optional>

#include "engine/core/component.h"

namespace talmo {

struct Actor;

class Body : public Component {
    COMPONENT(Body, Component);
    FIELD(float, mass) = 1;
    FIELD(bool, kinematic) = false;  // moved by code alone, and in nobody's way to sleep
    FIELD(bool, useGravity) = true;
    FIELD(float, damping) = 0;
    FIELD(float, angularDamping) = 0.05f;

    bool IsKinematic() const { return kinematic; }
    void SetKinematic(bool value);  // wakes it

    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);
    Vec3 AngularVelocity() const;  // radians a second
    void SetAngularVelocity(Vec3 velocity);

    void AddForce(Vec3 force);                // for the next step
    void AddAcceleration(Vec3 acceleration);  // the same, whatever the mass
    void AddImpulse(Vec3 impulse);            // at once

    // In the object's own space. A body has it in the middle of its shape until it gets one of its own.
    Vec3 CenterOfMass() const;
    void SetCenterOfMass(Vec3 center);
    void ResetCenterOfMass();

    void Wake();
    bool IsSleeping() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct Actor;
    void Rebuild();
    Actor* actor_ = nullptr;  // what the physics world holds of it, while it is enabled
    std::optional<Vec3> centerOfMass_;
};

}  // namespace talmo
