#pragma once
// One reward and a chest of rewards: what every grant passes through.
#include <memory>

#include "data/catalogue/item_types.h"

namespace talmo {

struct MultipleRewardData;

struct RewardData {
    RECORD(RewardData)
    FIELD(std::string, rewardType);             // the name of its RewardItemType
    FIELD(int, quantity) = 0;                   // minutes for the timed items
    FIELD(int, form) = 0;                       // which frame, name style, skin or card pack
    FIELD(std::int64_t, expiration) = -1;       // epoch ms; -1 for none
    std::shared_ptr<const void> contents;       // of a card pack that is shown: the cards that were drawn for it

    RewardData() = default;
    RewardData(RewardItemType type, int quantity, int form = 0, std::int64_t expiration = -1);
    RewardData(std::string typeName, int quantity, int form = 0, std::int64_t expiration = -1);

    RewardItemType GetRewardItemType() const;   // None when the name is not one
    std::string GetIcon() const;                // resource path of its picture
    MultipleRewardData ToMultipleRewardData() const;

    // Whether the player owns this exclusive item for ever already; set when a view asks.
    bool IsDuplicated() const { return isDuplicated_; }
    void CheckAndSetDuplicated();
    RewardData& ForceSetDuplicated(bool duplicated);

private:
    bool isDuplicated_ = false;
};

struct MultipleRewardData {
    RECORD(MultipleRewardData)
    FIELD(std::string, chestType);              // the name of a ChestType, or empty
    FIELD(std::vector<RewardData>, rewardDatas);

    MultipleRewardData() = default;
    MultipleRewardData(std::string chestType, std::vector<RewardData> rewardDatas)
        : chestType(std::move(chestType)), rewardDatas(std::move(rewardDatas)) {}

    // Card packs are only given while the card collection runs for this player.
    MultipleRewardData RewardFixed() const;
    // Sums up what can be summed, behind the rewards that stand for themselves.
    void Collapse();
};

}  // namespace talmo
