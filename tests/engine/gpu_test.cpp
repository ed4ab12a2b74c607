/*
 * Draws two squares into an off-screen target and reads the pixels back to check orientation,
 * blending, stencil and scissor together. Square covers the whole target, so the scissor and the
 * mask alone decide where colour lands.
 */
#include <gmock/gmock.h>

#include "engine/picture/gpu.h"
#include "engine/picture/sprite.h"

namespace talmo {
namespace {

// A square over the whole target.
struct Square {
    struct Vertex {
        Vec3 position;
        Vec2 place;
    };
    Geometry geometry{{Element::Float3, Element::Float2}};
    Square() {
        // The second coordinate of place runs against y: the upper corners, at y = 1, get 0, which
        // is the picture's first row.
        geometry.SetVertices(std::vector<Vertex>{{{-1, -1, 0}, {0, 1}}, {{1, -1, 0}, {1, 1}}, {{1, 1, 0}, {1, 0}}, {{-1, 1, 0}, {0, 0}}});
        geometry.SetIndices(std::vector<std::uint16_t>{0, 1, 2, 0, 2, 3});
    }
    void Draw(const Texture& texture, Color color, const DrawState& state = {}) {
        Shader& shader = Shader::Get("plain");
        shader.Set("place", Mat4(1));
        shader.Set("color", color);
        shader.Set("picture", texture);
        Gpu::Draw(geometry, shader, state);
    }
};

TEST(Gpu, DrawsPicturesTheRightWayUpWithAlphaAndMasks) {
    RenderTarget target(64, 64);
    const TargetScope into(target);
    const Color none{0, 0, 0, 0};
    Gpu::Clear(&none);
    Square square;
    Pixels halves(1, 2);
    halves.rgba = {255, 0, 0, 255, 0, 0, 255, 255};  // red above blue
    Texture texture(halves, {.sharp = true});
    const RectArea left{0, 0, 32, 64}, middle{16, 0, 32, 64};
    // Draws red over blue in columns 0 to 31 and raises the mask there.
    square.Draw(texture, {}, {.stencil = Stencil::Raise, .scissor = &left});
    Pixels one(1, 1);
    one.rgba.assign(4, 255);
    Texture white(one);
    // The scissor allows columns 16 to 47 and the mask 0 to 31, so green is added in 16 to 31.
    square.Draw(white, {0, 1, 0, 1}, {.blend = Blend::Add, .stencil = Stencil::Inside, .stencilLevel = 1, .scissor = &middle});
    Pixels drawn = target.ReadPixels();

    auto at = [&](int x, int y) { return std::vector<int>(drawn.At(x, y), drawn.At(x, y) + 4); };
    EXPECT_EQ(at(8, 8), (std::vector{255, 0, 0, 255}));
    EXPECT_EQ(at(8, 56), (std::vector{0, 0, 255, 255}));
    EXPECT_EQ(at(24, 56), (std::vector{0, 255, 255, 255})) << "green added inside of the mask";
    // Column 40 lies within the second scissor, so it is the mask that keeps it empty.
    EXPECT_EQ(at(40, 8), (std::vector{0, 0, 0, 0})) << "outside of the mask";
}

}  // namespace
}  // namespace talmo
