/*
 * Checks a typed name when editing ends, and on the claim stores it, pays the configured coins and
 * saves to the server.
 */
#include "social/boards/edit_name_popup.h"

#include "app/players/player_names.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {

DESCRIBE(LBEditNamePopup)

void LBEditNamePopup::OnCreate() {
    InGamePopupBase::OnCreate();
    inputName->onEndEdit.Add([this](const std::string& text) { OnNameSubmit(text); });
}

void LBEditNamePopup::OnEnable() {
    inputName->SetSilently("");
    const int reward = GameConfig::Now().LB_EDIT_NAME_REWARD;
    rwTmp->text = reward > 0 ? Words("+" + std::to_string(reward) + " <sprite=0>") : Words::Of("0_Shared/SAVE", "Save");
    closeButton->SetActive(!GameConfig::Now().LB_EDIT_NAME_FORCE);
}

// The accepted form replaces what was typed, and a refused name leaves the field empty, which is
// how BtnClaim knows that there is nothing to take.
void LBEditNamePopup::OnNameSubmit(const std::string& text) { inputName->SetSilently(PlayerNames::Accept(text).value_or("")); }

void LBEditNamePopup::BtnClaim() {
    if (inputName->text.empty()) return Notify::Instance().ShowText("Change your name to claim reward!");
    DataManager& player = DataManager::Instance();
    // Set also where the reward is 0, so that the page doesn't ask this player again.
    player.Game().claimEditNameReward = true;
    player.User().displayName = inputName->text;
    EventManager::Instance().OnChangeName();
    if (const int coins = GameConfig::Now().LB_EDIT_NAME_REWARD; coins > 0) {
        const MultipleRewardData reward("", {RewardData(RewardItemType::Coin, coins)});
        player.AddMultipleReward(reward, SourceSinkTypeEnum::EditName_LB, "EditName Popup", "Edit name in first time turn on leader board", false);
        RewardPopup& popup = Popups::Get<RewardPopup>();
        // The close action moves to the reward popup, so that what follows waits until that one is
        // closed and isn't started by OnClose below as well.
        popup.ShowThen(std::exchange(onCloseAction, {}));
        popup.InitReward(reward, ItemConfig::GetRewardTittle(RewardTitleType::Default), RewardPopup::Layout::Circle);
    }
    player.SaveData_Server();
    OnClose();
}

}  // namespace talmo
