/*
 * Tests tweens from the easing curves up to sequences, shakes, paths and tasks that wait for them.
 * A tween reads its start through a getter or from an object, and FrameLoop::Run then moves it on;
 * inside a sequence, the sequence decides when its parts run, and Seek moves one without frames.
 * Most expectations are worked out from linear motion, which ValueTo sets. Time scale and running
 * tweens are shared by the whole process, so the fixture resets both after a test.
 */
#include "engine/motion/tween.h"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace talmo {
namespace {

class TweenTest : public testing::Test {
protected:
    ~TweenTest() override {
        Tween::KillAll();
        Time::SetScale(1);
        FrameLoop::Shutdown();
    }
    // Frames of a tenth of a second, which no time in these tests falls on.
    void Run(float seconds) {
        // Rounding keeps a product that falls just below a whole number from costing a frame.
        for (int i = 0; i < std::lround(seconds * 10); ++i) FrameLoop::Run(0.1);
    }
    // Both lambdas work on the fixture's value, so tweens made here continue from wherever the
    // last one left it.
    Tween ValueTo(float to, float duration) {
        return Tween::To([this] { return value; }, [this](float v) { value = v; }, to, duration).SetEase(Ease::Linear);
    }
    void Note(const std::string& what) { said += what; }

    float value = 0;
    std::string said;
};

TEST(EaseTest, EveryEasingStartsAndEndsWhereItShould) {
    // Relies on InOutFlash being the last of the enumeration; an easing added behind it would not
    // be tested.
    for (int i = 0; i <= int(Ease::InOutFlash); ++i) {
        Ease ease = Ease(i);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-3) << NameOf(ease);
        EXPECT_FLOAT_EQ(Eased(ease, 1), 1) << NameOf(ease);
        EXPECT_NEAR(Eased(ease, 0.0001f), 0, 2e-3) << NameOf(ease);  // no jump behind the start
        EXPECT_NEAR(Eased(ease, 0.9999f), 1, 2e-3) << NameOf(ease);  // nor before the end
    }
    // 1 - 0.5 * 0.5 = 0.75, and below 4 * 0.25^3 = 0.0625. The Back easings are meant to leave the
    // range from 0 to 1.
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_GT(Eased(Ease::OutBack, 0.6f), 1.05f);
    EXPECT_LT(Eased(Ease::InBack, 0.4f), -0.05f);
}

TEST(CurveTest, ReadsWhatTemplatesWrite) {
    struct Case {
        const char* text;
        float at, value;
    };
    // A key is a time and a value, with an optional slope. "0 0 0, 1 1 0" is flat at both ends and
    // gives 3 * 0.0625 - 2 * 0.015625 = 0.15625 at a quarter. Outside the keys the nearest value
    // holds, and two keys at the same time make a jump.
    for (Case c : {Case{"OutQuad", 0.5f, 0.75f}, Case{"0 0, 1 1", 0.3f, 0.3f}, Case{"0 0, 0.5 1.2, 1 1", 0.5f, 1.2f},
                   Case{"0 2, 1 4", -1, 2}, Case{"0 2, 1 4", 3, 4}, Case{"0 0 0, 1 1 0", 0.25f, 0.15625f},
                   Case{"0 3", 0.5f, 3}, Case{"0 0, 0.5 0, 0.5 1, 1 1", 0.6f, 1}}) {
        Curve curve;
        ASSERT_TRUE(Curve::Parse(c.text, curve)) << c.text;
        EXPECT_NEAR(curve.At(c.at), c.value, 1e-5) << c.text;
        Curve again;
        ASSERT_TRUE(Curve::Parse(curve.Text(), again)) << curve.Text();
        EXPECT_EQ(again, curve) << c.text;
    }
    Curve peak;
    ASSERT_TRUE(Curve::Parse("0 0, 0.6 1.15, 1 1", peak));
    for (float t = 0; t <= 1; t += 0.01f) EXPECT_LE(peak.At(t), 1.1501f) << t;  // a highest key is not overshot
    // Wrong case, too few or too many numbers, falling times, a trailing comma and a value that is
    // no number. A refused text must leave the curve as it was.
    for (const char* text : {"", "outquad", "0", "0 0 0 0", "1 0, 0 1", "0 0,", "0 nan"}) {
        Curve kept(Ease::InSine);
        EXPECT_FALSE(Curve::Parse(text, kept)) << text;
        EXPECT_EQ(kept, Curve(Ease::InSine)) << text;
    }
}

