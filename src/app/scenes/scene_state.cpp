// Where the player is, as play scripts read it.
#include "app/scenes/play_scene_manager.h"
#include "app/scenes/scene_controller.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

const StateValue screen("screen", [] {
    return PlaySceneManager::IsNullUnchecked() ? Value(Scenes::ActiveName())
                                      : Value(NameOf(PlaySceneManager::Instance().currentScene));
});
const StateValue popups("popups", [] {
    return Value(SceneController::IsNull() ? 0 : SceneController::Instance().PopupShowing);
});

}  // namespace
}  // namespace talmo
