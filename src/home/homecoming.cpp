// What the home screen itself brings when the player comes home: the coins of the last level fly to their counter, the
// events' gains to their buttons, a new booster of the next level is handed over, and once he is asked for a rating.
#include "app/counters/pending_rewards.h"
#include "app/flights/flow_outside.h"
#include "app/flights/fly_rewards.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "home/menu/menu_ui.h"
#include "home/queue/flow_menu_action_controller.h"
#include "home/rating/rate_popup.h"
#include "level/manager/level_manager.h"
#include "level/manager/win_streak_config.h"
#include "net/claims/claims.h"
#include "screens/boosters/booster_service.h"

namespace talmo {
namespace {

FlowMenuActionController& Flow() { return *FlowMenuActionController::Instance; }

const LiveEvents::Entry levelCoins{{
    .name = "level_coins",
    .popups = {{HomeTurn::ForceClaimReward, "LevelRerward", [] { return bool(Flow().flyRewards); },
                [](auto onClosed) { Flow().flyRewards->StartPlay(onClosed); }, false}},
}};

const LiveEvents::Entry eventGains{{
    .name = "event_gains",
    .atHome = &FlowOutsideController::CallButtonsIn,  // they come while the coins fly
    .beforeLevel = [] { FlowOutsideController::Following = true; },
    .popups = {{HomeTurn::ForceClaimReward, "FlowOutside", [] { return bool(Flow().flowOutsideController); },
                [](auto onClosed) { Flow().flowOutsideController->StartFlow(onClosed); }, false}},
}};

// What the server granted while nobody looked: its answer was late, or the app had been closed.
const LiveEvents::Entry latePrizes{{
    .name = "late_prizes",
    .popups = {{HomeTurn::ForceClaimReward, "LatePrizes", &Claims::HasUnseen, [](auto onClosed) {
                    MultipleRewardData all("", Claims::TakeUnseen());
                    all.Collapse();
                    PendingRewards::HoldBackPaid(all);
                    MenuUI::FlyOnceSeen(RewardPopup::Present(all.rewardDatas), std::move(onClosed));
                }}},
}};

// Boosters that are chosen before a level; those of the level itself are handed over there.
std::optional<RewardData> BoosterGift() {
    const auto gift = DataManager::Instance().GetBoosterTUTReward(LevelManager::GetMaxLevelUnlocked());
    const RewardItemType type = gift ? gift->GetRewardItemType() : RewardItemType::None;
    return type == RewardItemType::Lightning || type == RewardItemType::Chrono ? gift : std::nullopt;
}

void GiveBooster(std::function<void()> onClosed) {
    const RewardData gift = *BoosterGift();
    DataManager& player = DataManager::Instance();
    player.SetBoosterTUTGetRewardComplete(gift.rewardType);
    PendingRewards::AddResourceToCacheUI(gift);
    player.AddReward({gift}, SourceSinkTypeEnum::TUT, "Menu", "Reward after complete tut", true);

    const std::vector<RewardData> single(std::size_t(gift.quantity), RewardData(gift.rewardType, 1));
    const Words detail = BoosterService::GetInfo(Booster_PowerUp_Type(gift.GetRewardItemType())).description;
    MenuUI::FlyOnceSeen(RewardPopup::Present(single, RewardTitleType::Bonus_Unlock, {.detail = detail}), std::move(onClosed));
}

const LiveEvents::Entry boosterGift{{
    .name = "booster_gift",
    .popups = {{HomeTurn::ForceClaimReward, "TUTReward", [] { return BoosterGift().has_value(); }, &GiveBooster, false}},
}};

bool AsksForRating() {
    DataManager& player = DataManager::Instance();
    return !player.Game().claimRateReward && GameConfigService::IsRatePopupUnlocked(player.CurrentLevel()) &&
           WinStreakConfig::LastLevelWinAtFirstTry;
}

void AskForRating(std::function<void()> onClosed) {
    DataManager& player = DataManager::Instance();
    player.Game().claimRateReward = true;
    const auto ask = [onClosed] { Popups::Get<RatePopup>().ShowThen(onClosed); };
    const auto reward = GameConfigService::HasRatePopupReward();
    if (!reward) {
        player.SaveData_Local(true);
        return ask();
    }
    PendingRewards::AddResourceToCacheUI(*reward);
    player.AddReward({*reward}, SourceSinkTypeEnum::RatePopup, "Rate Popup", "Rate Popup", true);
    MenuUI::FlyOnceSeen(RewardPopup::Present({*reward}, RewardTitleType::Default, {.autoSkip = 0.5f}), ask);
}

const LiveEvents::Entry rating{{
    .name = "rating",
    .popups = {{HomeTurn::ForceClaimReward, "Rate", &AsksForRating, &AskForRating}},
}};

}  // namespace
}  // namespace talmo
