#pragma once
// Which kind of customer the player is: by his progress as long as he buys nothing, then by what, when and how often he
// buys. The ad rules differ between them.
#include <vector>

#include "data/catalogue/reward_data.h"
#include "data/save/segment.h"

namespace talmo::SegmentStrategyManager {

inline SegmentEnum GetSegmentType() { return SegmentEnum::IAA_User_Type_0; }  // of a new player
void ResetSegmentType();

double GetDayOfFirstPurchase();  // days since the account was made
double GetRetensionDay();
float GetAverageEV();            // worth of what was bought for each dollar
double GetHighestEV();
double GetHighestValuePurchased();
float GetEV(const std::vector<RewardData>& rewards, const std::string& priceText);
float GetValue(const std::vector<RewardData>& rewards);  // dollars

}  // namespace talmo::SegmentStrategyManager
