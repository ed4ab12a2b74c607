/*
 * Runs the settings switches, the pause popup and the quit popup, and plugs the pause and the
 * removal of ads into the level's HUD. The switches write to Constant::Setting when changed and
 * read from it when enabled. Resuming goes through an interstitial; quitting asks first in
 * QuitPopup, which then books the loss, lets the live events have their turn, shows an
 * interstitial and loads the home scene. In both popups `isLeaving_` stops a second tap until
 * OnShow clears it.
 */
#include "screens/flow/settings_popups.h"

#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "data/ids/build_constant.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/http.h"
#include "engine/core/language.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "gameplay/run/in_game_manager.h"
#include "net/events/live_event.h"
#include "screens/flow/language_popup.h"
#include "screens/flow/lost_panel.h"
#include "screens/hud/ui_in_game_manager.h"
#include "services/ads/ads_manager.h"
#include "shop/screens/offer_popups.h"

namespace talmo {

DESCRIBE(SettingSwitches)
DESCRIBE(SettingsPopup)
DESCRIBE(PausePopup)
DESCRIBE(QuitPopup)

static const Fill openPause(UIInGameManager::openPause, [] { Popups::Get<PausePopup>().OnShow(); });

static const Fill openRemoveAds(UIInGameManager::openRemoveAds, [] { Popups::Get<RemoveAdsPopup>().OnShow(); });
static const Fill isAdsRemoved(UIInGameManager::isAdsRemoved, &AdsManager::IsRemoveAds);
[[maybe_unused]] static const SignalToken adsRemoved = AdsManager::OnSetRemoveAdsCallback.Add([] {
    // Ads can be removed where no level HUD exists, so the instance is checked before it is used.
    if (!UIInGameManager::IsNullUnchecked()) UIInGameManager::Instance().CheckShowRemoveAds();
});

// --- Settings ---------------------------------------------------------------------------------------

void SettingSwitches::OnCreate() {
    using namespace Constant;
    sound->onChange.Add([](bool on) { Setting::SetSound(on); });
    music->onChange.Add([](bool on) { Setting::SetPlayMusic(on); });
    shake->onChange.Add([](bool on) { Setting::SetShake(on); });
}

void SettingSwitches::OnEnable() {
    using namespace Constant;
    // Set silently, since the onChange handlers are meant for the player's own switching and would
    // only write the same value back.
    sound->SetSilently(Setting::Sound());
    music->SetSilently(Setting::PlayMusic());
    shake->SetSilently(Setting::Shake());
    txtLanguage->text = Words::Made([] { return Language::Now().title; });
    txtId->text = "ID: " + std::to_string(DataManager::Instance().User().code);
    txtVer->text = Words::Of("0_Shared/VER", "Ver {VALUE}").With("{VALUE}", BuildConstant::AppVersion);
}

void SettingSwitches::OpenPolicy() { Device::OpenLink(policyAddress); }
void SettingSwitches::OnLanguageClick() { Popups::Get<LanguagePopup>().OnShow(); }

// --- Pause ------------------------------------------------------------------------------------------

void PausePopup::OnShow() {
    isLeaving_ = false;
    titleTmp->text = ZeroZuzirizo_Shared::LevelX(DataManager::Instance().CurrentLevel());
    InGamePopupBase::OnShow();
    txtVer->text = ZeroZuzirizo_Popup::Ver() + " " + std::string(BuildConstant::AppVersion);
}

void PausePopup::OnResumeClick() {
    // `exchange` returns the old value: the first call gets false and goes on, later ones get true
    // and stop.
    if (std::exchange(isLeaving_, true)) return;
    // The popup may be gone when the ad ends, so the callback holds a Ref and tests it.
    AdsManager::ShowInterstitial(AdsManager::InterAdsType::Resume_Level_IV, [self = Ref(this)] {
        if (self) self->OnClose();
    }, "Pause Popup", DataManager::Instance().CurrentLevel());
}

void PausePopup::OnQuitClick() { Popups::Get<QuitPopup>().OnShow(); }

// --- Giving up --------------------------------------------------------------------------------------

void QuitPopup::OnShow() {
    isLeaving_ = false;
    InGamePopupBase::OnShow();
    lostPanel->Show();
}

void QuitPopup::OnQuit() {
    // Stands before the loss is booked, so that two quick taps can't book it twice.
    if (std::exchange(isLeaving_, true)) return;
    LivesManager::DoSomethingAfterLoseLevel();
    InGameManager::Instance().SendResult(false);
    // Each step starts in the callback of the one before: events, then the ad, then the way home.
    // The scene changes last, so neither events nor ad are cut off by it.
    LiveEvents::TellInTurn(&LiveEvent::afterLoss, [self = Ref(this)] {
        AdsManager::ShowInterstitial(AdsManager::InterAdsType::Quit_Level, [self] {
            if (!self) return;
            self->OnClose();
            Popups::Get<PausePopup>().OnClose();
            PlaySceneManager::Instance().LoadHomeScene();
        }, "Pause Popup", DataManager::Instance().CurrentLevel());
    });
}

}  // namespace talmo
