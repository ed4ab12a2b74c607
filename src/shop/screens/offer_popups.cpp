/*
 * Puts the offers (no ads, super offer, weekend pack) on the home screen and runs their popups.
 * Static entries register a button and a turn in the popup queue for each, with a condition that
 * decides whether it shows; signals from the purchaser and the weekend service make the home
 * screen check again. The popups fill in prices, rewards and time left when they show, hand the
 * purchase to Purchaser, and close themselves from its callback. The callbacks hold a Ref and test
 * it, since the popup may be gone by then.
 */
#include "shop/screens/offer_popups.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_ui_base.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "engine/motion/figure.h"
#include "engine/script/state.h"
#include "engine/ui/text.h"
#include "level/manager/level_manager.h"
#include "net/events/live_event.h"
#include "services/ads/ads_manager.h"
#include "services/ads/ads_recommend_popup.h"
#include "shop/catalogue/piggy_bank.h"
#include "shop/catalogue/super_offer.h"
#include "shop/catalogue/weekend_loop_pack.h"
#include "shop/purchase/purchase_log.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/purchase_popups.h"

namespace talmo {

DESCRIBE(RemoveAdsPopup)
DESCRIBE(SuperOfferPopup)
DESCRIBE(WeekendLoopPackPopup)
DESCRIBE(WeekendLoopPackButton)

namespace {

using Weekend = WeekendLoopPackService;

// --- No ads

bool OffersNoAds() {
    return !AdsManager::IsRemoveAds() && LevelManager::GetMaxLevelUnlocked() <= GameConfig::Now().MAX_LEVEL_OFFER_RMADS_MENU;
}

// The home screen stops bringing it up once the player has seen it often enough.
bool ShowsNoAdsByItself() {
    // The bundle is the product counted because RemoveAdsPopup reports it alone as displayed. The
    // limit affects the queue but not the button: with a limit of 3, the popup comes up by itself
    // while the count is 0, 1 or 2.
    const int displays = PurchaseLogController::DisplaysInThisRun(std::string(IAPKey::packRemoveAdsX2));
    return OffersNoAds() && displays < GameConfig::Now().MAX_SPAM_IAP_PACK;
}

const LiveEvents::Entry removeAds{{
    .name = "remove_ads",
    .icon = "no_ads",
    .button = {.place = HomePlace::Left, .isShown = &OffersNoAds, .open = [] { Popups::Get<RemoveAdsPopup>().OnShow(); }},
    .popups = {{HomeTurn::IAP, std::string(IAPKey::packRemoveAdsX2), &ShowsNoAdsByItself,
                [](auto onClosed) { Popups::Get<RemoveAdsPopup>().ShowThen(onClosed); }}},
}};

const Fill openOffer(AdsRecommendPopup::openOffer, [] { Popups::Get<RemoveAdsPopup>().OnShow(); });

// --- Three packs for some days

const LiveEvents::Entry superOffer{{
    .name = "super_offer",
    .icon = "magic_wand",
    .button = {.place = HomePlace::Left,
               .isShown = &SuperOfferController::IsOffer,
               .secondsLeft = &SuperOfferController::GetTimeLeft,
               .open = [] { Popups::Get<SuperOfferPopup>().OnShow(); }},
    .popups = {{HomeTurn::IAP, "super_offer_pack", &SuperOfferController::IsOffer,
                [](auto onClosed) { Popups::Get<SuperOfferPopup>().ShowThen(onClosed); }}},
}};

// --- The weekend's pack

bool IsWeekendOffer() { return Weekend::CanBuy() && Weekend::GetTimeLeftInSecond() > 0; }

// The popup's file depends on the theme, so kPopups needs a name for each theme index. onClosed
// has to run on the failing path too, or the home screen's queue would wait for a popup that never
// opened.
void OpenWeekend(std::function<void()> onClosed) {
    constexpr const char* kPopups[Weekend::MAX_THEME] = {"Weekend Popup", "Weekend Popup 2", "Weekend Popup 3"};
    const int pack = Weekend::GetAndInitPackIndex();
    if (pack < 0) {
        Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::SomethingGoesWrong_PleaseTryAgain___());
        if (onClosed) onClosed();
        return;
    }
    auto& popup = Popups::Get<WeekendLoopPackPopup>(kPopups[Weekend::ThemeIndex()]);
    // Has to be set before the popup shows: its product, price and rewards are looked up by this
    // index.
    popup.PackIndex = pack;
    popup.ShowThen(std::move(onClosed));
}

const LiveEvents::Entry weekendPack{{
    .name = "weekend_pack",
    .atHome = &Weekend::CheckAndRenewPackData,
    .button = {.place = HomePlace::Left,
               .isShown = &IsWeekendOffer,
               .secondsLeft = &Weekend::GetTimeLeftInSecond,
               .open = [] { OpenWeekend({}); },
               .view = "shop/weekend_button"},
    .popups = {{HomeTurn::IAP, "weekend_loop_pack", &IsWeekendOffer, &OpenWeekend}},
}};

const StateValue offers("offers", [] {  // of what is bought once: ads,weekend,piggy
    std::string all;
    // With ads and the piggy bank on offer but no weekend pack, this gives "ads,piggy"; with
    // nothing on offer, "none".
    for (const auto& [name, isOffered] : {std::pair("ads", !AdsManager::IsRemoveAds()), {"weekend", IsWeekendOffer()}, {"piggy", PiggyBankController::IsShowPiggyBank()}})
        if (isOffered) all += (all.empty() ? "" : ",") + std::string(name);
    return Value(all.empty() ? "none" : all);
});

// Buttons go as soon as their offer is over.
[[maybe_unused]] const SignalToken changes[] = {
    Purchaser::onCompleteBuyEvent.Add([](const std::string&) { LiveEvents::changed.RaiseGuarded(); }),
    Purchaser::onInitPurchaserSuccessEvent.Add([] { LiveEvents::changed.RaiseGuarded(); }),  // what the player owns
    Purchaser::onBuySuccessEvent.Add([](const std::string& product, const std::vector<RewardData>&) {
        // The signal comes for other products as well, so the family decides whether the weekend's
        // pack moves on.
        if (IAPKey::Find(product)->family == Product::Family::WeekendLoop) Weekend::RefreshOnBuyPackSuccessComplete();
    }),
    Weekend::OnRefreshDataEvent.Add([] { LiveEvents::changed.RaiseGuarded(); }),
};

}  // namespace

