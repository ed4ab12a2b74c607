#pragma once
// Shows ads through the network that serves this platform. Features ask AdsManager, which knows the rules.
//
// Until InitCore has run, nothing is ready and every show fails.
#include <functional>

#include "services/ads/mediation/mediation_settings.h"

namespace talmo::OrlekMediation {

using Action = std::function<void()>;

void InitCore();  // starts the network, once
void Stop();      // forgets it and all that it has loaded, as at the end of the app

// Of the two actions exactly one runs.
void ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int level);
bool IsInterstitialReady();

// `onFail` when it can't be shown; else `onHidden` at its end, and `onRewardedComplete` once it is earned.
void ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where, int level);
bool IsRewardedVideoReady();

void ShowBanner();  // as soon as one is loaded
void HideBanner();

void DisableAppOpenAds();  // the ones that greet a player who comes back to the app

}  // namespace talmo::OrlekMediation
