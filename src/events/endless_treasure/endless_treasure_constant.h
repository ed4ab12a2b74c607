#pragma once
// The boxes of the endless treasure. They are taken strictly in order; after the last one the final six come again and again.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "engine/core/words.h"

namespace talmo {

ENUM(ETCondition, Free = 0, IAP1, IAP2, IAP3, IAP4, IAP5, IAP6)

struct EndlessTreasureItemData {
    ETCondition condition = ETCondition::Free;
    ChestType chestType = ChestType::None;
    std::vector<RewardData> rewards;

    std::string GetIAPKey() const;
    Words GetLocalizePrice() const;
    bool IsChestReward() const { return rewards.size() > 3; }
};

namespace EndlessTreasureConstant {

int NormalizeIndex(int index);  // where the chain goes on after its last box

// `tier` counts from 1. Card packs are coins while no cards are collected: the next edition would wipe what they bring.
EndlessTreasureItemData GetItemData(int tier);
std::optional<EndlessTreasureItemData> GetItemDataByIAPKey(std::string_view productId);

std::vector<std::string> IAPKeys();  // by price
ETCondition GetConditionByIAPKey(std::string_view productId);  // Free for what isn't sold here
std::string GetIAPKeyByCondition(ETCondition condition);       // empty for what costs nothing

}  // namespace EndlessTreasureConstant
}  // namespace talmo