TEST_F(TweenTest, ValuesOverTime) {
    struct Case {
        const char* name;
        std::function<void(Tween&)> set;
        std::vector<float> after;  // each quarter second of a motion from 10 to 20 that takes one second
    };
    // Without the linear ease the first quarter gives 10 + 10 * (1 - 0.75 * 0.75) = 14.375.
    // Relative adds 20 to the start, hence 30. Starting over shows 10 where a round ends, while
    // Onward goes on from 20 to 30. Completing an endless tween still lands on 20.
    const Case cases[] = {
        {"plain", [](Tween&) {}, {12.5f, 15, 17.5f, 20, 20}},
        {"out-quad unless told otherwise", [](Tween& t) { t.SetEase({}); }, {14.375f, 17.5f, 19.375f, 20, 20}},
        {"delayed", [](Tween& t) { t.SetDelay(0.5f); }, {10, 10, 12.5f, 15, 17.5f, 20, 20}},
        {"relative", [](Tween& t) { t.SetRelative(); }, {15, 20, 25, 30, 30}},
        {"twice", [](Tween& t) { t.SetLoops(2); }, {12.5f, 15, 17.5f, 10, 12.5f, 15, 17.5f, 20, 20}},
        {"and back", [](Tween& t) { t.SetLoops(2, Loop::BackAndForth); }, {12.5f, 15, 17.5f, 20, 17.5f, 15, 12.5f, 10, 10}},
        {"onward", [](Tween& t) { t.SetLoops(2, Loop::Onward); }, {12.5f, 15, 17.5f, 20, 22.5f, 25, 27.5f, 30, 30}},
        {"double speed", [](Tween& t) { t.SetSpeed(2); }, {15, 20, 20}},
        {"paused", [](Tween& t) { t.Pause(); }, {10, 10}},
        {"killed", [](Tween& t) { t.Kill(); }, {10, 10}},
        {"completed", [](Tween& t) { t.Complete(); }, {20, 20}},
        {"endless, completed", [](Tween& t) { t.SetLoops(kForever).Complete(); }, {20, 20}},
    };
    for (const Case& c : cases) {
        // Has to be set before the tween is made and run, which takes its start from here.
        value = 10;
        Tween tween = ValueTo(20, 1);
        c.set(tween);
        for (float expected : c.after) {
            FrameLoop::Run(0.25);
            EXPECT_NEAR(value, expected, 1e-4) << c.name;
        }
        // The paused case is still alive at this point and would otherwise be carried into the
        // next.
        tween.Kill();
    }
}

TEST_F(TweenTest, SpeedChangesAndPausesWhileRunning) {
    Tween tween = ValueTo(10, 1);
    Run(0.2f);
    // The speed counts from here on and does not rescale what has passed: 0.2 s at speed 1 and 0.1
    // s at speed 3 make 0.5 of the way.
    tween.SetSpeed(3);
    Run(0.1f);
    EXPECT_NEAR(value, 5, 1e-4);
    tween.Pause();
    Run(0.5f);
    EXPECT_NEAR(value, 5, 1e-4);
    EXPECT_TRUE(tween.IsActive());
    EXPECT_FALSE(tween.IsPlaying());
    tween.Resume();
    Run(0.2f);
    EXPECT_EQ(value, 10);
    EXPECT_FALSE(tween.IsActive());
}

TEST_F(TweenTest, RealTimeGoesOnWhileGameTimeStands) {
    float real = 0;
    // The handle is dropped at once; the tween runs on without it.
    ValueTo(10, 1);
    Tween::To([&] { return real; }, [&](float v) { real = v; }, 10, 1).SetRealTime();
    Time::SetScale(0);
    Run(2);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(real, 10);
}

