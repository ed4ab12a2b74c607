// How long a save holds the main thread, with the record of a player who has come far.
#include <benchmark/benchmark.h>

#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/threads.h"

namespace talmo {
namespace {

// Fills the shared DataManager instance and returns a reference to it, so both benchmarks work on
// the same kind of large record. Log output is switched off first, which keeps it out of the
// timings.
DataManager& VeteranAtLevel500() {
    Log::EnableOutput(false);
    DataManager& player = DataManager::Instance();
    player.Game().level = 500;
    player.Game().levelStar = {40, 130, 330};
    for (int i = 0; i < 60; ++i) player.AddPurchase("pack_" + std::to_string(i), "4.99", "GPA.1234-5678-9012", 1, "Shop");
    // Fills two parallel lists: a frame and its expiry share one position, so they are pushed
    // together. 5 to 39 makes 35 pairs.
    for (int i = 5; i < 40; ++i) {
        player.Game().frame.frameList.push_back(i);
        player.Game().frame.listExpirationDate.push_back(1'800'000'000'000 + i);
    }
    for (int i = 1; i < 18; ++i) player.AddSkin(i, false);
    for (auto* bands : {&player.Game().levelCustomData.ncp, &player.Game().levelCustomData.hcp}) bands->resize(13);
    // Sets nine entries of 3 in each group that already exists; the number of groups stays as it
    // was.
    for (auto& group : player.Events().collectionData.listCollection) group.listCard.assign(9, 3);
    player.Events().hiddenTreasureData.treasuresDataCompress.assign(1500, 'x');
    auto& pass = player.Game().quorellPassData;
    for (int tier = 0; tier < 31; ++tier) {
        pass.freeClaimed.push_back(tier);
        pass.goldenClaimed.push_back(tier);
    }
    return player;
}

// The whole way: the change, the record's text, its encryption and the file.
void ChangeCoinsAndSave(benchmark::State& state) {
    DataManager& player = VeteranAtLevel500();
    const ResourceDetail detail("Bench", "");
    for (auto _ : state)
        Constant::CurrencyManager::AddCurrency(1, SourceSinkTypeEnum::InGame, detail, true);
    // The size of the plain JSON text, written once more after the timing; it is not the size of
    // the encrypted file.
    state.counters["bytes"] = double(Json::Write(player.ClientData(), kEngineJson).size());
    // Work handed to the worker threads is not part of the main thread's time, but it has to be
    // finished before the shutdown.
    Workers::WaitUntilIdle();
    FrameLoop::Shutdown();
}
BENCHMARK(ChangeCoinsAndSave)->Unit(benchmark::kMicrosecond);

// Times the text step alone. Set against ChangeCoinsAndSave, it shows how much of a save goes into
// writing JSON.
void WriteRecordAsText(benchmark::State& state) {
    DataManager& player = VeteranAtLevel500();
    for (auto _ : state) benchmark::DoNotOptimize(Json::Write(player.ClientData(), kEngineJson));
    FrameLoop::Shutdown();
}
BENCHMARK(WriteRecordAsText)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
