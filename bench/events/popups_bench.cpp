// How long a popup holds the main thread when it opens over the home screen: as it is made, filled and laid out. Drawing is
// left out: a graphics driver in software takes far longer for new textures than any phone.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/popups/popups_loader.h"
#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/threads.h"

namespace talmo {
namespace {

void Frames(int count) {
    for (; count > 0; --count) FrameLoop::Run(1 / 60.0);
}

void Open(const std::string& name) {
    Popups::Get<PopupBase>(name).ShowSample();
    Frames(1);
}

void FirstOpening(benchmark::State& state, const std::string& name) {
    Log::Sink quiet([](const LogLine&) {});
    Templates::Create("app/popup_ground");
    Templates::Create("gallery/home");
    Frames(10);
    for (const char* place : {"templates", "figures"}) Content::ReadAhead(place);  // as the game does at its start
    Workers::WaitUntilIdle();
    for (auto _ : state) Open(name);
    FrameLoop::Shutdown();
}

void LaterOpening(benchmark::State& state, const std::string& name) {
    Log::Sink quiet([](const LogLine&) {});
    Templates::Create("app/popup_ground");
    PopupBase& popup = Popups::Get<PopupBase>(name);
    popup.ShowSample();
    for (auto _ : state) {
        state.PauseTiming();
        while (popup.PopupStatus == PopupBaseShowingStatus::Showing) {
            popup.OnClose();
            Frames(1);
        }
        state.ResumeTiming();
        Open(name);
    }
    FrameLoop::Shutdown();
}

const bool registered = [] {
    for (const auto& file : std::filesystem::directory_iterator(Files::ContentFolder() / "templates/Popups")) {
        const std::string name = file.path().stem();
        benchmark::RegisterBenchmark(("FirstOpening/" + name).c_str(), FirstOpening, name)->Iterations(1)->Unit(benchmark::kMillisecond);
        benchmark::RegisterBenchmark(("LaterOpening/" + name).c_str(), LaterOpening, name)->Iterations(50)->Unit(benchmark::kMillisecond);
    }
    return true;
}();

}  // namespace
}  // namespace talmo
