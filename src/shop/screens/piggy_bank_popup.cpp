/*
 * Shows the piggy bank on the home screen and sells its contents. The saved data hold a tier and a
 * progress; the tier gives the milestone, which is both the size of the bank and the coins sold.
 * Until the offer opens, button and popup show how full the bank is; while it is open they show a
 * countdown, and the popup swaps its play button for a buy button. A purchase leads through the
 * breaking animation to the reward popup, and closing that closes the bank.
 */
#include "shop/screens/piggy_bank_popup.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/motion/figure.h"
#include "engine/ui/controls.h"
#include "foundation/common/some_common_function.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"
#include "shop/catalogue/piggy_bank.h"
#include "shop/purchase/purchaser.h"

namespace talmo {

DESCRIBE(PiggyBankButton)
DESCRIBE(PiggyBankPopup)

namespace {

using Piggy = PiggyBankController;

int Tier() { return DataManager::Instance().Events().piggyBankData.index; }
int Milestone() { return Piggy::GetCoinMilestoneByIndex(Tier()); }
// Saved progress beyond the milestone counts as a full bank, so the bars never pass their end.
int Progress() { return std::clamp(DataManager::Instance().Events().piggyBankData.progress, 0, Milestone()); }
std::string ProductId(int index) { return IAPKey::IdOf(Product::Family::PiggyBank, index); }

const LiveEvents::Entry piggyBank{{
    .name = "piggy_bank",
    .unlockLevel = &Piggy::GetLevelUnlock,
    .afterWin = [](int) { Piggy::ClaimPiggyBankCoin(false); },
    .icon = "coin",
    .button = {.place = HomePlace::Meadow,
               .icon = "piggy",
               .isShown = [] {
                   // The data are brought up to date first, because the answer below depends on
                   // them.
                   Piggy::CheckAndResetData(false);
                   return Piggy::IsShowPiggyBank();
               },
               .open = [] { Popups::Get<PiggyBankPopup>().OnShow(); },
               .view = "shop/piggy_button"},
}};

}  // namespace

// --- On the home screen -------------------------------------------------------------------------------

void PiggyBankButton::OnEnable() {
    Piggy::CheckAndResetData(false);  // a player's first bank gets its size
    countdown->Owner().SetActive(Piggy::IsOfferOpen());
    progress->Owner().SetActive(!Piggy::IsOfferOpen());
    // When the time runs out, the button hides itself without waiting for a refresh.
    if (Piggy::IsOfferOpen()) countdown->StartCountDown(Piggy::GetTimeOfferLeft(), [this] { Owner().SetActive(false); });
    else Show(Progress() - LiveEvents::Find("piggy_bank")->gain);  // what is still on its way doesn't count yet
}

void PiggyBankButton::Show(int coins) {
    coins = std::max(coins, 0);
    progressTmp->text = SomeCommonFunction::NumberFormatShort(coins) + "/" + SomeCommonFunction::NumberFormatShort(Milestone());
    // Leaves room at both ends of the bar. With an offset of 0.15, an empty bank fills 0.15 of it,
    // a half-full one 0.5 and a full one 0.85. The milestone must not be zero.
    progress->SetSilently(fillAmountOffset + (1 - 2 * fillAmountOffset) * float(coins) / float(Milestone()));
}

void PiggyBankButton::IncreaseProgress() {
    if (!Piggy::IsShowPiggyBank() || Piggy::IsOfferOpen()) return;
    const int step = GetPowerOf10(Piggy::GetCoinFillByIndex(Tier()));
    // Starts from what OnEnable showed, the progress without the coins still on their way.
    const int before = std::max(0, Progress() - LiveEvents::Find("piggy_bank")->gain);
    // An earlier count is stopped first, or both would write to the same text and bar.
    counting_.Kill();
    // The division cuts each value down to a full step: with a step of 10, 1234 shows as 1230.
    counting_ = Tween::To(this, [before] { return before; }, [this, step](int coins) { Show(coins / step * step); },
                          Progress(), increaseDuration);
}

// 2500 counts in steps of 10, 1000 in steps of 100.
int PiggyBankButton::GetPowerOf10(int number) {
    int power = 1;
    // Drops a zero for as long as two are left. Zero itself gives 1; without its test the loop
    // would never end.
    for (; number != 0 && number % 100 == 0; number /= 10) power *= 10;
    return power;
}

// --- The bank itself ----------------------------------------------------------------------------------

std::vector<std::string> PiggyBankPopup::GetIAPKeys() const {
    const std::string product = ProductId(Piggy::ProductIndex());
    return product.empty() ? std::vector<std::string>() : std::vector{product};
}

void PiggyBankPopup::OnShow() {
    isBreaking_ = false;
    IAPPackPopupBase::OnShow();
    const bool isForSale = Piggy::IsOfferOpen();
    const int milestone = Milestone(), coins = Progress();
    // Fixed when the popup opens, so the purchase brings the amount on view.
    offer_ = {{RewardItemType::Coin, milestone}};
    piggy->Play("idle", true);
    playBtn->Owner().SetActive(!isForSale);
    buyBtn->Owner().SetActive(isForSale);
    buyBtn->interactable = true;
    bubble->SetActive(isForSale);
    countdown->Owner().SetActive(isForSale);
    if (isForSale) countdown->StartCountDown(Piggy::GetTimeOfferLeft());
    detailTmp->text = isForSale ? ZeroZuzirizo_Popup::PiggyBank_DetailOffer() : ZeroZuzirizo_Popup::PiggyBank_Detail();
    coinTmp->text = "<sprite=coin> " + std::to_string(milestone);
    priceTmp->text = Purchaser::GetLocalizedPrice(ProductId(Piggy::ProductIndex()));
    // The struck-through price is that of product 1 and appears only during an offer that is
    // cheaper now.
    fullPriceTmp->Owner().Parent()->SetActive(isForSale && Piggy::IsCheaperNow());
    fullPriceTmp->text = "<s>" + Purchaser::GetLocalizedPrice(ProductId(1)) + "</s>";

    const auto show = [this, milestone](int shown) {
        slider->SetSilently(float(shown) / float(milestone));
        progressTmp->text = std::to_string(shown) + "/" + std::to_string(milestone);
    };
    // Empties the bar at once, so the last showing's fill isn't seen before the tween begins.
    show(0);
    filling_.Kill();
    filling_ = Tween::To(this, [] { return 0; }, show, coins, fillDuration).SetEase(Ease::OutQuad).SetRealTime();
}

void PiggyBankPopup::OnPlay() {
    HomeScreen::play([self = Ref(this)] {
        if (!self) return;
        // Drops what was to follow the popup, since the player is leaving for a level.
        self->onCloseAction = {};
        self->OnClose();
    });
}

void PiggyBankPopup::OnBuy() {
    // The popup can stay open past the end of the offer, so the time is checked again at the
    // click.
    if (Piggy::GetTimeOfferLeft() <= 0) return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::OfferEnded());
    Purchaser::Buy(ProductId(Piggy::ProductIndex()), offer_, [self = Ref(this)] { if (self) self->OnBuySuccess(); });
}

