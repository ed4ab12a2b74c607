#pragma once
// Collects what one canvas shows and draws it in as few calls as it can. A graphic gets one in Draw():
// it stands in the units of the graphic's rectangle, y up, and fades with the branch.
#include <array>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Texture;
struct BoxStyle;

// What the shader gets for each quad. The meaning of the last rows depends on the kind; the shader tells it.
struct UiQuad {
    std::array<Vec3, 4> corners{};  // bottom left, top left, top right, bottom right
    Vec4 part{0, 0, 1, 1};          // of the texture: left, top, right, bottom
    Vec4 shape{0};                  // width, height, kind, texture slot
    std::uint32_t tint = ~0u, top = ~0u, bottom = ~0u, rim = 0, lip = 0, light = 0, shade = 0;
    Vec4 sizes{0};
    Vec4 more{0};
};

struct PictureLook {
    Color color;
    float radius = 0;      // rounds the corners
    float grey = 0;        // 0 to 1
    float shine = -1;      // place of a band of light, 0 to 1
    bool glowing = false;  // adds its light to what lies behind
    int fill = 0;          // as ENUM FillWay
    float amount = 1;
};

class Painter {
public:
    // `part` counts in shares of the texture from its top left.
    void Picture(const Texture& texture, const RectArea& part, const RectArea& place, const PictureLook& look = {});
    // Any four corners (bottom left, top left, top right, bottom right): for figures and particles.
    void Picture(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners,
                 const PictureLook& look = {});
    void Box(const RectArea& place, const BoxStyle& style, Color tint = {}, float grey = 0, float sunk = 0);
    void Plain(const RectArea& place, Color color);

    // A letter from its picture of distances. It grows by `growth` and its edge blurs over `blur`, both in shares
    // of the letter size; the gradient runs from `low` to `high` over the quad.
    struct LetterLook {
        Color top, bottom;
        float growth = 0, blur = 0;
        float low = 0, high = 1;
        float shine = 1e6f;  // place of a band of light, in letter heights from the quad's left
    };
    void Letter(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners,
                const LetterLook& look);

private:
    friend class UiPass;

    struct Clip {
        Vec4 area{-1e9f, -1e9f, 1e9f, 1e9f};  // left, bottom, right, top in pixels
        float radius = 0;
        Vec4 hole{0};
        float holeRadius = 0;
        bool operator==(const Clip&) const = default;
    };
    struct Batch {
        int first = 0;
        std::array<const Texture*, 8> textures{};
        Clip clip;
    };

    UiQuad& Add(const Texture* texture, const std::array<Vec3, 4>& corners);
    void Begin();
    void Send(const Mat4& viewProjection, bool amongSolids = false);

    Mat4 matrix_{1};  // from the graphic's units to the world
    float alpha_ = 1;
    float grey_ = 0;  // at least so grey is whatever is drawn
    Vec3 shift_{0};   // in the world, from where things are to where they are drawn
    Clip clip_;
    std::vector<UiQuad> quads_;
    std::vector<Batch> batches_;
};

}  // namespace talmo
