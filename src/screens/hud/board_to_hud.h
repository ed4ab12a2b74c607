#pragma once
#include "engine/ui/rect.h"

namespace talmo {

// A place on the board in the units of a rectangle of the HUD.
Vec2 BoardToHud(Vec3 onBoard, Rect& area);

}  // namespace talmo
