/*
 * Sells boosters and links the HUD to them: three Fill objects hook the start of a booster and the
 * two popups into the UI classes. Init sets up a popup from the offers table and the config and
 * keeps price, amount and type for the clicks. A purchase takes coins, books the pack and, within
 * a level, plays the reward; an ad books one booster and passes it to the HUD. Both paths set
 * isLeaving_, which blocks further clicks until the next Init.
 */
#include "screens/boosters/buy_booster_popup.h"

#include "app/counters/counters.h"
#include "app/counters/pending_rewards.h"
#include "app/flights/fly_rewards.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "data/wallet/inventory_service.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "foundation/text/number_formatter.h"
#include "gameplay/boosters/level_boosters.h"
#include "gameplay/run/in_game_manager.h"
#include "screens/boosters/booster_service.h"
#include "screens/flow/pre_booster_toggle.h"
#include "screens/hud/ui_booster.h"
#include "screens/hud/ui_in_game_manager.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(BuyBoosterPopup)
DESCRIBE(BuyPreBoosterPopup)

namespace {

using Booster = Booster_PowerUp_Type;
using AdsManager::RewardAdsType;

struct Offer {
    Booster type;
    SourceSinkTypeEnum source;
    std::optional<RewardAdsType> ad;  // one a level
};
// A row without an ad has no ad button and, even within a level, no reward animation after a
// purchase.
const Offer offers[] = {
    {Booster::SizeUp, SourceSinkTypeEnum::Booster_SizeUp, RewardAdsType::Booster_Size_Up_RW},
    {Booster::Magnet, SourceSinkTypeEnum::Booster_Magnet, RewardAdsType::Booster_Magnet_RW},
    {Booster::Compass, SourceSinkTypeEnum::Booster_Compass, RewardAdsType::Booster_Compass_RW},
    {Booster::Freeze, SourceSinkTypeEnum::Booster_Freeze, RewardAdsType::Booster_Freeze_RW},
    {Booster::SpeedUp, SourceSinkTypeEnum::Booster_SpeedUp, RewardAdsType::Booster_SpeedUp_RW},
    {Booster::Lightning, SourceSinkTypeEnum::PreBooster_Lightning, {}},
    {Booster::Chrono, SourceSinkTypeEnum::PreBooster_Chrono, {}},
};
// Expects a hit: a new type needs its row in offers before a popup is opened for it.
const Offer& OfferOf(Booster type) { return *std::ranges::find(offers, type, &Offer::type); }

std::string Where(Booster type) { return "Buy Booster " + std::string(NameOf(type)) + " Popup"; }

const Fill startBooster(UIInGameManager::startBooster, [](UIBooster& booster) { LevelBoosters::Start(booster.type); });

const Fill buyBooster(UIInGameManager::buyBooster, [](UIBooster& booster, std::function<void()> onClose) {
    auto& popup = Popups::Get<BuyBoosterPopup>();
    popup.Init(booster.type, booster.icon->GetComponent<Image>()->sprite, GameConfigService::GetBoosterSellNum());
    popup.ShowThen(std::move(onClose));
});

const Fill buyPreBooster(UIPreBoosterToggle::buy, [](Booster type) {
    auto& popup = Popups::Get<BuyPreBoosterPopup>();
    popup.Init(type, Sprite::Get(type == Booster::Lightning ? "lightning" : "alarm"), GameConfigService::GetBoosterSellNum());
    popup.OnShow();
});

}  // namespace

void BuyBoosterPopup::Init(Booster boosterType, const Sprite& icon, int amount) {
    const Offer& offer = OfferOf(boosterType);
    const BoosterService::BoosterInfo info = BoosterService::GetInfo(boosterType);
    // Kept, so that the click charges the price that was shown.
    price_ = GameConfigService::GetBoosterCoinPriceXn();
    amount_ = amount;
    boosterType_ = boosterType;
    // Still set from the last purchase, it would make a popup that is used again ignore its
    // buttons.
    isLeaving_ = false;
    boosterNameTmp->text = info.name;
    descriptionTmp->text = info.description;
    iconImage->sprite = icon;
    amountTmp->text = packTmp->text = "x" + std::to_string(amount);
    priceTmp->text = NumberFormatter::FormatWithComma(price_);
    // The null test stands before Instance(), since there may be no run.
    adsBoosterObj->SetActive(offer.ad && AdsManager::CanShowRewardNow(*offer.ad) && !InGameManager::IsNullUnchecked() &&
                             !InGameManager::Instance().AdsBoosterUsed.contains(boosterType));
}

