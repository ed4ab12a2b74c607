#pragma once
#include "data/config/orlek_config.h"

namespace talmo {

ENUM(BannerPositionAds, TOP, BOTTOM)

// content/ads.yaml: the account with the ad network, and which kinds of ads there are at all.
struct OrlekMediationSettings {
    RECORD(OrlekMediationSettings)
    FIELD(std::string, sdkKey);
    FIELD(std::string, bannerId);
    FIELD(std::string, appOpenId);
    FIELD(BannerPositionAds, bannerPosition) = BannerPositionAds::BOTTOM;
    FIELD(bool, banner) = false;
    FIELD(bool, interstitial) = false;
    FIELD(bool, rewarded) = false;
    FIELD(bool, appOpen) = false;
};

struct OrlekMediationConfig : OrlekConfig {
    RECORD(OrlekMediationConfig)
    FIELD(float, f_ecpm_show_inter) = 0;  // an interstitial that brings less, in dollars a thousand, isn't shown
};

}  // namespace talmo
