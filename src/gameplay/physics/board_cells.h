#pragma once
// A board's floor plan as whole cells, and the few large rectangles that cover it.
#include <vector>

#include "engine/core/math.h"

namespace talmo {

struct CellRect {
    int x = 0, z = 0;  // the lowest cell
    int width = 1, depth = 1;
    bool operator==(const CellRect&) const = default;
};

class BoardCells {
public:
    explicit BoardCells(const std::vector<Vec3>& tileCenters, float tileSize = 1);

    bool Has(int x, int z) const;
    const CellRect& Bounds() const { return bounds_; }

    // Few rectangles that cover exactly the tiles, or the free cells up to so far around them.
    std::vector<CellRect> Tiles() const { return Cover(bounds_, true); }
    std::vector<CellRect> Gaps(int around) const;

    // Without the thin strips and islands that only decorate its sides. What has to be reached stays inside.
    CellRect MainRectangle(const std::vector<Vec3>& reachable) const;

    // In the world: the middle of a rectangle on the ground, and its size.
    Vec3 Center(const CellRect& rect) const;
    Vec3 Size(const CellRect& rect) const { return {float(rect.width) * size_, 0, float(rect.depth) * size_}; }

private:
    std::vector<CellRect> Cover(const CellRect& area, bool tiles) const;

    float size_;
    Vec3 origin_{0};  // the middle of cell (0, 0)
    CellRect bounds_{0, 0, 0, 0};
    std::vector<char> cells_;
};

}  // namespace talmo
