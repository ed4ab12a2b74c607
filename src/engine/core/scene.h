#pragma once
// Scenes load by name from content/scenes over several frames. Loading one ends the last one.
#include <memory>
#include <string>

#include "engine/core/game_object.h"

namespace talmo {

class SceneLoad {
public:
    float Progress() const { return progress_; }  // stands at 0.9 until the scene is let in
    bool IsDone() const { return done_; }
    bool allowActivation = true;

private:
    friend class World;
    std::string name_;
    float progress_ = 0;
    bool done_ = false;
};

namespace Scenes {

// Never finishes inside this call. All destroy hooks of the old scene run before the first create hook of the new.
std::shared_ptr<SceneLoad> Load(std::string name);
std::string ActiveName();
const std::vector<GameObject*>& Roots();      // of the active scene
const std::vector<GameObject*>& KeptRoots();  // of those kept across scenes

}  // namespace Scenes
}  // namespace talmo
