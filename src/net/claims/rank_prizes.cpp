/*
 * Turns a rank into its chest and claims it through Claims, with the rank as the claim's step.
 */
#include "net/claims/rank_prizes.h"

#include "data/catalogue/ranked_chests.h"
#include "data/save/data_manager.h"

namespace talmo {

constexpr int kAnswerSeconds = 2;

// pay holds this, so the object must stay where it is; Kind, which can't be copied, sees to that.
// A rank without a chest pays nothing.
RankPrizes::RankPrizes(Rules rules)
    : rules_(std::move(rules)), kind_({.of = rules_.of, .pay = [this](const OpenClaim& claim) {
          if (const auto chest = Of(std::stoi(claim.step)))
              DataManager::Instance().AddMultipleReward(*chest, rules_.source, rules_.where, "Reward of top " + claim.step, false);
      }}) {}

std::optional<MultipleRewardData> RankPrizes::Of(int rank) const {
    const auto chest = RankedChest(rules_.config(), rank, rules_.chestTypes);
    return chest ? std::optional(chest->RewardFixed()) : std::nullopt;
}

void RankPrizes::Claim(int rank, CSMessageWaitLoginSuccess& request, Claims::OnEnd onEnd) const {
    // The edition is left empty, so a first request that is refused ends unpaid.
    Claims::Send({rules_.of, {}, std::to_string(rank), {}}, request, kAnswerSeconds, std::move(onEnd));
}

}  // namespace talmo
