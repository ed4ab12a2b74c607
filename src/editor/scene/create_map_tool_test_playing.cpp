/*
 * Takes the designer from the editor into the game and back, in an object that outlives the change
 * of scene. ChangeToPlayScene has unsaved work dealt with and checks the saved level, then
 * IELoadPlayScene waits for the game to be ready before it starts that level. ChangeToEditScene
 * stops this task and resets speed, pause and cover before the editor loads. The fills at the top
 * make the game read levels through the editor's data.
 */
#include "editor/scene/create_map_tool_test_playing.h"

#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/pause_controller.h"
#include "app/scenes/play_scene_manager.h"
#include "app/scenes/scene_controller.h"
#include "data/ids/build_constant.h"
#include "data/lives/lives_manager.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/create_map_tool_manager.h"
#include "engine/core/run_options.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "foundation/text/any_text.h"
#include "foundation/time/system_real_time.h"
#include "level/neighbours.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(CreateMapTool_TestPlaying)

namespace {

constexpr const char* kEditor = "TestScene";

const Fill isLocalLevel(LevelNeighbours::isLocalLevel, [] { return Run::Options().editor; });
const Fill loadEditorsLevel(LevelNeighbours::loadEditorsLevel, [](int level, int version) {
    // While a map version is being tested, a request for another one gets null: with 2 tested,
    // version 1 isn't loaded.
    const bool isWanted = !ChangeMapVersionTesting::IsTesting() || ChangeMapVersionTesting::testingMapVersion == version;
    return isWanted ? CreateMapData::LoadMapData(level, version) : nullptr;
});

void Tell(const std::string& message) { CreateMapPopup::Instance().OnShow("CẢNH BÁO", message, {"OK", {}}); }

}  // namespace

void CreateMapTool_TestPlaying::OnUpdate() {
    whilePlaying->SetActive(Scenes::ActiveName() != kEditor);
    if (Input::KeyWentDown(Key::Backquote)) changeTimeScaleMode = true;
    if (Input::KeyWentUp(Key::Backquote)) changeTimeScaleMode = false;
    // Counts on the digit keys being consecutive in Key: Digit0 + 3 is the key 3 and sets the
    // scale to 3. The lowest pressed digit wins.
    for (int digit = 1; digit <= 9 && (whilePlaying->IsActive() || changeTimeScaleMode); ++digit)
        if (Input::KeyWentDown(Key(int(Key::Digit0) + digit))) return Time::SetScale(float(digit));
}

void CreateMapTool_TestPlaying::ChangeToPlayScene() {
    CreateMapToolManager::Instance().AskToSave([this] {
        const std::string level = CreateMapData::Instance().CachedEditingLevel.value_or("");
        const auto number = ParseInt(level);
        const bool isPlayed = number && *number > 0 && std::to_string(*number) == level;  // the game would start 12 for "012"
        // Checks the saved level and not the board, since the designer may have declined to save
        // and the game plays what is saved.
        const auto saved = isPlayed ? CreateMapData::LoadMapData(*number, 1) : nullptr;
        if (!saved) return Tell("Level '" + level + "' chưa được lưu với một số!");
        if (const std::string fault = saved->FindFault(); !fault.empty()) return Tell("Level " + level + ": " + fault);
        StartTask(IELoadPlayScene(*number));
    });
}

Task CreateMapTool_TestPlaying::IELoadPlayScene(int level) {
    Frame::SetSize(521, 972);
    // The first time the game starts up as it does for players.
    const auto load = Scenes::Load(SceneController::IsNull() ? "Loading" : "Play");
    const auto isLoaded = [load] { return load->IsDone(); };
    co_await Until(isLoaded);
    // Set before the wait below, so that a play scene that starts by itself already finds the
    // right level.
    DataManager::Instance().Game().level = level;
    DataManager::Instance().Game().forceRemoveAds = true;
    AdsManager::SetRemoveAds();
    LivesManager::AddUnlimitedLivesTime(24 * 60 * 60, SystemRealTime::DateTimeNow(), SourceSinkTypeEnum::CSKH, false);
    // A loaded scene isn't enough: its manager must exist and the cover must be gone.
    co_await Until([] { return !PlaySceneManager::IsNullUnchecked() && !CoverLoadingPopup::IsShowing; });
    // A scene that is already in the game has started the level itself and isn't started twice.
    if (PlaySceneManager::Instance().currentScene != PlayScene::InGame) PlaySceneManager::Instance().PlayCurrentLevel(true);
}

void CreateMapTool_TestPlaying::ChangeToEditScene() {
    // The task may still be waiting, and would otherwise go on to start a level after the return.
    StopAllTasks();
    Time::SetScale(1);
    changeTimeScaleMode = false;
    PauseController::ResetAllPauseProperties();
    AppShell::playOrStopMusic(false);
    CoverLoadingPopup::Instance().Owner().SetActive(false);
    // IELoadPlayScene waits for this flag to be false, so it is cleared along with the cover for
    // the next test play.
    CoverLoadingPopup::IsShowing = false;
    Frame::SetSize(1728, 972);
    Scenes::Load(kEditor);
}

}  // namespace talmo
