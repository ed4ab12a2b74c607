/*
 * Times the interface: laying out a popup, whole frames of a shown template, scrolling through a
 * list of up to 100,000 rows, and measuring one label. The frame benchmarks first run and render
 * one frame with the driver on, so that loading is not timed, then skip the driver for the loop
 * and switch it back afterwards. Those that show something end with FrameLoop::Shutdown, after the
 * object counts are taken from what is still there.
 */
#include <benchmark/benchmark.h>

#include "app/lists/inf_scroll.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/picture/gpu.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"

namespace talmo {
namespace {

// Counts the object itself too: a leaf gives 1, a parent with two leaves gives 3.
int ObjectsBelow(const GameObject& object) {
    int count = 1;
    for (const GameObject* child : object.Children()) count += ObjectsBelow(*child);
    return count;
}

// A popup as players see them, with a list, tabs, fields and rewards.
void LayOutPopup(benchmark::State& state) {
    GameObject* popup = Ui::Show("gallery");
    FrameLoop::Run(1 / 60.0);
    for (auto _ : state) Ui::LayOutNow(*popup);
    state.counters["objects"] = ObjectsBelow(*popup);
    FrameLoop::Shutdown();
}
BENCHMARK(LayOutPopup)->Unit(benchmark::kMicrosecond);

// All of a frame but the driver's part.
void ShowTemplate(benchmark::State& state, const char* name) {
    GameObject* shown = Ui::Show(name);
    FrameLoop::Run(1 / 60.0);
    Frame::Render();  // letters and pictures are loaded
    Gpu::SkipDriver(true);
    for (auto _ : state) {
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    }
    Gpu::SkipDriver(false);
    state.counters["draw calls"] = Gpu::DrawCalls();
    state.counters["objects"] = ObjectsBelow(*shown);
    FrameLoop::Shutdown();
}
BENCHMARK_CAPTURE(ShowTemplate, home, "gallery/home")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ShowTemplate, gallery, "gallery")->Unit(benchmark::kMicrosecond);

// However long the list, its rows are made once.
void ScrollRows(benchmark::State& state) {
    GameObject* shown = Ui::Show("base/long_list");
    InfScroll& list = *shown->GetComponent<InfScroll>();
    list.itemTemplate = &Templates::Get("base/row");
    // The filler finds the text by the child's name, so the row template needs a child "Name" with
    // a Text on it.
    list.OnRow<Box>([](Box& row, int index) { row.Owner().Find("Name")->GetComponent<Text>()->text = std::to_string(index); });
    list.Init(int(state.range(0)));
    FrameLoop::Run(1 / 60.0);
    Frame::Render();
    Gpu::SkipDriver(true);
    // Taken after the warm-up frame, so the later difference shows what scrolling alone made. Zero
    // means the rows were reused.
    const int objects = ObjectsBelow(*shown);
    for (float depth = 0; auto _ : state) {
        // Moves 40 further per frame and wraps at 100,000, so a round takes 2,500 frames however
        // long the benchmark runs.
        depth = std::fmod(depth + 40, 100'000.0f);
        list.ContentRt().SetPosition({0, depth});
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    }
    Gpu::SkipDriver(false);
    state.counters["objects"] = objects;
    state.counters["objects made"] = ObjectsBelow(*shown) - objects;
    FrameLoop::Shutdown();
}
BENCHMARK(ScrollRows)->Arg(1000)->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMicrosecond);

void MeasureLabel(benchmark::State& state) {
    TextRequest request;
    request.text = "Unlocks at <color=#FFFC3C>level 25</color>";
    // DoNotOptimize keeps the compiler from dropping a result that nobody reads.
    for (auto _ : state) benchmark::DoNotOptimize(MeasureText(request));
}
BENCHMARK(MeasureLabel)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
