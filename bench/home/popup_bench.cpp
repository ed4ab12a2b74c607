// Opening a popup over the home screen: how long the main thread is held by the call and by the hooks and the layout of
// the frame after it. The first opening makes it, the later ones find it made. Pictures are left out: in a window they come
// from other threads.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "../processor_time.h"
#include "app/popups/popups_loader.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/picture/frame.h"

namespace talmo {
namespace {

void OpenPopup(benchmark::State& state, const char* name) {
    const auto folder = std::filesystem::temp_directory_path() / "talmo-popup-bench";
    std::filesystem::remove_all(folder);
    Log::EnableOutput(false);
    Files::SetDataFolder(folder);
    Device::SetOnline(false);
    Frame::SetSize(1080, 1920);
    DataManager::Instance().Game().level = 86;
    Scenes::Load("Loading");
    for (int i = 0; i < 600; ++i) FrameLoop::Run(1 / 60.0);
    std::vector<double> openings;
    for (auto _ : state) {
        const double start = ProcessorMilliseconds();
        PopupBase& popup = Popups::Get<PopupBase>(name);
        popup.OnShow();
        FrameLoop::Run(1 / 60.0);
        openings.push_back(ProcessorMilliseconds() - start);
        popup.OnClose();
        for (int i = 0; i < 60; ++i) FrameLoop::Run(1 / 60.0);
    }
    state.counters["first ms"] = openings.front();
    std::ranges::sort(openings);
    state.counters["later ms"] = openings[openings.size() / 2];
    FrameLoop::Shutdown();
    std::filesystem::remove_all(folder);
}
#define OPEN(name) BENCHMARK_CAPTURE(OpenPopup, name, name)->Iterations(30)->Unit(benchmark::kMillisecond)
OPEN("Settings Popup");
OPEN("MiniShop Popup");
OPEN("Profile Popup");
OPEN("DailyLogin Popup");
OPEN("Intro Popup");
OPEN("Reward Popup");

}  // namespace
}  // namespace talmo
