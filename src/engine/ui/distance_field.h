#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

// A shape's outline in short straight pieces, and how much of each pixel it covers. Places count from the origin,
// y up.
struct ShapeOutline {
    struct Piece {
        Vec2 from, to;
    };
    std::vector<Piece> pieces;
    int width = 0, height = 0;  // of the covered pixels
    int left = 0, top = 0;
    std::vector<std::uint8_t> coverage;  // top row first

    float CoverageAt(Vec2 place) const;  // 0 to 1
};

// How far each pixel is from the shape's outline: 255 deep inside, 0 far outside. Drawn with a threshold, the
// shape is sharp at every size; with a lower threshold it grows evenly, with round corners.
struct DistanceField {
    int width = 0, height = 0;
    int left = 0, top = 0;
    std::vector<std::uint8_t> values;

    static DistanceField Of(const ShapeOutline& shape, int reach);  // in pixels
};

}  // namespace talmo
