/*
 * Number helpers for mapping ranges, wrapping angles, index runs on a ring and Bezier curves. The
 * two ring functions cut a run that passes the end of the ring into at most two pairs, which
 * IsIndexHidden then searches.
 */
#include "foundation/common/math_utils.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace talmo {
namespace MathUtils {

int BoundedInt(std::int64_t value) { return int(std::clamp<std::int64_t>(value, INT_MIN, INT_MAX)); }

float Map(float value, float currentMin, float currentMax, float mappingMin, float mappingMax) {
    const float range = currentMax - currentMin;
    // An empty source range would divide by zero. Values outside the range are extrapolated, not
    // held.
    if (range == 0) return mappingMin;
    return (value - currentMin) * (mappingMax - mappingMin) / range + mappingMin;
}

float MapClamped(float value, float currentMin, float currentMax, float mappingMin, float mappingMax) {
    // std::clamp needs its bounds in order, and the mapping may run downwards.
    return std::clamp(Map(value, currentMin, currentMax, mappingMin, mappingMax), std::min(mappingMin, mappingMax),
                      std::max(mappingMin, mappingMax));
}

float NormalizeAngle(float angle) {
    // fmod keeps the sign, so -90 stays -90 and a turn is added to make 270.
    const float rest = std::fmod(angle, 360.0f);
    const float turned = rest < 0 ? rest + 360 : rest;
    return turned < 360 ? turned : 0;  // just below 0 comes out as 360
}

Vec3 NormalizeEuler(Vec3 angles) {
    return {NormalizeAngle(angles.x), NormalizeAngle(angles.y), NormalizeAngle(angles.z)};
}

IndexRanges GetCircleRanges(int n, int startIndex, int amount) {
    if (n <= 0 || amount <= 0) return {};
    // The double modulo also brings negative indexes into the ring: -1 on a ring of 10 is 9.
    const int start = (startIndex % n + n) % n;
    const int first = std::min(amount, n - start);
    IndexRanges ranges{{start, start + first - 1}};
    // For n 10, start 8 and amount 5 the pairs are (8, 9) and (0, 2). An amount up to n keeps them
    // from overlapping.
    if (amount > first) ranges.emplace_back(0, amount - first - 1);
    return ranges;
}

IndexRanges GetCircleRangesReverse(int n, int startIndex, int amount) {
    if (n <= 0 || amount <= 0) return {};
    const int start = (startIndex % n + n) % n;
    const int first = std::min(amount, start + 1);
    IndexRanges ranges{{start, start - first + 1}};
    // For n 10, start 2 and amount 5 the pairs are (2, 0) and (9, 8).
    if (amount > first) ranges.emplace_back(n - 1, n - (amount - first));
    return ranges;
}

bool IsIndexHidden(int index, bool reverse, const IndexRanges& ranges) {
    return std::any_of(ranges.begin(), ranges.end(), [&](auto range) {
        auto [from, to] = range;
        // reverse must match the function that made the pairs, since it tells which end is the
        // higher.
        return reverse ? to <= index && index <= from : from <= index && index <= to;
    });
}

}  // namespace MathUtils

Vec3 MathExtensions::CubicBezier(Vec3 start, Vec3 controlIn, Vec3 controlOut, Vec3 end, float t) {
    const float u = 1 - t;
    return u * u * u * start + 3 * u * u * t * controlIn + 3 * u * t * t * controlOut + t * t * t * end;
}

}  // namespace talmo
