#pragma once
// What stands in the world and shows.
#include "engine/core/component.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/picture/sprite.h"

namespace talmo {

class RenderQueue;

class Renderer : public Component {
    COMPONENT(Renderer, Component);
    FIELD(Color, tint);      // an alpha below 1 makes it transparent
    FIELD(float, grey) = 0;  // 0 to 1

    virtual void Collect(RenderQueue& queue) = 0;
    const GameObject* Stage() const { return stage_; }  // on a canvas, see ui/stage.h

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::size_t place_ = 0;  // in the list of all
    const GameObject* stage_ = nullptr;
};

class MeshRenderer final : public Renderer {
    COMPONENT(MeshRenderer, Renderer);
    FIELD(Mesh, mesh);
    FIELD(Material, material);                    // `solid` where none is named
    FIELD(std::vector<Material>, moreMaterials);  // of the mesh's further parts; the last one serves the rest
    FIELD(bool, castShadow) = true;
    FIELD(float, size) = 1;  // of the mesh against its object
    FIELD(float, blob) = 0;  // strength of a soft dark spot on the ground below it

    const Material& MaterialOf(int part) const;
    Material& OwnMaterial();  // a private copy, made at the first call

    void Collect(RenderQueue& queue) override;

private:
    // Where the mesh stands, kept while its object rests.
    struct Placed {
        std::uint32_t mesh = 0, moves = 0;  // what it was found for
        float size = 0;
        float scale = 0;
        Vec3 middle{0};
        Mat4 world{1};
    };
    const Placed& Place();

    std::uint32_t ownMaterial_ = 0;  // its id
    Placed placed_;
};

ENUM(Facing, Object, Camera, Ground);  // Object: as its object is turned

class SpriteRenderer final : public Renderer {
    COMPONENT(SpriteRenderer, Renderer);
    FIELD(Sprite, sprite);
    FIELD(float, size) = 1;   // width in the world
    FIELD(Facing, facing);
    FIELD(int, order) = 0;    // higher ones lie in front whatever their distance
    FIELD(bool, glowing) = false;

    void Collect(RenderQueue& queue) override;
};

// The one light that casts shadows, shining along its object's z axis.
class Sun final : public Component {
    COMPONENT(Sun, Component);
    FIELD(Color, color);
    FIELD(float, strength) = 0.38f;
    FIELD(float, ambient) = 0.72f;
    FIELD(float, shadow) = 0.3f;       // how dark; 0 is off for all cameras
    FIELD(float, softness) = 1;
    FIELD(float, shadowRange) = 12;    // half of the side of the ground square that has shadows

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Cuts the floor and the water open, around its object on the ground.
class HoleCut final : public Component {
    COMPONENT(HoleCut, Component);
    FIELD(float, radius) = 0.5f;  // times the object's world scale

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace talmo