void BuyBoosterPopup::OnBuyClick() {
    if (isLeaving_) return;
    // Too few coins: nothing is booked, and isLeaving_ stays false for another try.
    if (DataManager::Instance().Coin() < price_) return CoinUI::openMiniShop();
    // Set before the coins go, so a second click during the closing doesn't pay twice.
    isLeaving_ = true;
    const Offer& offer = OfferOf(boosterType_);
    const bool isInLevel = !PlaySceneManager::IsNullUnchecked() && offer.ad &&
                           PlaySceneManager::Instance().currentScene == PlayScene::InGame;
    // Registered before ClaimBoosters books the pack, and only where its reward is shown
    // afterwards.
    if (isInLevel) PendingRewards::AddResourceToCacheUI(RewardData(RewardItemType(boosterType_), amount_));
    const ResourceDetail detail(Where(boosterType_), "Buy Booster");
    Constant::CurrencyManager::AddCurrency(-price_, offer.source, detail, true);
    InventoryService::ClaimBoosters(boosterType_, amount_, offer.source, detail);
    if (isInLevel) ShowBoosterReward(amount_);
    OnClose();
}

// Each flies to the booster's button on its own; the level goes on when they are on their way.
void BuyBoosterPopup::ShowBoosterReward(int quantity) {
    PauseController::SetPauseCondition(PauseConditionType::ClaimBoosterAfterBuy, true);
    // A pack of 3 becomes three rewards of 1, so that each has a picture of its own to fly.
    const MultipleRewardData bundle(
        "", std::vector<RewardData>(std::size_t(quantity), RewardData(RewardItemType(boosterType_), 1)));
    auto& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([] { PauseController::SetPauseCondition(PauseConditionType::ClaimBoosterAfterBuy, false); });
    popup.InitReward(bundle, ItemConfig::GetRewardTittle(RewardTitleType::Default), RewardPopup::Layout::Circle);
    popup.beforOnClose = [&popup] {
        if (!UIInGameManager::IsNullUnchecked())
            UIInGameManager::Instance().flyRewards->PlayReward(popup.RewardUIs(), 0.1f, {});
    };
}

void BuyBoosterPopup::OnAdsBoosterClick() {
    if (isLeaving_) return;
    // May run after the popup is gone, so it carries its own copy of the type and books the
    // booster before anything else. If the popup no longer exists or is already closing, the rest
    // is skipped, but the booster is kept.
    const auto earned = [self = Ref(this), type = boosterType_] {
        InventoryService::ClaimBoosters(type, 1, SourceSinkTypeEnum::Booster_RW, {Where(type), "Claim Ads RW"});
        if (!self || std::exchange(self->isLeaving_, true)) return;
        InGameManager::Instance().AdsBoosterUsed.insert(type);
        PauseController::SetPauseCondition(PauseConditionType::BuyBoosterPopupOpening, false);
        UIInGameManager::Instance().OnBoosterClick(type);
        self->OnClose();
    };
    // The ad is read without a test, as Init hides the button where an offer has none.
    AdsManager::ShowVideoReward(*OfferOf(boosterType_).ad, earned, Where(boosterType_) + " RW",
                                DataManager::Instance().CurrentLevel());
}

void BuyBoosterPopup::ShowSample() {
    Init(Booster::Magnet, Sprite::Get("magnet"), 3);
    // Init hides the button when there is no run, so the sample turns it on afterwards.
    adsBoosterObj->SetActive(true);
    OnShow();
}
void BuyPreBoosterPopup::ShowSample() {
    Init(Booster::Chrono, Sprite::Get("alarm"), 3);
    OnShow();
}

}  // namespace talmo
