/*
 * Builds the ground of a level in steps that share one set of cells. A grid with gaps is drawn
 * first, its cells that are no gap become tiles around the world's middle, and strips and islands
 * are put around them. Then thinly connected tiles are removed, and the outline of what is left is
 * written out as a table by tile type. The steps read the set as it stands, so tiles added after
 * the clean-up would escape it, and islands have to come after the strips they keep clear of.
 */
#include "generator/tile_map.h"

#include "engine/core/log.h"
#include "level/map/tile_outline.h"

namespace talmo {

// --- Gaps -----------------------------------------------------------------------------------------

Grid TileMap::GetMapTilesMatrix(GridSize size, const GapsConfig& gaps, Dice& dice) {
    // Each gap is kept as a rim block, one cell wider on every side, and rims may not overlap. The
    // 3x3 block in the middle is kept from the start, so no rim reaches it, though its cells stay
    // free in the grid.
    constexpr int kAttempts = 100;
    Grid grid(size);
    std::vector<GridBlock> kept = {{size.width / 2 - 1, size.height / 2 - 1, {3, 3}}};
    std::vector<GridBlock> places;
    // Leaves room for the largest gap: with width 20 and largest width 4, x runs from 2 to 13, and
    // a rim ends at column 18 - 1 = 17 at most.
    const int right = size.width - gaps.largest.width - 2, top = size.height - gaps.largest.height - 2;
    for (int x = 2; gaps.most > 0 && x < right; ++x)
        for (int y = 2; y < top; ++y)
            if (!GridBlock{x, y, {1, 1}}.Overlaps(kept[0])) places.push_back({x, y, {}});

    const auto tryOne = [&] {
        // Swapping with the last place removes the drawn one without shifting the list. A place
        // that fails is gone for the later gaps too.
        std::swap(dice.OneOf(places), places.back());
        GridBlock gap = places.back();
        places.pop_back();
        gap.size.width = dice.Range(gaps.smallest.width, gaps.largest.width + 1);
        gap.size.height = dice.Range(gaps.smallest.height, gaps.largest.height + 1);
        const GridBlock rim{gap.x - 1, gap.y - 1, {gap.size.width + 2, gap.size.height + 2}};
        if (!grid.Contains(rim) || std::ranges::any_of(kept, [&](const GridBlock& other) { return rim.Overlaps(other); }))
            return false;
        kept.push_back(rim);
        for (int x = rim.x; x < rim.x + rim.size.width; ++x)
            for (int y = rim.y; y < rim.y + rim.size.height; ++y)
                if (GridBlock{x, y, {1, 1}}.Overlaps(gap)) grid.At(x, y) = Grid::Gap;
                else if (grid.At(x, y) == Grid::Free) grid.At(x, y) = Grid::Taken;
        return true;
    };
    // The attempts are counted anew for each gap; one that finds no place is given up and the next
    // still gets its turn.
    for (int left = dice.Range(0, gaps.most + 1); left > 0 && !places.empty(); --left) {
        int attempts = 0;
        while (!places.empty() && attempts < kAttempts && !tryOne()) ++attempts;
        if (places.empty() || attempts == kAttempts)
            Log::Warning("Không thể tìm vị trí hợp lệ sau " + std::to_string(kAttempts) + " lần thử");
    }
    return grid;
}

// --- Tiles ----------------------------------------------------------------------------------------

void TileMap::GenerateMapFromMatrix(const Grid& grid) {
    // Rim cells become tiles as well; the rim only matters in the grid. Width 5 gives x from -2 to
    // 2.
    const GridSize size = grid.Size();
    for (int x = 0; x < size.width; ++x)
        for (int y = 0; y < size.height; ++y)
            if (grid.At(x, y) != Grid::Gap) Put(x - size.width / 2, y - size.height / 2);
}

void TileMap::Decorate(GridSize size, Dice& dice) {
    const int right = size.width / 2, top = size.height / 2;
    for (auto [x, z] : {std::pair(1, 1), {-1, 1}, {-1, -1}, {1, -1}}) {
        const int row = dice.Range(2, right - 1), column = dice.Range(2, top - 1);
        // Starts at -1 to fill the corner tile outside both sides. With right 5 and row 2 the
        // strip covers x 6, 5 and 4; without the corner the ends would hang loose.
        for (int i = -1; i < row; ++i) Put(x * (right - i), z * (top + 1));
        for (int i = 0; i < column; ++i) Put(x * (right + 1), z * (top - i));
    }
    AddIsland(top + 2, 1, true, size, dice);
    AddIsland(top + 2, -1, true, size, dice);
    AddIsland(right + 1, -1, false, size, dice);
    AddIsland(right + 1, 1, false, size, dice);
}

// Two tiles deep, at one tile's distance from everything else.
void TileMap::AddIsland(int firstDistance, int way, bool alongX, GridSize size, Dice& dice) {
    const int length = dice.Range(2, 4), half = (alongX ? size.width : size.height) / 2;
    const int from = dice.Range(5 - half, half - 5);
    const auto cell = [&](int along, int away) {
        return alongX ? Editor_TilePosData{along, way * away} : Editor_TilePosData{way * away, along};
    };
    const int last = firstDistance + (alongX ? 2 : 3);
    for (int away = firstDistance; away <= last; ++away)
        for (int along = from - 1; along <= from + length; ++along)
            if (tiles_.contains(cell(along, away))) return;
    for (int away = firstDistance + 1; away <= firstDistance + 2; ++away)
        for (int along = from; along < from + length; ++along) tiles_.insert(cell(along, away));
}

// --- Edges and corners ----------------------------------------------------------------------------

void TileMap::NormalizeTiles() {
    // A tile needs two of its four neighbours. Removing one can loosen the next, hence the passes
    // until nothing goes; a 2x2 island survives, as each of its tiles has exactly two.
    const auto isLoose = [this](const Editor_TilePosData& cell) {
        using Cell = Editor_TilePosData;
        return std::ranges::count_if(std::array{Cell::up, Cell::right, Cell::down, Cell::left},
                                     [&](const Cell& way) { return tiles_.contains(cell.Add(way)); }) < 2;
    };
    while (std::erase_if(tiles_, isLoose) > 0) continue;
}

LevelMapDataBase::TileTable TileMap::DicTilesToData() const {
    std::vector<OutlineTile> outline = OutlineOf(tiles_);
    // Puts the entries under each key in the order of their cells, whatever order the outline
    // comes in.
    std::ranges::sort(outline, {}, &OutlineTile::cell);
    LevelMapDataBase::TileTable table;
    for (const OutlineTile& tile : outline) {
        TilePosData placed;
        placed.dir = tile.dir;
        placed.pos = {float(tile.cell.x), 0, float(tile.cell.z)};
        table["m." + std::to_string(int(tile.type)) + "." + std::to_string(theme_)].push_back(placed);
    }
    return table;
}

}  // namespace talmo
