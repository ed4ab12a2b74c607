/*
 * Declares the component that shows and stores the settings, and the popups around it. PausePopup
 * leads to QuitPopup, which opens over it and closes both when the level is given up.
 */
#pragma once
// The settings, at home and in a level; the pause of a level; and the question before it is given up.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class LostPanel;
class Text;
class Toggle;

// Three switches that keep themselves.
class SettingSwitches : public Component {
    COMPONENT(SettingSwitches, Component);
    FIELD(Ref<Toggle>, sound);
    FIELD(Ref<Toggle>, music);
    FIELD(Ref<Toggle>, shake);
    FIELD(Ref<Text>, txtLanguage);
    FIELD(Ref<Text>, txtId);
    FIELD(Ref<Text>, txtVer);

    void OpenPolicy();
    void OnLanguageClick();
    OPERATION(OpenPolicy);
    OPERATION(OnLanguageClick);

    // Not const, so it can be replaced at run time; OpenPolicy reads it at each click.
    static inline std::string policyAddress = "https://talmo.example/privacy";

protected:
    void OnCreate() override;
    void OnEnable() override;
};

class SettingsPopup : public InGamePopupBase {
    COMPONENT(SettingsPopup, InGamePopupBase);
    static constexpr std::string_view File = "Settings Popup";
};

class PausePopup : public InGamePopupBase {
    COMPONENT(PausePopup, InGamePopupBase);
    static constexpr std::string_view File = "Pause Popup";
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<Text>, txtVer);

    void OnShow() override;
    // Closing the pause means resuming, so it takes the same way through the ad and the guard.
    void OnCloseClick() override { OnResumeClick(); }
    void OnResumeClick();
    void OnQuitClick();
    OPERATION(OnResumeClick);
    OPERATION(OnQuitClick);

protected:
    // QuitPopup needs no override of its own while it lies over this popup, which stays open
    // beneath it.
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::PausePopupOpening; }

private:
    // Cleared only in OnShow, so the popup must be opened through it to be able to resume again.
    bool isLeaving_ = false;
};

class QuitPopup : public InGamePopupBase {
    COMPONENT(QuitPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quit Popup";
    FIELD(Ref<LostPanel>, lostPanel);

    void OnShow() override;
    void OnQuit();
    OPERATION(OnQuit);

private:
    // Covers the wait for events and ad after OnQuit.
    bool isLeaving_ = false;
};

}  // namespace talmo
