#pragma once
// What one picture is made of: cameras draw the world in their order, then whatever lies over all of them.
// Without a window a picture is drawn only when somebody asks for it.
#include <filesystem>
#include <functional>

#include "engine/core/math.h"

namespace talmo {

class Camera;
class GameObject;
struct Pixels;

// One camera's pass. Shaders get places in the world times `viewProjection`.
struct CameraPass {
    const Camera* camera = nullptr;
    Mat4 view{1}, projection{1}, viewProjection{1};
    Vec3 position{0};
    RectArea viewport;         // in pixels from the bottom left of the target
    std::uint32_t layers = ~0u;  // which it sees
    const GameObject* stage = nullptr;  // sees only what stands on this one; others don't see that
};

namespace Frame {

// The picture's size in pixels: the window's, or what was set last (1080 x 1920 at first).
Vec2 Size();
void SetSize(int width, int height);

// Called in each camera's pass, after its solid meshes; lower orders first.
enum DrawOrder { kTransparent = 0, kCanvases = 100 };
void AddDrawer(int order, std::function<void(const CameraPass&)> draw);
// Called once, after all cameras; the viewport is the whole picture.
void AddOverlay(int order, std::function<void()> draw);

// Set while opaque interface covers the whole picture: then no camera draws.
inline bool isWorldCovered = false;

void Render();       // one picture; the frame loop's last phase does this when there is a window
Pixels Shot();       // draws one and gives it
bool SaveShot(const std::filesystem::path& png);

}  // namespace Frame
}  // namespace talmo
