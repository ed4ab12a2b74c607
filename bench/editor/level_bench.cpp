// A whole level played by itself: the processor time of its frames, with the driver's drawing left out, and what
// memory many levels in a row take.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "../processor_time.h"
#include "data/config/f_config_repo.h"
#include "data/config/orlek_config.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/run_options.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

// Reads the second number of Linux's statm, the resident pages, and counts 4,096 bytes to a page:
// 25,600 pages give 100 MB. If the file can't be read, the result is 0.
double ResidentMegabytes() {
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096 / (1 << 20);
}

// The game from its start scene, as a new player on an empty device.
class Game {
public:
    explicit Game(int level, bool hasHome = false) : folder_(std::filesystem::temp_directory_path() / "talmo-bench") {
        // Clears what an earlier run left before the data folder is pointed here; otherwise the
        // player would not be new.
        std::filesystem::remove_all(folder_);
        Log::EnableOutput(false);
        Random::Seed(1);
        RunOptions options;
        options.headless = options.offline = true;
        options.values["level"] = std::to_string(level);
        options.values["boosters"] = "1";
        // Games that play a single level set this; PlayFiftyLevels passes hasHome and goes without
        // it.
        if (!hasHome) options.values["FORCE_PLAY_LEVEL_EQUAL_UNDER"] = "1000";
        Run::SetOptions(options);
        Files::SetDataFolder(folder_);
        OrlekConfig::TakeOver({});  // an earlier benchmark had other options
        Device::SetOnline(false);
        Frame::SetSize(1080, 1920);
        // Comes last, so that options, data folder and screen size are in place when the first
        // scene starts.
        Scenes::Load("Loading");
    }
    ~Game() {
        // The game is shut down before its folder goes, so the files are not removed from under
        // it.
        FrameLoop::Shutdown();
        std::filesystem::remove_all(folder_);
    }

    PlayScript Script(const std::string& steps) {
        // Lies in the data folder, so the destructor removes it with the rest.
        const auto file = folder_ / "bench.play";
        Files::Replace(file, steps);
        return PlayScript(file);
    }

private:
    std::filesystem::path folder_;
};

// The frames in which a value of the state is as it should be.
void Measure(benchmark::State& state, int level, const std::string& steps, const std::string& value, const std::string& wanted) {
    for (auto _ : state) {
        // A fresh game for each iteration. The counters are overwritten each time, which is why
        // the callers below ask for a single iteration.
        Game game(level);
        PlayScript script = game.Script(steps);
        std::vector<double> frames;
        Gpu::SkipDriver(true);
        // The frame in which the script ends is still run and rendered before the loop stops.
        for (bool ended = false; !ended;) {
            const double start = ProcessorMilliseconds();
            ended = script.Advance();
            FrameLoop::Run(1 / 60.0);
            Frame::Render();
            // Frames with another value are run but not counted, so loading and waiting stay out
            // of the figures. The value is read before the clock is stopped, so that reading is
            // part of the frame's time.
            if (StateValue::Read(value).AsText() == wanted) frames.push_back(ProcessorMilliseconds() - start);
        }
        Gpu::SkipDriver(false);
        double sum = 0;
        for (double frame : frames) sum += frame;
        std::sort(frames.begin(), frames.end());
        state.counters["mean ms"] = sum / double(frames.size());
        // Relies on the sort above: of 1,000 frames this takes index 990, so nine are slower or
        // equal.
        state.counters["99th percent ms"] = frames[frames.size() * 99 / 100];
        state.counters["slowest ms"] = frames.back();
    }
}

void PlayFullestLevel(benchmark::State& state) { Measure(state, 7, "until state.status = Playing within 30\nautoplay within 400\n", "status", "Playing"); }
BENCHMARK(PlayFullestLevel)->Iterations(1)->Unit(benchmark::kSecond);

// While a magnet draws in all that lies around the hole.
void SweepWithAMagnet(benchmark::State& state) {
    // The argument is the level. The wait, the stick and the tap lead up to the magnet, and just
    // the frames with it in use are counted.
    Measure(state, int(state.range(0)), "until state.status = Playing within 30\nwait 3\nstick 0 1 0.5\ntap Boosters/Magnet\nautoplay for 9\n", "boostersInUse", "Magnet");
}
BENCHMARK(SweepWithAMagnet)->Arg(12)->Arg(45)->Arg(75)->Iterations(1)->Unit(benchmark::kSecond);

void PlayFiftyLevels(benchmark::State& state) {
    // Nothing is rendered here, so the memory is that of the game's logic and loaded data.
    for (auto _ : state) {
        Game game(1, true);
        PlayScript script = game.Script("travel to level 51\n");
        double early = 0;
        while (!script.Advance()) {
            FrameLoop::Run(1 / 60.0);
            // Taken once, at the first frame in level 13, when 12 levels are done; the check for 0
            // keeps later frames from replacing it. The gap to the final figure is the growth over
            // 38 more levels.
            if (early == 0 && StateValue::Read("playing").AsInt() == 13) early = ResidentMegabytes();
        }
        state.counters["MB after 12 levels"] = early;
        state.counters["MB after 50 levels"] = ResidentMegabytes();
    }
}
BENCHMARK(PlayFiftyLevels)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace talmo
