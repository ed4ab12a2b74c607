/*
 * Finds the ground a camera shows by casting rays through the middle and corners of its picture
 * down to height 0.
 */
#include "gameplay/camera/camera_view.h"

#include "engine/picture/camera.h"

namespace talmo {

DESCRIBE(CameraView)

GroundView::GroundView(const Camera* camera) {
    if (!camera) return;
    const Vec2 size = camera->PixelSize();
    const auto ground = [&](float x, float y) {
        // A ray that yields no point at that height counts as hitting the origin.
        return camera->ScreenRay({x * size.x, y * size.y}).AtHeight(0).value_or(Vec3(0));
    };
    center_ = ground(0.5f, 0.5f);
    corners_[0] = ground(0, 1);
    corners_[1] = ground(1, 1);
    corners_[2] = ground(0, 0);
    corners_[3] = ground(1, 0);
}

BoardView::Area GroundView::Area(float widening) const {
    const Vec3 topLeft = TopLeft(widening), topRight = TopRight(widening);
    const Vec3 bottomLeft = BottomLeft(widening), bottomRight = BottomRight(widening);
    // A tilted camera sees a trapezoid, wider at the far edge, so the box takes the outermost
    // corner on each side.
    return {{std::min(bottomLeft.x, topLeft.x), 0, std::min(bottomLeft.z, bottomRight.z)},
            {std::max(topRight.x, bottomRight.x), 0, std::max(topLeft.z, topRight.z)}};
}

GroundView CameraView::Ground() const { return GroundView(cam ? cam.Get() : Camera::Main()); }
void CameraView::Reset() { cam = Camera::Main(); }

}  // namespace talmo
