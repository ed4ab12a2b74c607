/*
 * Makes each kind of body as a function giving the distance from a point to its skin, negative
 * inside. MakeShape checks how many measures were written, picks one builder, and adds a second
 * function that tells how far along the body a point lies; links bring their own. The builders'
 * lambdas keep copies of their measures, so a shape does not depend on the lists it came from.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "bodies.h"

namespace talmo {
namespace {

using Numbers = std::vector<float>;

float Or(const Numbers& numbers, std::size_t index, float otherwise) {
    return index < numbers.size() ? numbers[index] : otherwise;
}

Shape Ball(Vec3 half) {
    return {[half](Vec3 point) {
                // An estimate for unequal halves, exact for a sphere: half 2 and a point 3 away
                // give 1.5 * 0.5 / 0.75 = 1. At the centre that formula would be 0 / 0, so the
                // smallest half stands in.
                const float away = glm::length(point / half);
                return away < 1e-4f ? -std::min({half.x, half.y, half.z}) : away * (away - 1) / glm::length(point / half / half);
            },
            {}, {}, std::max({half.x, half.y, half.z})};
}

Shape Box(Vec3 half, float edge) {
    return {[half, edge](Vec3 point) {
                // The box shrinks by edge and the distance grows back by it, so corners become
                // round while the faces stay at half.
                const Vec3 out = glm::abs(point) - half + edge;
                return glm::length(glm::max(out, Vec3(0))) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - edge;
            },
            {}, {}, glm::length(half)};
}

Shape Rod(float foot, float half, float top, float edge) {
    // The slanted side as a vector from foot to top, with radii and height reduced by the edge
    // that is added back at the end.
    const Vec2 slant((top - edge) - (foot - edge), 2 * (half - edge));
    const auto distance = [=, low = foot - edge, high = top - edge, tall = half - edge](Vec3 point) {
        const float around = glm::length(Vec2(point.x, point.z));
        // How far the point lies beyond the nearer end disc, sideways and along the axis.
        const Vec2 cap(std::max(0.0f, around - (point.y < 0 ? low : high)), std::abs(point.y) - tall);
        const float along = std::clamp(glm::dot(Vec2(high - around, tall - point.y), slant) / glm::dot(slant, slant), 0.0f, 1.0f);
        const Vec2 side = Vec2(around - high, point.y - tall) + slant * along;
        const float away = std::sqrt(std::min(glm::dot(cap, cap), glm::dot(side, side)));
        // Inside means within the slant and between the ends at once.
        return (side.x < 0 && cap.y < 0 ? -away : away) - edge;
    };
    return {distance, {}, {}, std::hypot(std::max(foot, top), half)};
}

Shape Ring(float radius, float thickness) {
    // The ring lies flat around the y axis, and thickness is the radius of its tube, not its full
    // width.
    return {[=](Vec3 point) { return glm::length(Vec2(glm::length(Vec2(point.x, point.z)) - radius, point.y)) - thickness; }, {}, {}, radius + thickness};
}

Shape Bag(Vec3 half) {
    const auto distance = [half](Vec3 point) {
        const Vec2 at = glm::abs(Vec2(point)) / Vec2(half);
        const Vec3 out = glm::abs(point) - half;
        const float rim = std::max(out.x, out.y);
        // Past the rim the pleats' exponential would grow without limit, so a plain box distance
        // takes over.
        if (rim > 0.04f) return glm::length(glm::max(out, Vec3(0))) - 0.01f;
        // Pleats are full at the upper and lower edges and fade quickly: halfway to the middle
        // about 1% is left.
        const float pleat = 1 + 0.1f * std::cos(point.x / half.x * 23) * std::exp((at.y - 1) * 9) +
                            0.035f * std::sin(point.x * 9 + point.y * 5) * at.y * at.y;
        const auto air = [](float share) { return std::sqrt(std::max(1 - share * share * share * share, 0.0f)); };
        // Pleats and thin edges make this steeper than a true distance; 0.6 shortens it so that a
        // march is less likely to step through the skin.
        return std::max((std::abs(point.z) - half.z * air(at.x) * air(at.y) * pleat - 0.012f) * 0.6f, rim);
    };
    return {distance, {}, {}, glm::length(half)};
}

Shape Slab(float half, float edge, const std::vector<Vec2>& corners) {
    float reach = 0;
    for (const Vec2 corner : corners) reach = std::max(reach, glm::length(corner));
    const auto distance = [=](Vec3 point) {
        float nearest = 1e9f, side = 1;
        // j trails i by one and starts at the last corner, which closes the outline. Neighbouring
        // corners must differ, as the squared edge length is a divisor.
        for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const Vec2 edgeWay = corners[j] - corners[i], way = Vec2(point) - corners[i];
            const Vec2 away = way - edgeWay * std::clamp(glm::dot(way, edgeWay) / glm::dot(edgeWay, edgeWay), 0.0f, 1.0f);
            nearest = std::min(nearest, glm::dot(away, away));
            const bool above = point.y >= corners[i].y, below = point.y < corners[j].y, left = edgeWay.x * way.y > edgeWay.y * way.x;
            // The sign flips at each edge crossed by a ray from the point, so an odd number of
            // crossings means inside.
            if (above == below && below == left) side = -side;
        }
        const Vec2 out(side * std::sqrt(nearest) + edge, std::abs(point.z) - half + edge);
        return std::min(std::max(out.x, out.y), 0.0f) + glm::length(glm::max(out, Vec2(0))) - edge;
    };
    return {distance, {}, {}, std::hypot(reach, half)};
}

Shape Link(Vec3 from, Vec3 to, float start, float end) {
    const Vec3 way = to - from;
    // length is the squared distance between the ends: a way of (0, 3, 4) gives 25.
    const float length = glm::dot(way, way), slope = start - end, slant = length - slope * slope;
    const auto distance = [=](Vec3 point) {
        point -= from;
        const float along = glm::dot(point, way), rest = along - length;
        const Vec3 aside = point * length - way * along;
        // These are squared distances times length squared, which saves roots until the end. The
        // two tests below choose the ball at `to`, then the one at `from`; otherwise the slanted
        // side is nearest.
        const float x = glm::dot(aside, aside), y = along * along * length, z = rest * rest * length;
        const float turn = (slope < 0 ? -1.0f : 1.0f) * slope * slope * x;
        if ((rest < 0 ? -1.0f : 1.0f) * slant * z > turn) return std::sqrt(x + z) / length - end;
        if ((along < 0 ? -1.0f : 1.0f) * slant * y < turn) return std::sqrt(x + y) / length - start;
        return (std::sqrt(x * slant / length) + along * slope) / length - start;
    };
    return {distance, [=](Vec3 point) { return glm::dot(point - from, way) / length; }, (from + to) * 0.5f,
            std::sqrt(length) / 2 + std::max(start, end)};
}

void Need(bool right, const std::string& what) {
    if (!right) throw std::invalid_argument(what);
}

}  // namespace

Shape MakeShape(const std::string& kind, const std::vector<float>& size, const std::vector<float>& at) {
    if (kind == "link") {
        Need(!size.empty() && at.size() == 6, "a link has a radius, or two, and goes from [x, y, z, to x, y, z]");
        return Link({at[0], at[1], at[2]}, {at[3], at[4], at[5]}, size[0], Or(size, 1, size[0]));
    }
    Need(at.empty() || at.size() == 3, "its place is [x, y, z]");
    // The least count for each kind; further numbers are optional. A slab's 8 are half, edge and
    // three corners.
    static const std::map<std::string, std::size_t> measures = {{"ball", 3}, {"box", 3}, {"rod", 2}, {"ring", 2}, {"bag", 3}, {"slab", 8}};
    const auto known = measures.find(kind);
    Need(known != measures.end(), "there is no shape " + kind);
    // Must stand before size[0] and size[1] are read below.
    Need(size.size() >= known->second, "a " + kind + " has more measures");
    const Vec3 three(size[0], size[1], Or(size, 2, 0));
    float half = size[1];
    Shape shape;
    if (kind == "ball") shape = Ball(three);
    if (kind == "box") shape = Box(three, Or(size, 3, 0.05f));
    if (kind == "rod") shape = Rod(size[0], half, Or(size, 2, size[0]), Or(size, 3, 0.04f));
    if (kind == "ring") shape = Ring(size[0], half);
    if (kind == "bag") shape = Bag(three);
    if (kind == "slab") {
        std::vector<Vec2> corners;
        half = 0;
        for (std::size_t i = 2; i + 1 < size.size(); i += 2) {
            corners.emplace_back(size[i], size[i + 1]);
            half = std::max(half, std::abs(size[i + 1]));
        }
        shape = Slab(size[0], size[1], corners);
    }
    // Runs from 0 at the top to 1 at the bottom: with half 2, y = 2 gives 0 and y = -2 gives 1. A
    // slab uses its corners' largest height for half.
    shape.along = [half](Vec3 point) { return 0.5f - point.y / half / 2; };
    return shape;
}

}  // namespace talmo
