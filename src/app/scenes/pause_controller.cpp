/*
 * Keeps one flag for each pause reason and stops or resumes the level from all of them together.
 * SetPauseCondition changes a flag and applies the result at once; SetPausing and
 * ResetAllPauseProperties only change flags, until CheckAndResetPauseValue is called.
 */
#include "app/scenes/pause_controller.h"

#include <array>

#include "app/scenes/play_scene_manager.h"
#include "engine/core/trace.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo::PauseController {
namespace {

std::array<bool, 8> reasons{};

}  // namespace

void SetPauseCondition(PauseConditionType type, bool isActive) {
    if (std::size_t(type) < reasons.size()) reasons[std::size_t(type)] = isActive;
    CheckAndResetPauseValue();
}

bool GetPauseCondition(PauseConditionType type) { return std::size_t(type) < reasons.size() && reasons[std::size_t(type)]; }
bool Pausing() { return std::find(reasons.begin(), reasons.end(), true) != reasons.end(); }
void SetPausing(bool all) { reasons.fill(all); }
bool PauseByTUT() { return GetPauseCondition(PauseConditionType::PauseByTut); }
void ResetAllPauseProperties() { reasons.fill(false); }
// With a lesson and a popup both active, closing the popup leaves the level paused; it resumes
// when the last flag is cleared.
void CheckAndResetPauseValue() { SetTimescaleForGame(Pausing()); }

void SetTimescaleForGame(bool isPause) {
    if (PlaySceneManager::IsNullUnchecked() || InGameManager::IsNullUnchecked()) return;
    // Outside a level the flags are still kept, but nothing is paused or resumed.
    if (PlaySceneManager::Instance().currentScene != PlayScene::InGame) return;
    if (isPause) InGameManager::Instance().Pause();
    else InGameManager::Instance().Resume();
}

void LogAll() {
    for (std::size_t i = 0; i < reasons.size(); ++i)
        Log::Trace(std::string(NameOf(PauseConditionType(i))) + ":" + (reasons[i] ? "True" : "False"));
}

}  // namespace talmo::PauseController
