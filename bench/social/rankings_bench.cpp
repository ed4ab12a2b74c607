// A ranking of a hundred players scrolled from end to end, and the week's strip of fifty cards as it comes up below a
// finished level: the processor time of a frame, with the driver's drawing left out.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "../processor_time.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/picture/frame.h"
#include "engine/ui/scroll_view.h"
#include "screens/banner/weekly_banner.h"
#include "social/boards/board_list.h"

namespace talmo {
namespace {

// Lies outside the ranks 1 to 100, which serve as the other players' codes, so a single row is the
// player's own.
constexpr int kMe = 3000;

// Starts from an empty data folder, which is set before the save is touched.
void Prepare() {
    const auto folder = std::filesystem::temp_directory_path() / "talmo-rankings-bench";
    std::filesystem::remove_all(folder);
    Log::EnableOutput(false);
    Files::SetDataFolder(folder);
    Frame::SetSize(1080, 1920);
    DataManager::Instance().User().code = kMe;
}

// Ranks count from 1 and indices from 0. Scores fall by ten a rank, from 990 to 0 for a hundred
// players, and the team codes go round 1, 2, 0.
std::vector<PlayerLBDataNew> Players(int count, int ownRank) {
    std::vector<PlayerLBDataNew> players{std::size_t(count)};
    for (int rank = 1; rank <= count; ++rank) {
        PlayerLBDataNew& one = players[std::size_t(rank - 1)];
        one.info = {rank == ownRank ? kMe : rank, "Player " + std::to_string(rank), rank % 8, "", rank % 12, -1, {0, -1}};
        one.rank = rank;
        one.score = 1000 - 10 * rank;
        one.team_code = rank % 3;
        one.team_name = "Night Owls";
    }
    return players;
}

void ScrollRanking(benchmark::State& state) {
    Prepare();
    auto* list = Templates::Create<BoardList>("social/boards/list", Templates::Create("base/screen"));
    const std::vector<PlayerLBDataNew> players = Players(100, 60);
    list->Show<LBPlayerRow>(players, std::make_shared<PlayerLBDataNew>(players[59]), 0,
                            [](LBPlayerRow& row, const PlayerLBDataNew& entry) { row.Init(entry); });
    FrameLoop::Run(1 / 60.0);
    // Kept after the first frame for the comparison at the end: scrolling must move the same row
    // objects to other entries and not make new ones.
    const std::vector<Ref<RecyclableBase>> rows = list->list->Items();
    int frame = 0;
    while (state.KeepRunning()) {
        // The position goes from 1 down to 0 and back in 400 frames: frame 0 gives 1, frame 100
        // gives 0.5, frame 200 gives 0 and frame 300 gives 0.5 again.
        list->list->SetDefaultScrollBarValue(std::abs(float(frame++ % 400) / 200 - 1));
        FrameLoop::Run(1 / 60.0);
    }
    if (rows != list->list->Items()) state.SkipWithError("rows were made anew");
    FrameLoop::Shutdown();
}
BENCHMARK(ScrollRanking)->Unit(benchmark::kMicrosecond);

void ShowStrip(benchmark::State& state) {
    const bool isFirst = state.range(0) == 0;
    Prepare();
    auto* banner = Templates::Create<WeeklyLeaderboardEndgameBanner>("screens/weekly_banner", Templates::Create("base/screen"));
    NewPlayerRankingData board;
    board.timeEnd = 4'000'000'000'000;
    board.playerDatas = Players(50, 25);
    // Index 24 is rank 25, the entry that was given the player's code.
    board.myData = std::make_shared<PlayerLBDataNew>(board.playerDatas[24]);
    // For the later showings the strip is shown once before the loop, so the cost of the first is
    // not in the timing.
    if (!isFirst) banner->Show(board);
    FrameLoop::Run(1 / 60.0);
    while (state.KeepRunning()) {
        banner->Show(board);
        FrameLoop::Run(1 / 60.0);
    }
    FrameLoop::Shutdown();
}
// One iteration, since a second Show would no longer be the first.
BENCHMARK(ShowStrip)->Arg(0)->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(ShowStrip)->Arg(1)->Iterations(50)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
