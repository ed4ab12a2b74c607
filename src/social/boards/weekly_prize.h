#pragma once
// What the first of a week win. A prize is paid once, also when the answer to its claim is lost.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "net/claims/claims.h"

namespace talmo {
struct NewRankingData;
}

namespace talmo::WeeklyPrize {

std::optional<MultipleRewardData> GetRankingRewardData(int rank);
void Claim(const NewRankingData& finished, const MultipleRewardData& prize, Claims::OnEnd onEnd);
bool IsClaimOpen();

}  // namespace talmo::WeeklyPrize
