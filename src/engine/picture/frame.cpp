#include "engine/picture/frame.h"

#include <map>

#include "engine/core/frame_loop.h"
#include "engine/picture/gpu.h"

namespace talmo {

namespace {
struct State {
    std::multimap<int, std::function<void(const CameraView&)>> drawers;
    std::multimap<int, std::function<void()>> overlays;
    int width = 1080, height = 1920;
    std::unique_ptr<RenderTarget> target;
};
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

Vec2 Frame::Size() { return Gpu::HasWindow() ? Gpu::WindowSize() : Vec2(Get().width, Get().height); }

void Frame::SetSize(int width, int height) {
    Get().width = width;
    Get().height = height;
}

void Frame::AddDrawer(int order, std::function<void(const CameraView&)> draw) {
    Get().drawers.emplace(order, std::move(draw));
}
void Frame::AddOverlay(int order, std::function<void()> draw) { Get().overlays.emplace(order, std::move(draw)); }

void Frame::Render() {
    State& state = Get();
    const Vec2 size = Size();
    if (size.x < 1 || size.y < 1) return;
    if (!state.target || Vec2(state.target->Width(), state.target->Height()) != size)
        state.target = std::make_unique<RenderTarget>(int(size.x), int(size.y));
    Gpu::ResetDrawCalls();
    Gpu::SetTarget(state.target.get());
    const Color black{0, 0, 0, 1};
    Gpu::Clear(&black);
    for (auto& [order, draw] : state.overlays) draw();
    if (Gpu::HasWindow()) Gpu::Present(*state.target);
}

Pixels Frame::Shot() {
    Render();
    return Get().target->ReadPixels();
}

bool Frame::SaveShot(const std::filesystem::path& png) { return Shot().SavePng(png); }

}  // namespace talmo
