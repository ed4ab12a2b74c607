#pragma once
// Collects what one canvas shows and draws it in as few calls as it can. A graphic gets one in Draw():
// it stands in the units of the graphic's rectangle, y up, and knows the branch's alpha.
#include <array>
#include <memory>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Texture;
struct BoxStyle;
struct DrawState;

// What the shader gets for each quad; the meaning of the last rows depends on the kind.
struct UiQuad {
    std::array<Vec3, 4> corners;  // bottom left, top left, top right, bottom right
    Vec4 part{0, 0, 1, 1};        // of the texture: left, top, right, bottom
    Vec4 shape{0};                // width, height, kind, texture slot
    std::uint32_t tint = ~0u, top = ~0u, bottom = ~0u, rim = 0, lip = 0, light = 0, shade = 0;
    Vec4 sizes{0};
    Vec4 more{0};
};

struct PictureLook {
    Color color;
    float grey = 0;       // 0 to 1
    float shine = -1;     // place of a band of light, 0 to 1
    bool glowing = false; // adds its light
    float radius = 0;     // rounds the corners
    int fill = 0;         // as ENUM Fill
    float amount = 1;
};

class Painter {
public:
    Painter();
    ~Painter();

    // `part` counts in shares of the texture from the top left, as {left, top, width, height}.
    void Picture(const Texture& texture, const RectArea& part, const RectArea& place, const PictureLook& look = {});
    // Any four corners: for letters, figures, particles.
    void Picture(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners,
                 const PictureLook& look = {});
    void Box(const RectArea& place, const BoxStyle& style, Color tint = {}, float grey = 0, float sunk = 0);
    void Plain(const RectArea& place, Color color);
    // Letters: distances to the outline in a texture of one channel. `reach` widens them, in shares of the
    // distance that the texture covers; `soft` blurs the edge.
    void Letter(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners, Color top,
                Color bottom, float reach, float soft);

    const Mat4& Matrix() const { return matrix_; }
    float Alpha() const { return alpha_; }

private:
    friend class UiPass;
    struct Batch;
    struct Clip;
    UiQuad& Add(const Texture* texture, bool glowing);

    Mat4 matrix_{1};
    float alpha_ = 1;
    std::vector<UiQuad> quads_;
    std::vector<Batch> batches_;
    std::vector<Clip> clips_;
    int clip_ = 0;
};

}  // namespace talmo
