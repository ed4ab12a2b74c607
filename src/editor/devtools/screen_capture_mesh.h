#pragma once
// Pictures of templates, each alone on a transparent ground.
#include "engine/core/game_object.h"
#include "engine/picture/pixels.h"

namespace talmo {

struct ScreenCaptureMesh {
    int width = 256, height = 256;
    int padding = 16;     // pixels around the object
    float tilt = 60;      // degrees from the horizon, looking down

    Pixels Capture(const GameObject& original) const;  // as a texture takes it; empty when nothing of it shows
};

}  // namespace talmo