TEST_F(TweenTest, WholeNumbersCountToTheExactEnd) {
    std::int64_t coins = 0, last = 0;
    bool fell = false;
    // The target is 2^53 - 1, far beyond what a float can hold exactly, so counting in floats
    // would miss it. The comma makes the comparison with the old last come before last is
    // overwritten.
    Tween::To([&] { return coins; }, [&](std::int64_t n) { fell |= n < last, coins = last = n; }, 9'007'199'254'740'991, 0.7f);
    Run(1);
    EXPECT_EQ(coins, 9'007'199'254'740'991);
    EXPECT_FALSE(fell);
}

TEST_F(TweenTest, CallbacksInOrder) {
    Tween tween = ValueTo(1, 0.25f);
    int updates = 0;
    tween.OnStart([&] { Note("start "); }).OnUpdate([&] { ++updates; });
    tween.OnComplete([&] { Note("complete "); }).OnKill([&] { Note("kill"); });
    Run(1);
    EXPECT_EQ(said, "start complete kill");
    // Frames at 0.1, 0.2 and 0.3 s: the one that passes the end at 0.25 s updates too.
    EXPECT_EQ(updates, 3);

    said.clear();
    // Killed before a frame has run, it reports the kill but no completion.
    ValueTo(1, 1).OnComplete([&] { Note("complete "); }).OnKill([&] { Note("kill"); }).Kill();
    EXPECT_EQ(said, "kill");
}

TEST_F(TweenTest, SequencesPlaceTheirParts) {
    value = 1;
    auto say = [this](const char* what) { return [this, what] { Note(what + std::to_string(std::lround(value)) + " "); }; };
    Tween inner = Tween::Sequence(nullptr);
    inner.AppendCall(say("i")).AppendPause(0.5f).AppendCall(say("j"));
    Tween sequence = Tween::Sequence(nullptr);
    // The first part inserted is not the first to run. It starts at 0.45 s, when the other motion
    // has brought the value from 1 to 20. The inner sequence ends last, at 0.45 + 0.5 = 0.95 s.
    sequence.Insert(0.45f, ValueTo(30, 0.2f))  // reads its start when its time has come
        .InsertCall(0, say("a"))
        .Insert(0.05f, ValueTo(20, 0.4f))
        .InsertCall(0.45f, say("b"))
        .Insert(0.45f, inner)
        .OnComplete(say("end"));
    EXPECT_NEAR(sequence.Duration(), 0.95f, 1e-5);
    // One long frame comes to the same as many short ones.
    for (float frame : {0.01f, 1.0f}) {
        said.clear();
        // Rewinding also takes the value back, as "a1" is expected in the second round too, and
        // makes no calls on the way.
        sequence.Seek(0);
        for (float t = 0; t < 1; t += frame) sequence.Seek(t + frame);
        // In one long frame the motion to 30 is already finished when the inner sequence gets its
        // turn, so "i" finds 30; "b" still finds 20.
        EXPECT_EQ(said, frame < 1 ? "a1 b20 i20 j30 end30 " : "a1 b20 i30 j30 end30 ");
    }
}

TEST_F(TweenTest, SequencesLoop) {
    Tween::Sequence(nullptr)
        .Insert(0, ValueTo(10, 0.2f))
        .InsertCall(0.1f, [this] { Note("x"); })
        .Append(ValueTo(0, 0.2f))
        .SetLoops(3);
    // A round takes 0.4 s, so this is the middle of the second one: the value is at its peak and
    // the call has come at 0.1 and 0.5 s.
    Run(0.6f);
    EXPECT_NEAR(value, 10, 1e-4);
    EXPECT_EQ(said, "xx");
    Run(1);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(said, "xxx");

    said.clear();
    Tween::Sequence(nullptr)
        .Append(ValueTo(10, 0.2f))
        .AppendCall([this] { Note("top "); })
        .SetLoops(kForever, Loop::BackAndForth);
    // A round takes 0.2 s, so after 0.3 s the value is half way back. At 0.6 s the third round,
    // forward again, has just ended and made the second call.
    Run(0.3f);
    EXPECT_NEAR(value, 5, 1e-4);
    Run(0.3f);
    EXPECT_NEAR(value, 10, 1e-4);
    EXPECT_EQ(said, "top top ");  // on the way forward only

    value = 0;
    Tween late = ValueTo(10, 0.1f).SetDelay(0.3f);
    Tween swing = Tween::Sequence(nullptr).Insert(0, late).SetLoops(kForever, Loop::BackAndForth);
    // A round takes 0.3 + 0.1 = 0.4 s. At 0.7 s the way back has reached 0.1 s, which is within
    // the delay, so the value must be 0 again. At 1.19 s the third round is at 0.39 s, nine tenths
    // through the motion.
    swing.Seek(0.7f);  // there and most of the way back in one long frame
    EXPECT_EQ(value, 0);
    swing.Seek(1.19f);
    EXPECT_NEAR(value, 9, 1e-3);
    swing.Kill();
    EXPECT_FALSE(late.IsActive()) << "a part ends with its sequence";
}

TEST_F(TweenTest, AnExceptionIsAFaultAndTheSequenceGoesOn) {
    int errors = 0;
    Log::EnableOutput(false);
    // A throwing callback is logged as a fault, and the parts behind it still run.
    Log::Sink sink([&](const LogLine& line) { errors += line.level == LogLevel::Fault; });
    Tween::Sequence(nullptr)
        .AppendCall([] { throw std::runtime_error("broken"); })
        .Append(ValueTo(7, 0.2f))
        .AppendCall([this] { Note("after"); });
    Run(0.5f);
    Log::EnableOutput(true);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(value, 7);
    EXPECT_EQ(said, "after");
}

TEST_F(TweenTest, LivesWithItsObject) {
    GameObject* shown = GameObject::Create("shown");
    GameObject* gone = GameObject::Create("gone");
    // Being inactive doesn't stop a tween: this object still has to arrive at 4.
    shown->SetActive(false);
    Tween::MoveLocal(shown, Vec3(4, 0, 0), 0.5f);
    Tween lost = Tween::MoveLocal(gone, Vec3(4, 0, 0), 0.5f).OnComplete([this] { Note("wrong"); });
    Tween::Sequence(gone).InsertCall(0.4f, [this] { Note("wrong"); });
    // This sequence belongs to the surviving object. Losing the target of one part ends that part,
    // not the call after it, whereas the sequence bound to gone is lost with it.
    Tween::Sequence(shown)
        .Append(Tween::Scale(gone, 2, 0.3f))
        .AppendCall([this] { Note("goes on"); });
    Run(0.2f);
    Destroy(gone);
    Run(0.5f);
    EXPECT_EQ(shown->LocalPosition(), Vec3(4, 0, 0));
    EXPECT_FALSE(lost.IsActive());
    EXPECT_EQ(said, "goes on");

    auto* box = shown->AddComponent<Box>();
    Tween fade = Tween::To(box, &Box::grey, 1, 0.5f);
    // A tween on a component's field ends with the component, even if the object lives on.
    Destroy(box);  // its object stays
    Run(0.2f);
    EXPECT_FALSE(fade.IsActive());
}

TEST_F(TweenTest, KillsAllOnATarget) {
    GameObject* a = GameObject::Create("a");
    GameObject* b = GameObject::Create("b");
    Tween::Scale(a, 3, 1);
    Tween::Scale(b, 3, 1);
    Tween::Sequence(nullptr).Insert(0, Tween::MoveLocal(a, Vec3(5), 1)).Insert(0, Tween::MoveLocal(b, Vec3(5), 1));
    Run(0.5f);
    // Two are counted: the scale and the part within the sequence. The second argument brings them
    // to their end values first, while the part that moves b goes on in the same sequence.
    EXPECT_EQ(Tween::KillAll(a, true), 2);
    EXPECT_EQ(a->LocalScale(), Vec3(3));
    EXPECT_EQ(a->LocalPosition(), Vec3(5));
    EXPECT_NE(b->LocalScale(), Vec3(3));
    Run(1);
    EXPECT_EQ(b->LocalPosition(), Vec3(5));
}

TEST_F(TweenTest, Turns) {
    GameObject* object = GameObject::Create("object");
    object->SetLocalEuler({0, 0, 350});
    // Takes the short way of 20 degrees through zero. Half way the angle may read as just above 0
    // or just below 360, so the distance to either counts.
    Tween::Rotate(object, {0, 0, 10}, 1).SetEase(Ease::Linear);
    Run(0.5f);
    float z = object->LocalEuler().z;
    EXPECT_NEAR(std::min(z, 360 - z), 0, 0.1);

    Run(1);
    object->SetLocalEuler({});
    // Full keeps both rounds: 0.3 * 720 = 216, and 0.7 * 720 = 504, which reads as 144.
    Tween::Rotate(object, {0, 0, 720}, 1, Turn::Full).SetEase(Ease::Linear);
    Run(0.3f);
    EXPECT_NEAR(object->LocalEuler().z, 216, 0.1);
    Run(0.4f);
    EXPECT_NEAR(object->LocalEuler().z, 144, 0.1);  // in the second round
}

TEST_F(TweenTest, PathsKeepTheirPaceAndShakesComeBack) {
    GameObject* object = GameObject::Create("object");
    object->SetLocalPosition({1, 0, 0});
    // Control points bunched at the start: without even speed half the time would lie far before the middle.
    Tween::MoveLocal(object, {{{1, 0, 0}, {1, 0, 0}, {11, 0, 0}}}, 1).SetEase(Ease::Linear);
    Run(0.5f);
    EXPECT_NEAR(object->LocalPosition().x, 6, 0.1);
    Run(0.5f);
    EXPECT_EQ(object->LocalPosition(), Vec3(11, 0, 0));

    // Somebody else moves it meanwhile.
    Tween::Shake(object, 0.5f, {.strength = Vec3(1, 1, 0)});
    // Runs together with the shake, which must therefore take back its own offset; returning to a
    // remembered place would undo this motion.
    Tween::MoveLocal(object, Vec3(0), 0.2f).SetEase(Ease::Linear);
    float farthest = 0;
    for (int i = 0; i < 40; ++i) {
        FrameLoop::Run(0.02);
        farthest = std::max(farthest, std::abs(object->LocalPosition().y));
    }
    EXPECT_GT(farthest, 0.3f);
    EXPECT_LE(farthest, 1);
    EXPECT_EQ(object->LocalPosition(), Vec3(0));

    Tween shake = Tween::Shake(object, 1, {.fadeOut = false});
    Run(0.3f);
    EXPECT_NE(object->LocalPosition(), Vec3(0));
    shake.Kill();
    Run(0.2f);
    EXPECT_EQ(object->LocalPosition(), Vec3(0)) << "a shake that is ended halfway";
}

TEST_F(TweenTest, ShakenRectanglesComeBack) {
    std::vector<Rect*> rects;
    for (int i = 0; i < 50; ++i) {  // layout rounds the places of some of them
        auto* parent = GameObject::Create("parent")->AddComponent<Rect>();
        parent->size = {1000.3f - 7 * i, 1777};
        rects.push_back(GameObject::Create("child", &parent->Owner())->AddComponent<Rect>());
        rects[i]->anchor = Anchors::At({0.013f * i, 0.7f});
        rects[i]->SetPosition({3.377f * i, 0});
        Tween::Shake(rects[i], 0.5f, {.strength = Vec3(20, 20, 0)});
    }
    for (int i = 0; i < 40; ++i) {
        FrameLoop::Run(0.02);
        // Placing between the frames lets layout round positions in the middle of a shake. Those
        // small changes must not add up to a drift by the end.
        for (Rect* rect : rects) rect->Place();
    }
    for (int i = 0; i < 50; ++i) EXPECT_NEAR(rects[i]->position.x, 3.377f * i, 0.01f);
}

TEST_F(TweenTest, MovesWhatStandsOnACanvas) {
    GameObject* object = GameObject::Create("object");
    auto* rect = object->AddComponent<Rect>();
    auto* box = object->AddComponent<Box>();
    // Given the object, Fade and the others find the component to change themselves.
    Tween::Fade(object, 0, 0.25f);
    Tween::MoveRect(object, Axis::Y, 40, 0.25f);
    Tween::Resize(object, {30, 20}, 0.25f);
    Tween::Anchor(object, Anchors::Fill(), 0.25f);
    Tween::To(box, &Box::grey, 1, 0.25f);
    Run(0.5f);
    EXPECT_EQ(box->color.a, 0);
    EXPECT_EQ(rect->position, Vec2(0, 40));
    EXPECT_EQ(rect->size, Vec2(30, 20));
    EXPECT_EQ(rect->anchor, Anchors::Fill());
    EXPECT_EQ(box->grey, 1);
    object->AddComponent<Group>();
    Tween::Fade(object, 0.5f, 0.25f);  // a group fades in place of the box, with all that lies below
    Run(0.5f);
    EXPECT_EQ(object->GetComponent<Group>()->alpha, 0.5f);
    EXPECT_EQ(box->color.a, 0);
}

class Waiter : public Component {
    COMPONENT(Waiter, Component);
    // The tween is taken by value, so the coroutine's frame keeps the handle while it waits.
    Task Wait(Tween tween) {
        co_await tween;
        done = true;
    }
    bool done = false;
};
DESCRIBE(Waiter)

TEST_F(TweenTest, TasksCanWaitForIt) {
    Waiter* waiter = GameObject::Create("waiter")->AddComponent<Waiter>();
    waiter->StartTask(waiter->Wait(ValueTo(1, 0.5f)));
    // The task must still wait at 0.4 s of the tween's 0.5 and has gone on by 0.7.
    Run(0.4f);
    EXPECT_FALSE(waiter->done);
    Run(0.3f);
    EXPECT_TRUE(waiter->done);
}

}  // namespace
}  // namespace talmo
