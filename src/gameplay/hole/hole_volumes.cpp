/*
 * Keeps the hole's trigger zones as wide as its opening demands and pulls fitting items towards
 * the middle. HoleVolumes::Place runs at the start and before each physics step, so moves and
 * growth of the hole reach the zones without any call from outside. HoleDraw keeps a guest entry
 * for each collider with a body from entering to leaving, and asks HoleVolumes for the current
 * radius and corner whenever it decides on a pull.
 */
#include "gameplay/hole/hole_volumes.h"

#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "gameplay/hole/zadu_movement.h"
#include "gameplay/items/items.h"
#include "gameplay/physics/hole_rim.h"

namespace talmo {

DESCRIBE(HoleVolumes)
DESCRIBE(HoleDraw)

float HoleVolumes::Radius() const { return zadu ? kLocalRadius * zadu->WorldScale().x : 0; }

// Only the signs of the corner count: the place must lie on the corner's side of the hole on both
// axes. With no corner both products are 0 and the answer is false.
bool HoleVolumes::IsInCorner(Vec3 place) const {
    const Vec2 corner = movement ? movement->Corner() : Vec2(0);
    const Vec3 way = place - zadu->Position();
    return way.x * corner.x > 0 && way.z * corner.y > 0;
}

void HoleVolumes::Place() {
    if (!zadu) return;
    const float radius = Radius();
    const Vec3 center = zadu->Position();
    Owner().SetPosition({center.x, 0, center.z});
    const auto widen = [](GameObject* zone, float to) {
        if (zone) zone->SetLocalScale({to, 1, to});
    };
    // The corner of the square around the opening lies 1.414 radii from the middle, so 1.42 just
    // covers it. At radius 2 the waking zone grows from 2.5 to 2.84.
    const float toCorner = movement && movement->Corner() != Vec2(0) ? radius * 1.42f : 0;
    widen(catching, std::max(radius + catchMargin, toCorner));
    widen(pushing, radius);
    widen(waking, std::max(radius + wakeMargin, toCorner));
    if (rim) rim->Place(center, radius);
    if (destroyTrigger) PlaceDestroyTrigger(radius);
}

// An item counts as soon as the player can't see it any more: the narrower the opening, the sooner.
void HoleVolumes::PlaceDestroyTrigger(float radius) {
    constexpr float kSeenDepth = 4;  // in radii, from where the camera stands
    Vec3 place = destroyTrigger->Position();
    // Radius 0.2 gives the least depth, y = -1.7; radius 0.5 gives -2.5, and from 0.625 on it
    // stays at -3.
    const float y = -std::clamp(kSeenDepth * radius, 1.2f, 2.5f) - 0.5f;
    if (std::abs(place.y - y) < 0.01f) return;
    place.y = y;
    destroyTrigger->SetPosition(place);
}

void HoleDraw::OnTriggerEnter(Collider& other) {
    // Dropping the same collider too keeps it to one entry if it comes in again without having
    // left.
    std::erase_if(guests_, [&](const Guest& guest) {
        return !guest.collider || !guest.collider->IsActiveAndEnabled() || guest.collider.Get() == &other;
    });
    const Body* body = other.AttachedBody();
    if (!body) return;
    const Vec3 size = other.WorldBounds().Size();
    const bool isBomb = body->GetComponent<ItemInGame_Bomb>() != nullptr;  // the hole doesn't help itself to those
    guests_.push_back({&other, isBomb ? 1e9f : std::max(size.x, size.z) / 2});
}

void HoleDraw::OnTriggerExit(Collider& other) {
    std::erase_if(guests_, [&](const Guest& guest) { return guest.collider.Get() == &other; });
}

void HoleDraw::OnTriggerStay(Collider& other) {
    Body* body = other.AttachedBody();
    const auto guest = std::find_if(guests_.begin(), guests_.end(),
                                    [&](const Guest& one) { return one.collider.Get() == &other; });
    if (!body || !volumes || guest == guests_.end()) return;
    const float radius = volumes->Radius();
    const Vec3 middle = other.WorldBounds().Center();
    Vec3 way = Owner().Position() - middle;
    way.y = 0;
    const auto putOn = [&](std::string_view layer) {
        if (auto* item = body->GetComponent<ItemInGame>()) item->SetCollidersLayer(layer);
    };
    // With radius 1 and the default shares, an item of half width 0.4 fits and is pulled from 1.2
    // away. The huge width given to bombs fails here.
    const bool fits = guest->halfWidth <= fittingShare * radius;
    if (fits && (glm::length(way) < radius + guest->halfWidth * reach || volumes->IsInCorner(middle))) {
        // Put back on the board at its edge, it would rest there over the open hole.
        if (other.Owner().layer == Layers::Number("Normal")) putOn("Falling");
        body->AddAcceleration(way / radius * acceleration);
    } else if (middle.y > 0 && glm::length(body->Velocity()) < 0.1f && glm::distance(middle, guest->onBoard) > 0.01f) {
        // Remembering the spot saves casting the ray again until the item has moved by more than
        // 0.01.
        if (Physics::CastRay(middle, {0, -1, 0}, 5, Layers::Mask(Layers::Number("Board")))) guest->onBoard = middle;
        else putOn("Normal");  // pushed over the board's edge, it stands on the rim alone: it may fall
    }
}

}  // namespace talmo
