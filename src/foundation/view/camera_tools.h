#pragma once
#include "engine/picture/camera.h"

namespace talmo {

// Keeps the board's width on screens that are taller than the base.
class CameraFit : public Component {
    COMPONENT(CameraFit, Component);
    FIELD(Ref<Camera>, mainCam);
    FIELD(float, orthographicSizeBase) = 10;
    FIELD(float, screenHeightBase) = 1920;
    FIELD(float, screenWidthBase) = 1080;

protected:
    void OnCreate() override;
};

// What the main camera sees, and where screen points meet the ground (y = 0).
namespace CameraUtility {

float Height();  // of the visible world; 0 without a main camera or with perspective
float Width();
Vec3 GetCornerOnPlane(const Camera* camera, float screenX, float screenY);
// The padding moves each point right and up, in pixels.
Vec3 LeftTop(const Camera* camera, float paddingX = 0, float paddingY = 0);
Vec3 RightTop(const Camera* camera, float paddingX = 0, float paddingY = 0);
Vec3 LeftBottom(const Camera* camera, float paddingX = 0, float paddingY = 0);
Vec3 RightBottom(const Camera* camera, float paddingX = 0, float paddingY = 0);
Vec3 Center(const Camera* camera, float paddingX = 0, float paddingY = 0);

}  // namespace CameraUtility

// Sizes as multiples of what the main camera shows; 0 without one.
namespace ScreenUtility {
float ScreenHeightToScreenViews(float screenHeight);
float ScreenWidthToScreenViews(float screenWidth);
float WorldHeightToScreenViews(float worldHeight);
}  // namespace ScreenUtility

}  // namespace talmo
