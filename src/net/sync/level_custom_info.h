#pragma once
#include <memory>

#include "engine/core/type.h"

namespace talmo {

// How a level was made easier or harder for this run.
struct LevelCustomRuntimeInfoClientCache {
    RECORD(LevelCustomRuntimeInfoClientCache)
    FIELD(bool, isRich) = false;
    FIELD(int, eloDif) = 0;               // floor of the player's band
    FIELD(bool, isNormalLevel) = false;
    FIELD(bool, isHardLevelConvertFromWinStreak) = false;
};

// Copies share the client cache.
struct LevelCustomRuntimeInfo {
    RECORD(LevelCustomRuntimeInfo)
    FIELD(int, decreaseAmount) = 0;       // required item types to drop
    FIELD(int, increasePercentage) = 0;   // extra items
    FIELD(int, itemTypesAffected) = 0;    // kinds that get extra items; -1: all
    FIELD(int, timeBonus) = 0;            // seconds
    FIELD(int, inCase) = 0;               // 0 by skill, 1 after lost tries, 2 by the server
    FIELD(int, serverVar) = 0;
    FIELD(std::shared_ptr<LevelCustomRuntimeInfoClientCache>, clientCache);
};

}  // namespace talmo
