#pragma once
// Shows ads through whichever network serves this platform. Features ask AdsManager, which knows the rules.
#include <functional>
#include <string>

namespace talmo::OrlekMediation {

using Action = std::function<void()>;

// Of the two actions exactly one runs.
void ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int level);
bool IsInterstitialReady();

// `onFail` when it can't be shown; else `onHidden` at its end, and before that `onRewardedComplete` once it is earned.
void ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where, int level);
bool IsRewardedVideoReady();

void ShowBanner();
void HideBanner();

}  // namespace talmo::OrlekMediation
