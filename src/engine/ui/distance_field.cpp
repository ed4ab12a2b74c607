/*
 * Makes a picture of signed distances from a shape's outline and its coverage. The outline tells
 * how far a pixel is from the edge, the coverage on which side it lies. Of first has KeepOutside
 * drop the pieces that run through the inside, then each piece left writes its squared distance
 * into the pixels around it, and last the sign is added and all is packed into bytes.
 */
#include "engine/ui/distance_field.h"

#include <algorithm>
#include <cmath>

namespace talmo {

float ShapeOutline::CoverageAt(Vec2 place) const {
    // Rows count down from top while places count up: with top 10, a place at y 9.5 is in row 0.
    const int x = int(std::floor(place.x)) - left, y = top - 1 - int(std::floor(place.y));
    if (x < 0 || y < 0 || x >= width || y >= height) return 0;
    return coverage[std::size_t(y) * width + x] / 255.0f;
}

namespace {

// Where the strokes of a letter overlap, their outlines run through its inside and must not count.
void KeepOutside(const ShapeOutline& shape, const ShapeOutline::Piece& piece, std::vector<ShapeOutline::Piece>& kept) {
    const Vec2 along = piece.to - piece.from;
    const float length = glm::length(along);
    // Also keeps lengthSquared in Of above zero, by which it divides.
    if (length < 1e-4f) return;
    // 1.2 pixels to either side, to look past the partly covered pixels on a true edge.
    const Vec2 aside = Vec2(-along.y, along.x) * (1.2f / length);
    int inside = 0;
    for (const float share : {0.05f, 0.5f, 0.95f}) {
        const Vec2 at = piece.from + along * share;
        inside += shape.CoverageAt(at + aside) > 0.9f && shape.CoverageAt(at - aside) > 0.9f;
    }
    // A piece that is partly inside is halved until it is shorter than 1.5, where two of the three
    // samples decide: 4 becomes 2, then 1.
    if (inside == 3 || (inside > 1 && length < 1.5f)) return;
    if (inside == 0 || length < 1.5f) {
        kept.push_back(piece);
        return;
    }
    const Vec2 middle = piece.from + along * 0.5f;
    KeepOutside(shape, {piece.from, middle}, kept);
    KeepOutside(shape, {middle, piece.to}, kept);
}

}  // namespace

DistanceField DistanceField::Of(const ShapeOutline& shape, int reach) {
    DistanceField field;
    if (shape.width == 0 || shape.height == 0) return field;
    field.width = shape.width + 2 * reach;
    field.height = shape.height + 2 * reach;
    field.left = shape.left - reach;
    field.top = shape.top + reach;

    // Each piece is near to a few pixels only.
    std::vector<float> nearest(std::size_t(field.width) * field.height, float(reach * reach));
    std::vector<ShapeOutline::Piece> pieces;
    for (const ShapeOutline::Piece& piece : shape.pieces) KeepOutside(shape, piece, pieces);
    for (const ShapeOutline::Piece& piece : pieces) {
        const Vec2 along = piece.to - piece.from;
        const float lengthSquared = glm::dot(along, along);
        // Pixels farther off than reach keep their first value, reach squared, so they needn't be
        // visited.
        const Vec2 low = glm::min(piece.from, piece.to) - float(reach), high = glm::max(piece.from, piece.to) + float(reach);
        const int x0 = std::max(0, int(std::floor(low.x)) - field.left);
        const int x1 = std::min(field.width, int(std::ceil(high.x)) - field.left);
        const int y0 = std::max(0, field.top - int(std::ceil(high.y)));
        const int y1 = std::min(field.height, field.top - int(std::floor(low.y)));
        for (int y = y0; y < y1; ++y) {
            float* row = &nearest[std::size_t(y) * field.width];
            const float py = float(field.top - y) - 0.5f - piece.from.y;
            for (int x = x0; x < x1; ++x) {
                const float px = float(field.left + x) + 0.5f - piece.from.x;
                // Held between 0 and 1, so that past the ends the distance is to the end point and
                // not to the endless line.
                const float share = std::min(std::max((px * along.x + py * along.y) / lengthSquared, 0.0f), 1.0f);
                const float dx = px - along.x * share, dy = py - along.y * share;
                row[x] = std::min(row[x], dx * dx + dy * dy);
            }
        }
    }

    field.values.resize(nearest.size());
    for (int y = 0; y < field.height; ++y)
        for (int x = 0; x < field.width; ++x) {
            const std::size_t at = std::size_t(y) * field.width + x;
            const bool inside = shape.CoverageAt({field.left + x + 0.5f, field.top - y - 0.5f}) >= 0.5f;
            const float distance = std::sqrt(nearest[at]) * (inside ? 1 : -1);
            // The edge lies in the middle: with a reach of 8, distance 0 gives 128, 4 inside gives
            // 191, and 8 or more outside gives 0.
            field.values[at] = std::uint8_t(std::clamp(0.5f + distance / float(2 * reach), 0.0f, 1.0f) * 255 + 0.5f);
        }
    return field;
}

}  // namespace talmo
