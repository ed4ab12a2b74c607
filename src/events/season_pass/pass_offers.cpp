/*
 * Fills the popups that sell keys and the premium track, and sends their purchases off. The money
 * buttons all end in Buy, which checks that the premium track can be activated, hands the product
 * to the store and closes the popup once the purchase has gone through. Skipping a tier for coins
 * goes through QuorellPass::SkipTier instead, with the offer that was taken when the popup opened.
 * The quit warning only passes the player's answer back to whoever opened it.
 */
#include "events/season_pass/pass_offers.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/http.h"
#include "engine/core/listening.h"
#include "engine/ui/group.h"
#include "events/season_pass/pass_texts.h"
#include "foundation/text/number_formatter.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/shop_screens.h"

namespace talmo {

DESCRIBE(QuorellPassBuySkipField)
DESCRIBE(QuorellPassBuyUltimateField)
DESCRIBE(QuorellPassSkipPopup)
DESCRIBE(QuorellPassQuitWarningPopup)
DESCRIBE(QuorellPassBuyV2Popup)
DESCRIBE(QuorellPassBuyPopup)

using namespace ZeroZuzirizo_QuorellPass;

namespace {

std::string Price(std::string_view productId) { return Purchaser::GetLocalizedPrice(std::string(productId)); }

void ShowKeys(Text& title, Image& picture, Text& count, int keys) {
    title.text = GetKeysToSkip();
    picture.sprite = Sprite::Get(QuorellPass::KeyPicture());
    count.text = "x" + std::to_string(keys);
}

// The popup may be gone before the store answers, so the callback holds a Ref and closes it only
// if it is still there. If the plain product is asked for while the ultimate one is pending, the
// ultimate one is passed on instead, and the other way round. With both pending, the ultimate one
// is taken, as it comes last in the loop.
void Buy(std::string_view productId, InGamePopupBase* popup) {
    if (!QuorellPass::CanActiveGolden())
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::SomethingSWrongWithYourPurchase());
    // Both bring the premium track. While one is on its way, that is what the player hears of.
    for (std::string_view one : {QuorellPass::ProductId, QuorellPass::UltimateProductId})
        if (Purchaser::Instance().IsOnItsWay(std::string(one))) productId = one;
    Purchaser::Buy(std::string(productId), [self = Ref(popup)] {
        if (self) self->OnClose();
    });
}

}  // namespace

// --- Keys for coins or money ----------------------------------------------------------------------------

void QuorellPassBuySkipField::SetData(QuorellPass::SkipOffer offer) {
    ShowKeys(*getKeysTmp, *key, *keysTmp, offer.keys);
    costTmp->text = Words("{COST} <sprite=coin>").With("{COST}", NumberFormatter::FormatWithComma(offer.cost));
}

void QuorellPassBuyUltimateField::Show() {
    ShowKeys(*getKeysTmp, *key, *keysTmp, QuorellPassConfig::kUltimateKeys);
    priceTmp->text = Price(QuorellPass::UltimateProductId);
}

void QuorellPassBuyUltimateField::OnBuyClick() { Buy(QuorellPass::UltimateProductId, GetComponentInParent<InGamePopupBase>()); }

// --- Skipping a tier ------------------------------------------------------------------------------------

void QuorellPassSkipPopup::OnCreate() {
    // Only one of the two panels is active. The choice is made before the base class sets itself
    // up, so that the base already finds the group of the visible panel in contentCanvasGroup.
    skipPanel->Owner().SetActive(!showsUltimatePanel);
    ultimatePanel->Owner().SetActive(showsUltimatePanel);
    contentCanvasGroup = showsUltimatePanel ? ultimatePanel : skipPanel;
    InGamePopupBase::OnCreate();
}

void QuorellPassSkipPopup::OnShow() {
    // The offer is kept, because OnSkipClick hands this same one to SkipTier. What the player pays
    // for is thus what the fields display, even if the pass has moved on since.
    offer_ = QuorellPass::OfferSkip();
    skipField->SetData(offer_);
    ultimateSkipField->SetData(offer_);
    ultimateBuyUltimateField->Show();
    InGamePopupBase::OnShow();
}

