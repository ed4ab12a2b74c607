// Deciding where treasures lie, which happens while the player waits for his first square to open.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/core/time.h"
#include "events/hidden_treasure/dig_board.h"

using namespace talmo;

namespace {

void HideTreasures(benchmark::State& state) {
    namespace Treasure = HiddenTreasureController;
    const int phase = int(state.range(0)), size = Treasure::GetTreasuresSize(phase);
    const auto treasures = Treasure::GetNewListTreasureHidden(phase);
    std::chrono::duration<double, std::milli> slowest{0};
    for (auto _ : state) {
        const Cell first{Random::Range(0, size), Random::Range(0, size)};
        // This clock runs around GetTreasureMatrix alone; the library's own time also takes in the
        // random square and the check.
        const auto start = std::chrono::steady_clock::now();
        const TreasureGrid layout = HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, first);
        slowest = std::max<decltype(slowest)>(slowest, std::chrono::steady_clock::now() - start);
        // The check comes after the clock is read, so it adds nothing to the slowest time. A
        // layout that fails it turns the result into an error.
        if (!HiddenTreasureOccupy::Fits(layout, size, treasures, first)) state.SkipWithError("a treasure is missing");
    }
    state.counters["slowest_ms"] = slowest.count();
}
// Phases 0 to 4 get the same fixed number of layouts, so their slowest times are taken over
// equally many tries.
BENCHMARK(HideTreasures)->DenseRange(0, 4)->Iterations(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
