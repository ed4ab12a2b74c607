#include "foundation/pools/spawn_pool.h"

#include <stdexcept>

#include "engine/core/mistake.h"

namespace talmo {

DESCRIBE(SpawnPool)
namespace {

constexpr std::string_view kCopyMark = "(Clone)";

// Names a template; one that is itself a copy counts as its own template.
std::string KeyOf(const Component& component) {
    std::string name = component.Owner().name;
    for (std::size_t at; (at = name.find(kCopyMark)) != name.npos;) name.erase(at, kCopyMark.size());
    return component.GetType().name + "-" + name;
}

// The copy's twin of a component.
Component* Copy(const Component& original, GameObject* parent) {
    const auto& parts = original.Owner().Components();
    const auto place = std::find(parts.begin(), parts.end(), &original) - parts.begin();
    return Instantiate(original.Owner(), parent)->Components()[place];
}

// Copies under another parent die with it; they no longer count then.
void DropDestroyed(std::vector<Ref<Component>>& list) {
    std::erase_if(list, [](const Ref<Component>& copy) { return !copy; });
}

}  // namespace

void SpawnPool::OnCreate() { PoolManager::AddPool(poolName, *this); }
void SpawnPool::OnDestroy() {
    copies_.clear();
    PoolManager::RemovePool(poolName, *this);
}

Component* SpawnPool::SpawnCopy(const Component& original, const Placement* placement, GameObject* parent) {
    if (!Owner().GetScene()) return nullptr;
    Copies& copies = copies_[KeyOf(original)];
    DropDestroyed(copies.spawned);
    DropDestroyed(copies.despawned);

    Component* copy;
    const bool reused = !copies.despawned.empty();
    if (reused) {
        copy = copies.despawned.front();
        copies.despawned.erase(copies.despawned.begin());
        GameObject& object = copy->Owner();
        if (parent) object.SetParent(parent);
        object.SetLocalPosition(placement ? placement->position : Vec3(0));
        if (placement) object.SetLocalRotation(placement->rotation);
    } else {
        copy = Copy(original, parent ? parent : &Owner());
        if (placement) {
            copy->Owner().SetPosition(placement->position);
            copy->Owner().SetRotation(placement->rotation);
        }
    }
    copies.spawned.push_back(copy);
    if (reused) copy->Owner().SetActive(true);
    return copy;
}

// A copy is found by what it is, since whoever holds it may have given it another name.
const std::string* SpawnPool::KeyOfHandedOut(const Component& copy) const {
    for (const auto& [key, copies] : copies_)
        if (std::ranges::any_of(copies.spawned, [&](const auto& one) { return one == &copy; })) return &key;
    return nullptr;
}

void SpawnPool::Despawn(Component* copy) {
    if (!copy || !Object::IsAlive(copy->Id())) return;
    const std::string* key = KeyOfHandedOut(*copy);
    if (!key) return Log::Mistake("Object has been despawn or not in this pool");
    Copies& copies = copies_[*key];
    std::erase(copies.spawned, Ref<Component>(copy));
    copies.despawned.push_back(copy);
    if (cullDespawned) {
        if (DespawnElementCount() <= maxDespawned) cull_.Stop();
        else if (!cull_.IsRunning() && Owner().IsActive()) cull_ = StartTask(Cull(*key));
    }
    copy->Owner().SetActive(false);
}

// Destroys the oldest parked copy of one template after each delay, until the pool is back at its maximum.
Task SpawnPool::Cull(std::string key) {
    while (true) {
        co_await Seconds(timeDelayDestroy);
        auto& parked = copies_[key].despawned;
        DropDestroyed(parked);
        if (DespawnElementCount() <= maxDespawned || parked.empty()) co_return;
        Destroy(&parked.front()->Owner());
        parked.erase(parked.begin());
        if (DespawnElementCount() <= maxDespawned) co_return;
    }
}

void SpawnPool::DespawnAll() {
    for (auto& [key, copies] : copies_) {
        DropDestroyed(copies.spawned);
        const auto parked = std::exchange(copies.spawned, {});
        copies.despawned.insert(copies.despawned.end(), parked.begin(), parked.end());
        for (const auto& copy : parked)
            if (copy) copy->Owner().SetActive(false);
    }
}

int SpawnPool::Count(std::vector<Ref<Component>> Copies::*list) const {
    int count = 0;
    for (const auto& [key, copies] : copies_) count += int((copies.*list).size());
    return count;
}

void SpawnPool::ActiveElementIsSpawn() {
    for (auto& [key, copies] : copies_)
        for (const auto& copy : std::vector(copies.spawned))
            if (copy) copy->Owner().SetActive(true);
}

void PoolManager::AddPool(const std::string& name, SpawnPool& pool) { Pools[name] = &pool; }

void PoolManager::RemovePool(const std::string& name, const SpawnPool& pool) {
    const Ref<SpawnPool>* registered = Pools.Find(name);
    if (!registered) Log::Warning("Key pool not found!");
    else if (registered->Get() == &pool) Pools.Remove(name);
}

void PoolManager::Return(Component& copy) {
    for (const auto& [name, pool] : Pools)
        if (pool && pool->HandedOut(copy)) return pool->Despawn(&copy);
    Destroy(&copy.Owner());
}

SpawnPool& PoolManager::Get(std::string_view name) {
    const Ref<SpawnPool>* pool = Pools.Find(name);
    if (!pool || !*pool) throw std::out_of_range("No pool is named '" + std::string(name) + "'");
    return **pool;
}

}  // namespace talmo
