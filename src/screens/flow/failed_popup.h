/*
 * Declares a popup whose buttons each lead out of the lost level, with one private flag that lets
 * a single one of them win.
 */
#pragma once
// A lost level: try again, with boosters or a grown hole, or go home.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class EndGameBannerController;
class LostPanel;
class Text;
class UIPreBoosterToggle;

class FailedPopup : public InGamePopupBase {
    COMPONENT(FailedPopup, InGamePopupBase);
    static constexpr std::string_view File = "Failed Popup";
    FIELD(Ref<Text>, title);
    FIELD(Ref<LostPanel>, lostPanel);
    FIELD(Ref<GameObject>, playLv3Button);
    FIELD(Ref<UIPreBoosterToggle>, lightningToggle);
    FIELD(Ref<UIPreBoosterToggle>, chronoToggle);
    FIELD(Ref<EndGameBannerController>, endGameBannerController);

    void OnShow() override;
    void OnClose() override;
    void OnPlayClick();
    void OnPlayLv3Click();
    void OnCloseClick() override;
    OPERATION(OnPlayClick);
    OPERATION(OnPlayLv3Click);

protected:
    void ResetBeforeOnShowAnim() override;
    void OnCompleteShow() override;

private:
    void ShowIntersAndRestart();
    // `startZaduLevel` is 1 for a plain retry and 3 after the rewarded ad.
    void OnPlaySuccess(int startZaduLevel);
    // True from the moment a way out is taken; OnShow clears it for the next loss.
    bool isLeaving_ = false;
};

}  // namespace talmo
