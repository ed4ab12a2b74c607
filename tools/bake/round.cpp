// A solid with sides of its own, for what can be seen whole from its middle: a die, a ball, a balloon.
#include <algorithm>

#include "model.h"

namespace talmo {
namespace {

constexpr int kSize = 256, kCells = 8, kColumns = 3;
constexpr float kMargin = 4;  // around each side's part of the picture, for its small copies

// The sides of a cube: where each looks, and its own right and up.
struct Side {
    Vec3 out, right, up;
};
constexpr Side kSides[] = {{{0, 1, 0}, {1, 0, 0}, {0, 0, -1}}, {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}}, {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}},
                           {{0, 0, -1}, {-1, 0, 0}, {0, 1, 0}}, {{1, 0, 0}, {0, 0, -1}, {0, 1, 0}}, {{-1, 0, 0}, {0, 0, 1}, {0, 1, 0}}};

Vec3 Direction(const Side& side, Vec2 place) { return glm::normalize(side.out + side.right * place.x + side.up * place.y); }

// The skin, met from outside on the way to the middle.
Vec3 Skin(const Bodies& bodies, Vec3 direction) {
    float away = 2.5f;
    for (int i = 0; i < 150; ++i) {
        const float distance = bodies.Distance(direction * away);
        if (distance < 0.0008f) break;
        away = std::max(away - distance * 0.8f, 0.0f);
    }
    return direction * away;
}

}  // namespace

Solid RoundSolid(const Model& model) {
    const Bodies bodies(model.bodies);
    const Vec2 part(float(kSize / kColumns), kSize / 2), inner = part - 2 * kMargin;
    Solid solid;
    solid.picture = Pixels(kSize, kSize);
    for (int y = 0; y < kSize; ++y)
        for (int x = 0; x < kSize; ++x) {
            const int column = std::min(int(float(x) / part.x), kColumns - 1), row = int(float(y) / part.y);
            const Vec2 inside = (Vec2(x, y) + 0.5f - Vec2(column, row) * part - kMargin) / inner;
            const Vec3 skin = Skin(bodies, Direction(kSides[row * kColumns + column], Vec2(inside.x * 2 - 1, 1 - inside.y * 2)));
            const Vec3 color = glm::clamp(bodies.At(skin).color, 0.0f, 1.0f);
            for (int i = 0; i < 3; ++i) solid.picture.At(x, y)[i] = std::uint8_t(color[i] * 255 + 0.5f);
            solid.picture.At(x, y)[3] = 255;
        }

    for (int i = 0; i < 6; ++i) {
        const auto first = std::uint32_t(solid.mesh.vertices.size());
        for (int row = 0; row <= kCells; ++row)
            for (int column = 0; column <= kCells; ++column) {
                const Vec2 share = Vec2(column, row) / float(kCells);
                const Vec3 skin = Skin(bodies, Direction(kSides[i], Vec2(share.x * 2 - 1, 1 - share.y * 2)));
                const Vec3 normal = Normal(bodies, skin);
                // The world's z points away from the player.
                solid.mesh.vertices.push_back({{skin.x, skin.y, -skin.z}, {normal.x, normal.y, -normal.z},
                                               (Vec2(i % kColumns, i / kColumns) * part + kMargin + share * inner) / float(kSize)});
            }
        for (int row = 0; row < kCells; ++row)
            for (int column = 0; column < kCells; ++column) {
                const auto at = [&](int right, int down) { return first + std::uint32_t((row + down) * (kCells + 1) + column + right); };
                for (const std::uint32_t corner : {at(0, 0), at(0, 1), at(1, 0), at(1, 0), at(0, 1), at(1, 1)}) solid.mesh.indices.push_back(corner);
            }
    }

    Vec3 low(9), high(-9);
    for (const MeshVertex& vertex : solid.mesh.vertices) low = glm::min(low, vertex.position), high = glm::max(high, vertex.position);
    const Vec3 middle((low.x + high.x) / 2, low.y, (low.z + high.z) / 2);
    for (MeshVertex& vertex : solid.mesh.vertices) vertex.position = (vertex.position - middle) / std::max(high.x - low.x, high.z - low.z);
    return solid;
}

}  // namespace talmo
