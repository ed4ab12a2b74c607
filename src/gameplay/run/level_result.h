#pragma once
// How a level went, as the game server and the difficulty rules read it.
#include "net/sync/level_custom_info.h"

namespace talmo {

struct LevelResultData {
    RECORD(LevelResultData)
    FIELD(int, level) = 1;
    FIELD(int, pre_lighting) = 0;
    FIELD(int, pre_chrono) = 0;
    FIELD(int, winstreak_lighting) = 0;
    FIELD(int, winstreak_chrono) = 0;
    FIELD(int, size_up) = 0;
    FIELD(int, magnet) = 0;
    FIELD(int, compass) = 0;
    FIELD(int, freeze_time) = 0;
    FIELD(int, speed_up) = 0;
    FIELD(int, revive) = 0;
    FIELD(int, time_play) = 0;
    FIELD(int, result) = 0;  // 1: won
    FIELD(std::shared_ptr<LevelCustomRuntimeInfo>, level_custom);
    FIELD(int, level_custom_type) = 0;  // 0 as designed, 1 adapted, 2 adapted by the server
    FIELD(bool, is_gen_map) = false;
    FIELD(bool, is_coin_map) = false;
    FIELD(int, tryTimes) = 1;
    FIELD(std::string, user_type);

    LevelResultData();
    int TotalBoosterAndPowerUpUsed() const { return size_up + magnet + compass + freeze_time + speed_up + revive; }
    bool IsCustomizingLevel() const { return level_custom != nullptr; }
    bool IsPerfectWin() const { return TotalBoosterAndPowerUpUsed() == 0 && result == 1; }
    bool IsPerfectWinOnCustomizingLevel() const { return IsPerfectWin() && IsCustomizingLevel(); }
};

}  // namespace talmo
