#pragma once
// Whatever lies on the board and can fall into the hole. The kinds of items are the gameplay's.
#include <memory>

#include "engine/core/hook.h"
#include "engine/physics/listeners.h"
#include "level/items/item_transform_data.h"

namespace talmo {

class Body;
class Collider;
struct DynamicItemData;

// What one kind of item or tile is; set in its template.
struct PropsBase {
    RECORD(PropsBase)
    virtual ~PropsBase() = default;
    FIELD(std::string, id);
    const std::string& GetId() const { return id; }
};

struct ItemInGameProps : PropsBase {
    RECORD_FROM(ItemInGameProps, PropsBase)
    virtual void InitData(const std::string& newId) { id = newId; }
};

class ItemInGame : public TriggerListener {
    COMPONENT(ItemInGame, TriggerListener);
    FIELD(std::vector<Ref<Body>>, rigidList);  // all of its object's when the template names none

    // The kind's props; each kind has its own record.
    virtual ItemInGameProps* Data() const = 0;
    virtual bool IsFood() const { return false; }  // food rests until something wakes it

    ItemTransformData& ItemTransformDataPrimitive();  // where it was put
    virtual void SetNewUid(const std::string& newUid);
    virtual void Init(const std::shared_ptr<ItemTransformData>& placement);
    virtual void SetCollidersLayer(std::string_view layerName);
    virtual void OnDeSpawnItem() {}  // it fell into a kill volume and is off the board
    virtual void SetRigidbodyKinematic(bool isKinematic);

    void SetNewTransformData(Vec3 position, Vec3 rotationEuler, Vec3 scale);
    void SetVelocity(Vec3 velocity);
    virtual void LeaveBoard();
    void ResetPhysics();
    void AddForce(Vec3 force);
    const std::vector<Ref<Collider>>& CollidersList();

    ItemTransformData GetItemTransformDataObj();  // of its present pose
    std::string GetItemTransformData() { return GetItemTransformDataObj().ToString(); }
    std::string GetTransformOnlyData() const { return ItemTransformData::GetTransformDataJson(Owner()); }
    bool IsDynamicItem() const;
    // For the level editor: the record of a dynamic item at its present pose.
    std::shared_ptr<DynamicItemData> GetDynamicItemDataSimple() const;
    void Test_GetCurrentData() { Log::Error("Current data: " + GetItemTransformData()); }

    bool ActiveFlag = false;  // on the board
    bool UsingFlag = false;   // handed out by its pool

    void OnTriggerEnter(Collider& other) override;

protected:
    void OnCreate() override;

private:
    void WakeWhatLiesOn(const Body& body);

    std::shared_ptr<ItemTransformData> placement_;
    std::vector<Ref<Collider>> colliders_;
    bool collidersKnown_ = false;
};

}  // namespace talmo
