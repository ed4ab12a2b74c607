/*
 * Holds tiles in two forms: as level files store them, with a position in floats, and as the
 * editor's grid has them, with whole cells and a tile size. Editor_MapTileData leads from the
 * second form to the first through ToTileData. Cells can be compared, ordered and hashed, so they
 * serve as keys.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

// One placed tile: quarter turns about the vertical axis, and the tile's centre.
struct TilePosData {
    RECORD(TilePosData)
    FIELD_AS(int, dir, "d") = 0;
    // Three numbers, x, y and z; the vectors are made from them by index.
    FIELD_AS(std::vector<float>, pos, "p");

    // Kept from their first use on.
    Vec3 Vec3Pos() const;
    Vec3 Vec3EulerRotation() const;
    bool IsEquals(const TilePosData& other) const;
    bool IsInRangeXZ(Vec3 min, Vec3 max) const;
    bool IsItemInRangeXZ(Vec3 point) const;  // a square of side 1, whatever the tile's size

private:
    void Init() const;
    // Mutable, because the const getters fill them in on first use.
    mutable Vec3 position_{0}, rotation_{0};
    mutable bool known_ = false;
};

struct TileData {
    RECORD(TileData)
    FIELD_AS(std::string, id, "i");
    FIELD_AS(TilePosData, posData, "pd");
    TileData() = default;
    TileData(std::string id, int dir, float x, float y, float z);
    // Takes over the tolerance for positions; the ids must be the same.
    bool IsEqual(const TileData& other) const { return id == other.id && posData.IsEquals(other.posData); }
};

// A cell of the editor's grid.
struct Editor_TilePosData {
    int x = 0, z = 0;
    static const Editor_TilePosData up, down, left, right;
    Editor_TilePosData Translate(int tx, int tz) const { return {x + tx, z + tz}; }
    Editor_TilePosData Add(const Editor_TilePosData& other) const { return {x + other.x, z + other.z}; }
    Editor_TilePosData Subtract(const Editor_TilePosData& other) const { return {x - other.x, z - other.z}; }
    std::string ToString() const;
    // Orders by x, then by z, which sets and maps of cells rely on.
    auto operator<=>(const Editor_TilePosData&) const = default;
};

struct Editor_MapTileData {
    RECORD(Editor_MapTileData)
    FIELD(std::string, id);
    FIELD_AS(int, dir, "d") = 0;
    Editor_TilePosData posData;
    // The side of a cell in world units: cell 3 with size 2 has its centre at 6.
    float tileSize = 1;

    Editor_MapTileData() = default;
    Editor_MapTileData(std::string id, int dir, Editor_TilePosData posData, float tileSize)
        : id(std::move(id)), dir(dir), posData(posData), tileSize(tileSize) {}
    Vec3 GetPos(float y) const { return {posData.x * tileSize, y, posData.z * tileSize}; }
    Vec3 GetRotateEuler() const { return {0, dir * 90.0f, 0}; }
    void Translate(int x, int z) { posData = posData.Translate(x, z); }
    // Exact, also for the float tileSize, unlike the comparison of placed tiles.
    bool operator==(const Editor_MapTileData&) const = default;
    // The height is dropped: the tile gets 0.
    TileData ToTileData() const { return {id, dir, posData.x * tileSize, 0, posData.z * tileSize}; }
};

}  // namespace talmo

template <>
struct std::hash<talmo::Editor_TilePosData> {
    // x fills the upper 32 bits and z the lower. The unsigned cast keeps a negative z from
    // spreading its sign over the bits of x.
    std::size_t operator()(const talmo::Editor_TilePosData& cell) const {
        return std::hash<std::int64_t>()(std::int64_t(cell.x) << 32 ^ std::uint32_t(cell.z));
    }
};
