#pragma once
// Kinds of analytics records that the game has no use for yet.
#include "services/analytics/f_data.h"

namespace talmo {

struct ExtraStatistic {
    int MovesUsed = 0, ReplaysUsed = 0, DrillUsed = 0, UnquorellUsed = 0, UndoUsed = 0, ExtraHoles = 0, TimesupBoosterUsed = 0,
        HammerBoosterUsed = 0;
};

// Each wave of a level counts for itself.
struct CustomLevelLog : FLevelLog {
    ANALYTICS_RECORD(CustomLevelLog, FLevelLog, "f_sdk_level_data")
    FIELD(int, movesUsed) = 0;
    FIELD(int, replaysUsed) = 0;
    FIELD(int, drillUsed) = 0;
    FIELD(int, unquorellUsed) = 0;
    FIELD(int, undoUsed) = 0;
    FIELD(int, extraHoles) = 0;
    FIELD(int, timesupBoosterUsed) = 0;
    FIELD(int, hammerBoosterUsed) = 0;

    CustomLevelLog() = default;
    CustomLevelLog(int currentLevel, std::string difficulty, LevelStatus status, int seconds, int wave, const ExtraStatistic& extra);

protected:
    std::string LevelId() const override { return FLevelLog::LevelId() + "_Wave_" + std::to_string(wave); }
};

namespace FData {
void LevelLog(int currentLevel, const std::string& difficulty, LevelStatus status, int seconds, int wave, const ExtraStatistic& extra);
}

// With the highest level that the player has passed, which is known from then on.
namespace DWHLog {
void AdsLog(int maxPassedLevel, AdType type, const std::string& adWhere);
void AdsLog(int maxPassedLevel, AdType type, const std::string& adWhere, const AdSource& source, double adRev);
void FunnelLog(int maxPassedLevel, const std::string& funnelName, const std::string& action, int priority);
void PropertyLog(int maxPassedLevel, const std::string& name, const std::string& value, int priority);
void ResourceLog(int maxPassedLevel, FlowType flowType, const std::string& itemType, const std::string& itemId,
                 const std::string& currency, std::int64_t amount);
void SessionLog(int maxPassedLevel, int seconds, const std::string& gameMode);
}  // namespace DWHLog

}  // namespace talmo
