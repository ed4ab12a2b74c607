/*
 * Decides when interstitials, rewarded videos and the banner may show, and starts them through the
 * mediation. The player's campaign selects which configuration texts hold; AdRules turns them into
 * tables, rebuilt when a question finds that the texts have changed. The time of the last ad and
 * two counters, kept in this namespace, tie the kinds together: a rewarded video also delays the
 * next interstitial, and PlayNewLevel moves the counters on. The number of interstitials in a play
 * window is kept in Preferences instead, so it outlasts the process.
 */
#include "services/ads/ads_manager.h"

#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "level/manager/level_manager.h"
#include "services/ads/ad_rules.h"
#include "services/ads/mediation/orlek_mediation.h"
#include "services/ads/native/zorin_ad_manager.h"

namespace talmo::AdsManager {
namespace {

constexpr std::string_view InterShowTimesKey = "Inter_ShowTimes";
constexpr std::string_view LastUpdatedTimeKey = "Inter_ShowTimes_LastUpdated";

AdRules rules;
DateTime lastTimeWatchAds;       // long ago at the start: the first ad doesn't wait
int crIntervalInLevel = 0;       // levels begun since the last interstitial
int crBoosterRewardInLevel = 0;  // ads for boosters in this level
bool bannerShowed = false;

// --- Players of some campaigns have rules of their own

struct CampaignRules {
    // The fields below point to members of GameConfig rather than hold values, so each use reads
    // the configuration that is current then.
    CampaignIDType type;
    std::string GameConfig::*campaigns;  // a list of ids
    std::string GameConfig::*onOff;
    std::string GameConfig::*limits;
    int GameConfig::*minLevelShowBanner;
    bool GameConfig::*showBanner;
};
using C = GameConfig;
// Its list is null and mustn't be read; OfCampaign returns these rules only when no campaign
// matches.
constexpr CampaignRules kOrdinary{CampaignIDType::None, nullptr, &C::ADS_ON_OFF_CONFIG, &C::ADS_LIMIT_CONFIG,
                                  &C::MIN_LEVEL_SHOW_BANNER, &C::SHOW_BANNER};
// The order counts: an id that stands in two lists gets the rules of the earlier entry.
constexpr CampaignRules kCampaigns[] = {
    {CampaignIDType::IAA, &C::LIST_CP_ID_IAA, &C::ADS_ON_OFF_CONFIG_CP_ID_IAA, &C::ADS_LIMIT_CONFIG_CP_ID_IAA,
     &C::MIN_LEVEL_SHOW_BANNER_IAA, &C::SHOW_BANNER_IAA},
    {CampaignIDType::HB, &C::LIST_CP_ID_HB, &C::ADS_ON_OFF_CONFIG_CP_ID_HB, &C::ADS_LIMIT_CONFIG_CP_ID_HB,
     &C::MIN_LEVEL_SHOW_BANNER_HB, &C::SHOW_BANNER_HB},
    {CampaignIDType::IAP, &C::LIST_CP_ID_IAP, &C::ADS_ON_OFF_CONFIG_CP_ID_IAP, &C::ADS_LIMIT_CONFIG_CP_ID_IAP,
     &C::MIN_LEVEL_SHOW_BANNER_IAP, &C::SHOW_BANNER_IAP},
    {CampaignIDType::CPI, &C::LIST_CP_ID_CPI, &C::ADS_ON_OFF_CONFIG_CP_ID_CPI, &C::ADS_LIMIT_CONFIG_CP_ID_CPI,
     &C::MIN_LEVEL_SHOW_BANNER_CPI, &C::SHOW_BANNER_CPI},
};

const CampaignRules& OfCampaign() {
    const std::string campaign = DataManager::Instance().ThirdParty().appsflyer_data.appsflyerCampaignID;
    for (const CampaignRules& one : kCampaigns) {
        const std::string& list = GameConfig::Now().*one.campaigns;
        if (!list.empty() && IsInList(list, ',', campaign)) return one;
    }
    return kOrdinary;
}

void RefreshRules() {
    // The texts depend on the campaign as well as on the configuration, so a change of either is
    // noticed here.
    if (rules.IsBuiltFrom({GetAdsOnOffConfigStr(), GetAdsLimitConfigStr(), GameConfig::Now().FIRST_INTER_CONFIG})) return;
    Log::Info("Resetting ads config data due to config mismatch");
    ResetAdsConfigData();
}

const Fill restartBanner(AppServices::restartBanner, [] {
    // Hiding clears bannerShowed, without which ShowBanner wouldn't ask the mediation again.
    HideBanner();
    ShowBanner();
});

int Segment() { return int(DataManager::Instance().SegmentType()); }

bool IsForBooster(RewardAdsType type) {
    using enum RewardAdsType;
    // Relies on the order of the enum: what lies between the two ends counts as a booster, and
    // SpeedUp is named apart.
    return (type >= Booster_Size_Up_RW && type <= Booster_Magnet_RW) || type == Booster_SpeedUp_RW;
}

// --- The interstitial's rules. Each gives the reason that blocks the ad, or nothing.

std::string TooEarly(const char* when, std::optional<int> seconds, std::optional<int> levels) {
    const double passed = (SystemRealTime::DateTimeNow() - lastTimeWatchAds).TotalSeconds();
    // With 30 s asked for, 12 s passed blocks and 30 s doesn't. A rule without a value blocks
    // nothing.
    if (seconds && passed >= 0 && passed < *seconds)  // below 0: the clock was put right meanwhile
        return std::string(when) + " - time interval not met: " + ToText(passed) + " < " + std::to_string(*seconds);
    // An interval of 2 still blocks at the second level begun and lets the ad through from the
    // third. With 0, one level must have begun.
    if (levels && *levels >= crIntervalInLevel)
        return std::string(when) + " - level interval not met: " + std::to_string(crIntervalInLevel) +
               " <= " + std::to_string(*levels);
    return "";
}

std::string BlockReason(InterAdsType type) {
    RefreshRules();
    const int segment = Segment();
    // A placement without an entry is allowed.
    if (!AdRules::Find(rules.interAdsConfigDic, {segment, int(type)}).value_or(true))
        return " for segment " + std::string(NameOf(SegmentEnum(segment))) + " and type " + std::string(NameOf(type)) +
               " in interAdsConfigDic";
    const int level = LevelManager::GetMaxLevelUnlocked();
    // Without an entry the level is compared with itself, so nothing is blocked.
    const int unlock = AdRules::Find(rules.interAdsLevelUnlockDic, segment).value_or(level);
    if (level < unlock) return " - current level " + std::to_string(level) + " < required level " + std::to_string(unlock);

    const auto firstTimes = AdRules::Find(rules.inter_ShowTimes_InFirstTimeOfSession_Dic, segment);
    // With 3 set here, counts 0, 1 and 2 are judged by the first session's intervals alone; from 3
    // on the ordinary ones apply. Players of a listed campaign skip this stage.
    if (firstTimes && Inter_ShowTimes() < *firstTimes && GetCampaignIDType() == CampaignIDType::None) {
        // Says no more than that other intervals hold now.
        Log::Info("InterAd blocked in first session: " + std::to_string(Inter_ShowTimes()) + " < " + std::to_string(*firstTimes));
        return TooEarly(" in first session",
                        AdRules::Find(rules.interAdsIntervalInSecond_InFirstTimeOfSession_Dic, segment),
                        AdRules::Find(rules.interAdsIntervalInLevel_InFirstTimeOfSession_Dic, segment));
    }
    return TooEarly("", AdRules::Find(rules.interAdsIntervalInSecondDic, segment),
                    AdRules::Find(rules.interAdsIntervalInLevelDic, segment));
}

}  // namespace

// --- Interstitials

bool CanShowInterNow(InterAdsType type, bool isForceShow) {
    // Forcing passes over all the rules here, but not over IsRemoveAds, which ShowInterstitial
    // asks first.
    if (isForceShow) {
        Log::Info("InterAd forced to show - isForceShow=true");
        return true;
    }
    if (DataManager::Instance().User().testing_ignore_iaa) return true;
    const std::string reason = BlockReason(type);
    Log::Info(reason.empty() ? "InterAd allowed to show - all conditions met" : "InterAd blocked" + reason);
    return reason.empty();
}

bool IsInterstitialAvailable() { return OrlekMediation::IsInterstitialReady(); }

void ShowInterstitial(InterAdsType type, Action onInterstitialClosed, std::string where, int level, bool isForceShow) {
    if (!IsRemoveAds() && CanShowInterNow(type, isForceShow))
        ShowInterNow(std::move(onInterstitialClosed), level, std::move(where));
    else if (onInterstitialClosed) onInterstitialClosed();
}

void ShowInterNow(Action onInterstitialClosed, int level, std::string where) {
    // An empty callback stands in for a missing one, so the paths below can call it without a
    // test.
    if (!onInterstitialClosed) onInterstitialClosed = [] {};
    if (!IsInterstitialAvailable()) {
        Log::Info("Inter not ready");
        return onInterstitialClosed();
    }
    // The count, the time and the level interval are set when the ad is started, before its
    // outcome is known.
    SetInter_ShowTimes(Inter_ShowTimes() + 1);
    lastTimeWatchAds = SystemRealTime::DateTimeNow();
    crIntervalInLevel = 0;
    ZorinAdManager::Instance().ShowInterstitialThenNative(
        [=](const ZorinAdCallbacks& ad) {
            OrlekMediation::ShowInterstitial(ad.OnHidden, ad.OnDisplayFailed, where, level);
        },
        [onInterstitialClosed] {
            // Only this callback adds to intAd; the one for failure goes straight on to the
            // caller.
            ++DataManager::Instance().Game().loginAndSessionData.intAd;
            onInterstitialClosed();
        },
        onInterstitialClosed);
}

int Inter_ShowTimes() {
    if (Preferences::Has(InterShowTimesKey)) {
        const auto start = DateTime::Parse(Preferences::GetText(LastUpdatedTimeKey));
        // An unreadable start gives -1, and a clock set back gives a negative number too; both
        // count as a window that is over. With an interval of 30, the stored number holds at 29
        // minutes and a new window begins at 30.
        const double minutes = start ? (DateTime::Now() - *start).TotalMinutes() : -1;
        if (minutes >= 0 && minutes < GameConfig::Now().FIRST_INTER_INTERVAL) return Preferences::GetInt(InterShowTimesKey);
    }
    // The window is over, or its start can't be known: a new one begins.
    SetInter_ShowTimes(0);
    // The start is written only here. Raising the count doesn't touch it, so further ads don't
    // lengthen the window.
    Preferences::SetText(LastUpdatedTimeKey, DateTime::Now().ToString());
    return 0;
}

void SetInter_ShowTimes(int times) { Preferences::SetInt(InterShowTimesKey, times); }

// --- Rewarded videos

bool CanShowRewardNow(RewardAdsType type) {
    // Only the two texts that rewarded ads depend on are compared; the rebuild reads all three.
    if (!rules.IsBuiltFrom(GetAdsOnOffConfigStr(), GetAdsLimitConfigStr())) ResetAdsConfigData();
    const int segment = Segment(), level = LevelManager::GetMaxLevelUnlocked();
    // Each rule passes when it has no entry: on, the present level, or one more than the present
    // count. With a limit of 2, a booster ad is allowed at counts 0 and 1 and refused at 2.
    return AdRules::Find(rules.rewardAdsConfigDic, {segment, int(type)}).value_or(true) &&
           AdRules::Find(rules.rewardAdsLevelUnlockDic, segment).value_or(level) <= level &&
           (!IsForBooster(type) ||
            crBoosterRewardInLevel < AdRules::Find(rules.rewardAdsLimitDic, segment).value_or(crBoosterRewardInLevel + 1));
}

bool IsVideoRewardAvailable() { return OrlekMediation::IsRewardedVideoReady(); }

static void TellNotAvailable() {
    if (!Notify::IsNull()) Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
}

void ShowVideoReward(RewardAdsType type, Action onRewardedComplete, std::string where, int level, bool) {
    // The rules aren't asked here, so a caller that wants them kept has to ask CanShowRewardNow
    // first. When no video is ready onRewardedComplete isn't called, only the toast is shown.
    if (!IsVideoRewardAvailable()) {
        Log::Info("Video not ready");
        return TellNotAvailable();
    }
    lastTimeWatchAds = SystemRealTime::DateTimeNow();  // an interstitial doesn't follow at once
    if (IsForBooster(type)) ++crBoosterRewardInLevel;
    ZorinAdManager::Instance().ShowRewardedThenNative(
        [=](const ZorinAdCallbacks& ad) {
            // The callback is copied out of ad, as this may run after the reference has ended.
            const auto onFailed = [failed = ad.OnDisplayFailed] {
                failed();
                TellNotAvailable();
            };
            OrlekMediation::ShowRewardedVideo(ad.OnRewardReceived, onFailed, ad.OnHidden, where, level);
        },
        [onRewardedComplete = std::move(onRewardedComplete)] {
            Log::Info("[AdsManager] Rewarded video completed successfully.");
            ++DataManager::Instance().Game().loginAndSessionData.rwAd;
            if (onRewardedComplete) onRewardedComplete();
        },
        [] { Log::Info("[AdsManager] Rewarded video failed to display."); });
}

// --- The banner

bool CanShowBanner() {
    if (IsRemoveAds()) return false;
    // Outside a play scene there may be no manager, which counts as not being in a level.
    const bool inLevel = !PlaySceneManager::IsNullUnchecked() &&
                         PlaySceneManager::Instance().currentScene == PlayScene::InGame;
    if (GameConfig::Now().ONLY_SHOW_BANNER_INGAME && !inLevel) return false;
    return GetBannerAllowByCampaignID() && LevelManager::GetMaxLevelUnlocked() >= GetMinLevelShowBannerByCampaignID();
}

void ShowBanner() {
    if (!CanShowBanner()) return;
    OnShowBannerAction();
    // The action above runs at each permitted call, but the mediation is asked only once until
    // HideBanner clears the mark.
    if (!std::exchange(bannerShowed, true)) OrlekMediation::ShowBanner();
}

void HideBanner() {
    bannerShowed = false;
    OrlekMediation::HideBanner();
    OnHideBannerAction();
}

bool BannerShowed() { return bannerShowed; }

bool IsRemoveAds() {
    // Either source is enough; the preference can be read before the player's data exists.
    return Preferences::GetInt("RemoveAds") == 1 || (!DataManager::IsNull() && DataManager::Instance().HasRemovedAds());
}

void SetRemoveAds() {
    HideBanner();
    OrlekMediation::DisableAppOpenAds();
    OnSetRemoveAdsCallback();
}

void PlayNewLevel() {
    // Has to be called as each level begins: the interstitial's level interval grows by it, and
    // the limit on booster ads starts over.
    ++crIntervalInLevel;
    crBoosterRewardInLevel = 0;
}

// --- The rules in force

void ResetAdsConfigData() {
    // The order is that of AdRules::Texts. All three are strings, so a mix-up would compile.
    rules.Build({GetAdsOnOffConfigStr(), GetAdsLimitConfigStr(), GameConfig::Now().FIRST_INTER_CONFIG});
}

// These look the campaign up at each call, so a campaign id that arrives late takes effect with
// the next question.
CampaignIDType GetCampaignIDType() { return OfCampaign().type; }
std::string GetAdsOnOffConfigStr() { return GameConfig::Now().*OfCampaign().onOff; }
std::string GetAdsLimitConfigStr() { return GameConfig::Now().*OfCampaign().limits; }
int GetMinLevelShowBannerByCampaignID() { return GameConfig::Now().*OfCampaign().minLevelShowBanner; }
bool GetBannerAllowByCampaignID() { return GameConfig::Now().*OfCampaign().showBanner; }

}  // namespace talmo::AdsManager
