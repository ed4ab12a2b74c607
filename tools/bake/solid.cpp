/*
 * Blows a flat picture up into a cushion with a round rim and a shallower back. Inflate crops the
 * picture to a square, Inflater turns its alpha into distances from the outline and raises a mesh
 * by them, and SpreadColours then carries colours past the outline. That order is needed:
 * spreading makes every pixel opaque, which would wipe out the outline the mesh is made from.
 * Nearest serves both later steps.
 */
#include "solid.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

namespace talmo {

namespace {
constexpr int kSize = 256;        // pixels of the finished picture
constexpr int kMargin = 8;        // around what it shows
constexpr int kCells = 64;        // of the grid from which the mesh is made
constexpr float kHeight = 0.3f;   // of the upper side, as a share of the width
constexpr float kRound = 0.16f;   // how far in from the outline the rim is round
constexpr float kBack = 0.4f;     // depth of the lower side, as a share of the upper
constexpr int kTriangles = 560, kCoarseTriangles = 200;
// 240 pixels: the longer side of what is shown, and the unit of length in the mesh.
constexpr float kWidth = kSize - 2 * kMargin;

// A square of floats, read with its border repeated.
struct Grid {
    int size;
    std::vector<float> values;
    // Values start at zero, which Blurred relies on when it adds up into new grids.
    explicit Grid(int size) : size(size), values(std::size_t(size) * size) {}
    float& At(int x, int y) { return values[std::size_t(y) * size + x]; }
    float Near(int x, int y) const {
        return values[std::size_t(std::clamp(y, 0, size - 1)) * size + std::clamp(x, 0, size - 1)];
    }
    float Sample(float x, float y) const {
        // Floor, not a plain cast, because the first grid nodes lie at -0.5: left is then -1 and u
        // is 0.5.
        const int left = int(std::floor(x)), top = int(std::floor(y));
        const float u = x - float(left), v = y - float(top);
        return (Near(left, top) * (1 - u) + Near(left + 1, top) * u) * (1 - v) +
               (Near(left, top + 1) * (1 - u) + Near(left + 1, top + 1) * u) * v;
    }
    // Blurs across and then down, which gives the same as a square of weights for less work: sigma
    // 2 reaches 6, so 26 reads per value instead of 169.
    Grid Blurred(float sigma) const {
        const int reach = int(std::ceil(sigma * 3));
        std::vector<float> weights;
        float sum = 0;
        // The weights are cut off at three sigmas; dividing by their sum keeps an even area at its
        // level.
        for (int i = -reach; i <= reach; ++i)
            sum += weights.emplace_back(std::exp(-float(i * i) / (2 * sigma * sigma)));
        Grid across(size), down(size);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                for (int i = -reach; i <= reach; ++i)
                    across.At(x, y) += Near(x + i, y) * weights[std::size_t(i + reach)] / sum;
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                for (int i = -reach; i <= reach; ++i)
                    down.At(x, y) += across.Near(x, y + i) * weights[std::size_t(i + reach)] / sum;
        return down;
    }
};

// The shown part of the picture as a square that it fills.
Pixels Cropped(const Pixels& picture) {
    // Starts inside out so that the first shown pixel sets all four bounds. Right and bottom end
    // one past the last pixel.
    int left = picture.width, right = 0, top = picture.height, bottom = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.At(x, y)[3] > 100) {
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
    // Picture pixels per result pixel: a shape 480 wide gives 2.
    const float scale = float(std::max(right - left, bottom - top)) / kWidth;
    const float middleX = float(left + right) / 2, middleY = float(top + bottom) / 2;
    Pixels result(kSize, kSize);
    for (int y = 0; y < kSize; ++y)
        for (int x = 0; x < kSize; ++x) {
            // Maps pixel centre to pixel centre; the halves turn an index into a centre and back.
            const float fromX = middleX + (float(x) + 0.5f - kSize / 2) * scale - 0.5f;
            const float fromY = middleY + (float(y) + 0.5f - kSize / 2) * scale - 0.5f;
            const int column = int(std::floor(fromX)), row = int(std::floor(fromY));
            float sum[4] = {};
            for (int i = 0; i < 4; ++i) {
                const int atX = column + (i & 1), atY = row + (i >> 1);
                // Neighbours beyond the picture add nothing, so they count as clear.
                if (atX < 0 || atY < 0 || atX >= picture.width || atY >= picture.height) continue;
                const float u = fromX - float(column), v = fromY - float(row);
                const float weight = ((i & 1) ? u : 1 - u) * ((i >> 1) ? v : 1 - v);
                const std::uint8_t* from = picture.At(atX, atY);
                // Colour is weighted by alpha, or clear pixels would tint the edges. It is divided
                // out again below.
                for (int c = 0; c < 3; ++c) sum[c] += weight * from[c] * from[3];
                sum[3] += weight * from[3];
            }
            std::uint8_t* to = result.At(x, y);
            for (int c = 0; c < 3; ++c)
                to[c] = sum[3] > 0 ? std::uint8_t(std::min(255.f, sum[c] / sum[3] + 0.5f)) : 0;
            to[3] = std::uint8_t(sum[3] + 0.5f);
        }
    return result;
}

// For each pixel the nearest one that `isSeed` accepts, found by passing neighbours on in both directions.
struct Nearest {
    // -9999 means that no seed has been found; it lies farther away than any pixel of the square,
    // so a real seed always wins.
    std::vector<int> x, y;
    Nearest(int size, const std::function<bool(int, int)>& isSeed)
        : x(std::size_t(size) * size, -9999), y(x) {
        for (int row = 0; row < size; ++row)
            for (int column = 0; column < size; ++column)
                if (isSeed(column, row)) Set(row * size + column, column, row);
        // Takes over a neighbour's seed if that is nearer than its own. Ties keep the old one.
        auto offer = [&](int column, int row, int dx, int dy) {
            const int fromX = column + dx, fromY = row + dy;
            if (fromX < 0 || fromY < 0 || fromX >= size || fromY >= size) return;
            const int from = fromY * size + fromX, to = row * size + column;
            auto distance = [&](int seed) {
                return glm::distance(Vec2(x[seed], y[seed]), Vec2(column, row));
            };
            if (distance(from) < distance(to)) Set(to, x[from], y[from]);
        };
        // One sweep down and one up carry seeds across the square, and the second pass improves
        // what arrived late. The outcome is a close estimate, since only neighbours' seeds are
        // compared.
        for (int pass = 0; pass < 2; ++pass) {
            for (int row = 0; row < size; ++row) {
                for (int i = 0; i < size; ++i)
                    offer(i, row, -1, 0), offer(i, row, 0, -1), offer(i, row, -1, -1), offer(i, row, 1, -1);
                // Seeds to the right were not known when the row was first walked, so it is walked
                // back as well.
                for (int i = size; i-- > 0;) offer(i, row, 1, 0);
            }
            for (int row = size; row-- > 0;) {
                for (int i = size; i-- > 0;)
                    offer(i, row, 1, 0), offer(i, row, 0, 1), offer(i, row, 1, 1), offer(i, row, -1, 1);
                for (int i = 0; i < size; ++i) offer(i, row, -1, 0);
            }
        }
    }
    void Set(int index, int seedX, int seedY) {
        x[std::size_t(index)] = seedX, y[std::size_t(index)] = seedY;
    }
};

// Gives each pixel the colour of the nearest nearly opaque one, so that blending at the outline
// and in small copies meets the picture's own colours.
void SpreadColours(Pixels& picture) {
    const Pixels source = picture;
    const Nearest solid(kSize, [&](int x, int y) { return source.At(x, y)[3] > 200; });
    for (int y = 0; y < kSize; ++y)
        for (int x = 0; x < kSize; ++x) {
            const std::size_t i = std::size_t(y) * kSize + x;
            // With no such pixel at all the index stays negative and the colours are left alone.
            if (solid.x[i] >= 0) std::copy_n(source.At(solid.x[i], solid.y[i]), 3, picture.At(x, y));
            picture.At(x, y)[3] = 255;
        }
}

// The constructor makes the distance field, and Build may run once, since it moves the mesh out.
class Inflater {
public:
    explicit Inflater(const Pixels& picture) : inside_(kSize) {
        auto covered = [&](int x, int y) { return picture.At(x, y)[3] > 127; };
        // Two searches, because a covered pixel needs the nearest clear one and a clear pixel the
        // nearest covered one.
        const Nearest outside(kSize, [&](int x, int y) { return !covered(x, y); }), inside(kSize, covered);
        for (int y = 0; y < kSize; ++y)
            for (int x = 0; x < kSize; ++x) {
                const Nearest& other = covered(x, y) ? outside : inside;
                const std::size_t i = std::size_t(y) * kSize + x;
                // The outline runs halfway between two pixel centres, so direct neighbours get 0.5
                // and -0.5 pixels and the zero falls between them.
                const float distance = glm::distance(Vec2(other.x[i], other.y[i]), Vec2(x, y)) - 0.5f;
                inside_.At(x, y) = (covered(x, y) ? distance : -distance) / kWidth;
            }
        inside_ = inside_.Blurred(2);  // softens the ridges where two sides meet, and the outline's steps
    }

