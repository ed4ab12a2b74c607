/*
 * Turns a camera's settings and its object's pose into the matrices, viewport and layer mask that
 * drawing needs, and converts points between world and screen. View does this work, and the
 * conversions call it anew each time, so they follow the latest pose and picture size. Enabled
 * cameras stand in one shared list, which the lookup by tag and the drawing of the frame both
 * read. A second component moves its object after a target.
 */
#include "engine/picture/camera.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/core/time.h"
#include "engine/picture/cameras.h"
#include "engine/picture/gpu.h"

namespace talmo {

DESCRIBE(Camera)
DESCRIBE(FollowCamera)

std::optional<Vec3> Ray::AtHeight(float y) const {
    // A nearly level ray counts as never meeting the plane, even if it starts at that height; this
    // also keeps the division below from blowing up.
    if (std::abs(direction.y) < 1e-6f) return std::nullopt;
    // From height 10 with a slope of -0.5 the ground at 0 is 20 away. A negative distance means
    // the plane lies behind the origin.
    const float distance = (y - origin.y) / direction.y;
    if (distance < 0) return std::nullopt;
    return origin + direction * distance;
}

std::vector<Camera*>& Cameras::All() {
    static auto& all = *new std::vector<Camera*>;
    return all;
}

void Camera::OnEnable() { Cameras::All().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras::All(), this); }

Camera* Camera::WithTag(std::string_view tag) {
    for (Camera* camera : Cameras::All())
        if (camera->Owner().tag == tag) return camera;
    return nullptr;
}
Camera* Camera::Main() { return WithTag("MainCamera"); }

CameraPass Camera::View(Vec2 picture) const {
    CameraPass view;
    view.camera = this;
    view.viewport = {std::round(viewport.x * picture.x), std::round(viewport.y * picture.y),
                     std::round(viewport.width * picture.x), std::round(viewport.height * picture.y)};
    const float aspect = view.viewport.width / std::max(1.f, view.viewport.height);
    // The world is left-handed, the driver right-handed.
    const GameObject& object = Owner();
    const Mat4 place = glm::translate(Mat4(1), object.Position()) * glm::mat4_cast(object.Rotation());
    view.position = object.Position();
    // Flipping z after the inverse pose makes points before the camera negative in z, as glm's
    // projections expect.
    view.view = glm::scale(Mat4(1), Vec3(1, 1, -1)) * glm::inverse(place);
    // How much more height a picture narrower than `narrowest` gets. With 0.6 and an aspect of
    // 0.48 it is 1.25, which keeps the visible width of 0.6.
    const float taller = std::max(1.f, narrowest / std::max(0.01f, aspect));
    if (orthographic) {
        const float height = orthographicSize * taller, width = height * aspect;
        view.projection = glm::ortho(-width, width, -height, height, nearDistance, farDistance);
    } else {
        // The visible height grows with the tangent of half the angle, so the factor goes on the
        // tangent and not on the angle.
        const float angle = 2 * std::atan(std::tan(glm::radians(fieldOfView) / 2) * taller);
        view.projection = glm::perspective(angle, aspect, nearDistance, farDistance);
    }
    view.viewProjection = view.projection * view.view;
    // Once layers are named the mask starts empty. Hidden layers are taken out last, so they win
    // over named ones, and unknown names are skipped.
    if (!layers.empty()) view.layers = 0;
    for (const std::string& name : layers)
        if (const int layer = Layers::Number(name); layer >= 0) view.layers |= Layers::Mask(layer);
    for (const std::string& name : hiddenLayers)
        if (const int layer = Layers::Number(name); layer >= 0) view.layers &= ~Layers::Mask(layer);
    return view;
}
CameraPass Camera::View() const { return View(Frame::Size()); }

Vec2 Camera::PixelSize() const {
    const RectArea area = View().viewport;
    return {area.width, area.height};
}
float Camera::Aspect() const {
    const Vec2 size = PixelSize();
    return size.x / std::max(1.f, size.y);
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
    const CameraPass view = View();
    const Vec4 seen = view.view * Vec4(world, 1);
    const Vec4 clip = view.projection * seen;
    // Keeps the division finite for points level with the camera's eye.
    const float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;
    return {view.viewport.x + (clip.x / w * 0.5f + 0.5f) * view.viewport.width,
            view.viewport.y + (clip.y / w * 0.5f + 0.5f) * view.viewport.height, -seen.z};
}

// Undoes WorldToScreen: pixels become shares from -1 to 1, then the projection's scale is divided
// out. With perspective, x and y also grow with the distance z.
Vec3 Camera::ScreenToWorld(Vec3 screen) const {
    const CameraPass view = View();
    const Vec2 share((screen.x - view.viewport.x) / view.viewport.width * 2 - 1,
                     (screen.y - view.viewport.y) / view.viewport.height * 2 - 1);
    Vec3 seen(share.x / view.projection[0][0], share.y / view.projection[1][1], -screen.z);
    if (!orthographic) seen.x *= screen.z, seen.y *= screen.z;
    return Vec3(glm::inverse(view.view) * Vec4(seen, 1));
}

Ray Camera::ScreenRay(Vec2 screen) const {
    const Vec3 near = ScreenToWorld({screen, nearDistance}), far = ScreenToWorld({screen, farDistance});
    return {near, glm::normalize(far - near)};
}

void Camera::DrawInto(RenderTarget& target, const Color& clearColor) const {
    // Asks for a picture so large that this camera's share of it has the target's size: 512 wide
    // with a share of 0.5 asks for 1024. The aspect then fits the target, and the viewport is
    // moved to its corner below.
    CameraPass view =
        View({float(target.Width()) / viewport.width, float(target.Height()) / viewport.height});
    view.viewport = {0, 0, float(target.Width()), float(target.Height())};
    const TargetScope into(target);
    Gpu::Clear(&clearColor);
    Cameras::DrawView(view);
    target.Finish();
}

Pixels Camera::Photograph(int width, int height) const {
    RenderTarget target(width, height);
    DrawInto(target, {0, 0, 0, 0});
    return target.ReadPixels();
}

// --- FollowCamera

void FollowCamera::OnEnable() {
    if (target) Owner().SetPosition(target->Position() + offset);
}

void FollowCamera::OnLateUpdate() {
    if (!target) return;
    const Vec3 wanted = target->Position() + offset;
    // Closes the same share of the gap per second at any frame rate: after `damping` seconds about
    // 95 percent of it (1 - e^-3) is gone. Zero or less jumps there at once.
    const float share = damping > 0 ? 1 - std::exp(-Time::Delta() * 3 / damping) : 1;
    Owner().SetPosition(glm::mix(Owner().Position(), wanted, share));
}

void FollowCamera::ForcePose(Vec3 position, Quat rotation) {
    Owner().SetPosition(position);
    Owner().SetRotation(rotation);
}

}  // namespace talmo
