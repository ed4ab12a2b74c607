/*
 * Turns a tile's stored numbers into vectors when they are first asked for, and answers questions
 * of equality and range. The range tests go through those kept vectors, while equality compares
 * the stored numbers.
 */
#include "level/map/tile_data.h"

namespace talmo {

// `pos` must hold three numbers by now. Changes to `pos` or `dir` after this call don't reach the
// vectors.
void TilePosData::Init() const {
    if (known_) return;
    known_ = true;
    position_ = {pos[0], pos[1], pos[2]};
    rotation_ = {0, dir * 90.0f, 0};
}
Vec3 TilePosData::Vec3Pos() const {
    Init();
    return position_;
}
Vec3 TilePosData::Vec3EulerRotation() const {
    Init();
    return rotation_;
}

// Positions may differ by 0.001 on each axis; turns must match exactly, so 0 and 4 are unequal.
bool TilePosData::IsEquals(const TilePosData& other) const {
    return dir == other.dir && std::equal(pos.begin(), pos.end(), other.pos.begin(), other.pos.end(),
                                          [](float a, float b) { return std::abs(a - b) <= 0.001f; });
}

bool TilePosData::IsInRangeXZ(Vec3 min, Vec3 max) const {
    Vec3 p = Vec3Pos();
    return min.x <= p.x && p.x <= max.x && min.z <= p.z && p.z <= max.z;
}

// The borders count, so a point midway between two neighbours at distance 1 is in both.
bool TilePosData::IsItemInRangeXZ(Vec3 point) const {
    Vec3 p = Vec3Pos();
    return std::abs(point.x - p.x) <= 0.5f && std::abs(point.z - p.z) <= 0.5f;
}

TileData::TileData(std::string id, int dir, float x, float y, float z) : id(std::move(id)) {
    posData.dir = dir;
    posData.pos = {x, y, z};
}

const Editor_TilePosData Editor_TilePosData::up{0, 1};
const Editor_TilePosData Editor_TilePosData::down{0, -1};
const Editor_TilePosData Editor_TilePosData::left{-1, 0};
const Editor_TilePosData Editor_TilePosData::right{1, 0};

std::string Editor_TilePosData::ToString() const { return "(" + std::to_string(x) + "," + std::to_string(z) + ")"; }

}  // namespace talmo
