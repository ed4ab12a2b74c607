#include "engine/picture/plain_shapes.h"

#include <functional>

namespace talmo {

namespace {
constexpr float kPi = 3.14159265f;

// A point of a cross section: how far out, how high, and where the surface faces there.
struct Section {
    float out, up;
    float faceOut, faceUp;
    float mark = 0;  // becomes place.y
};

// Carries a cross section along a path. Sections run from the bottom outwards and up.
using Path = std::function<void(float t, Vec3& at, Vec3& outwards)>;
void Sweep(MeshData& mesh, const std::vector<Section>& sections, int steps, const Path& path) {
    const auto start = std::uint32_t(mesh.vertices.size()), row = std::uint32_t(sections.size());
    for (int i = 0; i <= steps; ++i) {
        Vec3 at(0), outwards(0);
        path(float(i) / float(steps), at, outwards);
        for (const Section& section : sections)
            mesh.vertices.push_back({at + outwards * section.out + Vec3(0, section.up, 0),
                                     glm::normalize(outwards * section.faceOut + Vec3(0, section.faceUp, 0)),
                                     {float(i) / float(steps), section.mark}});
    }
    for (std::uint32_t i = 0; i < std::uint32_t(steps); ++i)
        for (std::uint32_t j = 0; j + 1 < row; ++j) {
            const std::uint32_t a = start + i * row + j, b = a + row;
            for (std::uint32_t index : {a, b, b + 1, a, b + 1, a + 1}) mesh.indices.push_back(index);
        }
}

void Turn(MeshData& mesh, const std::vector<Section>& sections, int steps = 40) {
    Sweep(mesh, sections, steps, [](float t, Vec3&, Vec3& outwards) {
        outwards = {std::cos(t * 2 * kPi), 0, std::sin(t * 2 * kPi)};
    });
}

std::vector<Section> Ball(float straight) {  // a capsule when there is a straight part
    std::vector<Section> sections;
    for (int i = 0; i <= 20; ++i) {
        const float angle = (float(i) / 20 - 0.5f) * kPi;
        sections.push_back({std::cos(angle) / 2, std::sin(angle) / 2 + (i <= 10 ? -straight : straight) / 2, std::cos(angle),
                            std::sin(angle), float(i) / 20});
        if (i == 10 && straight > 0) sections.push_back({0.5f, straight / 2, 1, 0, 0.5f});
    }
    return sections;
}

// A cushion around an opening of radius 1, whose inner side goes down into it.
std::vector<Section> Collar() {
    std::vector<Section> sections;
    for (int i = 0; i <= 12; ++i) {
        const float angle = float(i) / 12 * kPi, out = std::cos(angle), up = std::sin(angle);
        sections.push_back({1.185f + 0.2f * out, 0.2f * up, out, up * 0.95f, 1 - float(i) / 12});
    }
    sections.push_back({0.985f, -0.3f, -1, 0, 0});
    return sections;
}

// Corners against the clock, seen from the side that the face shows to.
void Face(MeshData& mesh, Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 normal) {
    const auto start = std::uint32_t(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(),
                         {{a, normal, {0, 1}}, {b, normal, {1, 1}}, {c, normal, {1, 0}}, {d, normal, {0, 0}}});
    for (std::uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) mesh.indices.push_back(start + i);
}

void Box(MeshData& mesh) {
    for (int axis = 0; axis < 3; ++axis)
        for (float side : {-0.5f, 0.5f}) {
            Vec3 normal(0), right(0), up(0);
            normal[axis] = side * 2;
            right[(axis + 1) % 3] = 0.5f;
            up[(axis + 2) % 3] = side;  // turns the face round with its side; the world is left-handed
            const Vec3 middle = normal * 0.5f;
            Face(mesh, middle - right + up, middle + right + up, middle + right - up, middle - right - up, normal);
        }
}

// Tiles mark their parts in place.y: up to 1 ground, 2 curb, 3 the side that goes down into the water.
const std::vector<Section> kRim = {
    {0.30f, -0.60f, 1, 0, 3},       {0.30f, -0.02f, 1, 0, 3},       {0.30f, -0.02f, 1, 0.1f, 2},    {0.29f, 0.03f, 0.8f, 0.5f, 2},
    {0.25f, 0.07f, 0.4f, 0.9f, 2},  {0.18f, 0.085f, 0, 1, 2},       {0.11f, 0.085f, 0, 1, 2},       {0.04f, 0.07f, -0.4f, 0.9f, 2},
    {0.00f, 0.00f, -0.9f, 0.5f, 2},
};

void Ground(MeshData& mesh, const std::vector<Vec2>& around) {  // the first point sees all others
    const auto start = std::uint32_t(mesh.vertices.size());
    for (Vec2 point : around) mesh.vertices.push_back({{point.x, 0, point.y}, {0, 1, 0}, {0, 0}});
    for (std::uint32_t i = 2; i < around.size(); ++i) mesh.indices.insert(mesh.indices.end(), {start, start + i - 1, start + i});
}

constexpr float kRimWidth = 0.3f;  // its outer side stands on the border of the cell
constexpr float kUnderRim = 0.28f;  // the ground goes on below it, or water would show through at its ends

void TileEdge(MeshData& mesh) {
    constexpr float kGround = 0.5f - kRimWidth;
    Ground(mesh, {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, kGround + kUnderRim}, {-0.5f, kGround + kUnderRim}});
    Sweep(mesh, kRim, 1, [](float t, Vec3& at, Vec3& outwards) {
        at = {0.5f - t, 0, kGround};
        outwards = {0, 0, 1};
    });
}

void TileCorner(MeshData& mesh) {
    const auto way = [](float t) { return Vec3(std::cos((1 + t) * kPi / 2), 0, std::sin((1 + t) * kPi / 2)); };
    const auto curve = [=](float t, float radius = 1 - kRimWidth) { return Vec3(0.5f, 0, -0.5f) + way(t) * radius; };
    std::vector<Vec2> ground = {{0.5f, -0.5f}};
    for (int i = 0; i <= 12; ++i) {
        const Vec3 at = curve(float(i) / 12, 1 - kRimWidth + kUnderRim);
        ground.push_back({at.x, at.z});
    }
    Ground(mesh, ground);
    Sweep(mesh, kRim, 12, [=](float t, Vec3& at, Vec3& outwards) {
        outwards = way(t);
        at = curve(t);
    });
}

// Carries the rims of the tiles to its right and below round the corner between them, which it rounds a little.
void TileInnerCorner(MeshData& mesh) {
    Sweep(mesh, kRim, 12, [](float t, Vec3& at, Vec3& outwards) {
        constexpr float kRounding = 0.15f;
        outwards = {-std::cos(t * kPi / 2), 0, std::sin(t * kPi / 2)};
        at = Vec3(0.5f - kRounding, 0, kRounding - 0.5f) - outwards * (kRounding + kRimWidth);
    });
}
}  // namespace

