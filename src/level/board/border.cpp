/*
 * Sets whether items meet the rim or pass through it, by layer pairs. The current mode sits in one
 * variable shared by the static switches and the component's start, so whichever runs last
 * decides. While the layers meet, a collision replaces the item's velocities with reduced
 * reflections.
 */
#include "level/board/border.h"

#include "data/config/game_config.h"
#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace talmo {

DESCRIBE(BorderCollider)
DESCRIBE(BorderLootABTest)

namespace {

// NotSet equals neither mode, so the first Change sets the layer pairs whichever mode it asks for.
enum class Border { NotSet = -1, Collision = 0, Loot = 1 };
Border border = Border::NotSet;

void Change(Border to) {
    if (border == to) return;
    border = to;
    for (const char* items : {"Normal", "Falling"})
        Physics::SetLayersMeet(Layers::Number(items), Layers::Number("Border"), to == Border::Collision);
}

}  // namespace

float BorderCollider::CounterForce() {
    static const float force = float(GameConfig::Now().BORDER_COUNTER_FORCE) / 100;
    return force;
}

void BorderCollider::OnCollisionEnter(const Collision& collision) {
    Body* body = collision.other.AttachedBody();
    if (collision.other.Owner().tag != "ItemInGame" || !body) return;
    // With a force of 0.5, a velocity of (4, 0, 0) against the normal (-1, 0, 0) becomes (-2, 0,
    // 0).
    auto bounce = [&](Vec3 v) { return CounterForce() * glm::reflect(v, collision.normal); };
    body->SetVelocity(bounce(collision.otherVelocity));
    body->SetAngularVelocity(bounce(collision.otherAngularVelocity));
}

void BorderLootABTest::ChangeToLootBorder() { Change(Border::Loot); }
void BorderLootABTest::ChangeToCollisionBorder() { Change(Border::Collision); }

void BorderLootABTest::OnStart() {
    bool loots = GameConfig::Now().BORDER_LOOT;
    Change(loots ? Border::Loot : Border::Collision);
    if (borderCollider) borderCollider->SetEnabled(!loots);
    for (const Ref<Collider>& collider : lootColliderList)
        if (collider) collider->Owner().SetActive(loots);
    SetEnabled(loots);
}

}  // namespace talmo
