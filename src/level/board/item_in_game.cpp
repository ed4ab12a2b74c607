/*
 * Takes an item through its stay on the board: Init applies a placement and marks it in use, and a
 * trigger tagged DestroyItem retires it. The placement record is shared with the caller of Init.
 * Lists of bodies and colliders are filled once and then serve the calls that move, stop or wake
 * the item. Waking a body also wakes resting items on top of it, which do the same for those above
 * them.
 */
#include "level/board/item_in_game.h"

#include "data/ids/data_service.h"
#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "level/dynamic/dynamic_items.h"

namespace talmo {

DESCRIBE(ItemInGame)

void ItemInGame::OnCreate() {
    if (rigidList.empty())
        for (Body* body : Owner().GetComponentsInChildren<Body>(true)) rigidList.push_back(body);
}

ItemTransformData& ItemInGame::ItemTransformDataPrimitive() {
    if (!placement_) placement_ = std::make_shared<ItemTransformData>();
    return *placement_;
}

void ItemInGame::SetNewUid(const std::string& newUid) { ItemTransformDataPrimitive().uid = newUid; }

void ItemInGame::Init(const std::shared_ptr<ItemTransformData>& placement) {
    // When the same record is passed again the object keeps its present pose, but the layer and
    // flags are still set.
    if (placement != placement_) {
        placement_ = placement;
        Owner().SetPosition(placement->GetPos());
        Owner().SetEuler(placement->GetRotationEuler());
        Owner().SetLocalScale(placement->GetScale());
    }
    SetCollidersLayer("Normal");
    ActiveFlag = UsingFlag = true;
}

void ItemInGame::SetCollidersLayer(std::string_view layerName) {
    int layer = Layers::Number(layerName);
    Owner().layer = layer;
    for (const auto& collider : CollidersList())
        if (collider) collider->Owner().layer = layer;
}

void ItemInGame::SetRigidbodyKinematic(bool isKinematic) {
    for (const auto& body : rigidList) {
        // Skipping bodies already in the wanted state ends the chain of waking: this body is
        // switched before its neighbours are looked at, so two items that touch can't wake each
        // other forever.
        if (!body || body->IsKinematic() == isKinematic) continue;
        body->SetKinematic(isKinematic);
        if (!isKinematic) WakeWhatLiesOn(*body);
    }
}

// It may be drawn away from below a resting item, which would stay in the air.
void ItemInGame::WakeWhatLiesOn(const Body& body) {
    constexpr float kGap = 0.05f;  // stacked items stand a little apart
    for (const auto& collider : CollidersList()) {
        if (!collider || collider->AttachedBody() != &body) continue;
        const Bounds bounds = collider->WorldBounds();
        // For bounds 2 wide whose top is at y = 1, the box spans y 1.00 to 1.05 and is 1.8 wide.
        // The narrower width keeps it off items that merely stand beside this one.
        const Vec3 top{bounds.Center().x, bounds.max.y + kGap / 2, bounds.Center().z};
        const Vec3 half{bounds.Size().x * 0.45f, kGap / 2, bounds.Size().z * 0.45f};
        for (Collider* other : Physics::OverlapBox(top, half, Quat(1, 0, 0, 0), Layers::Mask(Layers::Number("Normal"))))
            if (const Body* resting = other->AttachedBody(); resting && resting->IsKinematic())
                if (auto* item = resting->GetComponent<ItemInGame>()) item->SetRigidbodyKinematic(false);
    }
}

void ItemInGame::SetNewTransformData(Vec3 position, Vec3 rotationEuler, Vec3 scale) {
    // A new record leaves the one given to Init untouched for its other holders. The object itself
    // isn't moved.
    placement_ = std::make_shared<ItemTransformData>(Data()->id, position, rotationEuler, scale);
}

void ItemInGame::SetVelocity(Vec3 velocity) {
    for (const auto& body : rigidList)
        if (body) body->SetVelocity(velocity);
}

void ItemInGame::LeaveBoard() {
    Owner().SetActive(false);
    ActiveFlag = UsingFlag = false;
}

void ItemInGame::ResetPhysics() {
    for (const auto& body : rigidList) {
        if (!body || body->IsKinematic()) continue;
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
}

void ItemInGame::AddForce(Vec3 force) {
    for (const auto& body : rigidList)
        if (body) body->AddForce(force);
}

const std::vector<Ref<Collider>>& ItemInGame::CollidersList() {
    // The flag, rather than an empty list, marks the search as done, so an item without colliders
    // isn't searched again. Colliders added after the first call are not picked up.
    if (!collidersKnown_) {
        collidersKnown_ = true;
        for (Collider* collider : Owner().GetComponentsInChildren<Collider>(true)) colliders_.push_back(collider);
    }
    return colliders_;
}

ItemTransformData ItemInGame::GetItemTransformDataObj() {
    return {Data()->id, ItemTransformDataPrimitive().uid, Owner()};
}

bool ItemInGame::IsDynamicItem() const { return Data() && DataService::IsSpecialFood(Data()->id); }

std::shared_ptr<DynamicItemData> ItemInGame::GetDynamicItemDataSimple() const {
    if (!IsDynamicItem()) return nullptr;
    DynamicObjectType kind;
    if (!DynamicConfigService::TryGetDynamicObjectType(Data()->id, kind)) {
        Log::Error("Cannot parse!");
        return nullptr;
    }
    auto record = DynamicItemData::Create(kind);
    if (record) record->transformDataJson = GetTransformOnlyData();
    return record;
}

void ItemInGame::OnTriggerEnter(Collider& other) {
    if (other.Owner().tag != "DestroyItem") return;
    // The item is taken off the board first, so an override of OnDeSpawnItem runs after LeaveBoard
    // has done its work.
    LeaveBoard();
    OnDeSpawnItem();
}

}  // namespace talmo
