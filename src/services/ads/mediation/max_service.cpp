/*
 * Starts the ad network, requests ads and turns the network's events into the callbacks of whoever
 * asked for a showing. Nothing is loaded before OnInitialized, which attaches the listeners of a
 * format before its first load. A showing parks its callbacks in members, and the closing event, a
 * failure or a timer takes them out again through Run, so that none is called twice. What
 * interstitials, rewarded videos and banners have paid goes through OnPaid to the reports, the
 * analytics and the attribution.
 */
#include "services/ads/mediation/max_service.h"

#include "app/widgets/move_ui_to_show_banner.h"
#include "data/sdk/f_device_info_repo.h"
#include "engine/core/time.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/text/any_text.h"
#include "services/ads/ads_manager.h"
#include "services/ads/mediation/banner_log_statistic.h"
#include "services/ads/mediation/log_firebase.h"
#include "services/ads/native/zorin_ad_manager.h"
#include "services/analytics/orlek_firebase.h"
#include "services/start/orlek_apps_flyer.h"
#include "services/start/outside_services.h"

namespace talmo {

DESCRIBE(OrlekLifecycleEvents)
namespace {

// The value stored here reads the other way round from the key: true, the default, lets app-open
// ads show, and false forbids them.
constexpr const char* KEY_REMOVE_ADS = "f_remove_ads_mediation";

AdNetwork& Network() { return AdNetwork::Instance(); }

// The parameter travels as the name of a value whose text is empty. Until OrlekFirebase is
// initialized the event is dropped, not kept for later.
void Tell(const char* name, const std::string& parameter = "") {
    Value::Map values;
    if (!parameter.empty()) values[parameter] = "";
    if (OrlekFirebase::isInitialize) OutsideAnalytics::OnEvent({name, values});
}
void TellAttribution(const char* name) { Attribution::OnEvent({name, {}}); }

// The member is emptied before the call, so a callback may start another showing and store new
// actions there without losing them afterwards. An empty action is skipped.
void Run(MaxService::Action& action) {
    if (const auto call = std::exchange(action, {})) call();
}

// The parameters are taken by value because the coroutine outlives the caller's statement. The
// actions capture the service itself, so they run only while its alive_ still exists.
Task After(double seconds, std::weak_ptr<int> alive, std::function<void()> act) {
    co_await RealSeconds(seconds);
    if (!alive.expired()) act();
}

}  // namespace

MaxService::MaxService(OrlekMediationSettings settings)
    : settings_(std::move(settings)), canShowAppOpen_(FDataPool::Instance().GetOrSet(KEY_REMOVE_ADS, true)),
      paused_(OrlekLifecycleEvents::applicationPauseEvent.Add([this](bool paused) { if (!paused) OnAppReturns(); })) {
    FGameObj::AddIfNotExist<OrlekLifecycleEvents>();
    // Stands before Start, so that the word that the network has started cannot be missed.
    Network().OnStarted.Add([this] { OnInitialized(); });
    floors_.CallBeforeInit();
    Network().SetUserId(FDeviceInfoRepo::DeviceId());
    Network().SetSdkKey(settings_.sdkKey);
    Network().Start(floors_.GetInitParams());
}

// The signal is static and outlives the service; without this it would call OnAppReturns on a
// destroyed object.
MaxService::~MaxService() { OrlekLifecycleEvents::applicationPauseEvent.Remove(paused_); }

void MaxService::OnInitialized() {
    // A second start signal must not get past here, or each listener would be attached twice and
    // each payment reported twice.
    if (std::exchange(isInitialized_, true)) return;
    floors_.CallAfterInit();
    if (settings_.appOpen) {
        AdNetwork::Events& events = Network().Of(AdFormat::AppOpen);
        events.displayed.Add([this](const AdOffer&) { onScreen_.emplace(); });
        events.hidden.Add([this](const AdOffer&) {
            onScreen_.reset();
            Network().Load(AdFormat::AppOpen, settings_.appOpenId);
        });
        // When no ad is ready yet, this call only begins loading one.
        ShowAppOpenAdIfReady();
    }
    if (settings_.banner) {
        ListenToBanner();
        LoadBanner();
    }
    if (settings_.interstitial) {
        ListenToInterstitial();
        floors_.Load(AdFormat::Interstitial);
    }
    if (settings_.rewarded) {
        ListenToRewarded();
        floors_.Load(AdFormat::Rewarded);
    }
    OrlekAppsFlyer::StartSDK();
    ZorinAdManager::Instance().InitZorinAd();
}

// The game waits for the end of an ad that is on the screen, but for none that never comes.
void MaxService::GiveUpUnlessShown(Action giveUp) {
    constexpr double kPatience = 5;
    // The number ties the timer to its own showing: if showing 4 starts at second 0 and showing 5
    // at second 3, the timer of 4 wakes at second 5, finds shows_ at 5 and does nothing. The
    // caller must have reset isShown_ before. If the showing has already failed, its action is
    // empty and giving up calls nothing.
    FGameObj::Instance().StartTask(After(kPatience, alive_, [this, giveUp = std::move(giveUp), show = ++shows_] {
        if (show == shows_ && !isShown_) giveUp();
    }));
}

// --- Interstitials

void MaxService::ListenToInterstitial() {
    AdNetwork::Events& events = Network().Of(AdFormat::Interstitial);
    events.loaded.Add([this](const AdOffer& ad) {
        // Revenue is for one showing, the configured minimum for a thousand: 0.008 dollars become
        // 8.
        eCPM_inter_ = ad.revenue * 1000;
        Tell("ad_inter_load_success");
    });
    events.loadFailed.Add([](const std::string&, const AdFailure& failure) { Tell("ad_inter_load_fail", failure.description); });
    events.displayed.Add([this](const AdOffer&) {
        CoverGame();
        Tell("ad_inter_show");
        TellAttribution("af_inters_displayed");
    });
    events.displayFailed.Add([this](const AdOffer&, const AdFailure&) { Run(onInterstitialFail_); });
    events.clicked.Add([](const AdOffer&) { Tell("ad_inter_click"); });
    events.hidden.Add([this](const AdOffer&) {
        // The standstill ends before the callback, so the caller's code does not run under it.
        onScreen_.reset();
        Run(onInterstitialClosed_);
    });
    events.revenuePaid.Add([this](const AdOffer& ad) { OnPaid(ad); });
}

bool MaxService::IsInterstitialReady() const {
    return isInitialized_ && settings_.interstitial && floors_.IsReady(AdFormat::Interstitial);
}

void MaxService::ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int level) {
    // Nothing has been stored yet, so onFail is called directly and must not be empty, for calling
    // an empty function throws.
    if (!isInitialized_ || !settings_.interstitial) return onFail();
    const float least = OrlekConfig::Instance<OrlekMediationConfig>().f_ecpm_show_inter;
    // With a minimum of 10, a last loaded ad worth 8 is refused, and one worth exactly 10 passes.
    // Before the first load the value is 0, so a positive minimum refuses.
    if (least > float(eCPM_inter_)) {
        Log::Info("Max == ecpm_inter < " + ToText(least));
        return onFail();
    }
    adInfos_[AdType::Interstitial] = {where, level};
    isShowingAds_ = true;
    onInterstitialClosed_ = std::move(onInterstitialClosed);
    onInterstitialFail_ = std::move(onFail);
    // Like the callbacks, this must be set before Show: the displayed event sets it to true, and a
    // reset after that would let the timer give up on a visible ad.
    isShown_ = false;
    if (floors_.Show(AdFormat::Interstitial)) {
        GiveUpUnlessShown([this] {
            // The caller is about to hear onFail, so an interstitial that appears late must find
            // no closing callback when it ends.
            onInterstitialClosed_ = {};
            Run(onInterstitialFail_);
        });
        return TellAttribution("af_inters_show");
    }
    // No ad took the player out of the game, so his next return may again be greeted with an
    // app-open ad.
    isShowingAds_ = false;
    onInterstitialClosed_ = {};
    Run(onInterstitialFail_);
}

