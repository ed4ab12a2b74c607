/*
 * Keeps the zones and the rim around the hole at its place and width, and pulls items that fit
 * towards its middle. HoleDraw notes each collider's width on entry, compares it with the current
 * radius while the collider stays, and forgets it on exit.
 */
#include "gameplay/physics/hole_volumes.h"

#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "gameplay/physics/hole_rim.h"

namespace talmo {

DESCRIBE(HoleVolumes)
DESCRIBE(HoleDraw)

float HoleVolumes::Radius() const { return zadu ? kLocalRadius * zadu->WorldScale().x : 0; }

void HoleVolumes::Place() {
    if (!zadu) return;
    const float radius = Radius();
    const Vec3 center = zadu->Position();
    Owner().SetPosition({center.x, 0, center.z});
    const auto widen = [](GameObject* zone, float to) {
        if (zone) zone->SetLocalScale({to, 1, to});
    };
    widen(catching, radius + catchMargin);
    widen(pushing, radius);
    widen(waking, radius + wakeMargin);
    if (rim) rim->Place(center, radius);
}

void HoleDraw::OnTriggerEnter(Collider& other) {
    // Guests that were destroyed or switched off inside the zone are dropped here, without relying
    // on an exit.
    std::erase_if(guests_, [](const Guest& guest) { return !guest.collider || !guest.collider->IsActiveAndEnabled(); });
    // Measured once, so an item that tips over later still counts with the width it came in with.
    const Vec3 size = other.WorldBounds().Size();
    guests_.push_back({&other, std::max(size.x, size.z) / 2});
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
    if (guest->halfWidth > fittingShare * radius) return;
    Vec3 way = Owner().Position() - other.WorldBounds().Center();
    way.y = 0;
    // The pull grows with the distance: half the acceleration at half the radius, none in the
    // middle. A radius of 0 fails the test, so nothing is divided by it.
    if (glm::length(way) < radius) body->AddAcceleration(way / radius * acceleration);
}

}  // namespace talmo
