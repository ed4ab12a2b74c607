// What a reward is worth to this player: he may own it already, or not collect cards yet.
#include "data/catalogue/reward_data.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

void RewardData::CheckAndSetDuplicated() {
    isDuplicated_ = DataManager::Instance().HasExclusiveItemForever(GetRewardItemType(), form);
}

MultipleRewardData MultipleRewardData::RewardFixed() const {
    DataManager& data = DataManager::Instance();
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    const bool collecting = data.Events().collectionData.timeEnd > now &&
        data.CurrentLevel() >= GameConfig::Now().COLLECTION_LEVEL_UNLOCK;
    MultipleRewardData fixed = *this;
    if (!collecting)
        std::erase_if(fixed.rewardDatas, [](const RewardData& reward) { return reward.rewardType == "CardPack"; });
    return fixed;
}

}  // namespace talmo
