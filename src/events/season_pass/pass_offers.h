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
class QuorellPassBuySkipField : public Component {
    COMPONENT(QuorellPassBuySkipField, Component);
    FIELD(Ref<Text>, getKeysTmp);
    FIELD(Ref<Image>, key);
    FIELD(Ref<Text>, keysTmp);
    FIELD(Ref<Text>, costTmp);

    void SetData(QuorellPass::SkipOffer offer);
};

// The premium track with keys on top. A bought one closes the popup in which it stands.
class QuorellPassBuyUltimateField : public Component {
    COMPONENT(QuorellPassBuyUltimateField, Component);
    FIELD(Ref<Text>, getKeysTmp);
    FIELD(Ref<Image>, key);
    FIELD(Ref<Text>, keysTmp);
    FIELD(Ref<Text>, priceTmp);

    void Show();
    void OnBuyClick();
    OPERATION(OnBuyClick);
};

// A tier for coins: alone, or beside the ultimate pack.
class QuorellPassSkipPopup : public InGamePopupBase {
    COMPONENT(QuorellPassSkipPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Skip Popup";
    FIELD(bool, showsUltimatePanel) = false;
    FIELD(Ref<Group>, skipPanel);
    FIELD(Ref<QuorellPassBuySkipField>, skipField);
    FIELD(Ref<Group>, ultimatePanel);
    FIELD(Ref<QuorellPassBuySkipField>, ultimateSkipField);
    FIELD(Ref<QuorellPassBuyUltimateField>, ultimateBuyUltimateField);

    void OnShow() override;
    void OnSkipClick();
    OPERATION(OnSkipClick);

protected:
    void OnCreate() override;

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
    FIELD(Ref<QuorellPassBuyUltimateField>, ultimateField);

    void OnShow() override;
    void OnBuyClick();
    OPERATION(OnBuyClick);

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
