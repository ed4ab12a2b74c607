#pragma once
// What one camera sees of the world, gathered, put in order and drawn in as few calls as it can:
// neighbours that share mesh, material and texture become one.
#include <vector>

#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh_shape.h"

namespace talmo {

class RenderQueue {
public:
    // `shadows`: only what casts some, and the material doesn't matter.
    RenderQueue(const CameraPass& view, bool shadows);

    bool IsForShadows() const { return shadows_; }
    const CameraPass& View() const { return view_; }
    bool Sees(Vec3 middle, float radius) const;
    bool ShowsSmall(Vec3 middle, float radius) const;  // so that a coarse shape will do

    struct Look {
        Color tint;
        float grey = 0;
        Sprite::Place picture;
        int order = 0;  // of transparent things
    };
    void Add(const Mesh::Shape& mesh, int part, const Material::Look& material, const Mat4& world, const Look& look);

    // `prepare` sets what all shaders of this pass share.
    void Draw(const std::function<void(Shader&)>& prepare);

private:
    struct Instance {
        Vec4 rows[3];
        Vec4 picture;
        std::uint32_t tint, more;
    };
    struct Entry {
        std::uint64_t key;  // solid things by material and mesh, then transparent ones from the back to the front
        const Mesh::Shape* mesh;
        const Material::Look* material;
        const Texture* texture;
        int part;
        std::uint32_t instance;
        bool faded;
        bool Joins(const Entry& other) const {
            return mesh == other.mesh && material == other.material && texture == other.texture && part == other.part &&
                   faded == other.faded;
        }
    };

    const CameraPass& view_;
    bool shadows_;
    Vec4 planes_[6];
    Vec4 depth_;  // of a place, by which it shrinks
    std::vector<Entry>& entries_;
    std::vector<Instance>& instances_;
};

}  // namespace talmo
