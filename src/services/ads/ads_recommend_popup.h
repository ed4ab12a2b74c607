#pragma once
// Tells a player before a few levels that ads will show, and offers to be rid of them. The level's intro asks:
//
//     if (AdsRecommendPopup::IsShowAdsRcm()) {
//         auto& popup = Popups::Get<AdsRecommendPopup>();
//         popup.PlayWithAdsAction = play;
//         popup.OnShow();
//     }
#include "app/popups/in_game_popup_base.h"
#include "engine/core/hook.h"

namespace talmo {

class AdsRecommendPopup : public InGamePopupBase {
    COMPONENT(AdsRecommendPopup, InGamePopupBase);
    static constexpr std::string_view File = "Ads Recommend Popup";

    std::function<void()> PlayWithAdsAction;  // starts the level

    static bool IsShowAdsRcm();
    static inline Hook<void()> openOffer{"AdsRecommendPopup::openOffer"};  // the shop's offer without ads

    void OnShow() override;
    void ShowSample() override { InGamePopupBase::OnShow(); }
    void OnPlayWithAds();
    void CheckOffer();
    OPERATION(OnPlayWithAds);
    OPERATION(CheckOffer);
};

}  // namespace talmo
