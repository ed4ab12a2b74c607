#pragma once
// The difficulty adaptation's remote configuration: who is helped, and by how much. The server says how much harder a
// level is for the player than it should be; a table of bands turns that into relief.
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

struct GameConfig;

// Read once in a run of the app.
namespace LevelCustomConfig {
int Case1LevelUnlock();  // bands count above this level
int Case1RichCoin();     // who has more is rich
int Case1RichBooster();
int Case1LevelsCheckElo();
int Case1LevelsNeedToStartIncrease();
int Case2FailsNeedToStart();  // so many fails in earlier sessions are borne without help
int Case2IncreasePercentage();
int Case2TimeBonus();

std::vector<int> Read(const GameConfig& config);  // in the order above
}  // namespace LevelCustomConfig

struct LevelCustomInfo {
    int decreaseAmount = 0;             // required item types to drop
    int baseIncreasePercentage = 0;     // extra items
    int linearIncreasePercentage = 0;   // on top, for each fail past the threshold
    int itemTypesAffected = 0;          // kinds that get extra items; -1: all
    int timeBonus = 0;                  // seconds
    bool operator==(const LevelCustomInfo&) const = default;
};

struct LevelCustomParams {
    RECORD(LevelCustomParams)
    FIELD_AS(int, elo, "e") = 0;  // the lowest difference that the row covers
    FIELD_AS(std::vector<std::vector<int>>, customParams, "p");

    std::optional<LevelCustomInfo> InfoOf(bool isRich) const;
};
using BandTable = std::vector<LevelCustomParams>;

// Step sizes, or upper bounds.
struct LevelCustomV2Config {
    int baseAmountOffset = 0, basePercentageOffset = 0, baseBonusTimeOffset = 0;
    static LevelCustomV2Config Read(std::string_view text);
};

// What the present configuration says.
struct LevelCustomService {
    int version = 0;
    BandTable params;              // of version 1
    BandTable normal, hard;        // of version 2
    LevelCustomV2Config v2ConfigNormal, v2ConfigHard, v2ConfigUpperBound;
    int blockPerfectWinStreak = 0;

    static LevelCustomService Read(const GameConfig& config);
    static const LevelCustomService& Current();

    const BandTable& TableOf(bool isNormal) const { return isNormal ? normal : hard; }
    int GetEloDifMinCap(bool isNormal, int eloDif) const;  // floor of the player's band
    static const LevelCustomParams* GetLevelCustomParamsInList(int eloDif, const BandTable& table);
};

}  // namespace talmo
