#pragma once
// The chests of an event's places, from a configuration text with a record for each: "1+80,11+15|1+40".
#include <optional>
#include <string_view>
#include <vector>

#include "data/catalogue/reward_data.h"

namespace talmo {

// Nothing beyond the last record. Places without a kind of chest of their own have a wooden one.
std::optional<MultipleRewardData> RankedChest(std::string_view config, int place, const std::vector<std::string>& chestTypes);

}  // namespace talmo
