/*
 * Sorts rewards by the part of the record that holds them, coins, events or the game itself, and
 * picks those whose part was replaced or, with replacedParts false, those whose part stayed. If
 * only the game part changed, a coin reward is found by Missing and not by Lost.
 */
#include "data/save/take_over.h"

#include "data/catalogue/own_currency.h"

namespace talmo {

std::vector<RewardData> TakeOver::In(const std::vector<RewardData>& rewards, bool replacedParts) const {
    std::vector<RewardData> found;
    for (const RewardData& reward : rewards) {
        using enum RewardItemType;
        const RewardItemType type = reward.GetRewardItemType();
        const bool isOfEvents = type == Dandelion || type == CardPack || OwnCurrency::Find(reward.rewardType);
        const bool isReplaced = type == Coin ? before.currency != now.currency
            : isOfEvents ? before.eventData != now.eventData : before.gameData != now.gameData;
        if (isReplaced == replacedParts) found.push_back(reward);
    }
    return found;
}

}  // namespace talmo
