#pragma once
// A tile of the board's floor, and the decorations that may lie on it.
#include "level/board/item_in_game.h"
#include "level/map/tile_data.h"

namespace talmo {

struct MapTileProps : PropsBase {
    RECORD_FROM(MapTileProps, PropsBase)
    FIELD(int, type) = 0;
};

class MapTile : public Component {
    COMPONENT(MapTile, Component);
    FIELD(MapTileProps, mapTileProps);

    void Init(const TileData& tileData);
    const std::string& GetId() const { return mapTileProps.id; }
    void TurnOffPhysics();  // the level editor's tiles
};

class TileDecor : public Component {
    COMPONENT(TileDecor, Component);
    FIELD(std::vector<Ref<GameObject>>, tileDecorList);
    FIELD(int, spawnPercent) = 100;
    FIELD(int, minAmount) = 0;
    FIELD(int, maxAmount) = 3;
    FIELD(float, randomRange) = 0.5f;
    FIELD(float, randomScaleMin) = 0.5f;
    FIELD(float, randomScaleMax) = 1;

    void Init();  // once in the tile's life: a pooled tile keeps what it got

protected:
    void OnEnable() override { Init(); }

private:
    bool initialized_ = false;
};

}  // namespace talmo
