/*
 * Chooses tiles for a set of floor cells by looking at the four sides of each. Floor cells get
 * their tile in the first pass, which also notes the empty cells around them; the second pass
 * finds inner corners among those.
 */
#include "level/map/tile_outline.h"

#include <bit>
#include <map>

#include "data/ids/data_service.h"

namespace talmo {
namespace {

// Clockwise, as tiles turn.
const Editor_TilePosData kSides[4] = {Editor_TilePosData::up, Editor_TilePosData::right, Editor_TilePosData::down,
                                      Editor_TilePosData::left};

// Of exactly two sides that meet, the second one; -1 otherwise.
int MeetingSide(unsigned sides) {
    // Sides are bits in the order of kSides. Up and right, 1 | 2, give 1; left and up, 8 | 1, wrap
    // round to 0; up and down, 1 | 4, match no pair.
    for (int side = 0; side < 4; ++side)
        if (const int next = (side + 1) % 4; sides == (1u << side | 1u << next)) return next;
    return -1;
}

}  // namespace

bool IsFloor(std::string_view tileId) {
    bool ok;
    const int type = DataService::GetItemType(tileId, ok);
    // Types are compared without their hundreds: 106 counts as 6, an inner corner.
    return ok && type % 100 != int(OutlineTileType::InnerCorner);
}

std::vector<OutlineTile> OutlineOf(const std::set<Editor_TilePosData>& floor) {
    std::vector<OutlineTile> tiles;
    std::map<Editor_TilePosData, unsigned> around;  // empty cells, by the sides on which they lie of floor cells
    for (const Editor_TilePosData& cell : floor) {
        unsigned open = 0;
        for (int side = 0; side < 4; ++side) {
            const Editor_TilePosData beside = cell.Add(kSides[side]);
            if (floor.contains(beside)) continue;
            open |= 1u << side;
            // The side is seen from the floor cell, so an empty cell above floor notes up.
            around[beside] |= 1u << side;
        }
        // Three or four open sides match no branch either, and the cell is left out.
        if (!open) tiles.push_back({cell, OutlineTileType::Floor, 0});
        else if (std::has_single_bit(open)) tiles.push_back({cell, OutlineTileType::Edge, std::countr_zero(open)});
        else if (const int dir = MeetingSide(open); dir >= 0) tiles.push_back({cell, OutlineTileType::Corner, dir});
    }
    for (const auto& [cell, sides] : around)
        if (const int dir = MeetingSide(sides); dir >= 0) tiles.push_back({cell, OutlineTileType::InnerCorner, dir});
    return tiles;
}

}  // namespace talmo
