#pragma once
// A reward in few characters: "14_5|1" is one avatar frame of form 5, "3_|2" two magnets.
#include <vector>

#include "data/catalogue/reward_data.h"
#include "engine/core/words.h"

namespace talmo {

struct ItemDataPrimal {
    std::string id;  // number of the RewardItemType, "_", form or nothing
    int quantity = 0;

    ItemDataPrimal() = default;
    explicit ItemDataPrimal(std::string_view text);

    std::vector<std::string> ItemParamsStr() const;
    bool IsValid() const;  // logs when it is not
    talmo::RewardItemType RewardItemType() const;
    int Form() const;      // -1 when it has none
    bool IsTimeItem() const;
    bool IsExclusiveItem() const;
    Words QuantityString() const;
    std::string ToRawData() const;
};

namespace ItemUtils {

std::string GetItemId(RewardItemType type, int form);  // a negative form is none
ItemDataPrimal ToItemDataPrimal(const RewardData& reward);
RewardData ToRewardData(const ItemDataPrimal& item);
std::vector<ItemDataPrimal> GetItemDataPrimalListFromJson(std::string_view json);  // the valid ones
std::vector<RewardData> ToRewardsData(std::string_view json);

}  // namespace ItemUtils
}  // namespace talmo
