/*
 * Gives free coins in two ways: at once, with a pause after each claim, and for watching an ad,
 * with several claims before a pause. The first keeps the end of its pause in the player's data,
 * the second its count and the start of its pause in the device's preferences. Claim updates
 * these, adds the coins and raises RefreshClaimStatusEvent, on which each enabled card draws
 * itself anew. Claim itself doesn't check whether a pause is over; the card has to do so first.
 */
#include "shop/screens/free_coins.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/listening.h"
#include "foundation/text/any_text.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "level/manager/level_manager.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(FreeCoinShopPack)

namespace {

using enum FreeCoins::Kind;
constexpr AdsManager::RewardAdsType kAd = AdsManager::RewardAdsType::Coin_Shop_RW;
constexpr std::string_view kClaimed = "ClaimedCount", kPauseSince = "CooldownStartTime";
constexpr std::int64_t kMinute = 60'000;

std::int64_t Now() { return SystemRealTime::EpochMilliseconds(); }

// "1_100_120_3": whether there are any, how many, the pause in minutes, and how often before it.
struct Settings {
    std::optional<int> isOpen;
    int coins = 100, pauseMinutes = 120, claims = 1;
};
// "1_100_120_3" is read as open, 100 coins, 120 minutes and 3 claims. A missing or unreadable
// number keeps its default, but with fewer than three fields the coins given at once have no
// isOpen and so stay closed.
Settings Read(FreeCoins::Kind kind) {
    const GameConfig& config = GameConfig::Now();
    const auto fields = kind == ForAnAd ? Split(config.FREE_GOLD_PACK_NEW, '_') : SplitFilled(config.FREE_GOLD_PACK_V2_CONFIG, '_');
    const auto number = [&](std::size_t i) { return i < fields.size() ? ParseInt(fields[i]) : std::nullopt; };
    Settings settings;
    if (kind == AtOnce && fields.size() < 3) return settings;
    settings.isOpen = number(0);
    settings.coins = number(1).value_or(settings.coins);
    settings.pauseMinutes = number(2).value_or(settings.pauseMinutes);
    settings.claims = number(3).value_or(settings.claims);
    return settings;
}

std::optional<std::int64_t> PauseEnd() {
    const auto since = ParseLong(Preferences::GetText(kPauseSince));
    // Only the start is stored, so a changed configuration also moves the end of a running pause.
    // 120 minutes add 7,200,000 ms; without a stored start there is no end.
    return since ? std::optional(*since + Read(ForAnAd).pauseMinutes * kMinute) : std::nullopt;
}

const SignalToken timeKnown = SystemRealTime::OnGetSystemTimeEvent.Add([] { FreeCoins::RefreshClaimStatusEvent.RaiseGuarded(); });

}  // namespace

bool FreeCoins::IsOpen(Kind kind) {
    const auto isOpen = Read(kind).isOpen;
    // A missing first number closes the coins given at once but leaves those for an ad open, as
    // long as an ad can be shown.
    return kind == AtOnce ? isOpen == 1 : isOpen.value_or(1) == 1 && AdsManager::CanShowRewardNow(kAd);
}

int FreeCoins::Coins(Kind kind) { return Read(kind).coins; }

std::int64_t FreeCoins::SecondsLeft(Kind kind) {
    const std::int64_t end = kind == AtOnce ? DataManager::Instance().Game().nextFreeCoin : PauseEnd().value_or(0);
    // Rounded up, so that 0 means the pause is really over: 1 ms left gives 1 second, and 1001 ms
    // give 2. Without a pause the end is 0, far in the past, and the result is 0.
    return std::max<std::int64_t>(0, (end - Now() + 999) / 1000);
}

bool FreeCoins::CanClaim() { return IsOpen(AtOnce) && SystemRealTime::GetServerTimeSuccess() && SecondsLeft(AtOnce) == 0; }

FreeCoins::Claims FreeCoins::ClaimsForAds() {
    const int most = Read(ForAnAd).claims;
    // A pause that is over has made them new.
    const int claimed = PauseEnd() ? 0 : Preferences::GetInt(kClaimed);
    // With 3 claims and 2 used, 1 is left. If the configuration falls to 1 after 2 were used, the
    // difference is -1 and is raised to 1, so the next claim starts the pause.
    return {std::max(1, most - claimed), most};
}

