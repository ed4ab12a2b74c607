#pragma once
// Rewards are credited at once, but counters show them only when they have flown there. Until then they are pending:
//
//     PendingRewards::AddResourceToCacheUI(chest);     // before they are credited
//     ... and each flight takes off what has landed.
#include "data/catalogue/reward_data.h"

namespace talmo::PendingRewards {

void AddResourceToCacheUI(const RewardData& reward);
void AddResourceToCacheUI(const MultipleRewardData& rewards);
void HoldBackPaid(const MultipleRewardData& rewards);  // credited a moment ago: the counters go back to what they showed
void MinusResourceToCacheUI(const RewardData& reward);  // the counters then show it

int Of(RewardItemType type);
int GetPreValueOfResource(RewardItemType type);  // what its counter shows: the player's own less what is pending

}  // namespace talmo::PendingRewards
