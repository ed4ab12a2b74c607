#pragma once
// Which cells of a level's ground are taken. Whoever places something adds 1 to its cells.
#include <vector>

namespace talmo {

struct GridSize {
    int width = 0, height = 0;
    int Area() const { return width * height; }
    bool Fits(GridSize other) const { return other.width <= width && other.height <= height; }
    auto operator<=>(const GridSize&) const = default;
};

struct GridBlock {
    int x = 0, y = 0;  // its lowest cell
    GridSize size;
    bool Overlaps(const GridBlock& other) const {
        return x < other.x + other.size.width && other.x < x + size.width && y < other.y + other.size.height &&
               other.y < y + size.height;
    }
};

class Grid {
public:
    enum Cell { Free = 0, Taken = 1, Gap = 2 };

    explicit Grid(GridSize size = {}) : size_(size), cells_(std::size_t(size.Area())) {}

    GridSize Size() const { return size_; }
    int& At(int x, int y) { return cells_[std::size_t(x * size_.height + y)]; }
    int At(int x, int y) const { return cells_[std::size_t(x * size_.height + y)]; }

    bool Contains(const GridBlock& block) const;
    bool CanPlaceBlock(const GridBlock& block) const;
    void PlaceBlock(const GridBlock& block);
    void PlaceCenterBlock(GridSize size);  // where it is free
    // Some place of this size that nothing was placed on. Gaps of the ground count too: a look before the real try.
    bool HasMinimumEmptySpace(GridSize size) const;
    Grid CutCenter(GridSize size) const;

private:
    GridSize size_;
    std::vector<int> cells_;
};

}  // namespace talmo
