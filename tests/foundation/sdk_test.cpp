/*
 * Exercises the SDK layer: actions bound to the main thread, scheduled and repeated actions, step
 * sequences, the persistent data pool, the service registry and the channel loggers. Start()
 * prepares the thread service and the action queue, and each Frame() then runs one frame and waits
 * for the workers, so that counters can be read without a race. Queues, start state and clock are
 * shared by the whole process, which is why the fixture resets them around each test.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/sdk/f_thread_service.h"
#include "foundation/sdk/orlek_log.h"
#include "foundation/sdk/sequence.h"

namespace talmo {
namespace {

class Sdk : public testing::Test {
protected:
    Sdk() {
        // The process id keeps test processes that run at the same time out of each other's files.
        Files::SetDataFolder(std::filesystem::path(testing::TempDir()) / ("sdk" + std::to_string(getpid())));
        FThreadService::MainThreadActions.Clear();
        FAction::ActionQueue.Clear();
        ExecStates::sdkStart = ExecState::NotStarted;
    }
    ~Sdk() override {
        // A default id matches no running thread, so the next test begins without a main thread.
        FThreadService::MainThreadId = std::thread::id();
        Time::ResetWallClock();
        FrameLoop::Shutdown();
        // Comes after the shutdown, so that a file written while shutting down is removed as well.
        std::filesystem::remove_all(Files::DataFolder());
    }
    void Start() {
        // From here on the test's own thread counts as the main one, and an action invoked on it
        // runs at once.
        FThreadService::Init();
        FAction::InitFAction();
        FrameLoop::Run(0.1);
    }
    // One frame, and what it handed to the workers.
    void Frame() {
        FrameLoop::Run(0.1);
        Workers::WaitUntilIdle();
    }
};

TEST_F(Sdk, MainThreadActionsRunOneAFrame) {
    // Starts at 5 to show that a refused TryInvoke also sets the result to 0.
    int early = 5;
    EXPECT_FALSE(MakeAction<MainThreadAction<int>>([] { return 1; })->TryInvoke(early));
    EXPECT_EQ(early, 0);
    Start();
    std::string ran;
    MakeAction<MainThreadAction<>>([&] { ran += "now "; })->Invoke();
    EXPECT_EQ(ran, "now ");
    std::thread([&] {
        // The name is captured by value because the loop variable is gone by the time a frame runs
        // the action.
        for (const char* name : {"a", "b", "c"}) MakeAction<MainThreadAction<>>([&ran, name] { ran += name; })->Invoke();
    }).join();
    // All three actions are queued before the first frame, and each frame takes one, in the order
    // they came.
    for (const char* after : {"now a", "now ab", "now abc"}) {
        Frame();
        EXPECT_EQ(ran, after);
    }
}

TEST_F(Sdk, CallersElsewhereGetTheResultOrTheFailure) {
    Start();
    std::atomic<int> ended = 0;
    int result = 0, delayed = 0;
    std::string failure;
    std::thread caller([&] {
        MakeAction<MainThreadAction<int>>([] { return 42; })->TryInvoke(result);
        auto elsewhere = MakeAction<MainThreadAction<int>>([] { return 43; });
        // An action may wrap another. The result 43 has to pass through the main thread action and
        // then through the delay.
        MakeAction<DelayAction<int>>(elsewhere, TimeSpan())->TryInvoke(delayed);
        ++ended;
        try {
            // The exception travels from the main thread back to the waiting caller. It also
            // leaves result at 0, although the first call had set it to 42.
            MakeAction<MainThreadAction<int>>([]() -> int { throw std::runtime_error("no data"); })->TryInvoke(result);
        } catch (const std::exception& error) {
            failure = error.what();
        }
        ++ended;
    });
    // Frames must go on running here, since the caller blocks until one has run its action.
    // Joining the thread at this point would wait forever.
    while (ended < 2) {
        FrameLoop::Run(0.001);
        std::this_thread::yield();
    }
    caller.join();
    EXPECT_EQ(result, 0);
    EXPECT_EQ(delayed, 43);
    EXPECT_EQ(failure, "no data");
}

TEST_F(Sdk, NobodyWaitsBeyondTheEndOfTheGame) {
    Start();
    std::atomic<int> released = 0;
    auto waiting = [&](std::function<void()> wait) {
        return std::thread([&released, wait] {
            EXPECT_THROW(wait(), FSdkException);
            ++released;
        });
    };
    int result = 0;
    // No frame runs any more, so this action never gets its turn, and the start state never
    // changes for the one below. Only the end of the game can release the two threads.
    std::thread forFrames = waiting([&] { MakeAction<MainThreadAction<int>>([] { return 1; })->TryInvoke(result); });
    std::thread forStart = waiting([] { MakeAction<WaitInit<int>>([] { return 1; })->InvokeAndGet(); });
    // May happen before or after the threads begin to wait, and both orders must end in
    // FSdkException.
    FrameLoop::Quit();
    forFrames.join();
    forStart.join();
    EXPECT_EQ(released, 2);
}

TEST_F(Sdk, ScheduledActionsWaitForTheirTurn) {
    Start();
    Time::SetWallClock(DateTime(2024, 6, 5).Ticks(), 0);
    std::atomic<int> delayed = 0, waiting = 0;
    auto delay = MakeAction<DelayAction<>>([&] { ++delayed; }, TimeSpan::FromSeconds(2));
    delay->Schedule();
    MakeAction<WaitInit<>>([&] { ++waiting; })->Schedule();
    // Its exception must neither leave the frame nor keep the other actions from running.
    MakeAction<UnitAction<>>([] { throw std::runtime_error("stays inside"); })->Schedule();
    // 19 frames make 1.9 seconds, short of the delay of 2. Four more make 2.3.
    for (int i = 0; i < 19; ++i) Frame();
    EXPECT_EQ(delayed, 0);
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(delayed, 1);
    EXPECT_TRUE(delay->Done());
    EXPECT_EQ(waiting, 0);
    ExecStates::sdkStart = ExecState::Succeed;
    Frame();
    EXPECT_EQ(waiting, 1);
    // Finished actions leave the queue, and so does the one that failed.
    EXPECT_TRUE(FAction::ActionQueue.IsEmpty());

    auto cancelled = MakeAction<DelayAction<>>([&] { ++delayed; }, TimeSpan());
    cancelled->Schedule();
    // With no delay the action would be due in the next frame, so only the cancelling keeps the
    // count at 1.
    cancelled->Cancel();
    Frame();
    EXPECT_EQ(delayed, 1);
}

TEST_F(Sdk, RepeatedActionsComeBackUntilCancelled) {
    Start();
    Time::SetWallClock(DateTime(2024, 6, 5).Ticks(), 0);
    std::atomic<int> runs = 0;
    auto repeat = MakeAction<RepeatAction>([&] { ++runs; }, TimeSpan::FromSeconds(1));
    repeat->Schedule();
    Frame();
    // The first run comes at once and not after the interval. The 2.5 seconds that follow hold two
    // more, which makes 3.
    EXPECT_EQ(runs, 1);
    for (int i = 0; i < 25; ++i) Frame();
    EXPECT_EQ(runs, 3);
    repeat->Cancel();
    for (int i = 0; i < 25; ++i) Frame();
    EXPECT_EQ(runs, 3);

    // Cancelling the repeat a second time, from within another action, must do no harm.
    auto schedule = MakeAction<ScheduleAction>([&] { repeat->Cancel(); ++runs; }, TimeSpan::FromSeconds(1));
    schedule->Schedule();
    Frame();
    EXPECT_EQ(runs, 4);
    // The action stays queued for its next turn after running, and Cancel() takes it out without
    // waiting for a frame.
    EXPECT_FALSE(FAction::ActionQueue.IsEmpty());
    schedule->Cancel();
    EXPECT_TRUE(FAction::ActionQueue.IsEmpty());
}

TEST_F(Sdk, ActionsWithResultsKnowWhenTheyMayRun) {
    auto answer = [] { return 42; };
    int result = 5;
    // TryInvoke does not sit out the 60 seconds: it returns false and clears the result.
    EXPECT_FALSE(MakeAction<DelayAction<int>>(answer, TimeSpan::FromSeconds(60))->TryInvoke(result));
    EXPECT_EQ(result, 0);
    EXPECT_TRUE(MakeAction<DelayAction<int>>(answer, TimeSpan())->TryInvoke(result));
    EXPECT_EQ(result, 42);
    auto wait = MakeAction<WaitInit<int>>(answer);
    EXPECT_FALSE(wait->TryInvoke(result));
    ExecStates::sdkStart = ExecState::Failed;
    // A failed start ends the wait with an exception, since no value can be expected any more.
    EXPECT_THROW(wait->InvokeAndGet(), FSdkException);
    ExecStates::sdkStart = ExecState::Succeed;
    EXPECT_EQ(wait->InvokeAndGet(), 42);
    EXPECT_THROW(MakeAction<WaitInit<int>>([]() -> int { throw std::runtime_error("no"); })->TryInvoke(result),
                 std::runtime_error);
    int runs = 0;
    // Throws on odd runs and returns the count on even ones: run 1 throws, 2 gives 2, 3 throws, 4
    // gives 4. The same action object is reused, so an earlier failure must not stick to it.
    auto moody = MakeAction<WaitInit<int>>([&] { return ++runs % 2 ? throw std::runtime_error("odd") : runs; });
    for (int pair = 0; pair < 2; ++pair) {  // each run's own end counts
        EXPECT_THROW(moody->InvokeAndGet(), std::runtime_error);
        EXPECT_EQ(moody->InvokeAndGet(), runs);
    }
    std::shared_ptr<IContinuableAction> other = MakeAction<UnitAction<>>([] {});
    // The wrapped action yields no value, so it cannot stand in for one that yields an int.
    EXPECT_THROW(MakeAction<WaitInit<int>>(other)->TryInvoke(result), std::bad_cast);
}

class Sequences : public Sdk {
protected:
    // Writes its name before and after a pause, so a doubled letter proves that the outer steps
    // waited for the inner ones to end.
    Steps Inner(const char* name, bool fails = false) {
        said += name;
        co_yield NextFrame();
        if (fails) throw std::runtime_error(name);
        said += name;
    }
    Steps Outer(bool fails) {
        said += "(";
        co_yield Inner("a");
        co_yield Inner("b", fails);
        // An empty sequence is passed over, and the next step still runs.
        co_yield std::shared_ptr<Sequence>();
        co_yield std::make_shared<SeqWrap>([this] { return Inner("c"); });
        said += ")";
    }
    void RunOut(Sequence& sequence) {
        while (sequence.MoveNext()) {
        }
    }
    std::string said;
};

TEST_F(Sequences, RunInnerStepsToTheirEnd) {
    // Takes a function that makes the steps, not the steps themselves, so that Reset() can begin
    // again from a fresh run.
    SeqWrap sequence([this] { return Outer(false); });
    RunOut(sequence);
    EXPECT_EQ(said, "(aabbcc)");
    EXPECT_TRUE(sequence.Done());
    EXPECT_FALSE(sequence.Failed());
    said.clear();
    sequence.Reset();
    RunOut(sequence);
    EXPECT_EQ(said, "(aabbcc)");
}

TEST_F(Sequences, FailAsAWholeOrDropTheStep) {
    SeqWrap plain([this] { return Outer(true); });
    RunOut(plain);
    // Without a handler the failure of b ends everything: its second half, c and the closing
    // bracket are missing.
    EXPECT_EQ(said, "(aab");
    EXPECT_TRUE(plain.Failed());
    EXPECT_TRUE(plain.Done());

    said.clear();
    int dropped = 0;
    // With a handler only the failing step is dropped. The outer steps go on to c, and the
    // sequence does not count as failed.
    SeqWrap careful([this] { return Outer(true); }, [&](std::exception_ptr) { ++dropped; });
    RunOut(careful);
    EXPECT_EQ(said, "(aabcc)");
    EXPECT_EQ(dropped, 1);
    EXPECT_FALSE(careful.Failed());
}

TEST_F(Sequences, StopAndGoOn) {
    SeqWrap sequence([this] { return Inner("a"); });
    sequence.MoveNext();
    sequence.Cancel();
    EXPECT_FALSE(sequence.MoveNext());
    // Succeeds only while the sequence is cancelled, hence false the second time. The steps resume
    // where they stopped: starting over would give "aaa".
    EXPECT_TRUE(sequence.TryContinue());
    EXPECT_FALSE(sequence.TryContinue());
    RunOut(sequence);
    EXPECT_EQ(said, "aa");
}

TEST_F(Sequences, WaitAsTasksDo) {
    auto sequence = std::make_shared<SeqWrap>([this]() -> Steps {
        co_yield Seconds(1);
        said += "late";
    });
    FGameObj::Instance().StartTask(RunSequence(sequence));
    // Nine frames make 0.9 seconds, still short of the one second wait.
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(said, "");
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(said, "late");
    EXPECT_TRUE(sequence->Done());
}

TEST_F(Sdk, DataPoolKeepsTypedTexts) {
    FDataPool pool;
    // For a missing key the function gets false and a zero value, so 0 + 5 is stored and returned.
    EXPECT_EQ(pool.Compute<std::int64_t>("count", [](bool present, std::int64_t value) {
        EXPECT_FALSE(present);
        return value + 5;
    }), 5);
    EXPECT_EQ(pool.GetOrSet("shown", true), true);
    EXPECT_EQ(pool.GetOrDefault("shown", std::vector<int>{7}), std::vector<int>{7});  // no list
    EXPECT_EQ(pool.GetOrSet("shown", false), true);
    // Returns whether the key was there together with the old value, 5, while the doubled 10 is
    // what gets stored.
    EXPECT_EQ(pool.ComputeIfPresent<int>("count", [](int value) { return value * 2; }), std::pair(true, 5));
    EXPECT_EQ(pool.GetOrDefault("count", 0), 10);
    EXPECT_EQ(pool.ComputeIfPresent<int>("other", [](int value) { return value; }), std::pair(false, 0));
    EXPECT_EQ(pool.ComputeIfAbsent("count", [] { return 1; }), std::pair(false, 10));
    EXPECT_EQ(pool.ComputeIfAbsent("new", [] { return 1; }), std::pair(true, 1));

    // A failing reader keeps the value; a text of another type goes.
    pool.ComputeIfPresent<int>("count", [](int) { throw std::runtime_error("view closed"); });
    EXPECT_TRUE(pool.HasKey("count"));
    pool.Save("count", std::string("abc"));
    EXPECT_EQ(pool.GetOrDefault("count", 7), 7);
    // A function that returns a new value reports an unreadable text by throwing and leaves the
    // key alone. The plain reader two lines down removes the key instead.
    EXPECT_THROW(pool.ComputeIfPresent<int>("count", [](int value) { return value; }), JsonReadError);
    EXPECT_TRUE(pool.HasKey("count"));
    pool.ComputeIfPresent<int>("count", [](int) {});
    EXPECT_FALSE(pool.HasKey("count"));

    // Returning no value from Compute deletes the key.
    pool.Compute<std::optional<int>>("new", [](bool, std::optional<int>) { return std::nullopt; });
    EXPECT_FALSE(pool.HasKey("new"));
    pool.Delete("shown");
    EXPECT_FALSE(pool.HasKey("shown"));
}

TEST_F(Sdk, DataPoolLastsFromStopToStart) {
    const auto file = Files::DataFolder() / "data" / "Sdk" / "Data.txt";
    std::filesystem::create_directories(file.parent_path());
    // An empty file, a list instead of an object, a text cut short and a null value must each
    // leave an empty pool and not throw.
    for (const char* damaged : {"", "[1]", "{\"a\":", "{\"a\":null}"}) {
        Files::Replace(file, damaged);
        EXPECT_FALSE(FDataPool().HasKey("a")) << damaged;
    }
    Start();
    FDataPool::Instance().Save("name", std::string("Đặng \"x\""));
    FDataPool::Instance().Save("count", 12);
    // A new pool reads the file, so it shows what has been written. Save() changes only memory
    // until the app stops.
    EXPECT_FALSE(FDataPool().HasKey("count"));
    FrameLoop::SetAppPaused(true);
    EXPECT_EQ(FDataPool().GetOrDefault<std::string>("name", ""), "Đặng \"x\"");
    EXPECT_NE(Files::Read(file)->find(R"("count":"12")"), std::string::npos);

    // Once a stop: what comes later waits for the next one.
    FDataPool::Instance().Save("count", 13);
    FrameLoop::SetAppFocus(false);
    EXPECT_EQ(FDataPool().GetOrDefault("count", 0), 12);
    // Resuming ends the stop, so the loss of focus that follows counts as a new one and writes 13.
    FrameLoop::SetAppPaused(false);
    FrameLoop::SetAppFocus(false);
    EXPECT_EQ(FDataPool().GetOrDefault("count", 0), 13);
}

struct Order {
    RECORD(Order)
    FIELD(int, price) = 0;
};

TEST(JsonUtil, TextsDoNotChooseClasses) {
    // The type named in the text is ignored. The caller's template argument alone decides what is
    // built.
    EXPECT_EQ(JsonUtil::FromJson<Order>(R"({"$type":"FDataPool","price":3})").price, 3);
    EXPECT_THROW(JsonUtil::FromJson<Order>("{"), JsonReadError);
}

class FirstStep : public IFInit {
    Task Init() override { co_return; }
};
class BrokenStep : public IFInit {
public:
    BrokenStep() { throw std::runtime_error("cannot start"); }
    Task Init() override { co_return; }
};
class SecondStep : public Component, public IFInit {
    COMPONENT(SecondStep, Component);
    Task Init() override { co_return; }
};
DESCRIBE(SecondStep)

TEST_F(Sdk, ServicesComeInTheirPlaces) {
    // Registered out of order on purpose: the numbers decide the places. BrokenStep throws in its
    // constructor and is left out, so the last two are FirstStep and SecondStep. Counting from the
    // end allows for other services with lower numbers.
    FGenerics::Register<IFInit, SecondStep>(902);
    FGenerics::Register<IFInit, FirstStep>(900);
    FGenerics::Register<IFInit, BrokenStep>(901);
    auto steps = FGenerics::GetInstances<IFInit>();
    ASSERT_GE(steps.size(), 2u);
    EXPECT_TRUE(dynamic_cast<FirstStep*>(steps[steps.size() - 2].get()));
    // A service that is also a component lives on the shared game object, so both ways must lead
    // to the same instance.
    EXPECT_EQ(dynamic_cast<SecondStep*>(steps.back().get()), FGameObj::Instance().GetComponent<SecondStep>());
}

TEST(OrlekLog, ColoursItsChannels) {
    std::vector<std::string> lines;
    Log::Sink sink([&](const LogLine& line) { lines.push_back(line.text); });
    CoreLogger::Info("started");
    AnalyticLogger::Error(std::runtime_error("lost"));
    EXPECT_EQ(lines, (std::vector<std::string>{"<color=#ecbd77> started </color>", "<color=#35adcf> lost </color>"}));
}

}  // namespace
}  // namespace talmo
