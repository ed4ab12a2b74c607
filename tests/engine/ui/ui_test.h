/*
 * Gives the UI tests a screen of fixed size, a way to build objects from YAML and a simulated
 * finger. Show puts the parsed objects under a fresh canvas and runs a frame, and further frames
 * of a sixtieth of a second run only when a test asks. The destructor shuts the frame loop down
 * and resets the input, so no finger stays down for the next test.
 */
#pragma once
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"

namespace talmo {

// GoogleTest finds this by its name and argument type and prints readable areas when a check
// fails.
inline void PrintTo(const RectArea& area, std::ostream* out) {
    *out << "(" << area.x << ", " << area.y << ", " << area.width << " x " << area.height << ")";
}

inline bool Near(const RectArea& a, const RectArea& b) {
    return std::abs(a.x - b.x) < 0.01f && std::abs(a.y - b.y) < 0.01f && std::abs(a.width - b.width) < 0.01f &&
           std::abs(a.height - b.height) < 0.01f;
}

// A screen of 1080 x 1920 pixels, where a unit is a pixel.
class UiTest : public testing::Test {
protected:
    UiTest() { Frame::SetSize(1080, 1920); }
    ~UiTest() override {
        FrameLoop::Shutdown();
        Input::Reset();
    }

    GameObject& Show(const std::string& yaml) {
        GameObject* canvas = GameObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        GameObject* shown = Instantiate(Templates::Parse(yaml, "test"), canvas);
        FrameLoop::Run(1 / 60.0);
        return *shown;
    }
    static void RunFrames(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(1 / 60.0);
    }

    // The path must lead to an object with a Rect, as nothing here checks for null.
    static Rect& RectOf(GameObject& object, std::string_view path) { return *Rect::Of(*object.Find(path)); }
    static RectArea AreaInParent(GameObject& object, std::string_view path) {
        Rect& rect = RectOf(object, path);
        return rect.AreaIn(*rect.ParentRect());
    }

    // The frame in between lets the press be handled before the finger is lifted.
    static void Tap(Vec2 at) {
        Input::FeedDown(0, at);
        RunFrames(1);
        Input::FeedUp(0, at);
        RunFrames(1);
    }
};

}  // namespace talmo
