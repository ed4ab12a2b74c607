/*
 * Renders the meshes below a canvas object into a picture of its own and paints that into the
 * object's rectangle. Draw picks the size in pixels, renews the target if that changed, and calls
 * DrawStage for a new target or whenever `still` is off. DrawStage sets up the camera and relies
 * on target_ being there.
 */
#include "engine/ui/stage.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/picture/gpu.h"
#include "engine/picture/world_pass.h"
#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"

namespace talmo {

DESCRIBE(Stage)

Stage::Stage() = default;
// Defined here because the header only declares RenderTarget, and unique_ptr needs the full type
// to delete it.
Stage::~Stage() = default;
// Without a target the next Draw counts as new and draws even a still stage.
void Stage::Renew() { target_ = nullptr; }

void Stage::Draw(Painter& painter) {
    Rect& rect = GetRect();
    const RectArea area = rect.Area();
    Canvas* canvas = rect.GetRootCanvas();
    // What is shown larger than it is laid out, such as a single reward, keeps sharp; in steps, as it may be growing.
    const float growth = canvas ? Owner().WorldScale().x / canvas->Owner().WorldScale().x : 1;
    // A growth of 1.4 counts as 1 and 1.6 as 2, so a growing object doesn't need a new target in
    // each frame.
    const float detail = (canvas ? canvas->Scale() : 1) * std::max(1.f, std::round(growth));
    const Vec2 pixels = Vec2(area.width, area.height) * detail;
    const int width = std::min(int(pixels.x), 2048), height = std::min(int(pixels.y), 2048);
    if (width < 1 || height < 1) return;
    const bool isNew = !target_ || target_->Width() != width || target_->Height() != height;
    if (isNew) target_ = std::make_unique<RenderTarget>(width, height);
    if (isNew || !still) DrawStage(area);
    painter.Picture(target_->GetTexture(), {0, 1, 1, -1}, area, {.color = color});
}

void Stage::DrawStage(const RectArea& area) {
    const GameObject& object = Owner();
    const Vec3 scale = object.WorldScale();
    const Vec3 middle = object.ToWorld(Vec3(area.Center(), 0));
    const Vec2 half = Vec2(area.width * scale.x, area.height * scale.y) * 0.5f;
    // Leaves room before and behind the middle, four times the larger half side, before parts are
    // cut off.
    const float depth = std::max(half.x, half.y) * 4;
    CameraPass view;
    view.stage = &object;
    // Looks along the object's own +z, while glm::ortho looks down -z, hence the mirrored z.
    view.view = glm::scale(Mat4(1), Vec3(1, 1, -1)) * glm::inverse(glm::translate(Mat4(1), middle) * glm::mat4_cast(object.Rotation()));
    view.projection = glm::ortho(-half.x, half.x, -half.y, half.y, -depth, depth);
    view.viewProjection = view.projection * view.view;
    view.position = middle - object.Rotation() * Vec3(0, 0, depth * 4);
    view.viewport = {0, 0, float(target_->Width()), float(target_->Height())};
    const TargetScope into(*target_);
    const Color none{0, 0, 0, 0};
    Gpu::Clear(&none);
    WorldPass::Draw(view, false);
    still ? target_->KeepTexture() : target_->Finish();
}

}  // namespace talmo
