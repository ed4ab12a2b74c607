/*
 * Hides the banner on enable and brings it back on disable only if it was showing before.
 */
#include "services/ads/hide_banner_temp.h"

#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(HideBannerTemp)

void HideBannerTemp::OnEnable() {
    isBannerShowing_ = AdsManager::BannerShowed();
    if (isBannerShowing_) AdsManager::HideBanner();
}
void HideBannerTemp::OnDisable() {
    if (isBannerShowing_) AdsManager::ShowBanner();
}

}  // namespace talmo
