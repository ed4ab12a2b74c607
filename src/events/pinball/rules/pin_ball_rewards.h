#pragma once
#include "data/catalogue/reward_data.h"

namespace talmo {

// What a milestone pays.
struct PinBallMultipleRewardData {
    int candyType = 0;                // in which candy it comes; 0: in none
    std::vector<RewardData> rewards;  // balls among them

    static bool IsBalls(const RewardData& reward);
    const RewardData* GetBallReward() const;  // null when there is none
    std::string Candy() const;                // the skin of its figure
    MultipleRewardData ToMultipleRewardData() const;  // all but the balls
};

}  // namespace talmo
