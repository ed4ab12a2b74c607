/*
 * Times the interface as the engine provides it: layout of a popup, frames of a shown template, a
 * scroll view with 1,000 real rows, and the measuring of one label. Set-up and a first frame come
 * before the timed loop; where frames are rendered, the driver is skipped during the loop only.
 * Object counts are taken before FrameLoop::Shutdown, while the shown objects still exist.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/picture/gpu.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

namespace talmo {
namespace {

// Walks the whole tree and includes the object it starts from, so the result is at least 1.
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
    // The switch is global and must be put back: the next benchmark's first frame needs the driver
    // to load its pictures.
    Gpu::SkipDriver(false);
    state.counters["draw calls"] = Gpu::DrawCalls();
    state.counters["objects"] = ObjectsBelow(*shown);
    FrameLoop::Shutdown();
}
BENCHMARK_CAPTURE(ShowTemplate, home, "gallery/home")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ShowTemplate, gallery, "gallery")->Unit(benchmark::kMicrosecond);

void ScrollThousandRows(benchmark::State& state) {
    GameObject* list = Ui::Show("base/scroll_list");
    GameObject& row = Templates::Get("base/row");
    // All rows exist from the start, each a copy of the template under "Content" with its index as
    // text. This comes before the first frame, so neither making them nor their first layout is
    // timed.
    for (int i = 0; i < 1000; ++i) Instantiate(row, list->Find("Content"))->Find("Name")->GetComponent<Text>()->text = std::to_string(i);
    ScrollView& scroll = *list->GetComponent<ScrollView>();
    FrameLoop::Run(1 / 60.0);
    Frame::Render();
    Gpu::SkipDriver(true);
    // Counted once the rows are in place, so "objects made" shows what scrolling itself adds.
    const int objects = ObjectsBelow(*list);
    float at = 1;
    for (auto _ : state) {
        // Goes from 1 down to 0 in about 2,000 frames, then jumps back to 1. The new value is
        // stored in `at` and passed on in one go.
        scroll.SetVerticalPosition(at = at <= 0 ? 1 : at - 0.0005f);
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    }
    Gpu::SkipDriver(false);
    state.counters["objects made"] = ObjectsBelow(*list) - objects;
    FrameLoop::Shutdown();
}
BENCHMARK(ScrollThousandRows)->Unit(benchmark::kMicrosecond);

void MeasureLabel(benchmark::State& state) {
    TextRequest request;
    request.text = "Unlocks at <color=#FFFC3C>level 25</color>";
    // Handing the result to DoNotOptimize forces the measuring to be carried out though nothing
    // uses it.
    for (auto _ : state) benchmark::DoNotOptimize(MeasureText(request));
}
BENCHMARK(MeasureLabel)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
