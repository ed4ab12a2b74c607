/*
 * Plain vector records with float or int parts, each starting at 0. They convert to and from the
 * engine's Vec3 or lists of ints, and the int ones can write themselves as JSON.
 */
#pragma once
// Vectors as level files hold them.
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

struct Vec3Float {
    RECORD(Vec3Float)
    FIELD(float, x) = 0;
    FIELD(float, y) = 0;
    FIELD(float, z) = 0;

    Vec3Float() = default;
    Vec3Float(float x, float y, float z) : x(x), y(y), z(z) {}
    // Left implicit so that a Vec3 can be assigned straight to a record, as Round does with its
    // result.
    Vec3Float(Vec3 v) : x(v.x), y(v.y), z(v.z) {}
    Vec3 ToVector3() const { return {x, y, z}; }
    void Round(int precision);
    // Compares exactly, without a tolerance; call Round on both sides first if small differences
    // should not count.
    bool operator==(const Vec3Float& other) const { return x == other.x && y == other.y && z == other.z; }
};

struct Vec3Int {
    RECORD(Vec3Int)
    FIELD(int, x) = 0;
    FIELD(int, y) = 0;
    FIELD(int, z) = 0;

    Vec3Int() = default;
    Vec3Int(int x, int y, int z) : x(x), y(y), z(z) {}
    // Explicit, so a list never turns into a vector unnoticed.
    explicit Vec3Int(const std::vector<int>& list);  // what the list lacks stays 0
    bool Equals(const Vec3Int& other) const { return x == other.x && y == other.y && z == other.z; }
    bool operator==(const Vec3Int& other) const { return Equals(other); }
    std::string ToString() const;  // its JSON
    // The order matches the list constructor, so a list of three survives the round trip.
    std::vector<int> ToList() const { return {x, y, z}; }
};

struct Vec2Int {
    RECORD(Vec2Int)
    FIELD(int, x) = 0;
    FIELD(int, y) = 0;

    Vec2Int() = default;
    Vec2Int(int x, int y) : x(x), y(y) {}
    explicit Vec2Int(const std::vector<int>& list);
    bool Equals(const Vec2Int& other) const { return x == other.x && y == other.y; }
    bool operator==(const Vec2Int& other) const { return Equals(other); }
    std::string ToString() const;
    std::vector<int> ToList() const { return {x, y}; }
    Vec3Int ToVec3Int() const { return {x, y, 0}; }
};

}  // namespace talmo
