#pragma once
// Looks along its object's z axis. Screen points count in pixels from the bottom left of the whole picture.
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/content_name.h"
#include "engine/core/layers.h"
#include "engine/picture/frame.h"

namespace talmo {

class RenderTarget;

ENUM(CameraClear, Color, Depth, Nothing);

struct Ray {
    Vec3 origin{0}, direction{0, 0, 1};
    // Where it meets the level plane at a height; nothing when it never does.
    std::optional<Vec3> AtHeight(float y) const;
};

class Camera final : public Component {
    COMPONENT(Camera, Component);
    FIELD(bool, orthographic) = false;
    FIELD(float, orthographicSize) = 5;   // half of the visible height
    FIELD(float, fieldOfView) = 60;       // degrees from bottom to top
    FIELD(float, narrowest) = 0;          // width / height: a narrower picture shows more height, not less width
    FIELD(float, nearDistance) = 0.1f;
    FIELD(float, farDistance) = 200;
    FIELD(int, order) = 0;                // lower ones are drawn first
    FIELD(CameraClear, clear);
    FIELD(Color, background){0.35f, 0.7f, 0.95f, 1};
    FIELD(Color, horizon){0, 0, 0, 0};    // with alpha: the background runs into it from the top down
    FIELD(RectArea, viewport){0, 0, 1, 1};  // shares of the picture
    FIELD(std::vector<ContentName<LayerNames>>, layers);  // which it sees; all where none are named
    FIELD(std::vector<ContentName<LayerNames>>, hiddenLayers);
    FIELD(bool, shadows) = true;          // of the main camera; others see none
    FIELD(bool, overlay) = false;         // drawn only as part of another camera's stack
    FIELD(std::vector<Ref<Camera>>, stack);  // overlay cameras over this one, in this order

    static Camera* Main();                         // the active one tagged "MainCamera"
    static Camera* WithTag(std::string_view tag);  // the first active one

    Vec2 PixelSize() const;  // of its part of the picture
    float Aspect() const;
    Vec3 WorldToScreen(Vec3 world) const;   // z: distance before the camera; negative behind it
    Vec3 ScreenToWorld(Vec3 screen) const;  // z as above
    Ray ScreenRay(Vec2 screen) const;

    CameraPass View() const;               // into the picture
    CameraPass View(Vec2 pictureSize) const;

    // What it sees, drawn into a picture of its own. The background counts as transparent.
    Pixels Photograph(int width, int height) const;
    void DrawInto(RenderTarget& target, const Color& background) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Keeps its object at an offset from a target. The offset may be written each frame, by a tween for instance.
class FollowCamera final : public Component {
    COMPONENT(FollowCamera, Component);
    FIELD(Ref<GameObject>, target);    // none: the object stays where it is or is moved by others
    FIELD(Vec3, offset){0, 10, -5};
    FIELD(float, damping) = 0;         // seconds to make up most of the way

    // Stands there at once and goes on from there.
    void ForcePose(Vec3 position, Quat rotation);

protected:
    void OnEnable() override;
    void OnLateUpdate() override;
};

}  // namespace talmo
