/*
 * Shows what a lost level cost and leads the player out of it: a plain retry, a retry with a
 * higher starting level for a rewarded ad, or the home scene. Both retries first pass through
 * WithALife, which sends a player without lives to the refill popup. They then meet in
 * OnPlaySuccess, which closes the popup, hands over the boosters and reloads the level. The ways
 * out share isLeaving_, so only the first to claim it goes through.
 */
#include "screens/flow/failed_popup.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/config/game_config_service.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "engine/ui/text.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "net/events/live_event.h"
#include "screens/banner/end_game_banner.h"
#include "screens/flow/lost_panel.h"
#include "screens/flow/no_more_lives_popup.h"
#include "screens/flow/pre_booster_toggle.h"
#include "screens/flow/start_level.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(FailedPopup)

namespace {
const Fill failed(LevelOutcome::failed, [] {
    Popups::Get<FailedPopup>().OnShow();  // while all that is lost is known still
    InGameManager::Instance().SendResult(false);
    LevelCustomController::OnLevelFailed();
    LivesManager::DoSomethingAfterLoseLevel();
});
}  // namespace

// The check waits until the lives data has been brought up to date. With a life, `play` runs at
// once; without one, `afterRefill` is handed to the refill popup, which runs it after a successful
// refill. An empty `afterRefill` leaves the player to press the button again.
void WithALife(std::function<void()> play, std::function<void()> afterRefill) {
    LivesManager::CheckAndResetAllData({}, {}, true, [play, afterRefill] {
        if (LivesManager::CheckCanPlay(SystemRealTime::DateTimeNow())) play();
        else Popups::Get<NoMoreLivesPopup>().InitAndShow(afterRefill);
    });
}

void FailedPopup::OnShow() {
    // Left true by the last way out, it would block the buttons of this showing.
    isLeaving_ = false;
    title->text = Words::Of("9_Popups/FAILED_POPUP.TITLE", "Level {VALUE} failed")
                      .With("{VALUE}", DataManager::Instance().CurrentLevel());
    playLv3Button->SetActive(GameConfigService::ZaduLv3Unlocked() &&
                             AdsManager::CanShowRewardNow(AdsManager::RewardAdsType::Play_Lv3_RW));
    AudioManager::Instance().PlayOrStopBGMusic(false, false);
    AudioManager::Instance().Play(AudioManager::SoundName::Level_Lose);
    InGamePopupBase::OnShow();
    lightningToggle->Reset();
    chronoToggle->Reset();
    lostPanel->Show();
    LiveEvents::TellInTurn(&LiveEvent::afterLoss, [] {});
}

void FailedPopup::ResetBeforeOnShowAnim() {
    // The banner takes part of the screen, so the content's scale is set before the base class
    // prepares its opening animation.
    DefaultContentLocalScale = Vec3(endGameBannerController->MakeRoom());
    InGamePopupBase::ResetBeforeOnShowAnim();
}

void FailedPopup::OnClose() {
    endGameBannerController->Leave();
    InGamePopupBase::OnClose();
}

void FailedPopup::OnCompleteShow() {
    InGamePopupBase::OnCompleteShow();
    endGameBannerController->Show();
}

void FailedPopup::OnPlayClick() {
    const auto restart = [self = Ref(this)] {
        if (self) self->ShowIntersAndRestart();
    };
    // The same restart serves both cases, so a player who refills goes straight on into the level.
    WithALife(restart, restart);
}

void FailedPopup::ShowIntersAndRestart() {
    // The exchange gives back the old value: the first tap reads false and goes on, a second reads
    // true and stops before another ad is asked for.
    if (std::exchange(isLeaving_, true)) return;
    AdsManager::ShowInterstitial(AdsManager::InterAdsType::Try_Level_Again_IV, [self = Ref(this)] {
        if (self) self->OnPlaySuccess(1);
    }, "Failed Popup", DataManager::Instance().CurrentLevel());
}

void FailedPopup::OnPlayLv3Click() {
    WithALife([self = Ref(this)] {
        if (!AdsManager::IsVideoRewardAvailable())
            return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
        AdsManager::ShowVideoReward(AdsManager::RewardAdsType::Play_Lv3_RW, [self] {
            // The flag is claimed only once the reward arrives, so until then the other buttons
            // still work. If one of them has been used meanwhile, the reward starts nothing.
            if (self && !std::exchange(self->isLeaving_, true)) self->OnPlaySuccess(3);
        }, "Play Lv3 Failed Popup RW", DataManager::Instance().CurrentLevel());
    }, {});
}

void FailedPopup::OnPlaySuccess(int startZaduLevel) {
    OnClose();
    // Boosters and starting level are set before the retry, so that the new run can begin with
    // them.
    UIPreBoosterToggle::Apply(*lightningToggle, *chronoToggle);
    InGameManager::Instance().SetDefaultLevel(startZaduLevel);
    PlaySceneManager::Instance().RetryCurrentLevel();
    AudioManager::Instance().Play(AudioManager::SoundName::Level_Start_Button);
}

void FailedPopup::OnCloseClick() {
    if (std::exchange(isLeaving_, true)) return;
    // Home is loaded from the ad's callback, not beside it; the popup may be gone by then, hence
    // the check of `self`.
    AdsManager::ShowInterstitial(AdsManager::InterAdsType::Lose_Level_IV, [self = Ref(this)] {
        if (!self) return;
        self->OnClose();
        PlaySceneManager::Instance().LoadHomeScene();
    }, "Failed Popup", DataManager::Instance().CurrentLevel());
}

}  // namespace talmo
