/*
 * Passes analytics records on with one addition: the DWHLog overloads here store the highest
 * passed level through SetMaxPassedLevel, then hand their other arguments to the overload without
 * it. The level is therefore shared state that outlasts the call, not part of the arguments passed
 * on. Level records go another way: FData::LevelLog builds a CustomLevelLog and sends it at once.
 * The script steps at the end run both ways with fixed sample values and the level that the script
 * gives.
 */
#include "developer/more_logs.h"

#include "data/sdk/f_player_info_repo.h"
#include "developer/calls.h"

namespace talmo {

using FPlayerInfoRepo::SetMaxPassedLevel;

// The difficulty is moved into the base, so nothing after that may read it. The counters are
// copied, so extra need not outlive the call.
CustomLevelLog::CustomLevelLog(int currentLevel, std::string difficulty, LevelStatus status, int seconds, int wave, const ExtraStatistic& extra)
    : FLevelLog(currentLevel, std::move(difficulty), status, seconds, wave), movesUsed(extra.MovesUsed), replaysUsed(extra.ReplaysUsed),
      drillUsed(extra.DrillUsed), unquorellUsed(extra.UnquorellUsed), undoUsed(extra.UndoUsed), extraHoles(extra.ExtraHoles),
      timesupBoosterUsed(extra.TimesupBoosterUsed), hammerBoosterUsed(extra.HammerBoosterUsed) {}

void FData::LevelLog(int currentLevel, const std::string& difficulty, LevelStatus status, int seconds, int wave, const ExtraStatistic& extra) {
    CustomLevelLog(currentLevel, difficulty, status, seconds, wave, extra).Send();
}

void DWHLog::AdsLog(int maxPassedLevel, AdType type, const std::string& adWhere) {
    // Stored first, so that the level is already in place when the shorter overload runs. The
    // functions below keep the same order.
    SetMaxPassedLevel(maxPassedLevel);
    // Without the level, the arguments fit another overload, so this doesn't call itself.
    AdsLog(type, adWhere);
}
void DWHLog::AdsLog(int maxPassedLevel, AdType type, const std::string& adWhere, const AdSource& source, double adRev) {
    SetMaxPassedLevel(maxPassedLevel);
    AdsLog(type, adWhere, source, adRev);
}
void DWHLog::FunnelLog(int maxPassedLevel, const std::string& funnelName, const std::string& action, int priority) {
    SetMaxPassedLevel(maxPassedLevel);
    FunnelLog(funnelName, action, priority);
}
void DWHLog::PropertyLog(int maxPassedLevel, const std::string& name, const std::string& value, int priority) {
    SetMaxPassedLevel(maxPassedLevel);
    PropertyLog(name, value, priority);
}
void DWHLog::ResourceLog(int maxPassedLevel, FlowType flowType, const std::string& itemType, const std::string& itemId,
                         const std::string& currency, std::int64_t amount) {
    SetMaxPassedLevel(maxPassedLevel);
    ResourceLog(flowType, itemType, itemId, currency, amount);
}
void DWHLog::SessionLog(int maxPassedLevel, int seconds, const std::string& gameMode) {
    SetMaxPassedLevel(maxPassedLevel);
    SessionLog(seconds, gameMode);
}

namespace {

// One of each kind reaches analytics, for whoever reads them there.
void LevelLog(int level) { FData::LevelLog(level, "Developer", LevelStatus::Pass, 60, 1, {.MovesUsed = 3}); }
// Six calls, as AdsLog has two forms: one with a source and revenue, one without. Each stores the
// same level again.
void LogsWithPassedLevel(int level) {
    DWHLog::AdsLog(level, AdType::Reward, "Developer");
    DWHLog::AdsLog(level, AdType::Reward, "Developer", {"exact", "VN", "Network", "Mediation"}, 0.01);
    DWHLog::FunnelLog(level, "developer", "begin", 0);
    DWHLog::PropertyLog(level, "developer", "yes", 0);
    DWHLog::ResourceLog(level, FlowType::Source, "Developer", "Developer", "Coin", 1);
    DWHLog::SessionLog(level, 60, "Developer");
}

const ScriptStep steps[] = {
    {"call LevelLog #level", &Call<&LevelLog>},
    {"call LogsWithPassedLevel #level", &Call<&LogsWithPassedLevel>},
};

}  // namespace
}  // namespace talmo