// --- Rewarded videos

void MaxService::ListenToRewarded() {
    AdNetwork::Events& events = Network().Of(AdFormat::Rewarded);
    events.loaded.Add([](const AdOffer&) { Tell("ads_reward_load"); });
    events.displayed.Add([this](const AdOffer&) {
        CoverGame();
        Tell("ads_reward_show_success");
        TellAttribution("af_rewarded_displayed");
    });
    events.displayFailed.Add([this](const AdOffer&, const AdFailure& failure) {
        Tell("ads_reward_show_fail", failure.description);
        Run(onRewardedFail_);
    });
    events.clicked.Add([](const AdOffer& ad) { Tell("ads_reward_click", ad.placement); });
    events.hidden.Add([this](const AdOffer&) {
        onScreen_.reset();
        Run(onRewardedHidden_);
    });
    events.rewardReceived.Add([this](const AdOffer& ad) {
        Run(onRewardedComplete_);  // it may come after the end of the video
        Tell("ads_reward_complete", ad.placement);
    });
    events.revenuePaid.Add([this](const AdOffer& ad) { OnPaid(ad); });
}

bool MaxService::IsRewardedVideoReady() const {
    return isInitialized_ && settings_.rewarded && floors_.IsReady(AdFormat::Rewarded);
}

void MaxService::ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where,
                                   int level) {
    if (!isInitialized_ || !settings_.rewarded) return onFail();
    adInfos_[AdType::Reward] = {where, level};
    isShowingAds_ = true;
    onRewardedComplete_ = std::move(onRewardedComplete);
    onRewardedFail_ = std::move(onFail);
    onRewardedHidden_ = std::move(onHidden);
    isShown_ = false;
    if (floors_.Show(AdFormat::Rewarded, where)) {
        // Only the failure action is used up here, so the caller may hear onFail first and
        // onRewardedComplete and onHidden later.
        GiveUpUnlessShown([this] { Run(onRewardedFail_); });  // one that comes after all still brings its reward
        return TellAttribution("af_rewarded_show");
    }
    isShowingAds_ = false;
    // Emptied before onFail runs, since that may start another showing whose callbacks must stay.
    onRewardedComplete_ = onRewardedHidden_ = {};
    Run(onRewardedFail_);
}