void QuorellPassSkipPopup::OnSkipClick() {
    using enum QuorellPass::Skip;
    // Only Done closes the popup. After the other results it stays as it is, so the player can try
    // again once there is a link or enough coins.
    switch (QuorellPass::SkipTier(offer_)) {
        case Done: return OnClose();
        case Ended:
            if (!IsOnWayOut()) Notify::Instance().OnShowToast(EventHasEnded());  // else the pass has told it already
            return;
        case NoLink: return Notify::Instance().NetworkNoticeShowToast();
        case NotEnoughCoins: return Popups::Get<MiniShopPopup>().OnShow();
    }
}

void QuorellPassQuitWarningPopup::OnQuitClick() {
    OnClose();
    // The callback is taken out of the member before it runs, so it runs once at most, and one
    // that is set during the call isn't wiped afterwards. The warning is closed by then, and the
    // callback is free to close the popup below it.
    if (const auto quit = std::exchange(OnQuitClickCallback, {})) quit();
}

// --- The premium track ------------------------------------------------------------------------------------

void QuorellPassBuyV2Popup::OnEnable() {
    // The pass can end while this popup is open. The benefits that only a running pass brings then
    // have to go at once.
    ListenWhileEnabled(QuorellPass::OnFinishedEvent, this, &QuorellPassBuyV2Popup::ShowBenefits);
}

void QuorellPassBuyV2Popup::ShowBenefits() {
    const bool runs = !QuorellPass::Data().IsExpired();
    for (const auto& benefit : whileItRuns) benefit->SetActive(runs);
    frameTmp->text = runs ? BuyPremiumProfile() : BuyPremiumFrame();
}

void QuorellPassBuyV2Popup::OnShow() {
    InGamePopupBase::OnShow();
    ShowBenefits();
    const int lives = QuorellPassConfig::ToWear(RewardItemType::MaxLive).quantity;
    countdown->StartCountDown(QuorellPass::SecondsLeft());
    frame->Init(QuorellPassConfig::ToWear(RewardItemType::AvatarFrame).form);
    name->Init(DataManager::Instance().User().code, DataManager::Instance().User().displayName, 16);
    nameStyle->SetNameStyle({QuorellPassConfig::ToWear(RewardItemType::NameStyle).form, -1});
    livesTmp->text = std::to_string(lives);
    // Both numbers are passed on: the lives that the premium track gives, and the usual maximum
    // from the game config.
    livesDetailTmp->text = BuyLivesReward(lives, GameConfig::Now().LIVES_QUANTITY_MAX);
    coinsTmp->text = NumberFormatter::FormatWithComma(QuorellPassConfig::ToWear(RewardItemType::Coin).quantity);
    detailTmp->text = BuyWillGiveYou();
    priceTmp->text = Price(QuorellPass::ProductId);
    ultimateField->Show();
}

void QuorellPassBuyV2Popup::OnBuyClick() { Buy(QuorellPass::ProductId, this); }

void QuorellPassBuyPopup::OnShow() {
    InGamePopupBase::OnShow();
    countdown->StartCountDown(QuorellPass::SecondsLeft());
    frame->Init(QuorellPassConfig::ToWear(RewardItemType::AvatarFrame).form);
    // The larger number of lives counts only while the pass runs, so an ended pass doesn't
    // advertise it.
    liveTmp->Owner().SetActive(!QuorellPass::Data().IsExpired());
    liveTmp->text = ZeroZuzirizo_Popup::Pass::LivesInsteadOf(std::to_string(QuorellPassConfig::ToWear(RewardItemType::MaxLive).quantity),
                                                             std::to_string(GameConfig::Now().LIVES_QUANTITY_MAX));
    priceTmp->text = Price(QuorellPass::ProductId);
}

void QuorellPassBuyPopup::OnBuyClick() {
    // The store is asked first, since without it no purchase can start. Then comes the pass. If
    // that refuses, being online or not decides which message the player gets.
    if (!Purchaser::Instance().IsInitialized())
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::TheStoreHasNotBeenInitializedYet_PleaseWait());
    if (QuorellPass::CanActiveGolden()) return Buy(QuorellPass::ProductId, this);
    Notify::Instance().OnShowToast(Device::IsOnline() ? ZeroZuzirizo_Shared::SomethingGoesWrong_PleaseTryAgain___()
                                                      : ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
}

}  // namespace talmo
