// How play scripts work on the board: places count in tiles from where the hole starts.
#include "editor/scene/create_map_board.h"
#include "engine/core/frame_loop.h"
#include "engine/script/play_script.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"

namespace talmo {
namespace {

// Takes tile coordinates on the ground plane (y = 0). Without an open board the step fails here,
// before Instance() is asked for.
Vec2 OnScreen(float x, float z) {
    if (CreateMapBoard::IsNullUnchecked()) throw ScriptFailure("the level editor is not open");
    return Vec2(CreateMapBoard::Instance().cam->WorldToScreen({x, 0, z}));
}

// Where a press begins: a panel there would take it.
Vec2 OnFreeBoard(float x, float z) {
    // The edges of the window still count as shown. The test holds only for the moment of the
    // call.
    const Vec2 at = OnScreen(x, z), size = Frame::Size();
    if (Ui::ObjectAt(at) || at.x < 0 || at.y < 0 || at.x > size.x || at.y > size.y) throw ScriptFailure("the board doesn't show there");
    return at;
}

// Only the start must be free of panels. Later points are just converted, since a stroke may go on
// below one, and each is converted anew, so a moving camera doesn't shift the stroke.
Task Draw(ScriptWords words, int button) {
    const Vec2 from{words.Number(0), words.Number(1)}, to{words.Number(2), words.Number(3)};
    const Vec2 start = OnFreeBoard(from.x, from.y);
    // The pointer arrives a frame before the button goes down, so the board has seen it there when
    // the press comes.
    Input::FeedMove(0, start);
    co_await NextFrame();
    Input::FeedDown(0, start, button);
    // Moves lie at most half a tile apart, so that no tile on the way is jumped over: 3 tiles give
    // 6 steps and 7 moves. At least one step keeps the division below from being by zero when both
    // ends are the same.
    const int steps = std::max(int(std::ceil(glm::distance(from, to) * 2)), 1);
    for (int i = 0; i <= steps; ++i) {
        co_await NextFrame();
        const Vec2 at = glm::mix(from, to, float(i) / float(steps));
        Input::FeedMove(0, OnScreen(at.x, at.y));
    }
    // The last move gets a frame of its own before the button goes up.
    co_await NextFrame();
    Input::FeedUp(0, OnScreen(to.x, to.y), button);
    co_await NextFrame();
}

const ScriptStep point("board #x #z", [](ScriptWords words) -> Task {
    Input::FeedMove(0, OnScreen(words.Number(0), words.Number(1)));
    co_await NextFrame();
    co_await NextFrame();
});
const ScriptStep click("board click #x #z", [](ScriptWords words) -> Task {
    const Vec2 at = OnFreeBoard(words.Number(0), words.Number(1));
    Input::FeedMove(0, at);
    co_await NextFrame();
    Input::FeedDown(0, at);
    co_await NextFrame();
    Input::FeedUp(0, at);
    co_await NextFrame();
});
const ScriptStep draw("board draw #x #z #toX #toZ", [](ScriptWords words) -> Task { co_await Draw(words, 0); });
const ScriptStep erase("board erase #x #z #toX #toZ", [](ScriptWords words) -> Task { co_await Draw(words, 1); });

// As a click on the window's cross does.
const ScriptStep close("close window", [](ScriptWords) -> Task {
    FrameLoop::Close();
    co_await NextFrame();
});

}  // namespace
}  // namespace talmo
