/*
 * Runs a network ad followed by a prepared native ad, and tells the caller the result. An AdFlow
 * covers the screen, starts the network ad and, once that is hidden, asks the manager for the
 * native one, whose end finishes the flow. The manager keeps one slot per ZorinAdType with a
 * prepared ad and a showing ad, and refills it after each show. Nothing is loaded until Switch has
 * turned loading on, which needs the wait for the configuration to be over and, if the filter is
 * on, a listed campaign.
 */
#include "services/ads/native/zorin_ad_manager.h"

#include "data/neighbours.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "foundation/sdk/json_util.h"
#include "foundation/text/split.h"
#include "services/ads/native/ad_overlay.h"
#include "services/start/outside_services.h"

namespace talmo {

DESCRIBE(ZorinAdManager)
namespace {

constexpr std::string_view kCampaign = "orlek.module.core.thirdparty.mediation.appsflyer_campaign_id";
struct Slot {
    ZorinAdType type;
    ZorinAdUnitConfig ZorinAdsConfigsData::*config;
    const char* placement;
};
// The order must match ZorinAdType, because the slots, like preparedAds_, are indexed with
// int(type).
constexpr Slot kSlots[] = {{ZorinAdType::Interstitial, &ZorinAdsConfigsData::interstitial, "zorin_interstitial"},
                           {ZorinAdType::Rewarded, &ZorinAdsConfigsData::rewarded, "zorin_rewarded"},
                           {ZorinAdType::Collapsible, &ZorinAdsConfigsData::collapsible, "zorin_collapsible"},
                           {ZorinAdType::Aoa, &ZorinAdsConfigsData::aoa, "zorin_aoa"},
                           {ZorinAdType::AdBreak, &ZorinAdsConfigsData::adBreak, "zorin_adBreak"}};

const Fill setCampaign(Insights::setCampaign, [](const std::string& campaign) {
    ZorinAdManager::Instance().SetCampaignIdFromAppsflyer(campaign);
});

// Picks an index with a chance proportional to its weight. With weights 1, 3, 2 and a draw of 4,
// the rest goes 3, 0, -2, so the result is 2. A sum below 1 gives 0, the first choice.
int DrawByWeight(std::initializer_list<int> weights) {
    int sum = 0;
    for (int weight : weights) sum += weight;
    if (sum < 1) return 0;
    int left = Random::Range(0, sum), index = 0;
    for (int weight : weights) {
        if ((left -= weight) < 0) return index;
        ++index;
    }
    return 0;
}
ZorinOverlayPosition DrawCorner(const ZorinPositionRatio& r) {
    // The weights stand in the order of ZorinOverlayPosition, since the drawn index is cast to it.
    return ZorinOverlayPosition(DrawByWeight({r.topRight, r.topLeft, r.bottomLeft, r.bottomRight}));
}

void ReportPaid(const ZorinAd::Payment& paid, const std::string& placement) {
    // The value comes in millionths of the currency unit: 1500 becomes 0.0015.
    const double revenue = double(paid.valueMicros) / 1e6;
    Value::Map impression;
    impression["ad_platform"] = "AdMob";
    impression["ad_source"] = paid.source;
    impression["ad_unit_id"] = paid.adUnitId;
    impression["ad_format"] = "native";
    impression["currency"] = paid.currency;
    impression["value"] = revenue;
    OutsideAnalytics::OnEvent({"ad_impression", impression});
    Value::Map details;
    details["ad_unit"] = paid.adUnitId;
    details["ad_type"] = "native";
    details["placement"] = placement;
    // The substitutes for an empty source or currency apply only here; the analytics event above
    // gets both as they came.
    Attribution::OnAdRevenue({paid.source.empty() ? "admob" : paid.source, "googleadmob",
                              paid.currency.empty() ? "USD" : paid.currency, revenue, details});
}

}  // namespace

// --- An ad of the network, then one of our own

namespace {

// One request from the black screen to the answer. Nobody owns it but the callbacks and tasks that
// hold a shared pointer, so it lives as long as one of them can still report. The flags make
// repeated or late reports harmless.
class AdFlow : public std::enable_shared_from_this<AdFlow> {
public:
    AdFlow(ZorinAdType type, std::function<void()> onSuccess, std::function<void()> onFailed)
        : type_(type), onSuccess_(std::move(onSuccess)), onFailed_(std::move(onFailed)) {}