    MeshData Build() {
        for (int y = 0; y < kCells; ++y)
            for (int x = 0; x < kCells; ++x) Cell(x, y);
        Simplify();
        return std::move(mesh_);
    }

private:
    struct Corner {
        float x, y;
        bool rim;
    };

    float Inside(const int* node) const { return inside_.Sample(Pixel(node[0]), Pixel(node[1])); }
    // Nodes sit on pixel borders, four pixels apart: node 0 is at -0.5 and node 64 at 255.5.
    static float Pixel(int node) { return float(node) * kSize / kCells - 0.5f; }

    // The part of a cell that the picture covers, as a fan of triangles on both sides.
    void Cell(int x, int y) {
        // The corners go round the cell in order, so what is collected below is an outline ready
        // for a fan.
        const int around[4][2] = {{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}};
        std::vector<Corner> corners;
        for (int i = 0; i < 4; ++i) {
            const int* from = around[i];
            const int* to = around[(i + 1) % 4];
            if (Inside(from) > 0) corners.push_back({Pixel(from[0]), Pixel(from[1]), false});
            if ((Inside(from) > 0) == (Inside(to) > 0)) continue;
            if (i >= 2) std::swap(from, to);  // the same way round in both cells, so that they meet exactly
            // Where the distance reaches zero: 0.01 and -0.03 give 0.25. The signs differ here, so
            // the divisor is not zero.
            const float t = Inside(from) / (Inside(from) - Inside(to));
            corners.push_back({std::lerp(Pixel(from[0]), Pixel(to[0]), t),
                               std::lerp(Pixel(from[1]), Pixel(to[1]), t), true});
        }
        // Fewer than three corners make no triangle. Two covered nodes across from each other give
        // six corners and one joined piece.
        for (std::size_t i = 2; i < corners.size(); ++i) {
            const Corner fan[3] = {corners[0], corners[i - 1], corners[i]};
            // The two sides face opposite ways, so one takes its corners in reverse order.
            for (int c = 0; c < 3; ++c) mesh_.indices.push_back(Vertex(fan[2 - c], false));
            for (int c = 0; c < 3; ++c) mesh_.indices.push_back(Vertex(fan[c], true));
        }
    }

