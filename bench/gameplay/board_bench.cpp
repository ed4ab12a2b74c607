// A full level of 1,500 items: from the bytes of its file to a board ready to draw, and what moving over it costs.
#include <benchmark/benchmark.h>

#include "../processor_time.h"
#include "engine/core/assets.h"
#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "foundation/codec/json_compress.h"
#include "level/board/map_controller.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {
namespace {

// The board asks for the visible area through this class, and the benchmarks write the area
// directly, so no real camera is needed.
class BenchView : public BoardView {
    COMPONENT(BenchView, BoardView);
    Area GetMinMaxPos() const override { return area; }
    Area area;
};
DESCRIBE(BenchView)

constexpr int kSide = 40, kItems = 1500;

// Groups as the levels have them, or each item on its own as older files do.
std::string FullLevel(bool inGroups) {
    auto text = [](auto... parts) { return (std::string() + ... + parts); };
    std::string tiles, items, groups;
    for (int x = 0; x < kSide; ++x)
        for (int z = 0; z < kSide; ++z)
            tiles += text(tiles.empty() ? "" : ",", R"({"d":0,"p":[)", std::to_string(x - kSide / 2), ",0,", std::to_string(z - kSide / 2), "]}");
    // Items fill the board row by row from the corner at -20, -20, one to a cell: item 1499 lies
    // at x = 19 - 20 = -1 and z = 37 - 20 = 17.
    for (int i = 0; i < kItems; ++i) {
        const std::string x = std::to_string(i % kSide - kSide / 2), z = std::to_string(i / kSide - kSide / 2);
        items += text(i ? "," : "", R"(["[[)", x, ",0,", z, R"(],[0,90,0],[1,1,1]]",")", std::to_string(i), R"("])");
        // Every fourth cell gets a group, 375 in all, and the ids go round from f.1.0 to f.8.0: i
        // = 28 gives 1 + 7 % 8 = 8. The first group comes at i = 0, so testing i for the comma
        // works here too.
        if (i % 4 == 0) groups += text(i ? "," : "", R"({"b":2,"id":"f.)", std::to_string(1 + i / 4 % 8), R"(.0","p":[)", x, ",0,", z, R"(],"sp":[0.5,0.5],"fill":true})");
    }
    // Version 0 carries the item list and version 1 the groups; the tiles, the requirement and the
    // timer are the same in both.
    return JsonCompress::Compress(text(R"({"itemRequire":{"f.1.0":9},"timer":90,"mapTiles":{"m.0.4":[)", tiles, "]},",
        inGroups ? text(R"("version":1,"groupsDataNormBasic":{"rect":[)", groups, "]}}")
                 : text(R"("version":0,"items":{"f.1.0":[)", items, "]}}")));
}

// A board, its loader and its view on one object. The constructor registers the level's text under
// the name that the loader is then given, and Load can be called repeatedly on the same objects.
struct Level {
    Level(bool inGroups) {
        Log::EnableOutput(false);
        GameObject* object = GameObject::Create("Board");
        loader = object->AddComponent<InGameAssetsData>();
        board = object->AddComponent<MapController>();
        view = object->AddComponent<BenchView>();
        board->cameraView = view;
        board->itemContainer = board->tileContainer = object;
        Assets::SetText("bench/1Lvl_3", FullLevel(inGroups));
        loader->localLevelList = {TextAsset("bench/1Lvl_3")};
        view->area = {{-6, 0, -9}, {6, 0, 9}};  // what a large hole sees
    }
    // The order matters: the board takes the level data and the templates from the loader, so that
    // task must have ended before InitDataHandler. Preloading follows once the board has them.
    void Load() {
        Finish(loader->LoadLevelDataAndAssets(3));
        board->InitDataHandler(*loader->FinalLevelMapData(), loader->Templates());
        Finish(board->IEPreloadAssets());
    }
    // Turns the frame loop until the task ends, without sleeping between frames, so no pause to
    // hold a frame rate enters the timing.
    void Finish(Task task) {
        TaskHandle running = loader->StartTask(std::move(task));
        while (running.IsRunning()) FrameLoop::Run(1.0 / 60);
    }
    InGameAssetsData* loader;
    MapController* board;
    BenchView* view;
};

void FromBytesToBoard(benchmark::State& state) {
    Level level(state.range(0));
    level.Load();  // the templates come with the first
    for (auto _ : state) {
        // Emptying the last board's pools, and the frame after it, stay outside the timing.
        state.PauseTiming();
        level.board->Pools().ReleaseAllPools();
        FrameLoop::Run(1.0 / 60);
        state.ResumeTiming();
        level.Load();
    }
    state.counters["spawned"] = double(level.board->SpawnedItems().size());
    FrameLoop::Shutdown();
}
BENCHMARK(FromBytesToBoard)->ArgName("groups")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The view crosses the board at the speed of a large hole; what it leaves behind is eaten.
void MovingTheView(benchmark::State& state) {
    Level level(true);
    double slowest = 0, all = 0;
    int frames = 0;
    for (auto _ : state) {
        state.PauseTiming();
        level.board->Pools().ReleaseAllPools();
        // The view starts between z = -24 and -10, its near edge below the first row at -20. In
        // 500 frames of 0.05 it moves 25 units and ends between 1 and 15.
        level.view->area = {{-6, 0, -24}, {6, 0, -10}};
        level.Load();
        state.ResumeTiming();
        for (int frame = 0; frame < 500; ++frame) {
            level.view->area.min.z += 0.05f;
            level.view->area.max.z += 0.05f;
            // The samples hold the spawning and the clearing away, but no turn of the frame loop.
            const double start = ProcessorSeconds();
            level.board->CheckAndSpawnObjects();
            for (const auto& item : level.board->SpawnedItems())
                if (item->ActiveFlag && item->Owner().Position().z < level.view->area.min.z) level.board->Pools().DeSpawnItem(item);
            const double took = ProcessorSeconds() - start;
            slowest = std::max(slowest, took);
            all += took;
            ++frames;
        }
    }
    state.counters["slowest ms"] = slowest * 1000;
    state.counters["mean ms"] = all * 1000 / frames;
    FrameLoop::Shutdown();
}
BENCHMARK(MovingTheView)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