    void Start(const ZorinShowDelegate& show) {
        ZorinAdOverlay::Show();
        const auto self = shared_from_this();
        try {
            show({[self] { self->OnEarned(); }, [self] { self->Finish(false); }, [self] { self->OnHidden(); }});
        } catch (const std::exception& error) {
            Log::Error(std::string("The ad can't be shown: ") + error.what());
            // A throw counts as an ad that wasn't shown, so the overlay goes away and the caller
            // still gets an answer.
            Finish(false);
        }
    }

private:
    // It may come a moment after the video has closed.
    void OnEarned() {
        isEarned_ = true;
        // Before the end the reward is only noted and End pays it. After the end it is paid here,
        // even if onFailed_ has already run.
        if (hasEnded_) Pay();
    }
    void Pay() {
        // Emptying the action first means that a repeated reward can't pay twice.
        if (const auto pay = std::exchange(onSuccess_, {})) pay();
    }
    void OnHidden() {
        // A second hidden report, or one after the flow has finished, must not start another
        // native ad.
        if (isFinished_ || std::exchange(isNativeStarted_, true)) return;
        ZorinAdManager& manager = ZorinAdManager::Instance();
        // With a native ad ready the screen stays black until that ad covers it; without one there
        // is nothing to wait for.
        if (!manager.IsNativeReady(type_)) ZorinAdOverlay::Hide();
        manager.ShowTrackedNativeByType(type_, [self = shared_from_this()] { self->Finish(true); });
    }

    void Finish(bool wasShown) {
        // The first end wins, for example when a display failure is followed by a hidden report.
        if (std::exchange(isFinished_, true)) return;
        // An interstitial succeeds by having been shown. The other path ignores wasShown and waits
        // for the end of the frame, so a reward reported later in the same frame still counts.
        if (type_ == ZorinAdType::Interstitial) End(wasShown);
        else ZorinAdManager::Instance().StartTask(EndWithFrame(shared_from_this()));
    }
    static Task EndWithFrame(std::shared_ptr<AdFlow> flow) {
        co_await EndOfFrame();
        flow->End(flow->isEarned_);
    }
    void End(bool isSuccess) {
        // The overlay and its standstill end before the caller's action runs, so that action finds
        // the game moving again.
        ZorinAdOverlay::Hide();
        hasEnded_ = true;
        if (isSuccess) Pay();
        else onFailed_();
    }

