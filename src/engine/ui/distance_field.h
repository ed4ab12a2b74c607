#pragma once
#include <cstdint>
#include <vector>

namespace talmo {

// How much of each pixel a shape covers, at several times the final size. Places count from the origin, y up.
struct Coverage {
    static constexpr int kFiner = 2;
    int width = 0, height = 0;
    int left = 0, top = 0;
    std::vector<std::uint8_t> values;  // top row first
};

// How far each pixel is from the shape's outline: 255 deep inside, 0 far outside. Drawn with a threshold, the
// shape is sharp at every size; with a lower threshold it grows evenly, with round corners.
struct Distances {
    int width = 0, height = 0;
    float left = 0, top = 0;
    std::vector<std::uint8_t> values;

    static Distances FromCoverage(const Coverage& coverage, int reach);  // reach in final pixels
};

}  // namespace talmo
