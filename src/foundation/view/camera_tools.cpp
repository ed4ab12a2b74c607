/*
 * Measures what a camera shows and finds where screen points meet the ground. The corner functions
 * turn a share of the camera's pixel size into a point and pass it to GetCornerOnPlane; the view
 * ratios divide by the visible size through InViews. A missing camera leads to a log entry and
 * zero, except in CameraFit, which then does nothing.
 */
#include "foundation/view/camera_tools.h"

#include "engine/core/log.h"

namespace talmo {

DESCRIBE(CameraFit)
namespace {

constexpr const char* kNoCamera = "Main camera is missing!";

Vec3 CornerAt(const Camera* camera, Vec2 share, float paddingX, float paddingY) {
    // A missing camera is passed on with zero pixels, since GetCornerOnPlane does the warning.
    const Vec2 pixels = camera ? camera->PixelSize() * share : Vec2(0);
    return CameraUtility::GetCornerOnPlane(camera, pixels.x + paddingX, pixels.y + paddingY);
}

float InViews(float size, float view) {
    if (view > 0) return size / view;
    Log::Error(kNoCamera);
    return 0;
}

}  // namespace

void CameraFit::OnCreate() {
    if (!mainCam) return;
    const Vec2 screen = Frame::Size();
    const float shape = screen.y / screen.x, baseShape = screenHeightBase / screenWidthBase;
    // The visible width is the height divided by the shape, so the size must grow with the shape
    // to keep it. With the default bases, a 1080 by 2340 screen has shape 2.167 against 1.778, and
    // the size goes from 10 to about 12.19. Wider screens keep the camera's own size.
    if (shape > baseShape) mainCam->orthographicSize = shape * orthographicSizeBase / baseShape;
}

namespace CameraUtility {

float Height() {
    const Camera* camera = Camera::Main();
    if (!camera) {
        Log::Error(kNoCamera);
        return 0;
    }
    if (!camera->orthographic) {
        Log::Warning("Height is not meaningful for perspective cameras!");
        return 0;
    }
    return camera->orthographicSize * 2;
}

float Width() {
    const float height = Height();
    if (height <= 0) {
        Log::Error("Cannot compute the width: the height is 0 or the main camera is missing!");
        return 0;
    }
    // The width follows from the height and the screen's proportions, so it is as tied to an
    // orthographic main camera as Height is.
    return height * Frame::Size().x / Frame::Size().y;
}

Vec3 GetCornerOnPlane(const Camera* camera, float screenX, float screenY) {
    if (!camera) {
        Log::Warning("Camera is missing!");
        return Vec3(0);
    }
    const Vec3 near = camera->ScreenToWorld({screenX, screenY, camera->nearDistance});
    const Vec3 far = camera->ScreenToWorld({screenX, screenY, camera->farDistance});
    if (near.y == far.y) return near;  // looks along the ground and never meets it
    // The factor is the share of the way from near to far at which y reaches 0: from 10 down to
    // -90 it is 10 / 100, a tenth. It is not limited to 0..1, so the point may lie outside the
    // camera's depth range.
    return near + (far - near) * near.y / (near.y - far.y);
}

Vec3 LeftTop(const Camera* camera, float x, float y) { return CornerAt(camera, {0, 1}, x, y); }
Vec3 RightTop(const Camera* camera, float x, float y) { return CornerAt(camera, {1, 1}, x, y); }
Vec3 LeftBottom(const Camera* camera, float x, float y) { return CornerAt(camera, {0, 0}, x, y); }
Vec3 RightBottom(const Camera* camera, float x, float y) { return CornerAt(camera, {1, 0}, x, y); }
Vec3 Center(const Camera* camera, float x, float y) { return CornerAt(camera, {0.5f, 0.5f}, x, y); }

}  // namespace CameraUtility

namespace ScreenUtility {

float ScreenHeightToScreenViews(float screenHeight) { return InViews(screenHeight, CameraUtility::Height()); }
float ScreenWidthToScreenViews(float screenWidth) { return InViews(screenWidth, CameraUtility::Width()); }
float WorldHeightToScreenViews(float worldHeight) {
    const Camera* camera = Camera::Main();
    return InViews(worldHeight, camera ? camera->orthographicSize * 2 : 0);
}

}  // namespace ScreenUtility
}  // namespace talmo
