#pragma once
// The one mediation service: starts the network, shows its ads, hands its words on to whoever asked for the ad, and
// reports what each showing has paid.
#include <map>

#include "engine/core/component.h"
#include "services/ads/mediation/multi_call_max.h"
#include "services/ads/mediation/orlek_mediation.h"
#include "services/ads/standstill.h"

namespace talmo {

// Tells when the app goes to the background and comes back.
class OrlekLifecycleEvents : public Component {
    COMPONENT(OrlekLifecycleEvents, Component);
    static inline Signal<bool> applicationPauseEvent;

protected:
    void OnAppPause(bool paused) override { applicationPauseEvent(paused); }
};

class MaxService {
public:
    using Action = OrlekMediation::Action;

    explicit MaxService(OrlekMediationSettings settings);
    ~MaxService();

    void ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int level);
    bool IsInterstitialReady() const;
    void ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where, int level);
    bool IsRewardedVideoReady() const;
    void ShowBanner();
    void HideBanner();
    void DisableAppOpenAds();

private:
    struct AdInfo {
        std::string AdWhere;
        int Level = 0;
    };

    void OnInitialized();
    void GiveUpUnlessShown(Action giveUp);
    void CoverGame() {
        isShown_ = true;
        onScreen_.emplace();
    }
    void ListenToInterstitial();
    void ListenToRewarded();
    void ListenToBanner();
    void LoadBanner();
    void PlaceBanner();
    void ShowAppOpenAdIfReady();
    void OnAppReturns();
    void OnPaid(const AdOffer& ad);

    OrlekMediationSettings settings_;
    MultiCallMax floors_;
    bool isInitialized_ = false;
    std::map<AdType, AdInfo> adInfos_;  // for which place each kind was shown last
    bool isShowingAds_ = false;         // since the app was left
    std::optional<Standstill> onScreen_;  // an ad covers the game, also one that nobody waits for any more
    int shows_ = 0;
    bool isShown_ = false;                // the last one came to the screen
    double eCPM_inter_ = 0;
    Action onInterstitialClosed_, onInterstitialFail_;
    Action onRewardedComplete_, onRewardedFail_, onRewardedHidden_;
    bool isShowBanner_ = false, isBannerLoaded_ = false;
    double loadBannerTime_ = 0;
    bool canShowAppOpen_;
    SignalToken paused_;
    std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace talmo
