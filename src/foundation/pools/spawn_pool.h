#pragma once
// Short-lived copies of views, used again instead of made anew. A screen holds its pools; others find them by name:
//
//     RewardUI* row = PoolManager::Get("RewardItem").Spawn(rowTemplate, &list);
//     ...
//     PoolManager::Get("RewardItem").Despawn(row);
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class SpawnPool : public Component {
    COMPONENT(SpawnPool, Component);
    FIELD(std::string, poolName);
    FIELD(bool, cullDespawned) = false;  // parked copies beyond maxDespawned go, one after each delay
    FIELD(int, maxDespawned) = 0;
    FIELD(float, timeDelayDestroy) = 0;  // seconds of game time

    // Null while the pool's scene is not loaded.
    template <class T> T* Spawn(const T& original, GameObject* parent = nullptr) {
        return static_cast<T*>(SpawnCopy(original, nullptr, parent));
    }
    template <class T>
    T* Spawn(const T& original, Vec3 position, Quat rotation, GameObject* parent = nullptr) {
        Placement placement{position, rotation};
        return static_cast<T*>(SpawnCopy(original, &placement, parent));
    }
    void Despawn(Component* copy);
    bool HandedOut(const Component& copy) const { return KeyOfHandedOut(copy) != nullptr; }
    void DespawnAll();
    void ActiveElementIsSpawn();  // shows every copy that is handed out

    int PoolElementCount() const { return Count(&Copies::spawned); }       // handed out
    int DespawnElementCount() const { return Count(&Copies::despawned); }  // parked

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    struct Placement {
        Vec3 position;
        Quat rotation;
    };
    // Copies of one template.
    struct Copies {
        std::vector<Ref<Component>> spawned;
        std::vector<Ref<Component>> despawned;  // oldest first
    };

    Component* SpawnCopy(const Component& original, const Placement* placement, GameObject* parent);
    const std::string* KeyOfHandedOut(const Component& copy) const;
    Task Cull(std::string key);
    int Count(std::vector<Ref<Component>> Copies::*list) const;

    std::map<std::string, Copies> copies_;  // its entries stay in place while a copy's own hooks spawn others
    TaskHandle cull_;
};

namespace PoolManager {

inline Dict<Ref<SpawnPool>> Pools;  // those whose screens are loaded, by name
void AddPool(const std::string& name, SpawnPool& pool);  // replaces an earlier one of that name
void RemovePool(const std::string& name, const SpawnPool& pool);  // only if it is the one registered
SpawnPool& Get(std::string_view name);  // throws when its screen is not loaded
void Return(Component& copy);            // to the pool that it came from; a copy of none is destroyed

}  // namespace PoolManager
}  // namespace talmo
