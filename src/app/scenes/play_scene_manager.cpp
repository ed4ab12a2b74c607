/*
 * Switches the game between home and a level, and asks for live events while home is shown. Play
 * starts a level at once, whereas LoadHomeScene goes through the cover: the level is released when
 * the screen is hidden, and home appears a moment later. goesHome_ links the two, since a level
 * started in between cancels the way home. currentScene tells PauseController whether its reasons
 * apply to the level.
 */
#include "app/scenes/play_scene_manager.h"

#include "app/buttons/menu_buttons_controller.h"
#include "app/neighbours.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "level/loading/download_theme_controller.h"
#include "net/account/fb_manager.h"
#include "net/account/login.h"
#include "net/events/live_event.h"
#include "net/sync/all_event_data.h"

namespace talmo {

DESCRIBE(PlaySceneManager)
DESCRIBE(HomeManager)

static const Fill notStarted(LevelOutcome::notStarted, [] {
    // The events hear of it even when there is no scene to lead home.
    LiveEvents::Tell(&LiveEvent::levelNeverBegan);
    if (PlaySceneManager::IsNullUnchecked()) return;
    PlaySceneManager::Instance().LoadHomeScene();
    Notify::Instance().SomethingWrong();
});

CoverLoadingPopup& PlaySceneManager::coverBg() const { return CoverLoadingPopup::Instance(); }

// --- Levels ---------------------------------------------------------------------------------------

void PlaySceneManager::PlayCurrentLevel(bool resetProgressBar) {
    Play(DataManager::Instance().CurrentLevel(), resetProgressBar);
    LiveEvents::BeginLevel();
    MenuButtonsController::IsShowed = false;
    if (GameConfig::Now().ONLY_SHOW_BANNER_INGAME) AppServices::restartBanner();
}

void PlaySceneManager::Play(int level, bool resetProgressBar) {
    goesHome_ = false;  // whoever starts a level while the cover closes wants to play
    DataManager::Instance().Game().playerSkill.BeginTry();
    inGameManager->Owner().SetActive(true);
    inGameManager->PlayLevel(level, resetProgressBar);
    homeManager->SetActive(false);
    // Until this is set, PauseController leaves the level alone.
    currentScene = PlayScene::InGame;
}

void PlaySceneManager::RetryCurrentLevel() {
    AppShell::playOrStopMusic(true);
    // The old level has to be released before the same one is built again.
    ReleasePlay();
    PlayCurrentLevel(true);
}

void PlaySceneManager::ReleasePlay() {
    inGameManager->ReleaseAll();
    LevelExtras::forceEndBoosters();
    inGameManager->Resume();  // a popup that closes from now on no longer reaches the level
    // From here PauseController neither pauses nor resumes the level, so one left paused would
    // stay so without the Resume above.
    currentScene = PlayScene::Home;
}

void PlaySceneManager::ForcePlay(bool resetProgressBar) {
    // A filled hook takes over the start entirely; otherwise the current level is played.
    if (HomeScreen::forcePlay.IsFilled()) HomeScreen::forcePlay(resetProgressBar);
    else PlayCurrentLevel(resetProgressBar);
}

void PlaySceneManager::ForcePlayNextLevel() {
    // No level number is raised here: PlayCurrentLevel plays whatever CurrentLevel() returns by
    // then.
    ReleasePlay();
    EventManager::Instance().OnTUT(0);
    ForcePlay(true);
}

// --- Home -----------------------------------------------------------------------------------------

void PlaySceneManager::LoadHomeScene() {
    // Checked three times on the way: after one frame, when the screen is hidden and before home
    // is shown. Play clears it, so whichever check comes next gives up.
    goesHome_ = true;
    StartTask(ReturnHome());
}

Task PlaySceneManager::ReturnHome() {
    inGameManager->StopOutcomes();
    co_await NextFrame();
    if (!goesHome_) co_return;
    // The cover outlives this scene, which a restart may end before the screen is hidden.
    Ref<PlaySceneManager> self = this;
    coverBg().onBeforeCoverAction = [self] {
        if (self && self->goesHome_) self->ReleasePlay();
        // Popups are released even if a new level has cancelled the return.
        LevelExtras::releasePopups();
    };
    // With the cover's default durations the level is released at 0.35 seconds and home is shown
    // at 0.85, while the screen is still hidden. Both actions must be in place before StartCover.
    coverBg().Setup([self] { if (self && self->goesHome_) self->ShowHome(); }, {});
    coverBg().StartCover("", true, true);
    if (!EventManager::IsNull()) EventManager::Instance().OnTUT(0);
}

void PlaySceneManager::ShowHome() {
    inGameManager->SetStatus(GameStatus::Default);
    inGameManager->Owner().SetActive(false);
    homeManager->SetActive(true);
    HomeScreen::shown();
    AppShell::playOrStopMusic(true);
    LiveEvents::Tell(&LiveEvent::atHome);
}

// --- Social login ---------------------------------------------------------------------------------

FbManager& PlaySceneManager::Fb() {
    // Looked up at first use and then kept; the component has to sit on the same object.
    if (!fbManager) fbManager = GetComponent<FbManager>();
    return *fbManager;
}
void PlaySceneManager::LoginFb() { Fb().LoginWithFacebook(); }
void PlaySceneManager::LogoutFb() { Fb().LogOut(); }
bool PlaySceneManager::FbIsLoggedIn() { return Fb().IsLoggedIn(); }
void PlaySceneManager::GetListFriend() { Fb().GetFriendsList(); }

// --------------------------------------------------------------------------------------------------

void HomeManager::OnCreate() {
    // Each handler added here is removed in OnDestroy, or a signal would call a HomeManager that
    // is gone. A new one belongs in both.
    Login::OnLogin.Add(this, &HomeManager::AskForEvents);                        // with the link the last answer may be lost
    SystemRealTime::OnGetSystemTimeEvent.Add(this, &HomeManager::AskForEvents);  // again after a sleep
    SCGetAllEventData::OnHandled.Add(this, &HomeManager::OnEventsKnown);
}

void HomeManager::OnDestroy() {
    Login::OnLogin.Remove(this, &HomeManager::AskForEvents);
    SystemRealTime::OnGetSystemTimeEvent.Remove(this, &HomeManager::AskForEvents);
    SCGetAllEventData::OnHandled.Remove(this, &HomeManager::OnEventsKnown);
}

void HomeManager::OnEnable() {
    DownloadThemeController& themes = DownloadThemeController::Instance();
    themes.CheckAndDownloadPresets();
    // Starts the returned theme and all below it, highest first: 3 gives 3, 2, 1, and 0 gives
    // none.
    for (int theme = GameConfigService::GetDownloadNextTheme(DataManager::Instance().CurrentLevel()); theme >= 1; --theme)
        themes.StartDownloadTheme(theme);
    AskForEvents();
}

// The server tells how long each event still runs: without its clock nobody knows when that is.
// A question without an answer follows the player into his level, whose win counts only in events that the game knows.
void HomeManager::AskForEvents() {
    // A hidden home starts no new question, but repeats one that is still awaited.
    if (!Owner().IsActive() && !isAnswerAwaited_) return;
    // Noted before it is known whether the question can be sent. Without a login or the system
    // time it stays pending, and the signals added in OnCreate bring it back here.
    isAnswerAwaited_ = true;
    if (DataManager::Instance().LoginSuccess() && !SystemRealTime::IsAwaited()) CSGetAllEventData::Today().Send();
}

}  // namespace talmo
