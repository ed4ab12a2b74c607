#pragma once
// The board: puts tiles and items of the loaded level into the scene when they come into view.
#include <memory>
#include <vector>

#include "level/board/board_pools.h"
#include "level/board/board_view.h"
#include "level/board/level_map_data_handler.h"
#include "level/board/map_tile.h"

namespace talmo {

class MapController : public Component {
    COMPONENT(MapController, Component);
    FIELD(Ref<BoardView>, cameraView);
    FIELD(Ref<GameObject>, itemContainer);
    FIELD(Ref<GameObject>, tileContainer);

    using Placement = std::shared_ptr<ItemTransformData>;

    void InitDataHandler(const LevelMapDataBase& level, BoardTemplates templates);
    Task IEPreloadAssets();        // what the first view needs, over several frames
    void CheckAndSpawnObjects();   // each frame

    ItemInGame* SpawnItemInContainer(const std::string& id);
    bool IsObjectsEmpty() const;   // nothing is left to catch; event items don't count
    bool IsActivatingItemInGameEmpty() const;
    bool IsNormalMap() const { return handler_ && handler_->mapType == LevelMapDataBase::MapType::Normal; }
    bool IsBonusCoinMap() const { return handler_ && handler_->mapType == LevelMapDataBase::MapType::BonusCoin; }
    bool CheckHasBomb() const { return origin_ && origin_->HasBomb(); }

    // Objects whose kind is still asked for.
    std::vector<ItemInGame*> GetObjectiveItemList(bool includeActive) const;
    std::vector<Placement> GetObjectiveItemTransformList() const;

    BoardPools& Pools() { return pools_; }
    talmo::LevelMapDataHandler* LevelMapDataHandler() const { return handler_.get(); }
    const std::shared_ptr<LevelMapDataBase>& OriginalLevelMapData() const { return origin_; }
    const std::vector<Ref<ItemInGame>>& SpawnedItems() const { return itemInGame_; }
    const std::vector<Ref<MapTile>>& SpawnedTiles() const { return mapTiles_; }

    static inline Signal<> onPreload;                                 // a level's board is about to be set up
    static inline Signal<ItemInGame&, const Placement&> onSpawned;    // the compass follows its items
    static inline Signal<> onTilesPlaced;                             // the floor changed

private:
    bool SpawnTile(const TileData& data);
    ItemInGame* SpawnItem(const Placement& placement, bool isMapItem);
    void WakeAllButFood();
    bool IsRequired(const std::string& id) const;

    std::vector<Ref<ItemInGame>> itemInGame_;  // those caught since too
    std::vector<Ref<MapTile>> mapTiles_;
    std::shared_ptr<LevelMapDataBase> origin_;
    std::unique_ptr<talmo::LevelMapDataHandler> handler_;
    BoardPools pools_;
};

}  // namespace talmo
