/*
 * Builds a label on a topmost canvas that outlives scene changes, then rewrites its text and
 * layout each update from the smoothed frame time.
 */
#include "foundation/view/fps_display.h"

#include <cstdio>

#include "engine/core/time.h"
#include "engine/picture/frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(FPSDisplay)
namespace {
constexpr float kSmoothing = 0.1f;
constexpr float kLineShare = 0.015f;  // of the screen's height
constexpr int kOverAll = 30'000;
}  // namespace

void FPSDisplay::OnCreate() {
    KeepAcrossScenes(Owner());
    GameObject* screen = GameObject::Create("FPS", &Owner());
    auto* canvas = screen->AddComponent<Canvas>();
    canvas->sortingLayer = "Top";
    canvas->order = kOverAll;
    label_ = GameObject::Create("Label", screen)->AddComponent<Text>();
    label_->color = {0, 0, 0, 0.75f};
    label_->align = TextAlign::Left;
    label_->anchor = TextAnchor::Top;
    label_->GetRect().anchor = Anchors::At({0, 0});
}

void FPSDisplay::OnUpdate() {
    // Moves a tenth of the way to the newest frame time: from 16 ms, one frame of 56 ms gives 20
    // ms, so a single hitch barely shows.
    deltaTime_ += (Time::UnscaledDelta() - deltaTime_) * kSmoothing;
    char text[64];
    std::snprintf(text, sizeof(text), "%.1f ms (%.0f fps) \n ", deltaTime_ * 1000, 1 / deltaTime_);
    label_->text = text;

    Rect& rect = label_->GetRect();
    const float scale = rect.GetRootCanvas()->Scale();
    // Dividing by the canvas scale turns pixels into canvas units, so the line keeps its share of
    // the screen at different scales.
    const Vec2 room = Frame::Size() / scale;
    const float line = room.y * kLineShare;
    label_->size = line;
    rect.position = {50 / scale, line};
    rect.size = {room.x, line};
}

}  // namespace talmo
