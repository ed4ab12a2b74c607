#pragma once
#include "data/config/orlek_config.h"

namespace talmo {

struct ZorinTemplateRatioConfig {
    RECORD(ZorinTemplateRatioConfig)
    FIELD(int, style0) = 0;
    FIELD(int, style1) = 0;
    FIELD(int, style2) = 0;
    FIELD(int, style3) = 0;
};
struct ZorinPositionRatio {
    RECORD(ZorinPositionRatio)
    FIELD(int, topRight) = 0;
    FIELD(int, topLeft) = 0;
    FIELD(int, bottomLeft) = 0;
    FIELD(int, bottomRight) = 0;
};

struct ZorinAdUnitConfig {
    RECORD(ZorinAdUnitConfig)
    FIELD(int, maxAdLoad) = 0;                // above 1, a failed load is followed by one of the fallback
    FIELD(std::vector<std::string>, adIds);   // a primary and a fallback for each layout
    FIELD(bool, isEnable) = false;
    FIELD(int, timeShowCloseButton) = 0;      // seconds
    FIELD(int, styleOpenStore) = 0;           // a ZorinNativeAdType
    FIELD(int, ratioAds) = 0;                 // a ZorinNativeAdRatio
    FIELD(std::int64_t, delayTimeForCountdown) = 0;
    FIELD(ZorinTemplateRatioConfig, ratioTemplate);  // weights by which layout and corners are drawn
    FIELD(ZorinPositionRatio, openStorePositionRatio);
    FIELD(ZorinPositionRatio, closePositionRatio);
};

struct ZorinAdsConfigsData {
    RECORD(ZorinAdsConfigsData)
    FIELD(ZorinAdUnitConfig, interstitial);
    FIELD(ZorinAdUnitConfig, rewarded);
    FIELD(ZorinAdUnitConfig, collapsible);
    FIELD(ZorinAdUnitConfig, aoa);
    FIELD(ZorinAdUnitConfig, adBreak);
};

struct ZorinAdsConfig : OrlekConfig {
    RECORD(ZorinAdsConfig)
    FIELD(std::string, moMulZorinAdsConfigs);         // a ZorinAdsConfigsData as JSON; empty: no such ads
    FIELD(std::string, moMulListCampaignIdsConfigs);  // "a;b"
    FIELD(bool, moMulEnableCampaignFilter) = false;   // only for players of the campaigns in the list
};

}  // namespace talmo
