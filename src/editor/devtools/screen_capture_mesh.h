#pragma once
// Pictures of what stands on boards, each alone on a transparent ground.
#include "engine/core/game_object.h"
#include "engine/picture/pixels.h"
#include "level/items/item_transform_data.h"

namespace talmo {

struct ScreenCaptureMesh {
    int width = 256, height = 256;
    int padding = 16;     // pixels around the object
    float tilt = 60;      // degrees from the horizon, looking down

    // As a texture takes it; empty when nothing of it shows.
    Pixels CaptureMeshWithPadding(const GameObject& original) const;
    Pixels CaptureMeshWithPadding(const std::vector<ItemTransformData>& items) const;

private:
    Pixels Photograph(GameObject& studio) const;  // which ends with it
};

}  // namespace talmo
