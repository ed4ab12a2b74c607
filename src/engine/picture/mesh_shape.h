#pragma once
// What a Mesh holds; for drawing.
#include <memory>

#include "engine/picture/gpu.h"
#include "engine/picture/mesh.h"

namespace talmo {

struct Mesh::Shape {
    std::string name;
    MeshData data;
    Sprite picture;
    Vec3 min{0}, max{0}, middle{0};
    float reach = 0;  // of the farthest vertex from the middle
    std::uint32_t id = 0;
    mutable std::unique_ptr<Geometry> geometry;

    Geometry& GetGeometry() const;
    // First index and count of a part, or of the coarse shape.
    std::pair<int, int> Part(int part) const;
    static constexpr int kCoarse = 255;
};

}  // namespace talmo
