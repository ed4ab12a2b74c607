// What stands in for rooms that are still to be built. Whoever fills one of these hooks takes it out here.
#include "app/neighbours.h"
#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "data/config/game_config_service.h"
#include "engine/core/templates.h"
#include "engine/motion/tween.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "level/loading/in_game_assets_data.h"
#include "level/map/level_map_data.h"
#include "level/neighbours.h"

namespace talmo {
namespace {

// Beyond the designed levels they come round again, until levels can be made on the device.
const Fill generateLevel(LevelNeighbours::generateLevel, [](std::shared_ptr<LevelMapDataBase>& made) -> Task {
    const std::vector<TextAsset>& designed = InGameManager::Instance().inGameAssetsData->localLevelList;
    if (designed.empty()) co_return;
    const int level = DataManager::Instance().CurrentLevel() - 1;
    made = LevelMapDataVer1::FromText(designed[std::size_t(level) % designed.size()].Text());
    co_return;
});

// Until there are popups for it, a won level leads to the next one and a lost one starts again.
void AfterTwoSeconds(void (PlaySceneManager::*next)(), std::string_view sign) {
    Destroy(Templates::Create(sign), 2.5f);  // by then the cover hides it
    Tween::Call(PlaySceneManager::Instance(), 2, [next] { (PlaySceneManager::Instance().*next)(); });
}
void LoseAtOnce() {
    GameSounds::play("Times_Up");
    InGameManager::Instance().ShowFailPopup();
}
const Fill won(LevelOutcome::won, [](const LevelOutcome::Win&) {
    InGameManager::Instance().PlayPhaoGiayFx();
    GameSounds::play("Level_Complete");
    const bool goesHome = HomeScreen::shown.IsFilled() && !GameConfigService::IsForcePlay();
    AfterTwoSeconds(goesHome ? &PlaySceneManager::LoadHomeScene : &PlaySceneManager::ForcePlayNextLevel, "level/won");
});
const Fill timeUp(LevelOutcome::timeUp, &LoseAtOnce);
const Fill exploded(LevelOutcome::exploded, &LoseAtOnce);
const Fill failed(LevelOutcome::failed, [] {
    InGameManager::Instance().SendResult(false);
    LevelCustomController::OnLevelFailed();
    AfterTwoSeconds(&PlaySceneManager::RetryCurrentLevel, "level/lost");
});

}  // namespace
}  // namespace talmo
