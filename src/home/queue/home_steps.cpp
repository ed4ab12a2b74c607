// What the home screen itself brings when the player comes home: the coins of the last level fly to their counter, the
// events' gains to their buttons, and a new booster of the next level is handed over.
#include "app/counters/pending_rewards.h"
#include "app/flights/flow_outside.h"
#include "app/flights/fly_rewards.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "home/menu/menu_ui.h"
#include "home/queue/flow_menu_action_controller.h"
#include "level/manager/level_manager.h"
#include "screens/boosters/booster_service.h"

namespace talmo {
namespace {

FlowMenuActionController& Flow() { return *FlowMenuActionController::Instance; }

const LiveEvents::Entry levelCoins{{
    .name = "level_coins",
    .popups = {{HomeTurn::Forced, "LevelRerward", [] { return bool(Flow().flyRewards); },
                [](auto onClosed) { Flow().flyRewards->StartPlay(onClosed); }, false}},
}};

const LiveEvents::Entry eventGains{{
    .name = "event_gains",
    .popups = {{HomeTurn::Forced, "FlowOutside", [] { return bool(Flow().flowOutsideController); },
                [](auto onClosed) { Flow().flowOutsideController->StartFlow(onClosed); }, false}},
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

    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.OnShow();
    const std::vector<RewardData> single(std::size_t(gift.quantity), RewardData(gift.rewardType, 1));
    popup.InitReward({"", single}, ItemConfig::GetRewardTittle(RewardTitleType::Bonus_Unlock), RewardPopup::Layout::Circle, 0, false,
                     BoosterService::GetInfo(Booster_PowerUp_Type(gift.GetRewardItemType())).description);
    popup.beforOnClose = [&popup, onClosed] { MenuUI::Instance().SetupAndFlyReward(0.1f, popup.RewardUIs(), onClosed); };
}

const LiveEvents::Entry boosterGift{{
    .name = "booster_gift",
    .popups = {{HomeTurn::Forced, "TUTReward", [] { return BoosterGift().has_value(); }, &GiveBooster, false}},
}};

}  // namespace
}  // namespace talmo
