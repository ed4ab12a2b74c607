// Standing still on the home screen: the processor time of a frame, with the driver's drawing left out.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "../processor_time.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

void StandAtHome(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "talmo-home-bench";
    std::filesystem::remove_all(folder);
    Log::EnableOutput(false);
    Files::SetDataFolder(folder);
    Device::SetOnline(false);
    Frame::SetSize(1080, 1920);
    std::vector<std::unique_ptr<LiveEvents::Entry>> events;
    // Odd events go left and even ones right, and each fourth has a notice: with 19 there are 10
    // on the right, 9 on the left and 5 notices, all on the right.
    for (int i = 0; i < state.range(0); ++i)
        events.push_back(std::make_unique<LiveEvents::Entry>(
            LiveEvent{.name = "made up " + std::to_string(i), .icon = "star",
                      .button = {.place = i % 2 ? HomePlace::Left : HomePlace::Right, .isShown = [] { return true; },
                                 .hasNotice = [i] { return i % 4 == 0; }, .secondsLeft = [] { return 100'000; }}}));
    // Set after the data folder, so the change belongs to the bench's own save, and before the
    // scene loads, so the screens come up with this level.
    DataManager::Instance().Game().level = 86;
    Scenes::Load("Loading");
    const auto frame = [] {
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    };
    // Fifteen seconds of game time pass undrawn, to get beyond the loading scene before any sample
    // is taken.
    for (int i = 0; i < 900; ++i) FrameLoop::Run(1 / 60.0);
    for (int i = 0; i < 3; ++i) frame();  // its pictures go to the driver

    Gpu::SkipDriver(true);
    std::vector<double> frames;
    for (auto _ : state) {
        // This clock counts all threads of the process, where the default would count the calling
        // one alone.
        const double start = ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
        frame();
        frames.push_back(ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - start);
    }
    Gpu::SkipDriver(false);
    // The percentiles are read by position, so the order is needed: 1200 samples give indices 600
    // and 1188.
    std::ranges::sort(frames);
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["draw calls"] = Gpu::DrawCalls();
    state.counters["99th percent ms"] = frames[frames.size() * 99 / 100];
    // The entries are destroyed while the engine is still up.
    events.clear();
    FrameLoop::Shutdown();
    std::filesystem::remove_all(folder);
}
BENCHMARK(StandAtHome)->Arg(0)->Arg(8)->Arg(19)->Iterations(1200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
