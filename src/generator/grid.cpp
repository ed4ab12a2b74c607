/*
 * Tests where blocks fit on a ground of cell counters and marks the cells of those that are
 * placed. PlaceBlock checks nothing itself, so CanPlaceBlock has to come first, as in
 * PlaceCenterBlock.
 */
#include "generator/grid.h"

namespace talmo {

bool Grid::Contains(const GridBlock& block) const {
    return block.x >= 0 && block.y >= 0 && block.x + block.size.width <= size_.width &&
           block.y + block.size.height <= size_.height;
}

bool Grid::CanPlaceBlock(const GridBlock& block) const {
    if (!Contains(block)) return false;
    for (int x = block.x; x < block.x + block.size.width; ++x)
        for (int y = block.y; y < block.y + block.size.height; ++y)
            if (At(x, y) > Free) return false;
    return true;
}

void Grid::PlaceBlock(const GridBlock& block) {
    for (int x = block.x; x < block.x + block.size.width; ++x)
        for (int y = block.y; y < block.y + block.size.height; ++y) ++At(x, y);
}

void Grid::PlaceCenterBlock(GridSize size) {
    // Each half is rounded down separately: a width of 3 on 10 starts at 5 - 1 = 4.
    const GridBlock block{size_.width / 2 - size.width / 2, size_.height / 2 - size.height / 2, size};
    if (CanPlaceBlock(block)) PlaceBlock(block);
}

bool Grid::HasMinimumEmptySpace(GridSize size) const {
    // For each cell, the side of the largest empty square that ends there.
    if (size.width == size.height) {
        std::vector<int> below(std::size_t(size_.height) + 1), here(below);
        for (int x = 0; x < size_.width; ++x) {
            for (int y = 0; y < size_.height; ++y) {
                const std::size_t at = std::size_t(y) + 1;
                // Neighbouring squares of sides 2, 2 and 1 allow a side of 2 here. Index 0 stays 0
                // and serves as the border.
                here[at] = At(x, y) == Taken ? 0 : 1 + std::min({below[at], below[at - 1], here[at - 1]});
                if (here[at] >= size.width) return true;
            }
            std::swap(below, here);
        }
        return false;
    }
    for (int x = 0; x + size.width <= size_.width; ++x) {
        for (int y = 0; y + size.height <= size_.height; ++y) {
            bool isEmpty = true;
            // Walks the block column by column: in a 2x3 block, i = 4 is the cell at x + 1, y + 1.
            for (int i = 0; isEmpty && i < size.Area(); ++i) isEmpty = At(x + i / size.height, y + i % size.height) != Taken;
            if (isEmpty) return true;
        }
    }
    return false;
}

Grid Grid::CutCenter(GridSize size) const {
    Grid cut(size);
    // The size must fit within the grid, since the copy below is not checked.
    const int left = (size_.width - size.width) / 2, below = (size_.height - size.height) / 2;
    for (int x = 0; x < size.width; ++x)
        for (int y = 0; y < size.height; ++y) cut.At(x, y) = At(x + left, y + below);
    return cut;
}

}  // namespace talmo
