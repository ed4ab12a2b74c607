#pragma once
#include <optional>

#include "data/catalogue/reward_data.h"

namespace talmo {

struct PinBallRewardData {
    static constexpr int kBalls = 100;  // among the numbers of RewardItemType

    int type = 0;
    int quantity = 0;

    bool IsBalls() const { return type == kBalls; }
    RewardData ToRewardData() const { return {RewardItemType(type), quantity}; }
};

// What a milestone pays.
struct PinBallMultipleRewardData {
    int candyType = 0;  // in which candy it comes; 0: in none
    std::vector<PinBallRewardData> rewards;

    const PinBallRewardData* Balls() const;            // null when there are none among it
    std::vector<RewardData> GetListRewardData() const;  // all but the balls
    MultipleRewardData ToMultipleRewardData() const { return MultipleRewardData("", GetListRewardData()).RewardFixed(); }
};

}  // namespace talmo
