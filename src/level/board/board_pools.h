#pragma once
// Where the board takes its objects from: copies of the level's templates. Objects that leave the board are hidden
// and used again; a level's end destroys them all.
#include <map>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class ItemInGame;
class MapTile;

// Of one level, by the id that lies on its board.
struct BoardTemplates {
    Dict<Ref<ItemInGame>> items;
    Dict<Ref<MapTile>> tiles;
};

class BoardPools {
public:
    void SetTemplates(BoardTemplates templates) { templates_ = std::move(templates); }

    ItemInGame* SpawnItem(const std::string& id, GameObject* parent);
    MapTile* SpawnTile(const std::string& id, GameObject* parent);
    void DeSpawnItem(ItemInGame* item);
    void DeSpawnTile(MapTile* tile);
    void DeSpawnAllPools();
    void ReleaseAllPools();  // destroys them
    void DestroyTile(MapTile* tile);

private:
    BoardTemplates templates_;
    std::map<std::string, std::vector<Ref<ItemInGame>>> itemInGamePoolDic_;
    std::map<std::string, std::vector<Ref<MapTile>>> mapTilePoolDic_;
    std::vector<Ref<ItemInGame>> usingItemInGameList_;
    std::vector<Ref<MapTile>> usingMapTileList_;
};

}  // namespace talmo
