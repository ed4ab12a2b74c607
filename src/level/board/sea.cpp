/*
 * Builds the water mesh around a board and strews islets and boats over it. Surround lets a Shore
 * measure how far each grid point lies from the land, Scatter then picks open places, and last the
 * mesh is made with that distance stored in its vertices. Scatter has to run before the mesh,
 * because the depth also counts the islets it leaves in islets_. A further call with tiles
 * replaces both the things and the mesh.
 */
#include "level/board/sea.h"

#include <limits>
#include <set>

#include "engine/core/game_object.h"
#include "engine/core/time.h"
#include "engine/picture/renderers.h"

namespace talmo {

DESCRIBE(Sea)

namespace {

constexpr float kStep = 0.5f, kMargin = 16, kFar = 90;  // a point each half tile around the board, then on to the horizon
constexpr float kDeepest = 6;

// How far each point of a grid is from the land.
class Shore {
public:
    // The tiles have to lie on a square grid of tileSize, since neighbours are found by rounded
    // cell numbers. There must be at least one, or the bounds stay at the extremes of float.
    Shore(const std::vector<Vec3>& tiles, float tileSize) {
        Vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
        for (Vec3 tile : tiles) {
            low = glm::min(low, Vec2(tile.x, tile.z));
            high = glm::max(high, Vec2(tile.x, tile.z));
        }
        corner_ = low - tileSize / 2 - kMargin;
        // One point more than there are steps, so that the last one reaches the far margin: a
        // single tile of size 1 gives (1 + 32) / 0.5 = 66 steps and 67 points.
        columns = int(std::ceil((high.x + tileSize / 2 + kMargin - corner_.x) / kStep)) + 1;
        rows = int(std::ceil((high.y + tileSize / 2 + kMargin - corner_.y) / kStep)) + 1;
        nearest_.assign(std::size_t(columns * rows), {});
        const auto cellOf = [&](Vec3 tile) {
            return std::pair(int(std::lround((tile.x - low.x) / tileSize)), int(std::lround((tile.z - low.y) / tileSize)));
        };
        std::set<std::pair<int, int>> land;
        for (Vec3 tile : tiles) land.insert(cellOf(tile));
        const int across = int(std::lround(tileSize / kStep));
        for (Vec3 tile : tiles) {
            const Vec2 first = (Vec2(tile.x, tile.z) - tileSize / 2 - corner_) / kStep;
            const int column = int(std::lround(first.x)), row = int(std::lround(first.y));
            const auto [x, y] = cellOf(tile);
            // 1 when land lies only on the higher side, -1 when only on the lower, 0 for both or
            // neither. Two nonzero values mean exactly one neighbour along each axis.
            const int inX = int(land.contains({x + 1, y})) - int(land.contains({x - 1, y}));
            const int inY = int(land.contains({x, y + 1})) - int(land.contains({x, y - 1}));
            if (inX && inY) {  // an outer corner is round
                // The centre is the tile's corner that faces both neighbours. For a tile from 0 to
                // 1 with land on both higher sides it is (1, 1), and the arc from (0, 1) to (1, 0)
                // cuts off the corner at (0, 0).
                const int middleX = column + (inX > 0 ? across : 0), middleY = row + (inY > 0 ? across : 0);
                nearest_[Index(middleX, middleY)] = {At(middleX, middleY), tileSize};
                continue;
            }
            for (int i = 0; i <= across; ++i)
                for (int j = 0; j <= across; ++j) {
                    Land& here = nearest_[Index(column + i, row + j)];
                    // A point shared with a neighbouring tile may already hold that tile's circle,
                    // which a bare point must not replace. Circles are written without this test,
                    // so the order of the tiles does not matter.
                    if (here.radius <= 0) here = {At(column + i, row + j), 0};
                }
        }
        // Each point hears of the nearest land from its neighbours, there and back.
        for (int row = 0; row < rows; ++row)
            for (int pass : {1, -1})
                for (int i = 0; i < columns; ++i) Hear(pass > 0 ? i : columns - 1 - i, row, pass, 1);
        // The first sweep carries land towards higher rows only; the points before the land need
        // this one back.
        for (int row = rows - 1; row >= 0; --row)
            for (int pass : {1, -1})
                for (int i = 0; i < columns; ++i) Hear(pass > 0 ? i : columns - 1 - i, row, pass, -1);
    }

