// How long the main thread is busy with recording an event.
#include <benchmark/benchmark.h>

#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "services/analytics/f_data.h"

namespace talmo {
namespace {

// The queue is full after the first hundred.
void RecordEvent(benchmark::State& state) {
    Log::EnableOutput(false);
    for (auto _ : state) FPropertyLog("In-app click", "1", 0, 0).Send();
    FrameLoop::Shutdown();
}
BENCHMARK(RecordEvent)->Unit(benchmark::kMicrosecond);

void RecordLevel(benchmark::State& state) {
    Log::EnableOutput(false);
    for (auto _ : state) DWHLog::LevelLog(12, 75, 0, "Hard", LevelStatus::Pass);
    FrameLoop::Shutdown();
}
BENCHMARK(RecordLevel)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
