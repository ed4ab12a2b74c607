/*
 * Carries the game behind the cover from its start scene into Play. LoadPlaySceneFromLoading hands
 * the cover an action and starts it; that action runs the load task, which fills the bar, lets the
 * scene activate and then opens a level or the home screen. A restart loads the Loading scene
 * first and then takes the same path. LoadingSceneManager is a separate route that also waits for
 * the player's data and logs its steps.
 */
#include "app/scenes/scene_controller.h"

#include "app/localization/localize_data.h"
#include "app/neighbours.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/pause_controller.h"
#include "app/scenes/play_scene_manager.h"
#include "data/config/game_config_service.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "foundation/text/c_log.h"

namespace talmo {

DESCRIBE(SceneController)
DESCRIBE(LoadSceneManager)
DESCRIBE(LoadingSceneManager)

static const Fill restartGame(AppShell::restartGame, [] { SceneController::Instance().RestartGame(); });

CoverLoadingPopup& SceneController::coverBg() const { return CoverLoadingPopup::Instance(); }

void SceneController::OnStart() {
    LocalizeData::Init();
    // A copy that isn't the instance starts no load. After a restart, Restart starts it itself.
    if (IsInstance()) LoadPlaySceneFromLoading();
}

void SceneController::LoadPlaySceneFromLoading() {
    PauseController::ResetAllPauseProperties();
    // Ends a load task left from an earlier call, so that two of them don't drive the same bar.
    loadPlay_.Stop();
    // Set before StartCover, so that the action is in place when the cover comes to call it.
    coverBg().onCoverForLoadSceneAction = [this] { loadPlay_ = StartTask(IELoadPlaySceneFromLoading()); };
    coverBg().StartCover("", false, true);
}

Task SceneController::IELoadPlaySceneFromLoading() {
    constexpr float kLongestBar = 3;  // seconds; the bar fills in this time at the latest
    auto load = Scenes::Load(std::string(NameOf(SceneName::Play)));
    // The scene is held back until its progress reaches 0.9; the loop below then lets it in and
    // shows a full bar.
    load->allowActivation = false;
    for (float elapsed = 0; !load->IsDone(); elapsed += Time::Delta()) {
        // The larger of time and real progress counts: after 1.5 seconds with 0.2 loaded, the bar
        // stands at 0.5.
        coverBg().SetProgress(std::max(Clamp01(elapsed / kLongestBar), load->Progress()));
        if (load->Progress() >= 0.9f) {
            coverBg().SetProgress(1);
            load->allowActivation = true;
        }
        co_await NextFrame();
    }
    co_await NextFrame();
    if ((GameConfigService::IsForcePlay() || !HomeScreen::shown.IsFilled()) && !PlaySceneManager::IsNullUnchecked()) {
        PlaySceneManager::Instance().ForcePlay(false);  // the level takes the cover away
    } else {
        PlaySceneManager::Instance().ShowHome();
        co_await Seconds(0.1);
        // A level that has been started meanwhile has a cover of its own.
        if (PlaySceneManager::IsNullUnchecked() || PlaySceneManager::Instance().currentScene == PlayScene::Home)
            coverBg().EndCover(true);
    }
}

void SceneController::RestartGame() {
    // The time scale goes back to 1 even if a restart is already running.
    Time::SetScale(1);
    if (!restart_.IsRunning()) restart_ = StartTask(Restart());
}

Task SceneController::Restart() {
    auto load = Scenes::Load(std::string(NameOf(SceneName::Loading)));
    auto isDone = [load] { return load->IsDone(); };
    co_await Until(isDone);
    LoadPlaySceneFromLoading();
    // The popups that were counted went with the old scene, so the count starts again at zero.
    PopupShowing = 0;
    onRestarted.RaiseGuarded();
}

// --- LoadingSceneManager ----------------------------------------------------------------------------

void LoadingSceneManager::OnStart() { StartTask(Load()); }

// Only the two Until waits hold this up for something; the steps in the loops are just logged, one
// each frame. The scene starts loading before the data is checked, so both get ready side by side.
Task LoadingSceneManager::Load() {
    coverBg->StartCoverForce();
    CLog::Log("Open loading popup");
    CLog::Log("Load Play Scene...");
    auto load = Scenes::Load("Play");
    auto isDataValid = [] {
        return !DataManager::IsNull() && DataManager::Instance().IsGameDataValid() &&
               DataManager::Instance().LoginSuccess();
    };
    if (!isDataValid()) {
        CLog::Log("Getting data...");
        co_await Until(isDataValid);
    }
    CLog::Log("Get level success! Return 1");
    for (const char* step : {"Getting map data at level 1...", "Loading Map Tiles required...", "Loading asset for level 1"}) {
        CLog::Log(step);
        co_await NextFrame();
    }
    CLog::Log("Waiting for play scene active...");
    auto isDone = [load] { return load->IsDone(); };
    co_await Until(isDone);
    for (const char* step : {"Creating \"Simple\" Map...", "Instantiate objects in sight..."}) {
        CLog::Log(step);
        co_await NextFrame();
    }
    CLog::Log("Close loading popup");
    coverBg->EndCover(true);
}

}  // namespace talmo
