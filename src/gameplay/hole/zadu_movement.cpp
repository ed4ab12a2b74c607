/*
 * Moves the hole by the joystick and takes out the parts of a step that lead into touched
 * colliders. The trigger callbacks keep one contact for each touched object in collisonPoints_.
 * Move filters its step through these contacts, and NormalizeZaduPosition uses the same ones to
 * push the hole back out.
 */
#include "gameplay/hole/zadu_movement.h"

#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/level_run.h"

namespace talmo {

DESCRIBE(ZaduMovement)
namespace {

Vec3 Normalized(Vec3 v) {
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : Vec3(0);
}

}  // namespace

void ZaduMovement::OnCreate() { sphereCollider_ = GetComponent<SphereCollider>(); }

void ZaduMovement::Move(Vec3 joystickDirection, float speed) {
    // The exchange sets the flag on any level, so only the very first move can raise the tutorial
    // event, and only on level 1.
    if (!std::exchange(FirstTimeMove, true) && DataManager::Instance().CurrentLevel() == 1 &&
        !EventManager::IsNull())
        EventManager::Instance().OnTUT(2);
    if (LevelRun* run = LevelRun::Current()) run->CheckFirstMove();
    if (!zadu) return;
    // How far the stick is pushed makes no difference, since only its direction survives here; the
    // pace comes from speed alone.
    const Vec3 step = Normalized(joystickDirection) * speed * Time::Delta();
    zadu->SetPosition(zadu->Position() + (collisonPoints_.empty() ? step : CheckActiveDirection(step)));
}

void ZaduMovement::Touch(Collider& other) {
    if (!sphereCollider_) return;
    const Vec3 position = Owner().Position();
    const Vec3 way = Normalized(other.ClosestPoint(position) - position);
    // A further touch by the same object replaces its entry, so the point keeps up with the moving
    // sphere.
    collisonPoints_[other.Owner().Id().slot] = {&other, position + way * sphereCollider_->WorldRadius()};
}

void ZaduMovement::OnTriggerExit(Collider& other) { collisonPoints_.erase(other.Owner().Id().slot); }

Vec3 ZaduMovement::CheckActiveDirection(Vec3 moveSpace) const {
    const Vec3 position = zadu->Position();
    const float threshold = minDistancecCheckTopMoveFollowDirection;
    for (const auto& [id, contact] : collisonPoints_) {
        // A wall that was taken away never says that it left.
        if (!contact.collider || !contact.collider->IsActiveAndEnabled()) continue;
        const Vec3 offset = contact.point - position;
        // With the default threshold of 0.3 and a contact at offset (0.96, 0, 0.28), a move toward
        // +x loses its x part. The z part stays, as 0.28 is below the threshold, so the hole
        // slides along the wall.
        if ((offset.x > threshold && moveSpace.x > 0) || (offset.x < -threshold && moveSpace.x < 0)) moveSpace.x = 0;
        if ((offset.z > threshold && moveSpace.z > 0) || (offset.z < -threshold && moveSpace.z < 0)) moveSpace.z = 0;
    }
    return moveSpace;
}

void ZaduMovement::NormalizeZaduPosition() {
    if (!zadu || !sphereCollider_) return;
    const float radius = sphereCollider_->WorldRadius();
    for (const auto& [id, contact] : collisonPoints_) {
        if (!contact.collider || !contact.collider->IsActiveAndEnabled()) continue;
        // Read anew for each contact, because the push from an earlier one has already moved the
        // hole.
        const Vec3 position = zadu->Position();
        Vec3 offset = contact.point - position;
        offset.y = 0;
        const float distance = glm::length(offset);
        // A point stored at distance 1 while the radius is now 1.2 pushes the hole 0.2 straight
        // away from it. At distance zero there is no direction to push in.
        if (distance > 1e-5f && distance < radius)
            zadu->SetPosition(position - offset / distance * (radius - distance));
    }
}

void ZaduMovement::IncreaseMinDistance(float newValue) {
    // Only the first call saves the value, so raising the distance twice in a row still resets to
    // the one from before.
    if (!preMinDistanceValue_) preMinDistanceValue_ = minDistancecCheckTopMoveFollowDirection;
    minDistancecCheckTopMoveFollowDirection = newValue;
}

void ZaduMovement::ResetMinDistance() {
    if (preMinDistanceValue_) minDistancecCheckTopMoveFollowDirection = *preMinDistanceValue_;
}

}  // namespace talmo
