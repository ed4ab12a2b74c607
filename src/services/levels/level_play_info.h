#pragma once
// How a level was played, for the game server to judge its difficulty by. The report is gathered while the level runs
// and leaves with the level's result.
#include "gameplay/run/level_result.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct ZaduPositionLog {
    RECORD(ZaduPositionLog)
    FIELD(double, x) = 0;
    FIELD(double, y) = 0;
    FIELD(int, t) = 0;  // seconds played
};

struct ItemTypeCount {
    RECORD(ItemTypeCount)
    FIELD(std::string, t);
    FIELD(int, n) = 0;
};

struct CsLevelPlayInfo : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelPlayInfo, CSMessageWaitLoginSuccess, "cs_level_play_info")
    FIELD(LevelResultData, resultData);
    FIELD(std::vector<int>, time_per_growth_stage);         // seconds played at each growth
    FIELD(int, pause_duration) = 0;                         // seconds since the first move that weren't played
    FIELD(std::vector<ZaduPositionLog>, movement_heatmap);  // where the hole was
    FIELD(std::vector<ItemTypeCount>, item_collected);
    FIELD(std::vector<ItemTypeCount>, item_required);
    FIELD(int, time_limited) = 0;
    FIELD(std::optional<std::string>, mapJson);  // of a level that was edited for this run; there are none yet
};

// The player's skill rating. The server sends it; the game has no use for it.
struct SCEloInfo : SCMessage {
    SERVER_MESSAGE(SCEloInfo, "sc_elo_info")
    FIELD(int, elo) = 0;
    void OnData() override {}
};

}  // namespace talmo