// The coins are the player's already. The bank breaks, then shows them.
void PiggyBankPopup::OnBuySuccess() {
    // Stays set until the reward popup closes; meanwhile OnCloseClick answers with a toast, so the
    // player can't leave before seeing the coins.
    isBreaking_ = true;
    buyBtn->interactable = false;
    const auto showCoins = [this] {
        piggy->Play("break-idle", true);
        RewardPopup::Present(offer_).onCloseAction = [self = Ref(this)] {
            if (!self) return;
            self->isBreaking_ = false;
            self->OnClose();
        };
    };
    piggy->Play("break")->onComplete = showCoins;
    // The burst runs on its own timer from the start of the animation, so burstsAfter has to fit
    // the moment the bank breaks in it.
    Tween::Sequence(this).SetRealTime().InsertCall(burstsAfter, [this] { onBurst.Raise(); });
}

void PiggyBankPopup::OnCloseClick() {
    if (isBreaking_) Notify::Instance().WaitAMomentShowToast();
    else OnClose();
}

void PiggyBankPopup::ShowSample() {
    PiggyBankData& data = DataManager::Instance().Events().piggyBankData;
    const PiggyBankData before = std::exchange(data, {});
    data.index = 1;
    data.offerTimes = 1;
    data.progress = 8000;
    data.lastTimeOffer = SystemRealTime::EpochMilliseconds();
    OnShow();
    // The real data can return at once: OnShow has already read its numbers, and the filling tween
    // keeps copies of them.
    data = before;
}

}  // namespace talmo
