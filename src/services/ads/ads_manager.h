#pragma once
// Whether an ad may show now, and showing it. Every feature asks here:
//
//     using enum AdsManager::RewardAdsType;
//     button->SetActive(AdsManager::CanShowRewardNow(Victory_RW) && AdsManager::IsVideoRewardAvailable());
//     AdsManager::ShowVideoReward(Victory_RW, [self = Ref(this)] { if (self) self->Pay(); }, "Win Popup RW", level);
//
//     AdsManager::ShowInterstitial(AdsManager::InterAdsType::Win_Level_IV, [] { GoHome(); }, "Win Popup", level);
//
// The rules stand in the remote configuration, by the kind of customer that the player is (SegmentEnum).
#include <functional>
#include <string>

#include "engine/core/signal.h"

namespace talmo::AdsManager {

// The numbers are places in the texts of the configuration.
ENUM(RewardAdsType, Play_On_Exploded_RW, Play_On_Times_Up_RW, Victory_RW, Booster_Size_Up_RW, Booster_Compass_RW,
     Booster_Freeze_RW, Booster_Magnet_RW, Refill_1_Lives_RW, Daily_Login_RW, Play_Lv3_RW, Coin_Shop_RW,
     Booster_SpeedUp_RW)
ENUM(InterAdsType, Win_Level_IV, Lose_Level_IV, Try_Level_Again_IV, Resume_Level_IV, Quit_Level)
ENUM(CampaignIDType, None, IAA, HB, IAP, CPI)  // what brought the player here

using Action = std::function<void()>;

// --- Rewarded videos. The player asked for one, so it also shows to who has removed the ads.
bool CanShowRewardNow(RewardAdsType type);  // by the rules: whether its button stands there
bool IsVideoRewardAvailable();              // one is loaded
// `onRewardedComplete` runs once, when the reward was earned and the ad has closed, and otherwise not at all. Without
// a loaded video a toast says so; `where` and `level` go to the reports.
void ShowVideoReward(RewardAdsType type, Action onRewardedComplete, std::string where, int level,
                     bool showRewardInstead = true);

// --- Interstitials. `onInterstitialClosed` runs exactly once, with an ad or without one.
bool CanShowInterNow(InterAdsType type, bool isForceShow = false);
bool IsInterstitialAvailable();
void ShowInterstitial(InterAdsType type, Action onInterstitialClosed, std::string where, int level,
                      bool isForceShow = false);
void ShowInterNow(Action onInterstitialClosed, int level, std::string where);  // without the rules
int Inter_ShowTimes();  // in the play window of the moment, FIRST_INTER_INTERVAL minutes long
void SetInter_ShowTimes(int times);

// --- The banner at the foot of the screen. A popup over the whole screen hides it and shows it again.
bool CanShowBanner();
void ShowBanner();
void HideBanner();
bool BannerShowed();

bool IsRemoveAds();
void SetRemoveAds();  // the banner goes; whoever sold it stores the flag
inline Signal<> OnSetRemoveAdsCallback, OnShowBannerAction, OnHideBannerAction;

void PlayNewLevel();  // a level begins, also for another try

// --- The rules in force
void ResetAdsConfigData();  // reads them anew; done by itself when they change
CampaignIDType GetCampaignIDType();
std::string GetAdsOnOffConfigStr();
std::string GetAdsLimitConfigStr();
int GetMinLevelShowBannerByCampaignID();
bool GetBannerAllowByCampaignID();

}  // namespace talmo::AdsManager
