/*
 * Pins down when coroutine tasks run, what they can wait for and what ends them, and how signals
 * behave when listeners change them. A Worker component owns the tasks; they append letters to the
 * shared string steps, and the tests move time on with Frames and compare the string. A task runs
 * at once up to its first co_await, and the frame loop resumes it from there.
 */
#include "core_test.h"

namespace talmo {
namespace {

class Worker : public Component {
    COMPONENT(Worker, Component);
    // The tests put their own code into these. The empty lambdas are needed because calling an
    // empty std::function throws.
    std::function<void()> onStart = [] {}, onDestroy = [] {};

protected:
    void OnStart() override { onStart(); }
    void OnDestroy() override { onDestroy(); }
};
DESCRIBE(Worker)

class Tasks : public CoreTest {
protected:
    Tasks() { worker = GameObject::Create("worker")->AddComponent<Worker>(); }
    Worker* worker;
    std::string steps;
};

// Leaves one letter before, between and after two waits, so steps shows how far a task has come.
// The string is held by reference and must outlive the task; wait is a plain function pointer, so
// a lambda passed here can't capture anything.
Task Say(std::string& steps, Waiting (*wait)()) {
    steps += "a";
    co_await wait();
    steps += "b";
    co_await wait();
    steps += "c";
}

TEST_F(Tasks, RunAtOnceUpToTheFirstWait) {
    const TaskHandle handle = worker->StartTask(Say(steps, &NextFrame));
    EXPECT_EQ(steps, "a");
    Frames(1);
    EXPECT_EQ(steps, "ab");
    EXPECT_TRUE(handle.IsRunning());
    Frames(1);
    EXPECT_EQ(steps, "abc");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(Tasks, WaitForTheirMoment) {
    struct Case {
        const char* name;
        Waiting (*wait)();
        float scale;
        int frames;  // of 1/64 s, from one step to the next
    };
    // Static because the lambda below must not capture. The condition holds at every third
    // question, so with one question a frame it takes 3 frames: 1, 2, 3 for the first wait and 4,
    // 5, 6 for the second.
    static int asked;
    // A quarter second is 16 frames of 1/64 s. At half speed game time needs 32 of them, while
    // real time still needs 16; the last two cases must get on even at scale 0.
    for (const Case& one : {Case{"game time", [] { return Seconds(0.25); }, 0.5f, 32},
                            {"real time", [] { return RealSeconds(0.25); }, 0.5f, 16},
                            {"end of frame", &EndOfFrame, 0, 1},
                            {"condition", [] { return Until([] { return ++asked % 3 == 0; }); }, 0, 3}}) {
        steps.clear();
        Time::SetScale(one.scale);
        const TaskHandle task = worker->StartTask(Say(steps, one.wait));
        // Stopping one frame short proves that the step comes neither early nor late.
        Frames(one.frames - 1);
        EXPECT_EQ(steps, "a") << one.name;
        Frames(1);
        EXPECT_EQ(steps, "ab") << one.name;
        Frames(one.frames);
        EXPECT_EQ(steps, "abc") << one.name;
    }
    // Physics stands still with the game's time.
    steps.clear();
    Time::SetScale(0);
    worker->StartTask(Say(steps, &PhysicsStep));
    Frames(10);
    EXPECT_EQ(steps, "a");
    Time::SetScale(1);
    for (int frame = 0; frame < 2 && steps == "a"; ++frame) Frames(1);  // a frame is shorter than a step
    EXPECT_EQ(steps, "ab");
}

TEST_F(Tasks, StartedInAHookWaitForTheNextFrameAndEndWithTheirOwner) {
    // The hook can still be set here because OnStart runs in the first frame and not in
    // AddComponent.
    worker->onStart = [&] { worker->StartTask(Say(steps, &NextFrame)); };
    Frames(1);
    EXPECT_EQ(steps, "a");
    Frames(1);
    EXPECT_EQ(steps, "ab");

    steps.clear();
    // A task started while its owner is being destroyed still takes its first step, but is not
    // resumed afterwards.
    worker->onDestroy = [&] { worker->StartTask(Say(steps, &NextFrame)); };
    DestroyNow(worker);
    Frames(2);
    EXPECT_EQ(steps, "a");
}

TEST_F(Tasks, TheEndOfAFrameIsNotTheNextFrame) {
    // The string is passed as a parameter and not captured: the lambda object is gone after this
    // statement, and its captures with it, while parameters live in the coroutine's own frame.
    worker->StartTask([](std::string& steps) -> Task {
        for (int i = 0; i < 3; ++i) {
            co_await EndOfFrame();
            steps += "e";
        }
    }(steps));
    worker->StartTask([](std::string& steps) -> Task {
        for (int i = 0; i < 3; ++i) {
            co_await NextFrame();
            steps += "n";
        }
    }(steps));
    Frames(3);
    // Within a frame the NextFrame waits are served before the EndOfFrame ones, although the "e"
    // task was started first.
    EXPECT_EQ(steps, "nenene");
}

TEST_F(Tasks, EndWithHandleOwnerOrException) {
    // The ending that destroys the owner has to be last, since worker dangles after it; a new one
    // is made below.
    const std::vector<std::function<void(TaskHandle&)>> endings = {
        [](TaskHandle& task) { task.Stop(); },
        [&](TaskHandle&) {
            // Switching the object off ends the task for good, so switching it on again must not
            // revive it.
            worker->Owner().SetActive(false);
            worker->Owner().SetActive(true);
        },
        [&](TaskHandle&) { DestroyNow(&worker->Owner()); }};
    for (const auto& end : endings) {
        steps.clear();
        TaskHandle task = worker->StartTask(Say(steps, &NextFrame));
        end(task);
        EXPECT_FALSE(task.IsRunning());
        Frames(2);
        EXPECT_EQ(steps, "a");
    }
    worker = GameObject::Create("worker")->AddComponent<Worker>();
    // An exception ends this task alone and goes to the log; the one started after it on the same
    // worker runs to "abc".
    worker->StartTask([]() -> Task {
        co_await NextFrame();
        throw std::runtime_error("lost parcel");
    }());
    steps.clear();
    worker->StartTask(Say(steps, &NextFrame));
    Frames(2);
    EXPECT_EQ(steps, "abc");
    EXPECT_TRUE(Logged("lost parcel"));

    worker->Owner().SetActive(false);
    // On an inactive object the task is refused before its first step: the handle tests false and
    // no further "a" is added.
    EXPECT_FALSE(worker->StartTask(Say(steps, &NextFrame)));
    EXPECT_EQ(steps, "abc");
    EXPECT_TRUE(Logged("inactive"));
}

TEST_F(Tasks, WaitForOthers) {
    const TaskHandle other = worker->StartTask(Say(steps, &NextFrame));
    worker->StartTask([](std::string& steps, TaskHandle other) -> Task {
        co_await other;
        steps += "!";
        co_await Say(steps, &NextFrame);  // one of its own
        steps += "?";
        try {
            // An exception in an awaited task comes out of the co_await, where the waiting task
            // can catch it.
            co_await []() -> Task {
                co_await NextFrame();
                throw std::runtime_error("inner");
            }();
        } catch (const std::exception& error) {
            steps += error.what();
        }
    }(steps, other));
    Frames(8);
    EXPECT_EQ(steps, "abc!abc?inner");
}

TEST_F(Tasks, SignalsAllowChangesWhileTheyAreRaised) {
    Signal<int> signal;
    // Declared ahead so that the first listener can capture it; it gets its value once the second
    // one is added.
    SignalToken second = 0;
    signal.Add([&](int value) {
        steps += std::to_string(value);
        // During Raise(1) the second listener is removed before its turn and stays silent, and the
        // one just added has to wait for the next Raise. Raise(2) then gives "2" and a single
        // "new", and removing the same token again does no harm.
        signal.Remove(second);
        signal.Add([&](int) { steps += "new"; });
    });
    second = signal.Add([&](int) { steps += "removed"; });
    signal.Raise(1);
    EXPECT_EQ(steps, "1");
    signal.Raise(2);
    EXPECT_EQ(steps, "12new");

    Signal<> guarded;
    guarded.Add([] { throw std::runtime_error("deaf listener"); });
    guarded.Add([&] { steps = "heard"; });
    // Raise lets the exception out and the later listener misses the call; RaiseGuarded logs it
    // and goes on to the next.
    EXPECT_THROW(guarded.Raise(), std::runtime_error);
    EXPECT_NE(steps, "heard");
    guarded.RaiseGuarded();
    EXPECT_EQ(steps, "heard");
    EXPECT_TRUE(Logged("deaf listener"));

    OneShotList once;
    once.Add([&] {
        steps = "x";
        // Adds to the list while it is being run.
        once.Add([&] { steps += "y"; });
    });
    once.Run();
    once.Run();
    EXPECT_EQ(steps, "xy");
}

}  // namespace
}  // namespace talmo
