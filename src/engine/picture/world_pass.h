#pragma once
// Draws what stands in the world, as one camera sees it.
#include "engine/picture/frame.h"

namespace talmo {

class Renderer;

namespace WorldPass {

std::vector<Renderer*>& All();  // that are shown
void DrawShadows();  // once a picture, where the main camera looks
void Draw(const CameraPass& view, bool shadows);

}  // namespace WorldPass
}  // namespace talmo
