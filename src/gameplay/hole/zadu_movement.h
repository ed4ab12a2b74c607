#pragma once
#include <unordered_map>

#include "engine/physics/listeners.h"

namespace talmo {

class SphereCollider;

// Moves the hole and stops it at walls. Its object carries the sphere trigger that feels them.
class ZaduMovement : public TriggerListener {
    COMPONENT(ZaduMovement, TriggerListener);
    FIELD(Ref<GameObject>, zadu);  // what it moves
    // How far to one side a touch must lie to block that side. A touch at an angle lets the hole glide along.
    FIELD(float, minDistancecCheckTopMoveFollowDirection) = 0.3f;

    bool FirstTimeMove = false;  // it moved since play started

    void Move(Vec3 joystickDirection, float speed);
    Vec3 CheckActiveDirection(Vec3 moveSpace) const;  // without its blocked parts
    Vec2 Corner() const;  // of the board, where it stands in one: its signs in x and z, else 0
    void NormalizeZaduPosition();                     // off what it touches, after it grew
    void Release() { collisonPoints_.clear(); }
    void IncreaseMinDistance(float newValue);
    void ResetMinDistance();

    void OnTriggerEnter(Collider& other) override { Touch(other); }
    void OnTriggerStay(Collider& other) override { Touch(other); }
    void OnTriggerExit(Collider& other) override;

protected:
    void OnCreate() override;

private:
    struct Contact {
        Ref<Collider> collider;
        Vec3 point;  // on the sphere's surface
    };
    void Touch(Collider& other);

    std::unordered_map<std::uint32_t, Contact> collisonPoints_;  // by the collider's object
    std::optional<float> preMinDistanceValue_;
    Ref<SphereCollider> sphereCollider_;
};

}  // namespace talmo
