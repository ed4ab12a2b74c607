// What stands in for rooms that are still to be built. Whoever fills one of these hooks takes it out here.
#include "app/neighbours.h"
#include "app/scenes/play_scene_manager.h"
#include "data/config/game_config_service.h"
#include "engine/core/templates.h"
#include "engine/motion/tween.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {
namespace {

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
