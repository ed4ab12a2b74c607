#include "data/catalogue/reward_data.h"

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/time/system_real_time.h"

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

void RewardData::CheckAndSetDuplicated() {
    isDuplicated_ = DataManager::Instance().HasExclusiveItemForever(GetRewardItemType(), form);
}

RewardData& RewardData::ForceSetDuplicated(bool duplicated) {
    isDuplicated_ = duplicated;
    return *this;
}

MultipleRewardData MultipleRewardData::RewardFixed() const {
    DataManager& data = DataManager::Instance();
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    const bool collecting = data.Events().collectionData.timeEnd > now &&
        data.CurrentLevel() >= OrlekConfig::Instance<GameConfig>().COLLECTION_LEVEL_UNLOCK;
    MultipleRewardData fixed = *this;
    if (!collecting)
        std::erase_if(fixed.rewardDatas, [](const RewardData& reward) { return reward.rewardType == "CardPack"; });
    return fixed;
}

void MultipleRewardData::Collapse() {
    std::vector<RewardData> single, summed;
    for (const RewardData& reward : rewardDatas) {
        if (!ItemConfig::IsCollapsable(reward.GetRewardItemType())) {
            single.push_back(reward);
            continue;
        }
        auto same = std::find_if(summed.begin(), summed.end(), [&](const RewardData& other) {
            return other.rewardType == reward.rewardType;
        });
        if (same == summed.end()) summed.emplace_back(reward.rewardType, reward.quantity);
        else same->quantity = MathUtils::BoundedInt(std::int64_t(same->quantity) + reward.quantity);
    }
    single.insert(single.end(), summed.begin(), summed.end());
    rewardDatas = std::move(single);
}

}  // namespace talmo
