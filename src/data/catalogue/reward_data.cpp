/*
 * Builds rewards and merges those of a chest. The type is kept as a name, so an own currency fits
 * in as well; its name reads back as RewardItemType::None.
 */
#include "data/catalogue/reward_data.h"

#include "data/catalogue/item_config.h"
#include "foundation/common/math_utils.h"

namespace talmo {

RewardData::RewardData(RewardItemType type, int quantity, int form, std::int64_t expiration)
    : RewardData(std::string(NameOf(type)), quantity, form, expiration) {}

RewardData::RewardData(std::string typeName, int quantity, int form, std::int64_t expiration)
    : rewardType(std::move(typeName)), quantity(quantity), form(form), expiration(expiration) {}

RewardItemType RewardData::GetRewardItemType() const {
    return ParseEnum<RewardItemType>(rewardType).value_or(RewardItemType::None);
}

std::string RewardData::GetIcon() const { return ItemConfig::GetRewardItemSprite(rewardType); }

MultipleRewardData RewardData::ToMultipleRewardData() const { return {"", {*this}}; }

RewardData& RewardData::ForceSetDuplicated(bool duplicated) {
    isDuplicated_ = duplicated;
    return *this;
}

// Coin 80, a frame and coin 40 become the frame and coin 120.
void MultipleRewardData::Collapse() {
    std::vector<RewardData> single, summed;
    for (const RewardData& reward : rewardDatas) {
        if (!ItemConfig::IsCollapsable(reward.GetRewardItemType())) {
            single.push_back(reward);
            continue;
        }
        auto same = std::find_if(summed.begin(), summed.end(), [&](const RewardData& other) {
            // Compares names, not types: own currencies all read as None and would otherwise be
            // added together.
            return other.rewardType == reward.rewardType;
        });
        // A summed entry takes over only name and quantity; form and expiration go back to their
        // defaults. The addition below is done in 64 bits, so it cannot overflow before it is
        // bounded.
        if (same == summed.end()) summed.emplace_back(reward.rewardType, reward.quantity);
        else same->quantity = MathUtils::BoundedInt(std::int64_t(same->quantity) + reward.quantity);
    }
    single.insert(single.end(), summed.begin(), summed.end());
    rewardDatas = std::move(single);
}

}  // namespace talmo
