// The processor time of a frame while somebody works on a large level, with the driver's drawing left out.
#include <benchmark/benchmark.h>

#include "editor/document/create_map_selection.h"
#include "editor/scene/create_map_board.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/unsaved_work.h"
#include "engine/core/frame_loop.h"
#include "engine/core/scene.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "engine/ui/pointer.h"

namespace talmo {
namespace {

CreateMapData& Data() { return CreateMapData::Instance(); }
CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }

constexpr int kSide = 24;  // tiles

// Resets both singletons, fills the level and only then loads the scene, so the scene starts with
// the level in place. It leaves the driver skipped; Work switches it back on.
void OpenLargeLevel() {
    Frame::SetSize(1728, 972);
    Data() = {};
    Selection() = {};
    // Tile coordinates run from -12 to 11 both ways, which makes 576 tiles.
    for (int x = 0; x < kSide; ++x)
        for (int z = 0; z < kSide; ++z) Data().SetNewTile({"m.0.4", 0, {x - kSide / 2, z - kSide / 2}, 1});
    Selection().SelectBrush(BrushType::Rect);
    for (int i = 0; i < 500; ++i) {  // 2,000 items
        // The names go round from f.1.0 to f.20.0, and i = 20 starts again at f.1.0.
        Selection().SelectItem("f." + std::to_string(i % 20 + 1) + ".0");
        // 22 places to a row: i = 0 lies at (-11, -11), i = 22 at (-11, -10) and the last, 499, at
        // (4, 11).
        Selection().PlaceHolder({i % 22 - 11, 0, i / 22 - 11});
    }
    Scenes::Load("TestScene");
    for (int i = 0; i < 10; ++i) FrameLoop::Run(1 / 60.0);
    // The one before may have left work behind, and the question whether to go on with it lies over the board.
    if (CreateMapPopup::Instance().content->IsActive()) CreateMapPopup::Instance().OnButtonRightClick();
    UnsavedWork::Instance().interval = 1e9f;
    Frame::Render();
    Gpu::SkipDriver(true);
}

// Projects a point of the board's plane, y = 0, through the board's camera, so the scene must be
// loaded before this is called.
Vec2 OnScreen(float x, float z) { return Vec2(CreateMapBoard::Instance().cam->WorldToScreen({x, 0, z})); }

// `act` readies each frame; the mouse goes round in a circle.
template <class Begin, class Act>
void Work(benchmark::State& state, Begin begin, Act act) {
    OpenLargeLevel();
    // Has to follow OpenLargeLevel, which resets the selection that `begin` sets up. The frame
    // after it takes in that change before the timing starts.
    begin();
    float angle = 0;
    FrameLoop::Run(1 / 60.0);
    // Once an error is set, the timed loop is not entered, but the clean-up below still runs.
    if (CreateMapPopup::Instance().content->IsActive()) state.SkipWithError("a dialog lies over the board");
    for (auto _ : state) {
        // At 0.05 radians a frame, a full circle takes about 126 frames.
        angle += 0.05f;
        Input::FeedMove(0, OnScreen(4 * std::cos(angle), 4 * std::sin(angle)));
        act();
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    }
    Gpu::SkipDriver(false);
    // Paint and SelectByFrame leave the button down, and the latter two keys as well. Without the
    // reset they would carry over into the next benchmark.
    Input::Reset();
    FrameLoop::Shutdown();
}

// The mouse still circles here, so this is the base to compare the others with.
void Idle(benchmark::State& state) { Work(state, [] {}, [] {}); }
void Paint(benchmark::State& state) {
    // Changes the tile every 100 frames: turns 1 to 99 use m.0.4, 100 to 199 m.0.5, then m.0.4
    // again. The brush thus keeps meeting tiles of the other kind instead of painting over its
    // own.
    int turn = 0;
    Work(state, [] { Selection().SelectMapTile("m.0.5"); Input::FeedMove(0, OnScreen(0, 0)), Input::FeedDown(0, OnScreen(0, 0)); },
         [&] { Selection().SelectMapTile(++turn / 100 % 2 ? "m.0.5" : "m.0.4"); });
}
void MoveGroup(benchmark::State& state) {
    // Index 7 needs a level with at least eight groups.
    Work(state, [] { Selection().StartEditGroup(Data().Groups()[7], ItemGroupEditType::WorldSpaceEdit); }, [] {});
}
void MoveAllGroups(benchmark::State& state) {
    Work(state, [] { Selection().GroupingAll(), Selection().StartWorldSpaceEditGrouping(); }, [] {});
}
void SelectByFrame(benchmark::State& state) {
    Work(state,
         [] {
             Selection().editField = EditField::Item;
             // Keys and button stay down through the timed loop, so the circling mouse keeps
             // changing the frame pulled open from (-8, -6).
             Input::FeedKey(Key::Alt, true), Input::FeedKey(Key::Shift, true);
             Input::FeedMove(0, OnScreen(-8, -6)), Input::FeedDown(0, OnScreen(-8, -6));
         },
         [] {});
}
BENCHMARK(Idle)->Unit(benchmark::kMillisecond);
BENCHMARK(Paint)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveGroup)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveAllGroups)->Unit(benchmark::kMillisecond);
BENCHMARK(SelectByFrame)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
