// How play scripts play a level: through the on-screen stick, as a finger would.
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/run/automatic_player.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {
namespace {

InGameManager* Run() { return InGameManager::IsNullUnchecked() ? nullptr : &InGameManager::Instance(); }

// --- State ----------------------------------------------------------------------------------------

const StateValue status("status", [] {
    return Value(Run() ? NameOf(Run()->GetStatus()) : NameOf(GameStatus::Default));
});
const StateValue playing("playing", [] { return Value(Run() ? Run()->GameLevel() : 0); });
const StateValue timeLeft("time", [] { return Value(Run() ? Run()->Clock().TimeLeftDisplay() : 0.0f); });
const StateValue objectives("objectives", [] {
    int left = 0;
    // Clipped at zero for each kind, so the sum is what still has to be caught.
    if (Run())
        for (const auto& [id, count] : Run()->ItemRequire()) left += std::max(count, 0);
    return Value(left);
});
const StateValue hole("hole", [] {
    Value value;
    // Without a hole object the position reads 0, 0, while the level still comes from the manager.
    GameObject* zadu = Run() ? Run()->ZaduGo() : nullptr;
    value["level"] = Run() ? Run()->ZaduLevel() : 0;
    value["x"] = zadu ? zadu->Position().x : 0;
    value["z"] = zadu ? zadu->Position().z : 0;
    return value;
});

// --- The stick ------------------------------------------------------------------------------------

// A finger on the lower half of the screen.
class Thumb {
public:
    // The resting point is worked out once, so the press, the moves and the lift all refer to the
    // same spot.
    explicit Thumb(FloatingJoystick& stick)
        : stick_(&stick), rest_(Rect::Of(stick.Owner())->ToScreen({0, -400})) {}
    // Runs also when the step's coroutine is destroyed at a wait or left by an exception, so no
    // finger stays down after it.
    ~Thumb() { Lift(); }

    // After a lift for a blocked or unheard press, the next call presses again by itself; callers
    // only have to keep pushing each frame.
    void Push(Vec2 direction) {
        // What lies over the stick, such as the cover that fades out, may have taken the press: try again.
        if (stick_->IsBlocked() || (down_ && !stick_->IsHeld() && ++unheard_ > 3)) return Lift();
        Rect& area = *Rect::Of(stick_->Owner());
        if (!down_) Input::FeedDown(0, rest_);
        down_ = true;
        Input::FeedMove(0, area.ToScreen(area.FromScreen(rest_) + direction * stick_->reach));
    }
    void Lift() {
        // Clearing down_ here makes a second lift harmless, so the destructor can call it after
        // Push has already let go.
        if (std::exchange(down_, false)) Input::FeedUp(0, rest_);
        unheard_ = 0;
    }

private:
    FloatingJoystick* stick_;
    Vec2 rest_;
    bool down_ = false;
    int unheard_ = 0;
};

FloatingJoystick& Stick() {
    auto* stick = FindFirst<FloatingJoystick>();
    if (!stick) throw ScriptFailure("no level is being played");
    return *stick;
}

const ScriptStep pushStick("stick #x #y #seconds", [](ScriptWords words) -> Task {
    Thumb thumb(Stick());
    // Measured in unscaled time, so slowing or stopping the game's clock does not stretch the
    // step.
    const double end = Time::UnscaledNow() + words.Number(2);
    while (Time::UnscaledNow() < end) {
        thumb.Push({words.Number(0), words.Number(1)});
        co_await NextFrame();
    }
});

// For pictures of a whole board.
const ScriptStep look("look from #height", [](ScriptWords words) -> Task {
    if (!Run()) throw ScriptFailure("no level is being played");
    Vec3& offset = Run()->cameraController->virtualCamera->offset;
    // All three parts are scaled alike, so the height becomes the one asked for and the direction
    // of the offset stays: (0, 10, -5) looked at from 30 becomes (0, 30, -15).
    offset *= words.Number(0) / offset.y;
    co_await Seconds(0.5);
});

// The player gets the skin, and the hole wears it at once.
const ScriptStep wear("wear #form", [](ScriptWords words) -> Task {
    const int form = int(words.Number(0));
    DataManager& player = DataManager::Instance();
    player.AddSkin(form, true);
    player.Game().skinOwned.UseSkin(form);
    // Outside a level only the player's data changes, and there is no hole to dress.
    if (Run() && Run()->zaduController) Run()->zaduController->ReplaceZaduSkin(form);
    co_return;
});

// --- Playing by itself ------------------------------------------------------------------------------

// True when the level ended in time.
Task PlayUntil(double end, bool& ended, bool isClumsy = false) {
    while (!(Run() && Run()->CanUpdateGame()) && Time::UnscaledNow() < end) co_await NextFrame();
    // Made only after the wait, because the thumb looks for the stick once and then keeps a
    // pointer to it.
    Thumb thumb(Stick());
    AutomaticPlayer player(isClumsy);
    while (Run() && Run()->CanUpdateGame() && Time::UnscaledNow() < end) {
        // A pause does not end the loop: the hook is called on each paused frame, and the stick is
        // still pushed.
        if (Run()->IsPausing()) LevelExtras::doAsTold();
        thumb.Push(player.Steer(*Run()));
        co_await NextFrame();
    }
    // Asked of the level, not of the clock, so a level that ends in the last frame still counts as
    // ended.
    ended = !Run() || !Run()->CanUpdateGame();
}

const ScriptStep autoplay("autoplay within #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
    if (!ended) throw ScriptFailure("the level still runs; objectives left: " + StateValue::Read("objectives").AsText());
    if (!Run() || Run()->GetStatus() != GameStatus::Win) throw ScriptFailure("the level was not won");
});

const ScriptStep playOn("autoplay for #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    // The result is not looked at: a level still running when the time is up is no failure here.
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
});

const ScriptStep playClumsily("autoplay clumsily for #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended, true);
});

// For what comes after a level: a board that differs each time can't be counted on.
const ScriptStep winLevel("win the level", [](ScriptWords) -> Task {
    if (!Run()) throw ScriptFailure("no level is being played");
    // Goes through the manager and not the stick, and the step ends without waiting for what
    // follows.
    Run()->AutoWin();
    co_return;
});

}  // namespace
}  // namespace talmo
