// What a level tells analytics, attribution and the ad rules.
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "level/loading/in_game_assets_data.h"
#include "level/manager/level_manager.h"
#include "services/ads/ads_manager.h"
#include "services/analytics/f_data.h"
#include "services/start/outside_services.h"

namespace talmo {
namespace {

std::string Difficulty(int level) {
    // The text becomes part of the keys for passes and counts, so the Generate_ prefix keeps
    // generated levels apart from the configured ones.
    if (!InGameAssetsData::IsGenerateLevel) return std::string(NameOf(GameConfigService::GetLevelType(level)));
    return "Generate_" + std::string(NameOf(DataManager::Instance().Game().playerSkill.previosMapType));
}

void Report(int level, int seconds, LevelStatus status) {
    DWHLog::LevelLog(level, seconds, 0, Difficulty(level), status);
}

// A start gives one funnel step, a completion a funnel step and a Pass. The funnel steps go out
// once a level on a device, the Pass each time, and FLevelLog turns repeats into ReplayPass.
const SignalToken heard[] = {
    LevelReports::started.Add([](int level) {
        AdsManager::PlayNewLevel();
        FData::LevelFunnelLog(level);
    }),
    LevelReports::completed.Add([](int level, int seconds) {
        FData::LevelFunnelLogCompleted(level);
        Report(level, seconds, LevelStatus::Pass);
    }),
    LevelReports::ended.Add([](bool) {
        // Wins are left to completed: only Lose is reported here, its time cut to whole seconds,
        // 42.9 to 42.
        const InGameManager& run = InGameManager::Instance();
        if (run.GetStatus() == GameStatus::Lose)  // who gave up has not failed
            Report(run.GameLevel(), int(run.Clock().TimeLapse()), LevelStatus::Fail);
    }),
};

// Both numbers go as text: level 3 with 2 stars gives af_level "3" and af_star "2".
const Fill achieved(AfterWin::attribution, [](int level, int stars) {
    Value::Map values;
    values["af_level"] = std::to_string(level);
    values["af_star"] = std::to_string(stars);
    Attribution::OnEvent({"af_level_achieved", values});
});
const Fill mark(AfterWin::attributionMark, [](std::string name) { Attribution::OnEvent({std::move(name), {}}); });

}  // namespace
}  // namespace talmo
