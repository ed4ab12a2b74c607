#pragma once
// What the difficulty adaptation remembers of a player: for each band, how much more or less help than usual was right
// (its config point) and how many perfect wins in a row followed.
#include "data/save/progress_records.h"
#include "net/sync/level_custom_info.h"

namespace talmo::ConfigPoints {

int GetConfigPoint(LevelCustomData& data, bool isNormal, bool isRich, int eloDif);
bool AddConfigPoint(LevelCustomData& data, bool isNormal, bool isRich, int eloDif, int value);  // false without a band

// For the band that an adapted level named; without one nothing happens.
using Band = LevelCustomRuntimeInfoClientCache;
void AddConfigPoint(LevelCustomData& data, const Band* band, int value);
void AddPerfectWinStreak(LevelCustomData& data, const Band* band);
void ResetPerfectWinStreak(LevelCustomData& data, const Band* band);

// Which table adapts a level. Who keeps winning normal levels perfectly gets them by the hard table.
struct TableChoice {
    bool isNormal = true;
    bool isConverted = false;
};
TableChoice GetPerfectWinSteak(LevelCustomData& data, bool isNormalLevel, bool isRich, int eloDif);

// Bands that the present tables don't have go, and new ones come. Once for each loaded record.
void CheckAndUpdateFollowConfig(LevelCustomData& data);

}  // namespace talmo::ConfigPoints
