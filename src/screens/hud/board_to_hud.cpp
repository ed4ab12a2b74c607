/*
 * Turns a place on the board into one inside a HUD rectangle by way of the screen, or into zero
 * without a main camera.
 */
#include "screens/hud/board_to_hud.h"

#include "engine/picture/camera.h"

namespace talmo {

Vec2 BoardToHud(Vec3 onBoard, Rect& area) {
    Camera* camera = Camera::Main();
    return camera ? area.FromScreen(Vec2(camera->WorldToScreen(onBoard))) : Vec2(0);
}

}  // namespace talmo