bool MakePlainShape(std::string_view name, MeshData& mesh) {
    if (name == "plane" || name == "tile")
        Face(mesh, {-0.5f, 0, -0.5f}, {0.5f, 0, -0.5f}, {0.5f, 0, 0.5f}, {-0.5f, 0, 0.5f}, {0, 1, 0});
    else if (name == "quad") Face(mesh, {-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, 0.5f, 0}, {0, 0, -1});
    else if (name == "box") Box(mesh);
    else if (name == "disc") Turn(mesh, {{1, 0, 0, 1, 1}, {0, 0, 0, 1, 0}});
    else if (name == "ring") Turn(mesh, {{1.1f, 0, 0, 1, 1}, {1, 0, 0, 1, 0}}, 64);
    else if (name == "collar") Turn(mesh, Collar(), 72);
    else if (name == "sphere") Turn(mesh, Ball(0));
    else if (name == "capsule") Turn(mesh, Ball(1));
    else if (name == "cylinder")
        Turn(mesh, {{0, -0.5f, 0, -1}, {0.5f, -0.5f, 0, -1}, {0.5f, -0.5f, 1, 0}, {0.5f, 0.5f, 1, 0, 1}, {0.5f, 0.5f, 0, 1, 1}, {0, 0.5f, 0, 1, 1}});
    else if (name == "cone") Turn(mesh, {{0, -0.5f, 0, -1}, {0.5f, -0.5f, 0, -1}, {0.5f, -0.5f, 1, 0.5f}, {0, 0.5f, 1, 0.5f, 1}});
    else if (name == "pit") Turn(mesh, {{1, 0, -1, 0}, {1, -0.5f, -1, 0, 0.5f}, {1, -1, -1, 0, 1}, {0, -1, 0, 1, 1}}, 64);
    else if (name == "tile_edge") TileEdge(mesh);
    else if (name == "tile_corner") TileCorner(mesh);
    else if (name == "tile_inner_corner") TileInnerCorner(mesh);
    else return false;
    return true;
}

}  // namespace talmo
