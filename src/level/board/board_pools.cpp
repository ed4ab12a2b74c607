/*
 * Hands out the board's items and tiles, from a pool of hidden ones with the same id if there are
 * any, otherwise as a copy of the level's template. What is handed out is also kept in a list, so
 * that everything can be returned or destroyed at once. Tiles leave that list when they are
 * returned; items stay in it until all are returned, and their flags keep them from being pooled
 * twice.
 */
#include "level/board/board_pools.h"

#include "foundation/text/c_log.h"
#include "level/board/map_tile.h"

namespace talmo {
namespace {

// Takes the object that has waited longest. wasPooled tells an empty pool from an entry whose
// object is gone: both give null, but only the empty pool makes the callers copy a template.
template <class T>
T* TakeFromPool(std::map<std::string, std::vector<Ref<T>>>& pools, const std::string& id, GameObject* parent,
                bool& wasPooled) {
    auto pool = pools.find(id);
    wasPooled = pool != pools.end() && !pool->second.empty();
    if (!wasPooled) return nullptr;
    T* object = pool->second.front();
    pool->second.erase(pool->second.begin());
    if (object) {
        object->Owner().SetParent(parent, false);
        object->Owner().SetActive(true);
    }
    return object;
}

// An id without a template gives null silently, while one that is listed with an empty reference
// is also logged.
template <class T>
T* CopyTemplate(const Dict<Ref<T>>& templates, const std::string& id, GameObject* parent, const char* complaint) {
    const Ref<T>* original = templates.Find(id);
    if (!original) return nullptr;
    if (!*original) {
        Log::Warning(complaint);
        return nullptr;
    }
    T* object = Instantiate(**original, parent);
    object->Owner().SetActive(true);
    return object;
}

// An object may be listed twice, or be listed and pooled; destroyed ones read as null.
template <class T>
void DestroyAll(std::vector<Ref<T>>& list) {
    for (const Ref<T>& object : list)
        if (object) DestroyNow(&object->Owner());
    list.clear();
}

}  // namespace

ItemInGame* BoardPools::SpawnItem(const std::string& id, GameObject* parent) {
    bool wasPooled;
    ItemInGame* item = TakeFromPool(itemInGamePoolDic_, id, parent, wasPooled);
    if (!wasPooled)
        item = CopyTemplate(templates_.items, id, parent, "Id cannot be found at item assets dictionary!");
    if (!item) return nullptr;
    // An item that still counts as in use is logged and handed out all the same, but not listed
    // again.
    if (item->UsingFlag) CLog::LogError("Lỗi item " + item->Owner().name, item);
    else usingItemInGameList_.push_back(item);
    return item;
}

MapTile* BoardPools::SpawnTile(const std::string& id, GameObject* parent) {
    bool wasPooled;
    MapTile* tile = TakeFromPool(mapTilePoolDic_, id, parent, wasPooled);
    if (!wasPooled) tile = CopyTemplate(templates_.tiles, id, parent, "Id cannot be found at tile assets dictionary!");
    if (tile) usingMapTileList_.push_back(tile);
    return tile;
}

void BoardPools::DeSpawnItem(ItemInGame* item) {
    // Both flags must be set, and both are cleared below, so returning an item a second time does
    // nothing.
    if (!item || !item->ActiveFlag || !item->UsingFlag) return;
    item->Owner().SetActive(false);
    itemInGamePoolDic_[item->Data()->id].push_back(item);
    item->ActiveFlag = item->UsingFlag = false;
}

void BoardPools::DeSpawnTile(MapTile* tile) {
    if (!tile) return;
    // Handed out no longer: returning all of them must not pool it a second time.
    std::erase(usingMapTileList_, Ref<MapTile>(tile));
    tile->Owner().SetActive(false);
    mapTilePoolDic_[tile->GetId()].push_back(tile);
}

void BoardPools::DeSpawnAllPools() {
    for (auto item = usingItemInGameList_.rbegin(); item != usingItemInGameList_.rend(); ++item) DeSpawnItem(*item);
    usingItemInGameList_.clear();
    // The list is emptied before the loop, because DeSpawnTile erases from it and would otherwise
    // disturb the iteration.
    for (const Ref<MapTile>& tile : std::exchange(usingMapTileList_, {})) DeSpawnTile(tile);
}

void BoardPools::ReleaseAllPools() {
    DestroyAll(usingItemInGameList_);
    DestroyAll(usingMapTileList_);
    // The pools go after the lists of used objects; an item found in both has already been
    // destroyed and is skipped here.
    for (auto& [id, pool] : std::exchange(itemInGamePoolDic_, {})) DestroyAll(pool);
    for (auto& [id, pool] : std::exchange(mapTilePoolDic_, {})) DestroyAll(pool);
}

void BoardPools::DestroyTile(MapTile* tile) {
    if (!tile) return;
    // A tile is either in use or pooled, so the pool of its id is searched only when the first
    // list didn't have it. Both come before the destruction, since the id is read from the tile.
    if (std::erase(usingMapTileList_, Ref<MapTile>(tile)) == 0)
        if (auto pool = mapTilePoolDic_.find(tile->GetId()); pool != mapTilePoolDic_.end())
            std::erase(pool->second, Ref<MapTile>(tile));
    DestroyNow(&tile->Owner());
}

}  // namespace talmo
