#pragma once
// The cameras of all scenes and how they make a picture; for frame.cpp.
#include <vector>

#include "engine/picture/frame.h"

namespace talmo {

class Camera;

namespace Cameras {

std::vector<Camera*>& All();
void DrawAll();                          // in their order, each with its stack
void DrawView(const CameraPass& view);  // without clearing

}  // namespace Cameras
}  // namespace talmo
