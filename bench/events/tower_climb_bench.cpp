// A climb over sixty floors with others on the stairs: the processor time of a frame, without the driver's drawing, which its own threads do.
#include <benchmark/benchmark.h>

#include "../processor_time.h"
#include "app/popups/popups_loader.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/threads.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "events/tower_climb/tower/tower_view.h"

namespace talmo {
namespace {

// The others stand at 90 + 4i, from floor 94 to 166, so a climb from 97 to 157 passes fifteen of
// them, at 98 to 154. The ten rewards lie a hundred floors apart.
TowerClimbData Crowded() {
    TowerClimbData race;
    race.myData = std::make_shared<TowerClimbPlayerData>();
    race.myData->floor = 97;
    for (int i = 1; i <= 19; ++i) {
        race.playerData.emplace_back();
        race.playerData.back().floor = 90 + i * 4;
        race.playerData.back().data.code = i;
        race.playerData.back().data.displayName = "Leo " + std::to_string(i);
    }
    for (int floor = 100; floor <= 1000; floor += 100) {
        race.rewardData.emplace_back();
        race.rewardData.back().floor = floor;
    }
    return race;
}

void Climb(benchmark::State& state) {
    Log::Sink quiet([](const LogLine&) {});
    Frame::SetSize(1080, 2400);
    GameObject& canvas = *Templates::Create("base/screen");
    GameObject& sight = *GameObject::Create("Sight", &canvas);
    auto& tower = *Templates::Create<TowerClimbUIController>("events/tower_climb/tower");
    Rect& rect = *sight.AddComponent<Rect>();
    rect.anchor = Anchors::Fill();
    sight.AddComponent<CameraImage>()->camera = tower.mapCamera;
    const auto frame = [] {
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    };
    // InitTower sets the tower up from fresh data before the animation, so each climb covers the
    // same floors. The step passed in must run a frame, since the loop ends when the callback sets
    // hasArrived.
    const auto climb = [&](const auto& each) {
        bool hasArrived = false;
        tower.InitTower(Crowded(), 100, 1000);
        tower.AnimateTowerForNewFloor(97, 157, [&] { hasArrived = true; }, 1.5f);
        while (!hasArrived) each();
    };
    climb(frame);  // its pictures go to the driver
    Workers::WaitUntilIdle();

    Gpu::SkipDriver(true);
    std::vector<double> frames;
    // An iteration is a whole climb, so the time the library reports is for a climb, while the
    // counters are for a frame.
    for (auto _ : state) {
        climb([&] {
            // The clock is that of this thread, and InitTower falls outside the samples.
            const double start = ProcessorMilliseconds();
            frame();
            frames.push_back(ProcessorMilliseconds() - start);
        });
    }
    Gpu::SkipDriver(false);
    // The percentiles are read by position, so the samples must be in order: of 450 frames they
    // take indices 225 and 445. There is at least one sample, as a climb starts with hasArrived
    // false.
    std::ranges::sort(frames);
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["99th percent ms"] = frames[frames.size() * 99 / 100];
    state.counters["longest ms"] = frames.back();
    state.counters["draw calls"] = Gpu::DrawCalls();
    FrameLoop::Shutdown();
}
BENCHMARK(Climb)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
