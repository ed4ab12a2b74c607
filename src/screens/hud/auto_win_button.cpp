/*
 * Gives tester accounts a button that wins the running level. The account is checked at the start
 * and again at the click, and for others the owner is destroyed; OnUpdate shows the button only in
 * the level scene.
 */
#include "screens/hud/auto_win_button.h"

#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/ui/canvas.h"
#include "foundation/text/split.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {

DESCRIBE(AutoWinButton)

bool AutoWinButton::IsAccountTester() {
    // Before the data manager exists nobody counts as a tester.
    return !DataManager::IsNull() && IsInList(GameConfig::Now().LIST_ACCOUNTS_TEST, ',',
                                              std::to_string(DataManager::Instance().User().code));
}

void AutoWinButton::OnStart() {
    if (!IsAccountTester()) Destroy(&Owner());
}

void AutoWinButton::OnUpdate() {
    button->SetActive(!PlaySceneManager::IsNullUnchecked() && PlaySceneManager::Instance().currentScene == PlayScene::InGame);
}

void AutoWinButton::CompleteLevel() {
    if (!IsAccountTester()) return Destroy(&Owner());
    // The manager's existence is tested before its status is read.
    if (InGameManager::IsNullUnchecked()) Notify::Instance().OnShowToast("Cannot complete level. Try again later!");
    else if (InGameManager::Instance().GetStatus() != GameStatus::Playing) Notify::Instance().OnShowToast("Wait!");
    else InGameManager::Instance().AutoWin();
}

void AutoWinButton::OnDrag(const PointerEvent& event) {
    Rect& place = *Rect::Of(*button);
    // Pointer moves are divided by the canvas scale to keep the button under the finger: at scale
    // 2, a move of 10 shifts it by 5.
    place.SetPosition(place.position + event.moved / GetComponent<Canvas>()->Scale());
}

}  // namespace talmo