// --- The banner

void MaxService::ListenToBanner() {
    AdNetwork::Events& events = Network().Of(AdFormat::Banner);
    events.loaded.Add([this](const AdOffer&) {
        isBannerLoaded_ = true;
        PlaceBanner();
    });
    events.loadFailed.Add([this](const std::string&, const AdFailure&) {
        isBannerLoaded_ = false;
        PlaceBanner();
        // The five seconds count from the start of the last attempt, not from its failure: begun
        // at 100 and failed at 102, it waits 3 more; failed at 108, it waits 0.
        const double wait = std::max(0.0, loadBannerTime_ + 5 - Time::UnscaledNow());
        FGameObj::Instance().StartTask(After(wait, alive_, [this] { LoadBanner(); }));
    });
    events.revenuePaid.Add([this](const AdOffer& ad) { OnPaid(ad); });
}

void MaxService::LoadBanner() {
    // Asked at each attempt, so the retries end once the ads are removed.
    if (AdsManager::IsRemoveAds()) return;
    loadBannerTime_ = Time::UnscaledNow();
    Network().CreateBanner(settings_.bannerId, settings_.bannerPosition == BannerPositionAds::TOP);
}

void MaxService::PlaceBanner() {
    // The wish to show and the loaded banner may come in either order, and whichever is second
    // brings it up. The interface moves by the same value, so no room is kept for a banner that is
    // not there.
    const bool isShown = isShowBanner_ && isBannerLoaded_;
    isShown ? Network().ShowBanner() : Network().HideBanner();
    MoveUIToShowBanner::SetBanner(isShown);
}

