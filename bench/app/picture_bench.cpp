// The processor time of a frame with the driver's drawing left out: hooks, layout, gathering and sending.
#include <benchmark/benchmark.h>

#include "board_scene.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"

namespace talmo {
namespace {

void DrawBoard(benchmark::State& state) {
    BoardScene scene(14, 17, 0.95f);  // the camera sees about 800 of them
    scene.camera->Owner().SetPosition({0, 19, -9.3f});
    scene.camera->shadows = state.range(0);
    GameObject* hud = state.range(1) ? Templates::Create("gallery/level")->Find("Hud") : nullptr;
    if (hud) {
        GameObject* level = hud->Parent();
        hud->SetParent(nullptr);
        DestroyNow(level);
    }
    Frame::SetSize(1080, 1920);
    Frame::Render();  // loads what it needs
    Gpu::SkipDriver(true);
    const int moving = int(scene.items.size()) / 4;
    for (auto _ : state) {
        for (int i = 0; i < moving; ++i) {
            GameObject& object = scene.items[std::size_t(i)]->Owner();
            object.SetLocalPosition(object.LocalPosition());
        }
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    }
    Gpu::SkipDriver(false);
    state.counters["draw calls"] = Gpu::DrawCalls();
    state.counters["items"] = double(scene.items.size());
    FrameLoop::Shutdown();
}
BENCHMARK(DrawBoard)->ArgNames({"shadows", "hud"})->Args({0, 0})->Args({1, 0})->Args({1, 1})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
