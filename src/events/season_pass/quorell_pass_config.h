#pragma once
// What a season pass brings: 31 tiers from 0 on, each with a cell on the free and one on the premium track, and the bonus
// chest at the end of the road. The same for every month; only the colours change.
#include <string>
#include <string_view>

#include "data/catalogue/reward_data.h"

namespace talmo::QuorellPassConfig {

enum class Track { Free, Premium };

inline constexpr int kLastTier = 30;
inline constexpr int LevelsRequirePerChest = 5;
inline constexpr int kUltimateKeys = 40;  // of the dearer product

// Where somebody with so many keys stands. Tier 0 needs none, so the first one to fill is 1.
struct Progress {
    int tier = 1;         // being filled; all below it are complete
    int keysLeft = 0;     // gathered towards it
    int keysRequire = 0;  // 0 at the end of the road

    bool IsReachedMaxLevel() const { return tier > kLastTier; }
    int CurrentLevelClamped() const { return std::min(tier, kLastTier); }
    float Share() const { return keysRequire > 0 ? float(keysLeft) / float(keysRequire) : 1; }
};
Progress ProgressOf(int keys);
int GetSkipCost(int tier);

// A cell with several rewards looks like the chest that it names; "SPECIAL" is the premium one of tier 0.
MultipleRewardData Cell(Track track, int tier);
RewardData ToWear(RewardItemType type);  // the frame or the name style that the premium track begins with

std::vector<RewardData> QuorellChestRewardsList();
RewardData ChestReward(float draw);  // from 0 to 100
RewardData QuorellChestRewardRandom();

// The month that an id such as "12_2025" begins with; 0 where there is none.
int GetThemeById(std::string_view eventId);

}  // namespace talmo::QuorellPassConfig
