/*
 * Forwards ad requests to a single MaxService that InitCore creates and Stop destroys. While there
 * is none, the readiness checks answer false, a show logs an error and runs its fail action, and
 * the banner and app open calls do nothing.
 */
#include "services/ads/mediation/orlek_mediation.h"

#include "engine/core/content.h"
#include "services/ads/mediation/max_service.h"
#include "services/start/orlek_apps_flyer.h"

namespace talmo::OrlekMediation {
namespace {

constexpr const char* kSettings = "ads.yaml";
const ContentKind settings(kSettings, [](const std::string&) { Content::Read<OrlekMediationSettings>(kSettings); });

// The pointer itself is allocated once and never freed, so no static destructor touches the
// service at exit; only Stop destroys it.
std::unique_ptr<MaxService>& Service() {
    static std::unique_ptr<MaxService>& service = *new std::unique_ptr<MaxService>;
    return service;
}

void Refuse(const Action& onFail) {
    Log::Error("initialize = false");
    onFail();
}

[[maybe_unused]] const SignalToken start = OrlekAppsFlyer::onReady.Add(&InitCore);

}  // namespace

void InitCore() {
    // A repeated signal keeps the running service and whatever it has loaded.
    if (!Service()) Service() = std::make_unique<MaxService>(Content::Read<OrlekMediationSettings>(kSettings));
}
void Stop() {
    // The service is destroyed first, while the network is still set, in case its teardown needs
    // it.
    Service() = nullptr;
    AdNetwork::Use(nullptr);
}

bool IsInterstitialReady() { return Service() && Service()->IsInterstitialReady(); }
void ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int level) {
    if (!Service()) return Refuse(onFail);
    Service()->ShowInterstitial(std::move(onInterstitialClosed), std::move(onFail), where, level);
}

bool IsRewardedVideoReady() { return Service() && Service()->IsRewardedVideoReady(); }
void ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where, int level) {
    if (!Service()) return Refuse(onFail);
    Service()->ShowRewardedVideo(std::move(onRewardedComplete), std::move(onFail), std::move(onHidden), where, level);
}

void ShowBanner() {
    if (Service()) Service()->ShowBanner();
}
void HideBanner() {
    if (Service()) Service()->HideBanner();
}
void DisableAppOpenAds() {
    if (Service()) Service()->DisableAppOpenAds();
}

}  // namespace talmo::OrlekMediation
