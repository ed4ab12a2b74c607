#pragma once
// What the first of a week win. A prize is paid once, also when the answer to its claim is lost.
#include <functional>
#include <optional>

#include "data/catalogue/reward_data.h"

namespace talmo {
struct CSSCResponse;
struct NewRankingData;
}

namespace talmo::WeeklyPrize {

std::optional<MultipleRewardData> GetRankingRewardData(int rank);
// Without an answer it is asked for how things stand, which may pay the prize too.
void Claim(const NewRankingData& finished, const MultipleRewardData& prize, std::function<void(const CSSCResponse& answer)> onAnswer);
bool IsClaimOpen();

}  // namespace talmo::WeeklyPrize
