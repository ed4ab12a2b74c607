#pragma once
// Which tile lies where, so that a board's rim is closed.
#include <set>
#include <vector>

#include "level/map/tile_data.h"

namespace talmo {

ENUM(OutlineTileType, Floor = 0, Corner = 4, Edge = 5, InnerCorner = 6)

// Items and the hole stand on floor; inner corners lie beside it.
bool IsFloor(std::string_view tileId);

struct OutlineTile {
    Editor_TilePosData cell;
    OutlineTileType type;
    int dir;  // quarter turns
};

// Edges show to the far side, corners to the far left. Inner corners lie in the empty cells of the board's inside
// angles. A cell that is open to opposite sides gets no tile: none closes a strip.
std::vector<OutlineTile> OutlineOf(const std::set<Editor_TilePosData>& floor);

}  // namespace talmo
