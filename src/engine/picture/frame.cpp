/*
 * Puts together one picture per frame: shadows, the cameras with their stacks, then the overlays,
 * all into an off-screen target that is shown if there is a window. Other code registers drawers,
 * which run for each camera view, and overlays, which run once per picture. The target is kept
 * between frames, so a shot can be read back from it without a window too.
 */
#include "engine/picture/frame.h"

#include <map>

#include "engine/core/frame_loop.h"
#include "engine/picture/camera.h"
#include "engine/picture/cameras.h"
#include "engine/picture/gpu.h"
#include "engine/picture/world_pass.h"

namespace talmo {

namespace {
struct State {
    // Sorted by order, lower first; entries of the same order keep the order in which they were
    // added.
    std::multimap<int, std::function<void(const CameraPass&)>> drawers;
    std::multimap<int, std::function<void()>> overlays;
    int width = 1080, height = 1920;
    std::unique_ptr<RenderTarget> target;
};
// Made on first use, so code that registers drawers during static initialisation finds it ready.
State& Get() {
    static State& state = *new State;
    return state;
}
[[maybe_unused]] const bool hooked = [] {
    FrameLoop::Add(Phase::Render, [] {
        if (Gpu::HasWindow()) Frame::Render();
    });
    return true;
}();
}  // namespace

Vec2 Frame::Size() {
    if (!Gpu::HasWindow()) return {Get().width, Get().height};
    const RectArea area = Gpu::PictureArea();
    return {area.width, area.height};
}

void Frame::SetSize(int width, int height) {
    Get().width = width;
    Get().height = height;
    if (Gpu::HasWindow()) Gpu::ResizeWindow(width, height);
}

void Frame::AddDrawer(int order, std::function<void(const CameraPass&)> draw) {
    Get().drawers.emplace(order, std::move(draw));
}
void Frame::AddOverlay(int order, std::function<void()> draw) {
    Get().overlays.emplace(order, std::move(draw));
}

void Frame::Render() {
    State& state = Get();
    const Vec2 size = Size();
    if (size.x < 1 || size.y < 1) return;
    // Made anew just when the picture's size has changed.
    if (!state.target || Vec2(state.target->Width(), state.target->Height()) != size)
        state.target = std::make_unique<RenderTarget>(int(size.x), int(size.y));
    Gpu::ResetDrawCalls();
    // Before the picture becomes the target, as the shadows are drawn ahead of the views that use
    // them.
    if (!isWorldCovered) WorldPass::DrawShadows();
    const TargetScope into(*state.target);
    const Color black{0, 0, 0, 1};
    Gpu::Clear(&black);
    if (!isWorldCovered) Cameras::DrawAll();
    // Each camera leaves its own viewport set; overlays count on the whole picture.
    Gpu::SetViewport({0, 0, size.x, size.y});
    for (auto& [order, draw] : state.overlays) draw();
    if (Gpu::HasWindow()) Gpu::Present(*state.target);
}

// --- Cameras

namespace {
void DrawSky(const Camera& camera) {
    struct Corner {
        Vec2 place;
    };
    static Geometry& whole = *[] {
        auto* geometry = new Geometry({Element::Float2});
        // One triangle reaching past the edges covers the whole view, which spans -1 to 1, without
        // a seam across the middle.
        geometry->SetVertices(std::vector<Corner>{{{-1, -1}}, {{3, -1}}, {{-1, 3}}});
        geometry->SetIndices(std::vector<std::uint16_t>{0, 1, 2});
        return geometry;
    }();
    Shader& shader = Shader::Get("sky");
    shader.Set("top", camera.background);
    shader.Set("bottom", camera.horizon);
    Gpu::Draw(whole, shader, {.blend = Blend::None});
}

void DrawCamera(const Camera& camera, bool stacked) {
    const CameraPass view = camera.View();
    if (view.viewport.width < 1 || view.viewport.height < 1) return;
    Gpu::SetViewport(view.viewport);
    const bool color = camera.clear == CameraClear::Color && !stacked;
    // A stacked camera clears depth but not color, whatever its own setting: it draws over what is
    // there and is not hidden by it.
    if (camera.clear != CameraClear::Nothing || stacked)
        Gpu::Clear(color ? &camera.background : nullptr, true, &view.viewport);
    if (color && camera.horizon.a > 0) DrawSky(camera);
    Cameras::DrawView(view);
}
}  // namespace

void Cameras::DrawView(const CameraPass& view) {
    WorldPass::Draw(view, view.camera == Camera::Main() && view.camera->shadows);
    for (auto& [order, draw] : Get().drawers) draw(view);
}

void Cameras::DrawAll() {
    // A copy, so that filtering and sorting leave the shared list as it is.
    std::vector<Camera*> cameras = All();
    std::erase_if(cameras, [](const Camera* camera) { return camera->overlay; });
    // Stable, so cameras of equal order are drawn in the order they were enabled.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->order < b->order; });
    for (const Camera* camera : cameras) {
        DrawCamera(*camera, false);
        // Goes one level deep: the stacks of stacked cameras are not followed.
        for (const Ref<Camera>& above : camera->stack)
            if (above && above->IsActiveAndEnabled()) DrawCamera(*above, true);
    }
}

// Renders a fresh picture first. The size must be at least one pixel each way, or Render returns
// before it makes a target.
Pixels Frame::Shot() {
    Render();
    return Get().target->ReadPixels();
}

bool Frame::SaveShot(const std::filesystem::path& png) { return Shot().SavePng(png); }

}  // namespace talmo
