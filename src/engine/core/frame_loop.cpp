/*
 * Runs one frame as a fixed sequence of world hooks, waiting tasks and the steps that other code
 * added for each phase. Physics runs in steps of equal length, as many as the passed time holds,
 * and the rest is carried to the next frame. The quitting and paused flags live here until
 * Shutdown resets them.
 */
#include "engine/core/frame_loop.h"

#include <array>
#include <vector>

#include "engine/core/task_runner.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace talmo::FrameLoop {
namespace {

constexpr int kMaxPhysicsSteps = 10;  // a slow machine slows the game down rather than falling ever further behind

std::array<std::vector<std::function<void()>>, 7> steps;
double physicsTime = 0;
bool quitting = false, isAppPaused = false;

void RunSteps(Phase phase) {
    auto& list = steps[std::size_t(phase)];
    for (std::size_t i = 0; i < list.size(); ++i) {
        const auto step = list[i];  // a step may add further ones, which moves the list
        step();
    }
}

void RunPhysics() {
    World& world = World::Get();
    physicsTime += Time::Delta();
    // With steps of 0.02 s, 0.05 s gives two steps and leaves 0.01 s, so PhysicsFraction then
    // returns 0.5.
    for (int step = 0; physicsTime >= Time::kPhysicsStep; ++step) {
        if (step == kMaxPhysicsSteps) {
            // Ten steps have run and time is still owed: it is dropped, or the next frame would
            // start with the same debt.
            physicsTime = 0;
            break;
        }
        physicsTime -= Time::kPhysicsStep;
        world.RunHooks(detail::kPhysicsSteps);
        RunSteps(Phase::PhysicsStep);
        TaskRunner::Get().Run(Wait::PhysicsStep);
    }
}

}  // namespace

void Add(Phase phase, std::function<void()> step) { steps[std::size_t(phase)].push_back(std::move(step)); }

void Run(double unscaledSeconds) {
    World& world = World::Get();
    Time::BeginFrame(unscaledSeconds);
    RunSteps(Phase::Input);
    RunSteps(Phase::MainThread);
    world.AdvanceSceneLoad();
    world.RunStarts();
    RunPhysics();
    // Again, for components that physics steps have just added, so that they start before their
    // first update.
    world.RunStarts();
    world.RunHooks(detail::kUpdates);
    TaskRunner::Get().Run(Wait::NextFrame);
    RunSteps(Phase::Update);
    world.RunHooks(detail::kLateUpdates);
    RunSteps(Phase::LateUpdate);
    world.RunDueDestroys();
    RunSteps(Phase::Layout);
    TaskRunner::Get().Run(Wait::EndOfFrame);
    RunSteps(Phase::Render);
    TaskRunner::Get().DropStopped();
    world.BuryTheDead();
}

float PhysicsFraction() { return float(physicsTime / Time::kPhysicsStep); }

void Quit() {
    // Quit may be called repeatedly, but the quit hooks are told once.
    if (quitting) return;
    quitting = true;
    World::Get().TellQuit();
}

void Close() {
    if (mayClose()) Quit();
}

bool IsQuitting() { return quitting; }
void SetAppPaused(bool paused) {
    // Only an app that was away comes back: a window also says "restored" when it is no longer maximised.
    if (std::exchange(isAppPaused, paused) == paused) return;
    Time::StandStill(paused);
    World::Get().TellPaused(paused);
}
void SetAppFocus(bool focused) { World::Get().TellFocus(focused); }

void Shutdown() {
    World::Get().DestroyAll();
    TaskRunner::Get().DropStopped();
    quitting = isAppPaused = false;
    Time::StandStill(false);
}

}  // namespace talmo::FrameLoop