void FreeCoins::Claim(Kind kind) {
    const Settings settings = Read(kind);
    if (kind == AtOnce) {
        DataManager::Instance().Game().nextFreeCoin = Now() + settings.pauseMinutes * kMinute;
    } else {
        // Read before the old start is deleted, since that start makes the count 0. With 3 claims,
        // left goes 3, 2, 1: the first two store 1 and 2, the third deletes the count and starts
        // the pause.
        const Claims claims = ClaimsForAds();
        Preferences::Delete(kPauseSince);
        Preferences::SetInt(kClaimed, claims.most - claims.left + 1);
        if (claims.left <= 1) {
            Preferences::Delete(kClaimed);
            Preferences::SetText(kPauseSince, std::to_string(Now()));
        }
    }
    DataManager::Instance().AddReward({{RewardItemType::Coin, settings.coins}}, SourceSinkTypeEnum::Free_Coin_IAP, "SHOP_IAP",
                                      "FREE COIN ADS REWARD", true);
    RefreshClaimStatusEvent.RaiseGuarded();
}

// --- The card -----------------------------------------------------------------------------------------

namespace {
// The ad may outlast the card.
template <FreeCoins::Kind kind>
void ClaimAndShow() {
    const int coins = FreeCoins::Coins(kind);
    FreeCoins::Claim(kind);
    RewardPopup::Present({{RewardItemType::Coin, coins}}, RewardTitleType::Default, {.disAppearItems = true});
}
}  // namespace

void FreeCoinShopPack::OnEnable() {
    ListenWhileEnabled(FreeCoins::RefreshClaimStatusEvent, this, &FreeCoinShopPack::Refresh);
    Refresh();
}

void FreeCoinShopPack::Refresh() {
    const bool knowsTime = forAnAd || SystemRealTime::GetServerTimeSuccess();
    // Until the server's time is known this is 0, so no countdown runs; the button is grey and the
    // label shows "Loading" instead.
    const std::int64_t secondsLeft = knowsTime ? FreeCoins::SecondsLeft(Kind()) : 0;
    const FreeCoins::Claims claims = FreeCoins::ClaimsForAds();
    txtValue->text = Words::Of("1_Shop/N_COINS", "{VALUE} {VALUE|coin|coins}").With("{VALUE}", FreeCoins::Coins(Kind()));
    claimBtn->SetIsGrey(!knowsTime || secondsLeft > 0);
    freeTmp->Owner().SetActive(secondsLeft == 0);
    dotNotice->SetActive(!forAnAd && FreeCoins::CanClaim());
    freeTmp->text = !knowsTime ? ZeroZuzirizo_Shop::FreeDom("Loading")
                    : forAnAd && claims.most > 1
                        ? Words(std::to_string(claims.left) + "/" + std::to_string(claims.most))
                        : ZeroZuzirizo_Shop::FreeDom("Free");
    cooldownCountdown->Owner().SetActive(secondsLeft > 0);
    if (secondsLeft > 0) cooldownCountdown->StartCountDown(secondsLeft, [this] { Refresh(); });
}

void FreeCoinShopPack::OnClaimButtonClick() {
    const std::int64_t secondsLeft = FreeCoins::SecondsLeft(Kind());
    if (forAnAd) {
        if (secondsLeft == 0)
            return AdsManager::ShowVideoReward(kAd, &ClaimAndShow<ForAnAd>, "IAP_SHOP", LevelManager::GetMaxLevelUnlocked());
        const Words wait = ZeroZuzirizo_Toast::UpStringToast(
            "Please wait {(int)(totalSec/60)} minutes<br>before claiming again");
        // Minutes are rounded up: 61 seconds are shown as 2, and 1 second as 1, never 0.
        return Notify::Instance().OnShowToast(wait.With("{(int)(totalSec/60)}", (secondsLeft + 59) / 60));
    }
    // During a pause the click is ignored, as the countdown is visible. What remains can't be
    // claimed although no time is left, for instance because the server's time is unknown, and the
    // message depends on whether the device is online.
    if (FreeCoins::CanClaim()) ClaimAndShow<AtOnce>();
    else if (secondsLeft > 0) return;
    else if (Device::IsOnline()) Notify::Instance().SomethingWrong();
    else Notify::Instance().NetworkNoticeShowToast();
}

}  // namespace talmo
