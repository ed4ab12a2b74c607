// Where the player is, as play scripts read it.
#include "app/scenes/play_scene_manager.h"
#include "engine/core/scene.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

const StateValue screen("screen", [] {
    return PlaySceneManager::IsNullUnchecked() ? Value(Scenes::ActiveName())
                                      : Value(NameOf(PlaySceneManager::Instance().currentScene));
});

}  // namespace
}  // namespace talmo
