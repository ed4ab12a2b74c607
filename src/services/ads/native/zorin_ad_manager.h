#pragma once
// Lets an ad of the publisher's own follow each interstitial and each rewarded video. Before the first and between the
// two the screen is black; at the end whoever asked for the ad is told once how it went.
#include "foundation/singletons/singleton.h"
#include "services/ads/native/zorin_ad.h"
#include "services/ads/native/zorin_ads_config.h"

namespace talmo {

ENUM(ZorinAdType, Interstitial, Rewarded, Collapsible, Aoa, AdBreak)  // the last three are kept ready and never shown

// What the network tells of the ad that it shows. One of the last two ends it.
struct ZorinAdCallbacks {
    std::function<void()> OnRewardReceived, OnDisplayFailed, OnHidden;
};
using ZorinShowDelegate = std::function<void(const ZorinAdCallbacks&)>;

class ZorinAdManager : public SingletonDontDestroy<ZorinAdManager> {
    COMPONENT(ZorinAdManager, SingletonDontDestroy<ZorinAdManager>);

    using Action = std::function<void()>;

    // One of the two actions runs, once. An interstitial succeeds when it was shown, a video when its reward was earned;
    // a reward that comes late still does, after the failure.
    void ShowInterstitialThenNative(const ZorinShowDelegate& show, Action onSuccess, Action onFailed);
    void ShowRewardedThenNative(const ZorinShowDelegate& show, Action onSuccess, Action onFailed);

    void InitZorinAd();  // once the network has started; waits a little for the configuration
    void SetCampaignIdFromAppsflyer(const std::string& campaignId);

    bool IsNativeReady(ZorinAdType type) const;
    void PrepareNextAd(ZorinAdType type);
    // `onDone` when it has closed, or at once when there is none.
    void ShowTrackedNativeByType(ZorinAdType type, Action onDone);

protected:
    void OnCreate() override;
    void OnAppPause(bool paused) override { if (!paused) Recover(); }
    void OnAppFocus(bool focused) override { if (focused) Recover(); }

private:
    struct PreparedAdInfo {
        std::shared_ptr<ZorinAd> adInstance, showingAdInstance;
        int loadSequence = 0, showSequence = 0;  // answers to an earlier load or show are ignored
        bool isLoading = false;
        Action onDone;
    };

    Task WaitForConfig();
    void Switch();
    void ReadConfig();
    const ZorinAdUnitConfig& ConfigOf(ZorinAdType type) const;
    void Load(ZorinAdType type, int style, bool isFallback);
    void Complete(ZorinAdType type, int showSequence);
    void Recover();
    Task CompleteLostAds();
    Task HideOverlaySoon();

    PreparedAdInfo preparedAds_[5];
    ZorinAdsConfigsData configs_;
    std::string configText_;
    bool getConfigFromServer_ = false, enableZorin_ = false;
    TaskHandle recovery_;
};

}  // namespace talmo