    // Adds a new vertex on each call; Simplify joins the equal ones later.
    std::uint32_t Vertex(Corner corner, bool back) {
        auto at = [&](float dx, float dy) { return inside_.Sample(corner.x + dx, corner.y + dy); };
        // The slope of the distance, pointing away from the outline. A rise of one pixel per pixel
        // comes out as length 1.
        auto inwards = [&] { return glm::vec2(at(1, 0) - at(-1, 0), at(0, 1) - at(0, -1)) * (kWidth / 2); };
        // The surface stands steep at its rim. Points there keep one distance from the outline, or it would be ragged.
        constexpr float kCell = float(kSize) / kCells / kWidth;
        if (!corner.rim && at(0, 0) < kCell) {
            // Moves the point to 0.6 of a cell from the outline: at 0.005 it goes 1.2 pixels
            // inwards to 0.01, and from farther in it moves outwards.
            const glm::vec2 move = inwards() * (kCell * 0.6f - at(0, 0)) * kWidth;
            corner.x += move.x, corner.y += move.y;
        }
        // Reaches 1 where the round rim ends. The lower limit keeps the root that divides below
        // away from zero.
        const float t = corner.rim ? 0 : std::clamp(at(0, 0) / kRound, 0.01f, 1.f);
        // A quarter circle stretched to kHeight: t = 0.5 gives 0.3 * 0.866 = 0.26.
        float height = kHeight * std::sqrt(1 - (1 - t) * (1 - t));
        // The slope of that curve at the same point, so the normals match the surface.
        const float steep = t > 0 ? kHeight * (1 - t) / (kRound * std::sqrt(1 - (1 - t) * (1 - t))) : 1;
        const glm::vec2 way = inwards() * steep;
        // Pixel rows go down while z goes up, hence the different signs. At the rim the normal
        // lies flat and points outwards.
        Vec3 normal(-way.x, corner.rim ? 0 : 1, way.y);
        // A flatter side has normals nearer to the vertical, so the height is multiplied by kBack
        // but normal.y is divided by it. Rim points are left alone and come out equal for both
        // sides.
        if (back && !corner.rim) height *= -kBack, normal.y /= -kBack;
        MeshVertex vertex;
        // Lifted by the full depth of the back, 0.12, so that a fully deep lower side rests at
        // height 0.
        vertex.position = {(corner.x + 0.5f - kSize / 2) / kWidth, height + kHeight * kBack,
                           (kSize / 2 - corner.y - 0.5f) / kWidth};
        // A rim point without any slope has a normal of zero length, which cannot be normalized.
        vertex.normal = glm::length(normal) > 1e-5f ? glm::normalize(normal) : Vec3(0, back ? -1 : 1, 0);
        vertex.place = {(corner.x + 0.5f) / kSize, (corner.y + 0.5f) / kSize};
        mesh_.vertices.push_back(vertex);
        return std::uint32_t(mesh_.vertices.size() - 1);
    }

