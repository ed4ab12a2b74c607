/*
 * Offers more lives for coins or an ad and counts down to the next one. Refresh is the one place
 * that turns the state of the lives into texts and countdown; it runs on showing, when lives
 * change and when a countdown ends. Both refills refuse when the lives are full and finish in
 * RefillSuccessAction, which closes the popup and runs the action that its opener left.
 */
#include "screens/flow/no_more_lives_popup.h"

#include "app/countdowns/count_down_time_tmp_controller.h"
#include "app/counters/counters.h"
#include "app/lives/lives_ui.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/ui/text.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/system_real_time.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(NoMoreLivesPopup)

static const Fill openNoMoreLives(LivesUI::openNoMoreLives, [] { Popups::Get<NoMoreLivesPopup>().InitAndShow({}); });

void NoMoreLivesPopup::InitAndShow(std::function<void()> refillSuccess) {
    refillSuccessAction_ = std::move(refillSuccess);
    OnShow();
    // Shows what is known at once; the check below may answer later and then refreshes again, if
    // the popup still exists.
    Refresh();
    LivesManager::CheckAndResetAllData({}, [self = Ref(this)](DateTime now) {
        LivesManager::CheckAndResetRefillTimeInDay(now);
        if (self) self->Refresh();
    }, true);
}

void NoMoreLivesPopup::OnEnable() {
    // Bound to being enabled, so a hidden popup isn't refreshed; the token is kept to remove this
    // very listener in OnDisable.
    if (!EventManager::IsNull()) onLives_ = EventManager::Instance().UpdateLivesAction.Add([this](const LivesData&) { Refresh(); });
}
void NoMoreLivesPopup::OnDisable() {
    if (!EventManager::IsNull()) EventManager::Instance().UpdateLivesAction.Remove(onLives_);
}

void NoMoreLivesPopup::OnUpdate() {
    const float perLife = float(GameConfig::Now().SECOND_TO_GET_NEW_LIFE);
    // The share of the wait that is over: with 1800 s a life and 450 s left, 1 - 0.25 = 0.75. The
    // lower bound of 1 keeps a configured 0 from dividing by zero.
    heart->amount = std::clamp(1 - float(countdownController->TimeSecondNow()) / std::max(perLife, 1.f), 0.f, 1.f);
}

void NoMoreLivesPopup::Refresh() {
    const int lives = LivesManager::GetLivesQuantity(false);
    livesTmp->text = std::to_string(lives);
    refillPriceTMP->text = NumberFormatter::FormatWithComma(LivesManager::GetRefillPrice());
    refillQuantityByCurrencyTMP->text = "X" + std::to_string(LivesManager::GetMaxLives());
    // At zero, lives that are due are granted only if the server's time is known. Refresh then
    // sets up the next wait, or a time of 0 when the lives are full.
    countdownController->onCompleteAction = [this] {
        if (SystemRealTime::GetServerTimeSuccess()) LivesManager::CheckAndResetLivesQuantity(SystemRealTime::DateTimeNow());
        Refresh();
    };
    const bool waits = lives < LivesManager::GetMaxLives();
    if (waits && !SystemRealTime::GetServerTimeSuccess()) {  // the device's clock brings no life
        countdownController->ForceStop();
        // The full wait leaves the heart empty, as 1 - whole / whole is 0, and the question mark
        // stands in for a time that can't be told.
        countdownController->InitTime(GameConfig::Now().SECOND_TO_GET_NEW_LIFE);
        countdownController->timeTMP->text = "?";
    } else if (waits) countdownController->InitTimeAndAutoCountdown(LivesManager::GetSecondLeftToNextLives(SystemRealTime::DateTimeNow()));
    else countdownController->InitTime(0);
}

bool NoMoreLivesPopup::IsFull() {
    if (LivesManager::GetLivesQuantity(false) < LivesManager::GetMaxLives()) return false;
    // Asking has a side effect: when the lives are full, the player is told so here, and callers
    // just return.
    Notify::Instance().FullLivesToast();
    return true;
}

void NoMoreLivesPopup::RefillByAds() {
    if (IsFull()) return;
    const auto placement = AdsManager::RewardAdsType::Refill_1_Lives_RW;
    if (!AdsManager::CanShowRewardNow(placement))
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
    AdsManager::ShowVideoReward(placement, [self = Ref(this)] {
        // The life is granted even if the popup has gone during the ad. Only closing it and going
        // on depend on its still being shown.
        LivesManager::RefillSuccess([self] {
            if (self && self->IsShowing()) self->RefillSuccessAction();
        }, {}, 1);
    }, "RW_Refill_lives", DataManager::Instance().CurrentLevel());
}

void NoMoreLivesPopup::RefillByCurrency() {
    if (IsFull()) return;
    const int price = LivesManager::GetRefillPrice();
    // Too few coins lead to the shop and leave this popup open, its stored action untouched.
    if (DataManager::Instance().Coin() < price) return CoinUI::openMiniShop();
    // Coins are taken only when the refill reports success, and at the price that was checked
    // above, since it is captured by value.
    LivesManager::RefillSuccess([this, price] {
        Constant::CurrencyManager::AddCurrency(-price, SourceSinkTypeEnum::RefillLives, {"More Lives Popup", "Refill Lives"}, true);
        RefillSuccessAction();
    }, {}, -1);
}

void NoMoreLivesPopup::RefillSuccessAction() {
    OnClose();
    // Taken out before the call, so it can't run twice and may open this popup again with a new
    // action. Without one, the popup just closes.
    if (auto action = std::exchange(refillSuccessAction_, {})) action();
}

void NoMoreLivesPopup::ShowSample() {
    OnShow();
    Refresh();
    // Comes after Refresh, which would write the real number over it. The 272 s below are 4 min 32
    // s.
    livesTmp->text = "0";
    countdownController->InitTimeAndAutoCountdown(272);
}

}  // namespace talmo
