/*
 * Turns tile centres into a grid of cells and describes the board in rectangles of cells. Cells
 * count from the lowest tile in x and z, so those before it are negative, and Has takes everything
 * outside the bounds as empty. Cover packs tiles or gaps into rectangles, Gaps runs it over a
 * widened area, and MainRectangle trims thin outer lines off the bounds. Center leads from cells
 * back to world positions.
 */
#include "gameplay/physics/board_cells.h"

#include <algorithm>
#include <cmath>

namespace talmo {

BoardCells::BoardCells(const std::vector<Vec3>& tileCenters, float tileSize) : size_(tileSize) {
    if (tileCenters.empty()) return;
    Vec3 high = origin_ = tileCenters[0];
    for (const Vec3& tile : tileCenters) origin_ = glm::min(origin_, tile), high = glm::max(high, tile);
    // Rounding forgives small errors in placement: with size 2 and origin -4, a tile at 1.98 gives
    // 2.99 and so cell 3. The size must not be zero.
    const auto cell = [&](float from, float to) { return int(std::lround((to - from) / size_)); };
    // Both end tiles count, hence the 1: from -4 to 4 at size 2 there are 4 steps but 5 cells.
    bounds_ = {0, 0, cell(origin_.x, high.x) + 1, cell(origin_.z, high.z) + 1};
    cells_.resize(std::size_t(bounds_.width) * std::size_t(bounds_.depth));
    for (const Vec3& tile : tileCenters)
        cells_[std::size_t(cell(origin_.z, tile.z) * bounds_.width + cell(origin_.x, tile.x))] = 1;
}

bool BoardCells::Has(int x, int z) const {
    return x >= 0 && z >= 0 && x < bounds_.width && z < bounds_.depth && cells_[std::size_t(z * bounds_.width + x)];
}

std::vector<CellRect> BoardCells::Gaps(int around) const {
    // A margin of 1 around a 5 by 3 board searches 7 by 5 cells, starting at (-1, -1).
    return Cover({-around, -around, bounds_.width + 2 * around, bounds_.depth + 2 * around}, false);
}

std::vector<CellRect> BoardCells::Cover(const CellRect& area, bool tiles) const {
    std::vector<char> done(std::size_t(area.width) * std::size_t(area.depth));
    const auto taken = [&](int x, int z) -> char& { return done[std::size_t(z * area.width + x)]; };
    // Marks are kept relative to the area, while Has wants board cells. A cell already taken no
    // longer counts as open, so rectangles never overlap.
    const auto open = [&](int x, int z) { return !taken(x, z) && Has(area.x + x, area.z + z) == tiles; };
    std::vector<CellRect> found;
    for (int z = 0; z < area.depth; ++z) {
        for (int x = 0; x < area.width; ++x) {
            if (!open(x, z)) continue;
            // Grows to the right first, then down by whole rows. Three open cells above a single
            // one at the left give a 3 by 1 rectangle and then a 1 by 1.
            int width = 1, depth = 1;
            while (x + width < area.width && open(x + width, z)) ++width;
            const auto rowOpen = [&](int row) {
                for (int i = 0; i < width; ++i)
                    if (!open(x + i, row)) return false;
                return true;
            };
            while (z + depth < area.depth && rowOpen(z + depth)) ++depth;
            for (int j = 0; j < depth; ++j)
                for (int i = 0; i < width; ++i) taken(x + i, z + j) = 1;
            found.push_back({area.x + x, area.z + z, width, depth});
        }
    }
    return found;
}

CellRect BoardCells::MainRectangle(const std::vector<Vec3>& reachable) const {
    constexpr float kDecoration = 0.35f;  // outer lines with fewer tiles than this are no place to play on
    const auto fill = [&](const CellRect& line) {
        int tiles = 0;
        for (int z = line.z; z < line.z + line.depth; ++z)
            for (int x = line.x; x < line.x + line.width; ++x) tiles += Has(x, z);
        const Vec3 center = Center(line), half = Size(line) * 0.5f;
        // A line that holds a reachable point counts as full, so it is never trimmed, however few
        // tiles it has.
        const bool needed = std::any_of(reachable.begin(), reachable.end(), [&](const Vec3& point) {
            return std::abs(point.x - center.x) <= half.x && std::abs(point.z - center.z) <= half.z;
        });
        return needed ? 1 : float(tiles) / float(line.width * line.depth);
    };
    CellRect rest = bounds_;
    // Each pass takes off one line, and the last row or column always stays.
    while (rest.width > 1 && rest.depth > 1) {
        const CellRect without[] = {{rest.x + 1, rest.z, rest.width - 1, rest.depth},
                                    {rest.x, rest.z, rest.width - 1, rest.depth},
                                    {rest.x, rest.z + 1, rest.width, rest.depth - 1},
                                    {rest.x, rest.z, rest.width, rest.depth - 1}};
        // The order must match that of the rectangles above, because the position of the smallest
        // share picks the one to keep.
        const float shares[] = {fill({rest.x, rest.z, 1, rest.depth}),
                                fill({rest.x + rest.width - 1, rest.z, 1, rest.depth}),
                                fill({rest.x, rest.z, rest.width, 1}),
                                fill({rest.x, rest.z + rest.depth - 1, rest.width, 1})};
        // Only one line goes at a time, since its removal changes the shares of those that cross
        // it: a row with 3 tiles in 9 cells has 0.33, but after losing an empty end cell it has
        // 0.375 and stays.
        const auto emptiest = std::min_element(std::begin(shares), std::end(shares));
        if (*emptiest >= kDecoration) break;
        rest = without[emptiest - shares];
    }
    return rest;
}

Vec3 BoardCells::Center(const CellRect& rect) const {
    // The middle lies half of width - 1 cells past the first centre: 4 cells from x 0 give 1.5,
    // between cells 1 and 2.
    return {origin_.x + (float(rect.x) + float(rect.width - 1) / 2) * size_, 0,
            origin_.z + (float(rect.z) + float(rect.depth - 1) / 2) * size_};
}

}  // namespace talmo