    void Simplify() {
        std::vector<MeshVertex>& vertices = mesh_.vertices;
        std::vector<std::uint32_t>& indices = mesh_.indices;
        std::vector<std::uint32_t> remap(vertices.size());
        auto compact = [&] {
            // Joins only vertices whose bytes are all equal. This closes the seam between cells
            // and between the two sides along the outline.
            const std::size_t count =
                meshopt_generateVertexRemap(remap.data(), indices.data(), indices.size(), vertices.data(),
                                            vertices.size(), sizeof(MeshVertex));
            meshopt_remapIndexBuffer(indices.data(), indices.data(), indices.size(), remap.data());
            std::vector<MeshVertex> fewer(count);
            meshopt_remapVertexBuffer(fewer.data(), vertices.data(), vertices.size(), sizeof(MeshVertex),
                                      remap.data());
            vertices = std::move(fewer);
        };
        // Must come first: the simplifier learns which triangles touch from their shared indices.
        compact();
        // Aims at 560 triangles, 1680 indices, but stops earlier if the error would exceed its
        // limit, so more may remain.
        indices.resize(meshopt_simplify(indices.data(), indices.data(), indices.size(),
                                        &vertices[0].position.x, vertices.size(), sizeof(MeshVertex),
                                        kTriangles * 3, 0.05f, 0, nullptr));
        meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), vertices.size());
        // Renumbers the vertices and drops unused ones, so it has to come before the coarse
        // indices are made.
        vertices.resize(meshopt_optimizeVertexFetch(vertices.data(), indices.data(), indices.size(),
                                                    vertices.data(), vertices.size(), sizeof(MeshVertex)));
        std::vector<std::uint32_t>& coarse = mesh_.coarse;
        // The simplifier needs room for as many indices as it is given; the second resize cuts to
        // what it wrote. Both meshes share one vertex list, which must not be reordered after
        // this.
        coarse.resize(indices.size());
        coarse.resize(meshopt_simplify(coarse.data(), indices.data(), indices.size(), &vertices[0].position.x, vertices.size(),
                                       sizeof(MeshVertex), kCoarseTriangles * 3, 0.1f, 0, nullptr));
        meshopt_optimizeVertexCache(coarse.data(), coarse.data(), coarse.size(), vertices.size());
    }

    Grid inside_;  // distance from the outline as a share of the width, negative outside
    MeshData mesh_;
};
}  // namespace

Solid Inflate(const Pixels& picture) {
    Solid solid;
    solid.picture = Cropped(picture);
    solid.mesh = Inflater(solid.picture).Build();
    SpreadColours(solid.picture);
    return solid;
}

}  // namespace talmo