// --- No ads -----------------------------------------------------------------------------------------

void RemoveAdsPopup::OnShow() {
    priceRemoveAdsTmp->text = Purchaser::GetLocalizedPrice(std::string(IAPKey::packRemoveAds));
    priceRemoveAdsBundleTmp->text = Purchaser::GetLocalizedPrice(std::string(IAPKey::packRemoveAdsX2));
    saleTagTmp->text = ValueTag();
    IAPPackPopupBase::OnShow();
    // The opening animation plays once, then the queued loop takes over.
    bannerSpine->Play("animation");
    bannerSpine->Queue("loop", true);
}

// The offer stays behind what was bought until the player has seen that.
void RemoveAdsPopup::Buy(std::string_view product) {
    // The callback doesn't close this popup itself. It leaves that to the reward popup, which does
    // it through beforOnClose.
    Purchaser::Buy(std::string(product), [self = Ref(this)] {
        Popups::Get<PurchaseRewardPopup>().beforOnClose = [self] { if (self) self->OnClose(); };
    });
}

// --- Three packs for some days ----------------------------------------------------------------------

std::vector<std::string> SuperOfferPopup::GetIAPKeys() const {
    std::vector<std::string> products;
    for (int i = 0; i < SuperOfferController::PackCount; ++i) products.push_back(IAPKey::IdOf(Product::Family::SuperOffer, i));
    return products;
}

