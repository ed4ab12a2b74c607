/*
 * Decides through collision layers whether an item rests on the board or drops into the hole.
 * ZaduCatchTrigger puts an item's body on "Falling" when a collider enters and back on "Normal"
 * once none of its colliders is left inside. ZaduHut pushes only what is already on "Falling", so
 * it relies on the catch trigger having acted first.
 */
#include "gameplay/hole/zadu_triggers.h"

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "level/board/item_in_game.h"

namespace talmo {

DESCRIBE(ZaduCatchTrigger)
DESCRIBE(ZaduHut)
DESCRIBE(FollowTarget)
namespace {

bool IsItemOn(const Collider& collider, std::string_view layer) {
    return collider.Owner().tag == "ItemInGame" && collider.Owner().layer == Layers::Number(layer);
}

void PutOnLayer(Body& body, std::string_view layer) {
    if (auto* item = body.GetComponent<ItemInGame>()) return item->SetCollidersLayer(layer);
    body.Owner().layer = Layers::Number(layer);
    for (Collider* collider : body.Owner().GetComponentsInChildren<Collider>(true))
        collider->Owner().layer = Layers::Number(layer);
}

}  // namespace

void ZaduCatchTrigger::OnTriggerEnter(Collider& other) {
    Body* body = other.AttachedBody();
    if (other.Owner().tag != "ItemInGame" || !body) return;
    // Gone or disabled colliders are dropped here as well, and so is an older entry of this one,
    // which keeps each collider in the list once.
    std::erase_if(inside_, [&](const Ref<Collider>& one) {
        return !one || !one->IsActiveAndEnabled() || one.Get() == &other;
    });
    inside_.push_back(&other);
    if (IsItemOn(other, "Normal")) PutOnLayer(*body, "Falling");
}

void ZaduCatchTrigger::OnTriggerExit(Collider& other) {
    // Null references must go too, since the search below uses each entry without testing it.
    std::erase_if(inside_, [&](const Ref<Collider>& one) { return !one || one.Get() == &other; });
    if (!IsItemOn(other, "Falling")) return;
    Body* body = other.AttachedBody();
    if (!body) {
        Log::Warning("The other collider does not have an attached Rigidbody.", this);
        return;
    }
    // When the first of an item's two colliders leaves, the other is found here and the item keeps
    // falling; only the second exit puts it back.
    const bool partInside = std::any_of(inside_.begin(), inside_.end(), [&](const Ref<Collider>& one) {
        return one->IsActiveAndEnabled() && one->AttachedBody() == body;
    });
    if (!partInside) PutOnLayer(*body, "Normal");
}

void ZaduHut::OnTriggerEnter(Collider& other) {
    Body* body = other.AttachedBody();
    if (!body || !IsItemOn(other, "Falling")) return;
    body->Wake();
    body->AddForce(force);
    // Added to the speed it has: an item falling at -1 leaves with -3 under the default.
    body->SetVelocity(body->Velocity() + velocity);
}

}  // namespace talmo
