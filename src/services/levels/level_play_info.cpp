/*
 * Builds one report per level from the signals of LevelReports and sends it when the level ends.
 * AI_Init starts it afresh, loot and growth add to it, and a task samples the hole's position
 * while the run is being played. All of them share the variables below. Without a report nothing
 * is gathered but the loot counts, which the next report clears.
 */
#include "services/levels/level_play_info.h"

#include "data/config/game_config.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {
namespace {

std::optional<CsLevelPlayInfo> report;  // none while the configuration doesn't want it
Dict<int> caught;
DateTime startPlayingLevelUtc;
TaskHandle capture;

InGameManager& Run() { return InGameManager::Instance(); }
int SecondsPlayed() { return int(Run().Clock().TimeLapse()); }

std::vector<ItemTypeCount> Counts(const Dict<int>& items) {
    std::vector<ItemTypeCount> counts;
    for (const auto& [id, count] : items) {
        ItemTypeCount& one = counts.emplace_back();
        one.t = id;
        one.n = count;
    }
    return counts;
}

void NotePosition() {
    const GameObject* hole = Run().ZaduGo();
    if (!hole) return;
    // Keeps three decimals: 1.23456 becomes 1.235.
    const auto rounded = [](float place) { return std::round(double(place) * 1000) / 1000; };
    ZaduPositionLog& log = report->movement_heatmap.emplace_back();
    log.x = rounded(hole->Position().x);
    // The hole moves over the ground, so the world's z goes out as y.
    log.y = rounded(hole->Position().z);
    log.t = SecondsPlayed();
}

Task CapturePositions() {
    // A configured gap of 0 or less counts as 1, so the loop can't sample on every frame.
    const int gap = std::max(1, GameConfig::Now().LEVEL_INFO_CAPTURE_SAMPLE_GAP_BY_SECONDS);
    while (report && Run().GetStatus() == GameStatus::Playing) {
        NotePosition();
        co_await Seconds(gap);
    }
}

// After playing on, the trace goes on at once.
void AI_StartCaptureZaduPosition() {
    if (!report) return;
    // An earlier task may still be waiting in its gap; left alone, it would sample beside the new
    // one.
    capture.Stop();
    capture = Run().StartTask(CapturePositions());
}

void AI_Init() {
    report.reset();
    if (!GameConfig::Now().AI_ANALYSIS_ENABLE) return;
    report.emplace();
    report->time_limited = int(Run().Clock().FinalTimer());
    report->item_required = Counts(Run().ItemRequire());
    caught.Clear();
    // Holds only until the first move, which sets it again.
    startPlayingLevelUtc = SystemRealTime::DateTimeUtcNow();
    AI_StartCaptureZaduPosition();
}

void AI_SendLevelPlayInfoOnCompleteLevel(bool) {
    if (!report) return;
    // One more sample, so that the trace reaches the very end and not just the last gap.
    NotePosition();
    report->resultData = Run().ResultData();
    const double seconds = (SystemRealTime::DateTimeUtcNow() - startPlayingLevelUtc).TotalSeconds();
    // Real time less played time: 100 s since the first move with 80.5 s on the run's clock give
    // 19. A clock that is ahead gives 0.
    report->pause_duration = std::max(0, int(seconds - Run().Clock().TimeLapse()));
    report->item_collected = Counts(caught);
    report->Send();
}

void AI_OnLootAnItem(const std::string& id) { ++caught[id]; }

void AI_OnLevelUp() {
    if (report) report->time_per_growth_stage.push_back(SecondsPlayed());
}

const SignalToken heard[] = {
    LevelReports::playOpened.Add(&AI_Init),
    LevelReports::firstMove.Add([] { startPlayingLevelUtc = SystemRealTime::DateTimeUtcNow(); }),
    LevelReports::itemCaught.Add(&AI_OnLootAnItem),
    LevelReports::holeGrew.Add(&AI_OnLevelUp),
    LevelReports::playedOn.Add(&AI_StartCaptureZaduPosition),
    LevelReports::ended.Add(&AI_SendLevelPlayInfoOnCompleteLevel),
};

}  // namespace
}  // namespace talmo
