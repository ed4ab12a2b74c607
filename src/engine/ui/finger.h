#pragma once
// How play scripts touch the screen: where a player's finger would, and only what it would reach.
#include <optional>
#include <string>

#include "engine/core/task.h"

namespace talmo {

class GameObject;

namespace Finger {
std::optional<Vec2> PointOn(GameObject& object, std::string& why);  // none: nothing would press it, and why
Task Press(Vec2 point);
}  // namespace Finger

}  // namespace talmo
