/*
 * Shrinks an item while the magnet holds it, restores it afterwards and pushes its bodies on
 * request. Each scale change kills the running tween first, so two never fight over the scale.
 */
#include "gameplay/items/item_affected_by_magnet.h"

#include "engine/physics/body.h"
#include "gameplay/level_run.h"

namespace talmo {

DESCRIBE(ItemInGameAffectedByMagnet)

void ItemInGameAffectedByMagnet::Init(const std::shared_ptr<ItemTransformData>& placement) {
    ItemInGame::Init(placement);
    // Comes after the base has taken the placement, because the scale restored here is the placed
    // one.
    ForceEndAffected();
}

void ItemInGameAffectedByMagnet::LeaveBoard() {
    ItemInGame::LeaveBoard();
    IsAffectingByMagnet = false;
}

void ItemInGameAffectedByMagnet::OnDeSpawnItem() {
    if (LevelRun* run = LevelRun::Current()) run->Loot(*this);
}

void ItemInGameAffectedByMagnet::StartAffected(float scaleDownFactor, float duration) {
    IsAffectingByMagnet = true;
    playScaleTw_.Kill();
    // Reckoned from the placed scale, not the present one, so repeated pulls don't add up: a
    // placed scale of 2 with factor 0.75 heads for 1.5 each time.
    playScaleTw_ = Tween::Scale(this, PrimitiveScale() * scaleDownFactor, duration);
}

void ItemInGameAffectedByMagnet::EndAffected(float duration, const Curve& curve) {
    IsAffectingByMagnet = false;
    playScaleTw_.Kill();
    playScaleTw_ = Tween::Scale(this, PrimitiveScale(), duration).SetEase(curve);
}

void ItemInGameAffectedByMagnet::ForceEndAffected() {
    playScaleTw_.Kill();
    Owner().SetLocalScale(PrimitiveScale());
}

void ItemInGameAffectedByMagnet::Affected(Vec3 directionToMagnetVector, Vec3 tangentVector) {
    // Physics ignores acceleration on a kinematic body, so the bodies are released first.
    Affected();
    for (const Ref<Body>& body : rigidList) {
        if (!body) continue;
        body->AddAcceleration(tangentVector);
        body->AddAcceleration(directionToMagnetVector);
    }
}

}  // namespace talmo
