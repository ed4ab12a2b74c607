#pragma once
// Rewards as the lists of chests and of daily gifts write them, with numbers of their own: "0+50,8+15,10+1+0".
#include <optional>
#include <string_view>
#include <vector>

#include "data/catalogue/reward_data.h"

namespace talmo::CodedRewards {

// Without the entries that name nothing; nothing at all for a text that doesn't read. Card packs carry a form.
std::optional<std::vector<RewardData>> Read(std::string_view text);

}  // namespace talmo::CodedRewards
