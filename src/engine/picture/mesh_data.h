#pragma once
// Triangles with one or more parts, as they lie in a baked file.
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

struct MeshVertex {
    Vec3 position{0};
    Vec3 normal{0, 1, 0};
    Vec2 place{0};  // in the picture, from its top left
    bool operator==(const MeshVertex&) const = default;
};

struct MeshData {
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;     // three for each triangle, against the clock seen from outside
    std::vector<std::uint32_t> partStarts;  // where each further part begins in `indices`; usually none
    std::vector<std::uint32_t> coarse;      // the same with fewer triangles, for where it shows small; may be empty

    bool Save(const std::filesystem::path& file) const;
    static bool Load(const std::filesystem::path& file, MeshData& into);
};

}  // namespace talmo
