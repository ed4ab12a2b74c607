#pragma once

namespace talmo::CameraConfig {

// How far the play camera stands off, by the hole's level.
float GetScaleByLevel(int level);

}  // namespace talmo::CameraConfig
