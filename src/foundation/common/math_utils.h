#pragma once
#include <utility>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

namespace MathUtils {

int BoundedInt(std::int64_t value);  // a sum that an int can't hold ends at its limit

float Map(float value, float currentMin, float currentMax, float mappingMin, float mappingMax);
float MapClamped(float value, float currentMin, float currentMax, float mappingMin, float mappingMax);
float NormalizeAngle(float angle);  // in [0, 360)
Vec3 NormalizeEuler(Vec3 angles);

// Runs of `amount` places on a ring of n, going on from startIndex; both ends of each pair belong to it.
using IndexRanges = std::vector<std::pair<int, int>>;
IndexRanges GetCircleRanges(int n, int startIndex, int amount);
IndexRanges GetCircleRangesReverse(int n, int startIndex, int amount);  // pairs are (high, low)
bool IsIndexHidden(int index, bool reverse, const IndexRanges& ranges);

}  // namespace MathUtils

namespace MathExtensions {
Vec3 CubicBezier(Vec3 start, Vec3 controlIn, Vec3 controlOut, Vec3 end, float t);
}

}  // namespace talmo
