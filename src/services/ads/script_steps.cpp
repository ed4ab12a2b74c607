#include "data/save/data_manager.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "services/ads/ads_manager.h"

namespace talmo {
namespace {

int rewards = 0;
const StateValue rewardsEarned("rewardsEarned", [] { return Value(rewards); });
const StateValue canWatch("canWatch", [] { return Value(AdsManager::IsVideoRewardAvailable()); });

// A button that pays for a video, wherever the player is:
//     watch Coin_Shop_RW
const ScriptStep watch("watch $placement", [](ScriptWords words) -> Task {
    const auto type = ParseEnum<AdsManager::RewardAdsType>(words.Text(0));
    if (!type) throw ScriptFailure("there is no such place for a video");
    AdsManager::ShowVideoReward(*type, [] { ++rewards; }, "Script", DataManager::Instance().CurrentLevel());
    co_return;
});

}  // namespace
}  // namespace talmo
