// A generated level: the work beside the main thread, and what the main thread does in each frame until it has the level.
#include <benchmark/benchmark.h>

#include "../processor_time.h"
#include "data/save/data_manager.h"
#include "engine/core/component.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "generator/generate_level.h"
#include "level/neighbours.h"

namespace talmo {
namespace {

// Has no behaviour of its own: it is there because a task is started on a component.
class Waiting : public Component {
    COMPONENT(Waiting, Component);
};
DESCRIBE(Waiting)

// Gives the longest frame in seconds.
double RunToEnd(Task task) {
    TaskHandle running = GameObject::Create("Waiting")->AddComponent<Waiting>()->StartTask(std::move(task));
    double longest = 0;
    // The clock is that of the calling thread, so work the task hands to other threads does not
    // count. A task that has already ended gives 0.
    while (running.IsRunning()) {
        const double start = ProcessorSeconds();
        FrameLoop::Run(1.0 / 60);
        longest = std::max(longest, ProcessorSeconds() - start);
    }
    return longest;
}

void MakingALevel(benchmark::State& state) {
    Log::EnableOutput(false);
    LevelOrder order;
    RunToEnd(order.presets.LoadAllNameOfPreset());
    order.level = int(state.range(0));
    double slowest = 0;
    for (auto _ : state) {
        // A new seed each time, so the slowest time is taken over different levels.
        ++order.seed;
        const double start = ProcessorSeconds();
        // The second argument chooses the generator: 1 for GenerateLevelManager, 0 for
        // GenerateNewLevelManager.
        benchmark::DoNotOptimize(state.range(1) ? GenerateLevelManager::GenerateLevel(order) : GenerateNewLevelManager::GenerateLevel(order));
        slowest = std::max(slowest, ProcessorSeconds() - start);
    }
    state.counters["slowest ms"] = slowest * 1000;
    FrameLoop::Shutdown();
}
BENCHMARK(MakingALevel)->ArgNames({"level", "first"})->ArgsProduct({{15, 205, 505}, {0, 1}})->Unit(benchmark::kMillisecond);

void FramesMeanwhile(benchmark::State& state) {
    Log::EnableOutput(false);
    // mkdtemp writes the folder's final name over the last six characters, so this must be a
    // writable array and not a pointer to a literal.
    char folder[] = "/tmp/talmo_bench_XXXXXX";
    // The new, empty folder is set first, so that the preferences and the save are looked for
    // there.
    Files::SetDataFolder(mkdtemp(folder));
    Preferences::Reload();
    DataManager::Instance();
    FrameLoop::Run(1.0 / 60);
    double longest = 0;
    int level = 500;
    for (auto _ : state) {
        // The twenty iterations ask for levels 505, 510 and so on up to 600.
        DataManager::Instance().Game().level = level += 5;
        std::shared_ptr<LevelMapDataBase> made;
        longest = std::max(longest, RunToEnd(LevelNeighbours::generateLevel(made)));
    }
    state.counters["longest ms"] = longest * 1000;
    FrameLoop::Shutdown();
}
BENCHMARK(FramesMeanwhile)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace talmo