void MaxService::ShowBanner() {
    if (AdsManager::IsRemoveAds() || !settings_.banner || !isInitialized_) return;
    isShowBanner_ = true;
    // OnPaid looks this entry up; without it, banner revenue would not reach BannerLogStatistic.
    adInfos_[AdType::Banner] = {"default", 0};
    PlaceBanner();
}

// Unlike ShowBanner, this does not ask IsRemoveAds, so a banner can still be taken down after the
// ads were removed.
void MaxService::HideBanner() {
    if (!settings_.banner || !isInitialized_) return;
    isShowBanner_ = false;
    PlaceBanner();
}

// --- Ads that greet a player who comes back

void MaxService::ShowAppOpenAdIfReady() {
    if (AdsManager::IsRemoveAds() || !canShowAppOpen_) return;
    if (onScreen_) return;  // he comes back to an ad
    // An ad that has to be loaded first is not shown when it arrives, but at a later call at the
    // earliest.
    if (Network().IsReady(AdFormat::AppOpen, settings_.appOpenId)) Network().Show(AdFormat::AppOpen, settings_.appOpenId, "");
    else Network().Load(AdFormat::AppOpen, settings_.appOpenId);
}

// A showing leaves isShowingAds_ set, and the first return after it clears the flag without an
// app-open ad; the next return may bring one.
void MaxService::OnAppReturns() {
    if (!settings_.appOpen || !isInitialized_) return;
    FGameObj::Instance().StartTask(After(0.2, alive_, [this] {
        // The app was left for an ad of this service.
        if (!std::exchange(isShowingAds_, false)) ShowAppOpenAdIfReady();
    }));
}

void MaxService::DisableAppOpenAds() {
    // The member takes effect at once, the stored value when the constructor reads it at the next
    // start.
    canShowAppOpen_ = false;
    FDataPool::Instance().Save(KEY_REMOVE_ADS, false);
}

// --- What a showing has paid

void MaxService::OnPaid(const AdOffer& ad) {
    const bool isBanner = ad.format == AdFormat::Banner;
    const AdType type = isBanner ? AdType::Banner : ad.format == AdFormat::Rewarded ? AdType::Reward : AdType::Interstitial;
    // A kind without a noted place skips only this report; the analytics and the attribution below
    // still get the payment.
    if (const auto place = adInfos_.find(type); place != adInfos_.end()) {
        const AdSource source{ad.revenuePrecision, "", ad.networkName, "Max"};
        const auto& [where, level] = place->second;
        if (isBanner) BannerLogStatistic::Log(where, source, ad.revenue);
        else FAdLog(type, where, source, level, ad.revenue).Send();
    }

    const std::string format = isBanner ? "BANNER" : type == AdType::Reward ? "REWARDED" : "INTER";
    Value::Map impression;
    impression["ad_platform"] = "MAX";
    impression["ad_source"] = ad.networkName;
    impression["ad_unit_name"] = ad.adUnitId;
    impression["ad_format"] = format;
    impression["currency"] = "USD";
    impression["value"] = ad.revenue;
    if (OrlekFirebase::isInitialize) OutsideAnalytics::OnEvent({"ad_impression", impression});

    Value::Map details;
    details["ad_unit_name"] = ad.adUnitId;
    details["ad_format"] = format;
    Attribution::OnAdRevenue({ad.networkName, "max", "USD", ad.revenue, details});
    Value::Map web;
    web["ad_unit_identifier"] = ad.adUnitId;
    web["ad_format"] = format;
    web["ad_network"] = ad.networkName;
    web["ad_network_placement"] = ad.networkPlacement;
    web["ad_placement"] = ad.placement;
    web["ad_creative_identifier"] = ad.creativeId;
    Attribution::OnEvent({"af_ad_revenue_web", web});
    TellAttribution("af_ad_rev_ganew");
    if (!isBanner) LogFirebase::AddValue(ad.revenue);
}

}  // namespace talmo