    ZorinAdType type_;
    std::function<void()> onSuccess_, onFailed_;
    bool isEarned_ = false, isNativeStarted_ = false, isFinished_ = false, hasEnded_ = false;
};

}  // namespace

void ZorinAdManager::ShowInterstitialThenNative(const ZorinShowDelegate& show, Action onSuccess, Action onFailed) {
    std::make_shared<AdFlow>(ZorinAdType::Interstitial, std::move(onSuccess), std::move(onFailed))->Start(show);
}
void ZorinAdManager::ShowRewardedThenNative(const ZorinShowDelegate& show, Action onSuccess, Action onFailed) {
    std::make_shared<AdFlow>(ZorinAdType::Rewarded, std::move(onSuccess), std::move(onFailed))->Start(show);
}

// --- Whether there are any

void ZorinAdManager::OnCreate() {
    SingletonDontDestroy::OnCreate();
    if (IsInstance()) ReadConfig();
}

void ZorinAdManager::InitZorinAd() { StartTask(WaitForConfig()); }

Task ZorinAdManager::WaitForConfig() {
    // After 7 seconds it goes on with whatever configuration is there, so a missing answer delays
    // the ads but doesn't block them.
    const double end = Time::Now() + 7;
    while (!OrlekConfig::GetConfigSuccess() && Time::Now() < end) co_await NextFrame();
    getConfigFromServer_ = true;
    Switch();
}

void ZorinAdManager::SetCampaignIdFromAppsflyer(const std::string& campaignId) {
    // Stored first, because Switch reads the campaign back from Preferences.
    Preferences::SetText(kCampaign, campaignId);
    Switch();
}

void ZorinAdManager::Switch() {
    // The configuration and the campaign can come in either order, and both call this; the later
    // one gets through. Once on, it stays on, so the first loads are started here only once.
    if (!getConfigFromServer_ || enableZorin_) return;
    const auto& config = OrlekConfig::Instance<ZorinAdsConfig>();
    if (config.moMulEnableCampaignFilter) {
        const std::string campaign = Preferences::GetText(kCampaign);
        // An unknown campaign leaves the ads off for now; SetCampaignIdFromAppsflyer tries again
        // when one arrives.
        if (campaign.empty() || !IsInList(config.moMulListCampaignIdsConfigs, ';', campaign)) return;
    }
    enableZorin_ = true;
    for (const Slot& slot : kSlots) PrepareNextAd(slot.type);
}

// A text that can't be read leaves what was known before it.
void ZorinAdManager::ReadConfig() {
    const std::string& text = OrlekConfig::Instance<ZorinAdsConfig>().moMulZorinAdsConfigs;
    if (text == configText_) return;
    // Remembered before it is parsed, so a broken text is reported once and not at every
    // PrepareNextAd.
    configText_ = text;
    // Parsing goes into a separate object, so a failure halfway can't leave configs_ half changed.
    // An empty text gives the default settings.
    ZorinAdsConfigsData read;
    if (JsonError error = text.empty() ? JsonError() : Json::Read(text, read))
        return Log::Warning("moMulZorinAdsConfigs: " + error.Text());
    configs_ = read;
}

const ZorinAdUnitConfig& ZorinAdManager::ConfigOf(ZorinAdType type) const {
    return configs_.*kSlots[int(type)].config;
}

// --- Loading

bool ZorinAdManager::IsNativeReady(ZorinAdType type) const {
    const PreparedAdInfo& info = preparedAds_[int(type)];
    return info.adInstance && info.adInstance->IsNativeAdReady();
}

void ZorinAdManager::PrepareNextAd(ZorinAdType type) {
    if (!enableZorin_) return;
    ReadConfig();
    const ZorinAdUnitConfig& config = ConfigOf(type);
    const PreparedAdInfo& info = preparedAds_[int(type)];
    // A slot gets a new load only when it is empty: nothing on screen, nothing on its way and
    // nothing ready. That makes repeated calls harmless.
    if (!config.isEnable || config.adIds.empty() || info.showingAdInstance || info.isLoading || IsNativeReady(type)) return;
    const auto& weights = config.ratioTemplate;
    Load(type, DrawByWeight({weights.style0, weights.style1, weights.style2, weights.style3}), false);
}

void ZorinAdManager::Load(ZorinAdType type, int style, bool isFallback) {
    const ZorinAdUnitConfig& config = ConfigOf(type);
    PreparedAdInfo& info = preparedAds_[int(type)];
    info.adInstance = nullptr;
    info.isLoading = false;
    // The ids come in pairs, main and fallback, for each layout: layout 1 uses places 2 and 3.
    // With three ids its fallback at 3 is missing and the load is given up, whereas a missing main
    // id falls back to place 0.
    std::size_t place = std::size_t(2 * style + isFallback);
    if (place >= config.adIds.size()) {
        if (isFallback) return Log::Warning("[ZORIN] There is no fallback for layout " + std::to_string(style));
        place = 0;
    }
    ZorinAdRequest request;
    request.adUnitId = config.adIds[place];
    if (request.adUnitId.empty()) return Log::Warning("[ZORIN] An ad unit without a name");
    request.type = type == ZorinAdType::Collapsible ? ZorinNativeAdType::Collapsible : ZorinNativeAdType(config.styleOpenStore);
    request.ratio = ZorinNativeAdRatio(config.ratioAds);
    request.countDownSec = config.timeShowCloseButton;
    request.delayForCountDown = config.delayTimeForCountdown;
    request.styleIndex = style;
    request.openStorePosition = DrawCorner(config.openStorePositionRatio);
    request.closePosition = DrawCorner(config.closePositionRatio);

    const int sequence = ++info.loadSequence;
    const auto onLoaded = [=, this](int errorCode, const std::string& message) {
        PreparedAdInfo& info = preparedAds_[int(type)];
        // A newer load has taken the slot, so this answer must not clear its flag or its ad.
        if (sequence != info.loadSequence) return;
        info.isLoading = false;
        if (errorCode == 0 || message.empty()) return;
        info.adInstance = nullptr;
        Log::Warning("[ZORIN] " + std::string(NameOf(type)) + " not loaded: " + message);
        // The fallback load passes true, so it can't start another; a failure leads to one more
        // try at most, and only if maxAdLoad is above 1.
        if (!isFallback && ConfigOf(type).maxAdLoad > 1) Load(type, style, true);
    };
    const char* placement = kSlots[int(type)].placement;
    // The flag and the ad are set before the load begins, so that a throw can go through onLoaded
    // and undo both.
    info.isLoading = true;
    info.adInstance = ZorinAd::Create(request);
    try {
        info.adInstance->LoadNativeAd(onLoaded, [=](const ZorinAd::Payment& paid) { ReportPaid(paid, placement); });
    } catch (const std::exception& error) {
        onLoaded(-1, error.what());
    }
}

// --- Showing

void ZorinAdManager::ShowTrackedNativeByType(ZorinAdType type, Action onDone) {
    PreparedAdInfo& info = preparedAds_[int(type)];
    // An ad of this type is already on screen. The new caller is answered at once, and the action
    // stored for the running ad stays untouched.
    if (info.showingAdInstance) return onDone();
    if (!IsNativeReady(type)) {
        onDone();
        return PrepareNextAd(type);
    }
    // Moving the ad out of adInstance makes IsNativeReady false, so the same ad can't be shown
    // twice.
    info.showingAdInstance = std::exchange(info.adInstance, nullptr);
    info.onDone = std::move(onDone);
    const int sequence = ++info.showSequence;
    try {
        // The number ties the answer to this show, and the Ref covers a manager that is destroyed
        // before the ad closes.
        info.showingAdInstance->ShowNativeAd([=, self = Ref<ZorinAdManager>(this)](const std::string& message) {
            if (!message.empty()) Log::Warning("[ZORIN] The ad ended with: " + message);
            if (self) self->Complete(type, sequence);
        });
        StartTask(HideOverlaySoon());
    } catch (const std::exception& error) {
        Log::Error(std::string("[ZORIN] ") + error.what());
        Complete(type, sequence);
    }
}

void ZorinAdManager::Complete(ZorinAdType type, int showSequence) {
    PreparedAdInfo& info = preparedAds_[int(type)];
    if (!info.showingAdInstance || showSequence != info.showSequence) return;  // it was completed before
    // Cleared before PrepareNextAd, which refuses to load while an ad of the type is showing.
    info.showingAdInstance = nullptr;
    // Taken out of the slot before it is called, because it may start another show that stores its
    // own action there.
    const Action onDone = std::exchange(info.onDone, {});
    PrepareNextAd(type);
    onDone();
}

// By then the ad lies over it.
Task ZorinAdManager::HideOverlaySoon() {
    for (int frame = 0; frame < 5; ++frame) co_await EndOfFrame();
    ZorinAdOverlay::Hide();
}

void ZorinAdManager::Recover() {
    // Both the pause and the focus event can lead here on one return to the app; stopping the
    // earlier task leaves a single check.
    recovery_.Stop();
    recovery_ = StartTask(CompleteLostAds());
}

// An ad whose view the device has dropped in the background never says that it has closed.
Task ZorinAdManager::CompleteLostAds() {
    // An ad that reports its closing during this half second is completed the normal way and no
    // longer found below.
    co_await RealSeconds(0.5);
    for (const Slot& slot : kSlots) {
        const PreparedAdInfo& info = preparedAds_[int(slot.type)];
        // If the lost ad reports its end after all, Complete finds the slot empty or a newer
        // number and ignores it, so onDone runs once.
        if (info.showingAdInstance && !info.showingAdInstance->IsOnScreen()) Complete(slot.type, info.showSequence);
    }
}

}  // namespace talmo
