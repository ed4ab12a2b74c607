/*
 * Grows a trigger sphere, gathers the items that enter it, and on each physics step draws them
 * toward its centre, where they sink. AddedInAffectedList keeps an item from being listed twice,
 * while IsAffectingByMagnet tells whether it is pulled now; one that has left stays listed but is
 * skipped until it enters again. The shrink given to StartEffect selects both the items' scale and
 * the pull's speed. Switching the object off resets the list through OnDisable.
 */
#include "gameplay/items/magnet_controller.h"

#include "data/config/game_config.h"
#include "data/ids/data_service.h"
#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "gameplay/items/item_affected_by_magnet.h"

namespace talmo {

DESCRIBE(MagnetController)

constexpr float kNothing = 0.001f;  // a scale that touches no item

void MagnetController::StartEffect(float scale, float scaleDown) {
    // Must be set before the sphere wakes, because items entering it read their shrink from here.
    scaleDown_ = scaleDown;
    fxSeq_.Kill();
    // Growing from next to nothing lets near items enter before far ones.
    Owner().SetLocalScale(kNothing);
    ResetAffectedList();  // it may still run for a booster; an item that stayed marked would never be pulled again
    Owner().SetActive(true);
    fxSeq_ = Tween::Sequence(this);
    fxSeq_.Append(Tween::Scale(this, scale, startFxDuration));
}

void MagnetController::EndEffect() {
    fxSeq_.Kill();
    fxSeq_ = Tween::Sequence(this);
    fxSeq_.Append(Tween::Scale(this, kNothing, endFxDuration)).InsertCall(endFxDuration, [this] {
        // Goes before the clear: OnDisable still needs the list to unmark the items and give them
        // back their size.
        Owner().SetActive(false);
        affectingItemList_.clear();
    });
}

void MagnetController::ForceEndEffect() {
    // Otherwise the call left over from EndEffect could switch off an effect started later.
    fxSeq_.Kill();
    Owner().SetActive(false);
    affectingItemList_.clear();
}

void MagnetController::ResetAffectedList() {
    // The list is emptied before the loop, so whatever the loop sets off finds no items in it.
    const auto items = std::exchange(affectingItemList_, {});
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        if (!*item) continue;
        (*item)->AddedInAffectedList = false;
        RemoveAffectedItem(**item);
    }
}

void MagnetController::RemoveAffectedItem(ItemInGameAffectedByMagnet& item) {
    if (item.IsAffectingByMagnet) item.EndAffected(scaleUpDuration, scaleUpAnimCurve);
}

bool MagnetController::CanAffect(std::string_view itemId) {
    const std::string_view prefix = DataService::GetPrefix(itemId);
    for (const std::string_view pulled : {DataService::PrefixFood, DataService::PrefixCoin,
                                          DataService::PrefixEventItem, DataService::PrefixPower})
        if (prefix == pulled) return true;
    return prefix == DataService::PrefixBomb && GameConfig::Now().MAGNET_PULLS_BOMBS;
}

ItemInGameAffectedByMagnet* MagnetController::IsValidItem(const Collider& collider) {
    const Body* body = collider.AttachedBody();
    if (collider.Owner().tag != "ItemInGame" || !body || !CanAffect(body->Owner().name)) return nullptr;
    return body->GetComponent<ItemInGameAffectedByMagnet>();
}

float MagnetController::AttractionSpeed() const {
    return scaleDown_ > 0 ? attractionSpeed * float(GameConfig::Now().ENDGAME_MAGNET_SPEED)
                          : attractionSpeed;
}

void MagnetController::OnTriggerEnter(Collider& other) {
    ItemInGameAffectedByMagnet* item = IsValidItem(other);
    if (!item) return;
    // An item with several colliders comes here once for each, and the flag keeps the later ones
    // from restarting its shrinking.
    if (!item->IsAffectingByMagnet) item->StartAffected(ScaleDownFactor(), scaleDownDuration);
    if (!std::exchange(item->AddedInAffectedList, true)) affectingItemList_.push_back(item);
}

void MagnetController::OnTriggerExit(Collider& other) {
    if (ItemInGameAffectedByMagnet* item = IsValidItem(other)) RemoveAffectedItem(*item);
}

void MagnetController::OnPhysicsStep() {
    // Dividing by the object's own scale below cancels the sphere's growth: with sphereScale 0.75,
    // radius 1.5 at scale 1 and radius 6 at scale 4 both give 1.125. Scales under 1 count as 1.
    const float radius = sphereCollider->WorldRadius();
    // However far the sweep of a won level reaches, items sink over the opening alone, never through the floor.
    stopDistance_ = sphereScale * radius / std::max(1.0f, Owner().LocalScale().x);
    const Vec3 magnet = Owner().Position();
    for (const auto& item : affectingItemList_) {
        if (!item || !item->IsAffectingByMagnet) continue;
        const Vec3 place = item->Owner().Position(), way = magnet - place;
        const float distance = glm::length(way);
        // The step for an item within the stop distance: straight down, with no sideways pull.
        Vec3 step{0, downPointY * Time::kPhysicsStep, 0};
        if (distance > stopDistance_) {
            item->Affected();
            const Vec3 direction = distance > 1e-5f ? way / distance : Vec3(0);
            // It never lifts an item.
            step = Vec3(direction.x, std::min(direction.y, 0.0f), direction.z) * AttractionSpeed() * Time::kPhysicsStep;
            // An item 3 units away in a sphere of radius 6 reads the curve at 0.5. The share can
            // pass 1, as a collider may touch the sphere while the item's position is still
            // outside.
            if (useRelativeSpace) step *= lerpCurve.At(distance / radius);
        }
        item->Owner().SetPosition(place + step);
    }
}

}  // namespace talmo
