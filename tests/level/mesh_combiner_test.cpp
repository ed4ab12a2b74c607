/*
 * Photographs a board from above before and after its meshes are combined, so that combining is
 * judged by what the player sees and by the number of renderers. Five sources go in, and the first
 * picture is the measure for each later step: combining twice, releasing the combined meshes, and
 * bringing the sources back.
 */
#include "level/board/mesh_combiner.h"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/picture/camera.h"
#include "engine/picture/pixels.h"
#include "engine/picture/renderers.h"

namespace talmo {
namespace {

// Counts colour channels, not pixels, that differ by more than 24, so one pixel may add up to 4.
// The second picture must be at least as large as the first.
int CountDifferences(const Pixels& one, const Pixels& other) {
    int count = 0;
    for (int y = 0; y < one.height; ++y)
        for (int x = 0; x < one.width; ++x)
            for (int channel = 0; channel < 4; ++channel)
                count += std::abs(one.At(x, y)[channel] - other.At(x, y)[channel]) > 24;
    return count;
}

TEST(MeshCombiner, ShowsTheSamePictureWithFewerMeshes) {
    const struct {
        const char *mesh, *material;
        Vec3 position;
        float size;
        Color tint;
    } sources[] = {
        {"burger", "solid", {-1, 0, 1}, 1, {}},         {"burger", "solid", {1, 0, 1}, 1.5f, {}},
        {"box", "solid", {-1, 0, -1}, 0.5f, {}},        {"box", "glow", {0, 0, -1}, 0.5f, {}},
        {"box", "solid", {1, 0, -1}, 0.5f, {1, 0, 0, 1}},
    };
    GameObject& board = *GameObject::Create("Board");
    // Moved and turned, the board shows whether combined meshes still follow their parent's place.
    board.SetPosition({0.2f, 0, 0});
    board.SetEuler({0, 20, 0});
    for (const auto& one : sources) {
        auto* renderer = GameObject::Create(one.mesh, &board)->AddComponent<MeshRenderer>();
        renderer->Owner().SetLocalPosition(one.position);
        renderer->mesh = Mesh::Get(one.mesh);
        renderer->material = Material::Get(one.material);
        renderer->size = one.size;
        renderer->tint = one.tint;
    }
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->Owner().SetPosition({0, 4, 0});
    camera->Owner().SetEuler({90, 0, 0});
    const auto look = [&] { return camera->Photograph(400, 400); };
    const auto meshes = [&] { return board.GetComponentsInChildren<MeshRenderer>().size(); };
    const Pixels before = look();

    auto* combiner = board.AddComponent<MeshCombinerOptimized>();
    for (int time = 0; time < 2; ++time) {
        combiner->Combine();
        // Only the two burgers share mesh, material and tint, and their different sizes don't
        // matter. The boxes differ in material or tint, so 5 become 4.
        EXPECT_EQ(meshes(), 4u) << "the burgers are one";
        EXPECT_LT(CountDifferences(look(), before), 100);
    }
    combiner->Release();
    EXPECT_EQ(meshes(), 0u);
    EXPECT_GT(CountDifferences(look(), before), 10'000);
    combiner->Revert();
    EXPECT_EQ(meshes(), 5u);
    EXPECT_EQ(CountDifferences(look(), before), 0);
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
