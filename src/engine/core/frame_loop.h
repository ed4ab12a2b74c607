#pragma once
// One frame, in this order. Rooms above hang their own steps in.
#include <functional>

#include "engine/core/hook.h"

namespace talmo {

enum class Phase {
    Input,        // window events, pointers, the play script
    MainThread,   // what workers and the network queued for the main thread
    PhysicsStep,  // per 0.02 s of game time, after the components' OnPhysicsStep
    Update,       // after the components' OnUpdate and the tasks that became due: tweens, animations
    LateUpdate,   // after the components' OnLateUpdate
    Layout,       // user interface; tasks waiting for the end of the frame follow
    Render,
};

namespace FrameLoop {

// Steps of one phase run in the order in which they were added.
void Add(Phase phase, std::function<void()> step);
void Run(double unscaledSeconds);  // one frame; tests call it directly
float PhysicsFraction();           // of a physics step that has passed since the last one
void Quit();                       // ends the app after this frame: the quit hooks run, then the scenes end
// The window was closed. Whoever answers no has told the player why, and quits later.
inline Hook<bool()> mayClose{"FrameLoop::mayClose", [] { return true; }};
void Close();
bool IsQuitting();
void SetAppPaused(bool paused);
void SetAppFocus(bool focused);
void Shutdown();                   // destroys every scene; for the end of the app and of each test

}  // namespace FrameLoop
}  // namespace talmo
