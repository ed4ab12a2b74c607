#include "net/claims/rank_prizes.h"

#include "data/catalogue/ranked_chests.h"
#include "data/save/data_manager.h"

namespace talmo {

constexpr int kAnswerSeconds = 2;

RankPrizes::RankPrizes(Rules rules)
    : rules_(std::move(rules)), kind_({.of = rules_.of, .pay = [this](const OpenClaim& claim) {
          if (const auto chest = Of(std::stoi(claim.step)))
              DataManager::Instance().AddMultipleReward(*chest, rules_.source, rules_.where, "Reward of top " + claim.step, false);
      }}) {}

std::optional<MultipleRewardData> RankPrizes::Of(int rank) const {
    const auto chest = RankedChest(rules_.config(), rank, rules_.chestTypes);
    return chest ? std::optional(chest->RewardFixed()) : std::nullopt;
}

void RankPrizes::Claim(int rank, CSMessageWaitLoginSuccess& request, std::function<void(const PrizeAnswer& answer)> onAnswer) const {
    const OpenClaim claim{rules_.of, {}, std::to_string(rank), {}};
    const bool isRepeated = Claims::Find(claim.of, claim.step);
    const auto onPaid = [=, this] {
        const auto chest = Of(rank);
        onAnswer({.granted = chest, .isOver = chest.has_value()});
    };
    Claims::Send(claim, request, kAnswerSeconds, [=](const CSSCResponse& answer) {
        const bool wasAsked = answer._id.has_value();
        if (answer.success) onPaid();
        // A repeated claim is refused because the first one was granted: the status that follows pays it.
        else if (wasAsked && isRepeated) onAnswer({});
        else onAnswer({.isOver = wasAsked, .refusal = answer.message});
    }, [=, this] {
        Claims::Ask(rules_.of);
        onAnswer({});
    }, onPaid);
}

void RankPrizes::Settle(int status) const {
    Claims::Settle(rules_.of, [status](const OpenClaim&) {
        return status == 0 ? Claims::Fate::Granted : status == 1 ? Claims::Fate::Refused : Claims::Fate::Open;
    });
}

}  // namespace talmo
