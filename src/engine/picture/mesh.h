#pragma once
// A shape by name: a baked solid (content/art.yaml lists them, such as `burger`), one of the plain shapes below,
// or one that somebody made. Cheap to copy. Templates write `mesh: burger`.
//
// Solids lie on the ground: 1 wide or deep, whichever is more, their lowest point at 0, the picture's top away
// from the player. Plain shapes:
//   plane     1 x 1 on the ground            quad      1 x 1, upright, facing the player
//   disc      radius 1 on the ground         ring      radius 1 to 1.1 on the ground
//   collar    a rounded ring around an opening of radius 1, up to 1.38 wide; place.y runs from its inside outwards
//   box, sphere, cylinder, cone, capsule     1 high, 1 wide, around their middle (a capsule is 2 high)
//   pit       a well of radius 1 seen from inside, from 0 down to -1
//   tile, tile_edge, tile_corner, tile_inner_corner   1 x 1 with its top at 0; rims show to the far side (z),
//                                            corners to the far left; the inner corner is a gap's, rim alone
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/type.h"
#include "engine/picture/mesh_data.h"
#include "engine/picture/sprite.h"

namespace talmo {

class Mesh {
public:
    Mesh() = default;
    static Mesh Get(std::string_view name);  // throws ContentError when there is none
    static bool Exists(std::string_view name);
    static Mesh Of(std::string name, MeshData data);

    // One shape with a single part out of many, each at its place.
    struct Piece;
    static Mesh Combine(std::string name, const std::vector<Piece>& pieces);

    explicit operator bool() const { return shape_ != nullptr; }
    bool operator==(const Mesh&) const = default;

    const std::string& Name() const;
    const MeshData& Data() const;
    int PartCount() const { return shape_ ? int(Data().partStarts.size()) + 1 : 0; }
    Vec3 Min() const;  // bounds
    Vec3 Max() const;
    Sprite Picture() const;  // the colours of a baked solid

    struct Shape;
    const Shape* operator->() const { return shape_.get(); }

private:
    explicit Mesh(std::shared_ptr<Shape> shape) : shape_(std::move(shape)) {}
    std::shared_ptr<Shape> shape_;
};

struct Mesh::Piece {
    Mesh mesh;
    int part = 0;
    Mat4 place{1};
};

Type DescribeType(Mesh*);

}  // namespace talmo
