#pragma once
// The ground of a generated level: a rectangle, perhaps with gaps, whose sides are dressed with strips and islands.
#include <set>

#include "generator/dice.h"
#include "generator/grid.h"
#include "level/map/level_map_data.h"

namespace talmo {

struct GapsConfig {
    int most = 0;
    GridSize smallest, largest;
};

class TileMap {
public:
    explicit TileMap(int theme) : theme_(theme) {}

    // Gaps keep away from each other, from the border and from where the hole starts; their rims stay free of items.
    static Grid GetMapTilesMatrix(GridSize size, const GapsConfig& gaps, Dice& dice);

    void Put(int x, int z) { tiles_.insert({x, z}); }
    void GenerateMapFromMatrix(const Grid& grid);       // its middle at the world's
    void Decorate(GridSize size, Dice& dice);           // strips along the corners, an island beside each side
    void NormalizeTiles();                              // loose ends go
    LevelMapDataBase::TileTable DicTilesToData() const;

private:
    void AddIsland(int firstDistance, int way, bool alongX, GridSize size, Dice& dice);

    int theme_;
    std::set<Editor_TilePosData> tiles_;
};

}  // namespace talmo
