/*
 * Works out where the middle of a hole may stand on a board, and which way leads to an item
 * without touching a bomb. The walls are drawn in by the hole's radius and the space left is
 * covered by a half-unit grid; each bomb adds one to the count of every cell too near it, and a
 * breadth-first search from the start notes for each reached cell the one before it. FindPlace
 * turns an item into a hole position and a reached cell beside it, and NextStepTo follows the
 * search back from there. Counts and search must match the bomb list, so any change to it renews
 * both.
 */
#include "gameplay/hole/hole_reach.h"

#include <cmath>
#include <numbers>

#include "data/ids/data_service.h"
#include "gameplay/hole/growth.h"
#include "gameplay/physics/board_cells.h"
#include "level/map/level_map_data.h"

namespace talmo {
namespace {

constexpr float kStep = 0.5f;

float RadiusOf(int holeLevel) { return ZaduConfig::GetScaleByLevel(holeLevel) / 2; }
float Distance(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

}  // namespace

HoleReach::Walls HoleReach::Walls::Of(const LevelMapDataBase& level) {
    std::vector<Vec3> floor;
    for (const auto& [id, tiles] : level.mapTiles)
        if (DataService::IsNormalTile(id) || DataService::IsEdgeTile(id))
            for (const TilePosData& tile : tiles) floor.push_back(tile.Vec3Pos());
    const BoardCells cells(floor, level.tileSize);
    const CellRect main = cells.MainRectangle({});
    return {cells.Center(main) - cells.Size(main) / 2.0f, cells.Center(main) + cells.Size(main) / 2.0f};
}

HoleReach::HoleReach(const Walls& walls, int holeLevel, float bombRoom, std::vector<Vec3> bombs, Vec3 start)
    : radius_(RadiusOf(holeLevel)), bombReach_(radius_ + bombRoom), start_(start), bombs_(std::move(bombs)) {
    // On a board narrower than the hole both limits meet in the middle instead of crossing: walls
    // at -1 and 1 with radius 1.5 give 0 and 0.
    low_ = glm::min(walls.low + radius_, (walls.low + walls.high) / 2.0f);
    high_ = glm::max(walls.high - radius_, low_);
    columns_ = int((high_.x - low_.x) / kStep) + 2;  // the last one may lie a little beyond
    rows_ = int((high_.z - low_.z) / kStep) + 2;
    blocked_.resize(std::size_t(columns_ * rows_));
    const Vec3 offset = (glm::clamp(start, low_, high_) - low_) / kStep;
    startCell_ = int(std::lround(offset.x)) * rows_ + int(std::lround(offset.z));
    // Needs the grid's size and the limits from above, and must come before the search, which
    // reads the counts.
    for (Vec3 bomb : bombs_) Block(bomb, 1);
    FindWays();
}

Vec3 HoleReach::PlaceOf(int cell) const {
    return glm::min(low_ + kStep * Vec3(float(cell / rows_), 0, float(cell % rows_)), high_);
}

// Counts instead of flags let bombs overlap: a cell near two of them goes from 2 to 1 when one
// leaves, and stays blocked.
void HoleReach::Block(Vec3 bomb, int change) {
    for (int cell = 0; cell < int(blocked_.size()); ++cell)
        if (Distance(PlaceOf(cell), bomb) < bombReach_) blocked_[std::size_t(cell)] += change;
}
void HoleReach::AddBomb(Vec3 place) {
    bombs_.push_back(place);
    Block(place, 1);
    FindWays();
}
// There must be a bomb left to remove; those given to the constructor count too.
void HoleReach::RemoveLastBomb() {
    Block(bombs_.back(), -1);
    bombs_.pop_back();
    FindWays();
}

void HoleReach::FindWays() {
    from_.assign(blocked_.size(), -1);
    // The start is its own predecessor and is entered even if a bomb blocks it, so a hole that
    // begins too near a bomb can still get out.
    from_[std::size_t(startCell_)] = startCell_;
    std::vector<int> open = {startCell_};
    open.reserve(blocked_.size());
    for (std::size_t next = 0; next < open.size(); ++next) {
        const int cell = open[next], column = cell / rows_, row = cell % rows_;
        const auto visit = [&](int neighbour) {
            if (blocked_[std::size_t(neighbour)] || from_[std::size_t(neighbour)] >= 0) return;
            from_[std::size_t(neighbour)] = cell;
            open.push_back(neighbour);
        };
        if (column > 0) visit(cell - rows_);
        if (column + 1 < columns_) visit(cell + rows_);
        if (row > 0) visit(cell - 1);
        if (row + 1 < rows_) visit(cell + 1);
    }
}

// Bombs and walls are checked at the exact place, then the first reached corner of the grid square
// around it is taken. A hole 1.3 from the low side lies at 2.6 steps, so columns 2 and 3 are
// tried.
int HoleReach::CellAt(Vec3 hole) const {
    const bool isSafe = std::ranges::none_of(bombs_, [&](Vec3 bomb) { return Distance(hole, bomb) < bombReach_; });
    if (!isSafe || Distance(glm::clamp(hole, low_, high_), hole) > 0.01f) return -1;
    const int column = int((hole.x - low_.x) / kStep), row = int((hole.z - low_.z) / kStep);
    for (int i = 0; i < 4; ++i) {
        const int cell = std::min(column + i % 2, columns_ - 1) * rows_ + std::min(row + i / 2, rows_ - 1);
        if (from_[std::size_t(cell)] >= 0) return cell;
    }
    return -1;
}

// Right below it, or as far to one side as the opening still holds it.
HoleReach::Place HoleReach::FindPlace(Vec3 item, int itemLevel) const {
    constexpr int kSides = 16;
    // A hole of radius 1.5 may stand 0.5 beside an item of radius 1; a larger item leaves no room
    // to shift.
    const float slack = std::max(radius_ - RadiusOf(itemLevel), 0.0f);
    Place place{-1, glm::clamp(item, low_, high_)};
    if (Distance(place.hole, item) > slack + 0.01f) return place;
    place.cell = CellAt(place.hole);
    // Sixteen directions at the full shift, then the same sixteen at half of it.
    for (int i = 0; place.cell < 0 && i < 2 * kSides; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / kSides, aside = i < kSides ? slack : slack / 2;
        place.hole = item + aside * Vec3(std::cos(angle), 0, std::sin(angle));
        place.cell = CellAt(place.hole);
    }
    return place;
}

// Samples lie at most a quarter unit apart. A start already within a bomb's reach may move away
// from that bomb but not nearer.
bool HoleReach::IsStraightWay(Vec3 to) const {
    const int steps = int(Distance(start_, to) / (kStep / 2)) + 1;
    for (int step = 1; step <= steps; ++step) {
        const Vec3 hole = glm::mix(start_, to, float(step) / float(steps));
        for (Vec3 bomb : bombs_)
            if (Distance(hole, bomb) < std::min(bombReach_, Distance(start_, bomb)) - 0.01f) return false;
    }
    return true;
}

std::optional<Vec3> HoleReach::NextStepTo(Vec3 item, int itemLevel) const {
    const Place place = FindPlace(item, itemLevel);
    if (place.cell < 0) return std::nullopt;
    if (IsStraightWay(place.hole)) return place.hole;
    // Going back from the item's end, the first cell in plain line with the start is the farthest
    // useful one on the way.
    int cell = place.cell;
    while (cell != startCell_ && !IsStraightWay(PlaceOf(cell))) cell = from_[std::size_t(cell)];
    return PlaceOf(cell);
}

}  // namespace talmo
