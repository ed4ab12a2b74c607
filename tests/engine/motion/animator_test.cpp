/*
 * Plays clips from a content file on a small object tree and checks the values they set, the
 * operations they call and the change from one state to the next. The fixture puts a Row and an
 * Animator on one object with a child called Icon; Run moves time on in steps of 0.05 s, and the
 * tests then read the animated fields.
 */
#include "engine/motion/animator.h"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"

namespace talmo {
namespace {

// Something to animate: a fraction, a whole number and a colour, and an operation that notes the
// clip's calls in order.
class Row : public Component {
    COMPONENT(Row, Component);
    FIELD(float, glow) = 0;
    FIELD(int, step) = 0;
    FIELD(Color, tint);
    void Hear(std::string what) { heard += what + " "; }
    OPERATION(Hear);
    std::string heard;
};
DESCRIBE(Row)

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        object->AddComponent<Row>();
        animator = object->AddComponent<Animator>();
        animator->clips = "../../tests/engine/motion/animator";
    }
    ~AnimatorTest() override { FrameLoop::Shutdown(); }
    void Run(float seconds) {
        for (int i = 0; i < std::lround(seconds * 20); ++i) FrameLoop::Run(0.05);
    }

    GameObject* object = GameObject::Create("object");
    GameObject* icon = GameObject::Create("Icon", object);
    Row* row() { return object->GetComponent<Row>(); }
    Animator* animator;
};

TEST_F(AnimatorTest, AClipMayNameWhatIsMissingButNoUnknownValue) {
    Templates::TryComponents(*object, "object.yaml");
    // The first check passes although the clip names a child that isn't there. Once Leaf exists
    // its values can be checked too, and an unknown one is an error.
    GameObject::Create("Leaf", object);
    EXPECT_THROW(Templates::TryComponents(*object, "object.yaml"), ContentError);
}

TEST_F(AnimatorTest, PlaysStatesAndWhatFollows) {
    int errors = 0;
    // Counts errors while the output is off, so the one expected from Play doesn't clutter the
    // test's own.
    Log::Sink sink([&](const LogLine& line) { errors += line.level == LogLevel::Error; });
    Log::EnableOutput(false);
    animator->Play("Appear");
    Log::EnableOutput(true);
    EXPECT_EQ(errors, 1);
    // Play applies the values of the start itself, before any frame has run.
    EXPECT_EQ(object->LocalScale(), Vec3(0));  // at once
    EXPECT_FALSE(icon->IsActiveSelf());
    Run(0.25f);
    EXPECT_NEAR(object->LocalScale().x, 0.625f, 0.01);
    EXPECT_NEAR(icon->LocalPosition().y, 22.5f, 0.1);
    EXPECT_TRUE(icon->IsActiveSelf());
    EXPECT_NEAR(row()->tint.a, 0.625f, 0.01);
    EXPECT_EQ(row()->step, 1);
    EXPECT_EQ(row()->heard, "early ");
    // By now 0.65 s have passed, more than the 0.4 s of Appear, so its last call has come and Idle
    // has taken over.
    Run(0.4f);
    EXPECT_EQ(row()->step, 2);
    EXPECT_EQ(animator->CurrentState(), "Idle");
    EXPECT_EQ(row()->heard, "early end ");
    Run(2);
    EXPECT_EQ(row()->heard, "early end round round ");
}

TEST_F(AnimatorTest, StartsAnywhereAndStandsStill) {
    EXPECT_NEAR(animator->Length("Appear"), 0.4f, 1e-5);  // its last key
    EXPECT_EQ(animator->Length("Nothing"), 0);
    animator->Play("Idle", 0.3f);
    EXPECT_NEAR(row()->glow, 3, 0.01);
    animator->speed = 0;
    // An unknown state must leave the present one and its time alone.
    animator->Play("Nothing");
    Run(1);
    EXPECT_NEAR(row()->glow, 3, 0.01);
    EXPECT_NEAR(animator->NormalizedTime(), 0.3f, 0.01);
    // Backwards for 0.1 s, from 0.3 to 0.2, which takes glow from 3 to 2.
    animator->speed = -1;
    Run(0.1f);
    EXPECT_NEAR(row()->glow, 2, 0.01);
}

}  // namespace
}  // namespace talmo
