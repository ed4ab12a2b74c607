#pragma once
// The popups over the season pass: what it sells, and the question before rewards are left behind.
#include "app/popups/in_game_popup_base.h"
#include "events/season_pass/quorell_pass.h"

namespace talmo {

class ButtonUIBase;
class FrameRewardUI;
class PlayerNameController;
class NameDisplay;
class Text;
class TimeCountDownFormatDHM;
class Image;

// The keys of the tier that is being filled, for coins.
class QuorellPassSkipPopup : public InGamePopupBase {
    COMPONENT(QuorellPassSkipPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Skip Popup";
    FIELD(Ref<Text>, getKeysTmp);
    FIELD(Ref<Image>, key);
    FIELD(Ref<Text>, keysTmp);
    FIELD(Ref<Text>, costTmp);

    void OnShow() override;
    void OnSkipClick();
    OPERATION(OnSkipClick);

private:
    QuorellPass::SkipOffer offer_{};
};

class QuorellPassQuitWarningPopup : public InGamePopupBase {
    COMPONENT(QuorellPassQuitWarningPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Quit Popup";

    std::function<void()> OnQuitClickCallback;

    void OnQuitClick();
    OPERATION(OnQuitClick);
};

// The premium track, alone or with keys.
class QuorellPassBuyV2Popup : public InGamePopupBase {
    COMPONENT(QuorellPassBuyV2Popup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Buy V2 Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(std::vector<Ref<GameObject>>, whileItRuns);  // what only a running pass brings
    FIELD(Ref<FrameRewardUI>, frame);
    FIELD(Ref<Text>, frameTmp);
    FIELD(Ref<NameDisplay>, name);
    FIELD(Ref<PlayerNameController>, nameStyle);
    FIELD(Ref<Text>, livesTmp);
    FIELD(Ref<Text>, livesDetailTmp);
    FIELD(Ref<Text>, coinsTmp);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Text>, priceTmp);
    FIELD(Ref<Image>, key);
    FIELD(Ref<Text>, keysTmp);
    FIELD(Ref<Text>, getKeysTmp);
    FIELD(Ref<Text>, ultimatePriceTmp);

    void OnShow() override;
    void OnBuyClick();
    void OnBuyUltimateClick();
    OPERATION(OnBuyClick);
    OPERATION(OnBuyUltimateClick);

protected:
    void OnEnable() override;

private:
    void ShowBenefits();
};

// The premium track by itself, with its larger number of lives in front.
class QuorellPassBuyPopup : public InGamePopupBase {
    COMPONENT(QuorellPassBuyPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Buy Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<FrameRewardUI>, frame);
    FIELD(Ref<Text>, liveTmp);
    FIELD(Ref<Text>, priceTmp);

    void OnShow() override;
    void OnBuyClick();
    OPERATION(OnBuyClick);
};

}  // namespace talmo