    int columns = 0, rows = 0;
    std::size_t Index(int column, int row) const { return std::size_t(row * columns + column); }
    Vec2 At(int column, int row) const { return corner_ + Vec2(float(column), float(row)) * kStep; }
    // Within a rounded corner the distance is negative, at its centre by the whole radius, so it
    // is cut off at 0.
    float Distance(int column, int row) const { return std::max(nearest_[Index(column, row)].From(At(column, row)), 0.0f); }

private:
    struct Land {
        Vec2 place{1e4f};
        float radius = 0;
        float From(Vec2 at) const { return glm::distance(at, place) - radius; }
    };
    // What a point takes over is the piece of land itself, not a sum of steps. The distance
    // therefore stays a straight line: land 3 across and 4 up is 5 away, not 7.
    void Hear(int column, int row, int along, int across) {
        const Vec2 at = At(column, row);
        Land& nearest = nearest_[Index(column, row)];
        for (const auto& [x, y] : {std::pair(-along, 0), {0, -across}, {-1, -across}, {1, -across}}) {
            if (column + x < 0 || column + x >= columns || row + y < 0 || row + y >= rows) continue;
            const Land& other = nearest_[Index(column + x, row + y)];
            if (other.From(at) < nearest.From(at)) nearest = other;
        }
    }
    Vec2 corner_{0};
    std::vector<Land> nearest_;
};

}  // namespace

void Sea::Surround(const std::vector<Vec3>& tileCenters, float tileSize) {
    // Without tiles the earlier water and things stay as they are.
    if (tileCenters.empty()) return;
    const Shore shore(tileCenters, tileSize);
    constexpr int kOutside = 10;  // the grid's last points lead to the horizon: no islet's shallows reach them
    std::vector<Vec2> open;       // where something has room
    // Every second point keeps the candidates one unit apart. Beyond 2.6 from the land even the
    // widest islet, of radius 1.25, leaves more than 1.35 of water between.
    for (int row = kOutside; row < shore.rows - kOutside; row += 2)
        for (int column = kOutside; column < shore.columns - kOutside; column += 2)
            if (shore.Distance(column, row) > 2.6f) open.push_back(shore.At(column, row));
    Scatter(open);

    MeshData water;
    for (int row = 0; row < shore.rows; ++row)
        for (int column = 0; column < shore.columns; ++column) {
            Vec2 at = shore.At(column, row);
            float distance = std::min(shore.Distance(column, row), kDeepest);
            for (const Islet& islet : islets_) distance = std::min(distance, glm::distance(at, islet.middle) - islet.radius);
            // The outermost points move only after their depth is settled, so the last ring of
            // cells stretches to the horizon without more vertices. A corner point moves along
            // both axes.
            if (column == 0) at.x -= kFar;
            if (column == shore.columns - 1) at.x += kFar;
            if (row == 0) at.y -= kFar;
            if (row == shore.rows - 1) at.y += kFar;
            water.vertices.push_back({.position = {at.x, 0, at.y}, .place = {distance, 0}});
            if (column == 0 || row == 0) continue;
            // Vertices are pushed in the order of Index, which these numbers rely on. In a grid
            // four wide the point at column 1, row 1 has d = 5, c = 4, b = 1 and a = 0.
            const auto d = std::uint32_t(shore.Index(column, row)), c = d - 1, b = d - std::uint32_t(shore.columns), a = b - 1;
            for (std::uint32_t index : {a, b, d, a, d, c}) water.indices.push_back(index);
        }
    GetComponent<MeshRenderer>()->mesh = Mesh::Of("sea", std::move(water));
}

void Sea::Scatter(const std::vector<Vec2>& places) {
    for (const auto& thing : things_)
        if (thing) Destroy(thing);
    things_.clear();
    islets_.clear();
    if (places.empty() || onIslets.empty() || afloat.empty()) return;
    std::vector<Vec2> taken;
    // A place too near another uses up a try, so a small sea may end with fewer things than asked
    // for. The default of 18 allows 108 tries.
    for (int tries = 0; tries < most * 6 && std::ssize(taken) < most; ++tries) {
        const Vec2 place = places[std::size_t(Random::Range(0, int(places.size())))];
        if (std::ranges::any_of(taken, [&](Vec2 other) { return glm::distance(place, other) < 4.2f; })) continue;
        taken.push_back(place);
        const float turn = Random::Range(-14.0f, 14.0f);
        // Every third thing floats: 18 make 6 boats and 12 islets. Boats stay out of islets_, so
        // they do not make the water shallow.
        if (taken.size() % 3 == 0) {
            Show(afloat[std::size_t(Random::Range(0, int(afloat.size())))], place, 1.1f, turn);
            continue;
        }
        islets_.push_back({place, Random::Range(0.8f, 1.25f)});
        Show(onIslets[std::size_t(Random::Range(0, int(onIslets.size())))], place + Vec2(0, 0.2f), islets_.back().radius * 1.35f, turn);
    }
}

void Sea::Show(const Mesh& mesh, Vec2 place, float size, float turn) {
    GameObject* thing = GameObject::Create("Afar", &Owner());
    // Local to the sea's object, like the vertices of the water, and just above its surface at
    // height 0.
    thing->SetLocalPosition({place.x, 0.02f, place.y});
    thing->SetLocalEuler({0, turn, 0});
    auto* renderer = thing->AddComponent<MeshRenderer>();
    renderer->mesh = mesh;
    renderer->size = size;
    renderer->castShadow = false;
    things_.push_back(thing);
}

}  // namespace talmo
