#pragma once
// Fits a loaded level to the player: the hardest kinds need not be caught, and more of the others lie on the board.
#include <functional>

#include "engine/core/task.h"
#include "net/sync/level_custom_info.h"

namespace talmo {

struct FoodInGameProps;
struct LevelMapDataVer1;

namespace LevelRelief {

using PropsOf = std::function<const FoodInGameProps*(const std::string& itemId)>;

// Spread over frames, as each kind costs some time. All three must live until the task ends.
Task Apply(LevelCustomRuntimeInfo& relief, LevelMapDataVer1& level, PropsOf propsOf);

}  // namespace LevelRelief
}  // namespace talmo