void SuperOfferPopup::OnEnable() {
    IAPPackPopupBase::OnEnable();
    offerDays->text = Words::Of("9_Popups/SUPER_OFFER.OFFER_DAYS", "Opportunity lasts for {VALUE} days")
                          .With("{VALUE}", GameConfig::Now().SUPER_OFFER_TIME_OFFER);
    // A card's place in the list is its product's index in the family, so there may not be more
    // cards than super offer products.
    for (int i = 0; i < std::ssize(packs); ++i) {
        PackUIBase& pack = *packs[std::size_t(i)];
        const Product& product = *IAPKey::Find(Product::Family::SuperOffer, i);
        // Must come before Init, which starts the countdown if it finds one here.
        pack.timeLeft = countDownFormatDHM;
        pack.Init(product);
        // Init has just written the catalogue's price; the store's localized one replaces it.
        pack.sellPrice->text = Purchaser::GetLocalizedPrice(product.id);
        pack.onBuyCompleteEvent = [self = Ref(this)] { if (self) self->OnClose(); };
    }
    const int suited = SuperOfferController::HighlightedPack();
    for (int i = 0; i < std::ssize(tagTrans); ++i) {
        // OnDisable stops the bobbing wherever the tag happens to be, so each tag goes back to its
        // origin before a new one starts.
        tagTrans[std::size_t(i)]->SetPosition({0, 0});
        tagTrans[std::size_t(i)]->Owner().SetActive(i == suited);
    }
    // Without a suited pack the index is negative: every tag stays hidden and nothing bobs.
    if (suited >= 0)
        bobbing_ = Tween::MoveRect(tagTrans[std::size_t(suited)], Axis::Y, 8, 0.75f)
                       .SetLoops(kForever, Loop::BackAndForth).SetRealTime();
}

void SuperOfferPopup::ShowSample() {
    OnShow();
    // Started after OnShow, so that it replaces the real time left. The number is in seconds: 14
    // days, 11 hours, 13 minutes and 20 seconds.
    countDownFormatDHM->StartCountDown(1'250'000);
}

// --- The weekend's pack -----------------------------------------------------------------------------

std::vector<std::string> WeekendLoopPackPopup::GetIAPKeys() const { return {Weekend::GetPackIAPKeyByPackIndex(PackIndex)}; }

void WeekendLoopPackPopup::OnShow() {
    IAPPackPopupBase::OnShow();
    priceTmp->text = Purchaser::GetLocalizedPrice(GetIAPKeys()[0]);
    saleTagTmp->text = ValueTag();
    countDownFormatDHM->StartCountDown(Weekend::GetTimeLeftInSecond());
    const std::vector<RewardData> rewards = Weekend::GetRewardDataByPackIndex(PackIndex);
    // Stops at the shorter of the two lists, so a pack may have more rewards than the popup has
    // places.
    for (std::size_t i = 0; i < std::min(rewards.size(), rewardUIs.size()); ++i) rewardUIs[i]->Init(rewards[i]);
}

void WeekendLoopPackPopup::OnBuyClick() {
    // The countdown on view decides whether the offer still runs; if the purchase can't start,
    // CanBuyOffer has already told the player why.
    if (CanBuyOffer(*countDownFormatDHM))
        Purchaser::Buy(GetIAPKeys()[0], [self = Ref(this)] { if (self) self->OnClose(); });
}

void WeekendLoopPackPopup::ShowSample() {
    // Chosen before OnShow, which reads the price and the rewards by it.
    PackIndex = 6;
    OnShow();
    countDownFormatDHM->StartCountDown(100'000);
}

void WeekendLoopPackButton::OnEnable() {
    // The remainder lets a button have fewer pictures than there are themes: with two pictures,
    // theme 2 shows the first again.
    if (!themes.empty()) icon->sprite = themes[std::size_t(Weekend::ThemeIndex()) % themes.size()];
}

}  // namespace talmo
