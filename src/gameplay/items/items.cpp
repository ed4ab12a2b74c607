/*
 * Holds the reactions of board items to volumes and impacts. Resting items are kinematic, and
 * waking one means switching that off so that physics moves it. Volumes are told apart by tag:
 * "ActiveObject" wakes food and makes a bomb lean, while "DestroyItem" ends a bomb's time on the
 * board.
 */
#include "gameplay/items/items.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "gameplay/level_run.h"

namespace talmo {

DESCRIBE(ItemInGame_Food)
DESCRIBE(ItemInGame_CoinBonus)
DESCRIBE(ItemInGame_Coin)
DESCRIBE(PlainItem)
DESCRIBE(ItemInGame_Bomb)
DESCRIBE(ItemInGame_WinStreakItem)
DESCRIBE(ItemInGame_Chrono)
DESCRIBE(ItemInGame_Lightning)
DESCRIBE(ItemInGame_Event)
DESCRIBE(ItemInGame_SpecialFood)
DESCRIBE(ItemInGameActiveCollisionPhysic)

void ItemInGame_Food::OnTriggerEnter(Collider& other) {
    ItemInGameAffectedByMagnet::OnTriggerEnter(other);
    if (other.Owner().tag == "ActiveObject") SetRigidbodyKinematic(false);
}

// --- Bomb

void ItemInGame_Bomb::Init(const std::shared_ptr<ItemTransformData>& placement) {
    PlainItem::Init(placement);
    // Together with the reset of the centre of mass this undoes an earlier LeanTo, so a bomb that
    // is set up again can lean afresh.
    goToZadu = false;
    for (const Ref<Body>& body : rigidList)
        if (body) body->ResetCenterOfMass();
}

void ItemInGame_Bomb::OnTriggerEnter(Collider& other) {
    LevelRun* run = LevelRun::Current();
    const GameObject& volume = other.Owner();
    if (volume.tag == "DestroyItem") {
        // Only the volume that the run names leads on to the base class's handling; in any other,
        // or without a run, the bomb just leaves the board.
        if (run && volume.name == run->DestroyTriggerName()) PlainItem::OnTriggerEnter(other);
        else LeaveBoard();
    }
    if (volume.tag == "ActiveObject" && !goToZadu && run && run->ZaduGo()) {
        goToZadu = true;
        LeanTo(*run->ZaduGo());
    }
}

void ItemInGame_Bomb::LeanTo(const GameObject& zadu) {
    const Vec3 way = zadu.Position() - Owner().Position();
    for (const Ref<Body>& body : rigidList) {
        if (!body) continue;
        const float shareX = Random::Range(0.01f, 0.05f), shareZ = Random::Range(0.01f, 0.05f);
        // Each body gets its own small random share of the way: with the hole 4 units off along x,
        // the centre shifts by 0.04 to 0.2. The height stays, so the bomb tips sideways only.
        body->SetCenterOfMass({way.x * shareX, body->CenterOfMass().y, way.z * shareZ});
    }
}

// --- Impacts

void ItemInGameActiveCollisionPhysic::OnCreate() {
    if (!rigid) rigid = GetComponent<Body>();
}

void ItemInGameActiveCollisionPhysic::OnCollisionEnter(const Collision& collision) {
    const Body* hit = collision.other.AttachedBody();
    if (collision.other.Owner().tag != "ItemInGame" || !hit || !hit->IsKinematic()) return;
    // A body at rest must not wake others, so waking spreads only from items that already move.
    if (!rigid || rigid->IsKinematic()) return;
    if (auto* item = hit->GetComponent<ItemInGame>()) item->SetRigidbodyKinematic(false);
}

}  // namespace talmo
