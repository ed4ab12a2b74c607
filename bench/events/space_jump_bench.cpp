// The replay of a won level, with all figures on the stage: the processor time of a frame, with the driver's drawing left out.
#include <benchmark/benchmark.h>

#include "../processor_time.h"
#include "app/popups/popups_loader.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/threads.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "events/space_jump/space_jump_popup.h"

namespace talmo {
namespace {

void ReplayOfAWin(benchmark::State& state) {
    constexpr int kFrames = 180;  // the leap, the fall and most of the sinking
    Log::Sink quiet([](const LogLine&) {});
    Frame::SetSize(1080, 2400);
    Templates::Create("app/popup_ground");
    SpaceJumpPopup& popup = Popups::Get<SpaceJumpPopup>();
    const auto frame = [] {
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    };
    const auto replay = [&](const auto& each) {
        SpaceJumpController::Data = SpaceJumpPopup::SampleRun(3, 20);
        popup.OnShowAndInit(SpaceJumpStatus::Win, true, true, false);
        for (int i = 0; i < kFrames; ++i) each();
        while (popup.PopupStatus == PopupBaseShowingStatus::Showing) {
            popup.OnClose();
            frame();
        }
    };
    replay(frame);  // its pictures go to the driver
    Workers::WaitUntilIdle();

    Gpu::SkipDriver(true);
    std::vector<double> frames;
    int drawCalls = 0;
    for (auto _ : state) {
        replay([&] {
            const double start = ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
            frame();
            frames.push_back(ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - start);
            drawCalls = std::max(drawCalls, int(Gpu::DrawCalls()));
        });
    }
    Gpu::SkipDriver(false);
    std::ranges::sort(frames);
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["99th percent ms"] = frames[frames.size() * 99 / 100];
    state.counters["draw calls"] = drawCalls;
    state.counters["longest ms"] = frames.back();
    FrameLoop::Shutdown();
}
BENCHMARK(ReplayOfAWin)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
