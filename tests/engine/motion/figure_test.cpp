/*
 * Tests the Figure component with a small figure from a content file: animations on tracks, skins,
 * replaced pictures, copies and the loss of its parts. The tests start something, let frames of
 * 0.05 s pass with Run, and look at the position of the body or the name of the picture in the
 * hand. A last test looks at the data of the mascot itself.
 */
#include "engine/motion/figure.h"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/motion/figure_data.h"
#include "engine/ui/graphic.h"

namespace talmo {
namespace {

class FigureTest : public testing::Test {
protected:
    FigureTest() {
        figure->figure = "../../tests/engine/motion/figure";
    }
    ~FigureTest() override { FrameLoop::Shutdown(); }
    void Run(float seconds) {
        for (int i = 0; i < std::lround(seconds * 20); ++i) FrameLoop::Run(0.05);
    }
    float BodyX() { return figure->Part("body")->GetComponent<Rect>()->position.x; }
    std::string HandPicture() { return figure->Part("hand")->GetComponentInChildren<Image>()->sprite.Name(); }

    // Initialised before the constructor's body runs, which already needs it.
    Figure* figure = GameObject::Create("figure")->AddComponent<Figure>();
};

TEST_F(FigureTest, ContentNamesNoUnknownSkin) {
    figure->skin = "rich";
    Templates::TryComponents(figure->Owner(), "figure.yaml");
    figure->skin = "richer";
    EXPECT_THROW(Templates::TryComponents(figure->Owner(), "figure.yaml"), ContentError);
}

TEST_F(FigureTest, TracksPlayQueueAndComplete) {
    std::string said;
    figure->onComplete.Add([&](std::string name) { said += name + " "; });
    EXPECT_EQ(figure->Length("open"), 1);
    EXPECT_EQ(figure->Length("none"), 0);
    EXPECT_EQ(figure->Play("none"), nullptr);
    figure->Play("open");
    // The queued animation begins when "open" ends after 1 s. At 1.25 s it is 0.25 s in, and by
    // 1.8 s it has completed one round and is in its second, so "idle" is said once.
    figure->Queue("idle", true);
    Run(0.5f);
    EXPECT_NEAR(BodyX(), 15, 0.01);
    Run(0.75f);
    EXPECT_NEAR(BodyX(), 115, 0.6);  // in the middle of the queued one
    Run(0.55f);
    EXPECT_EQ(said, "open idle ");
    EXPECT_EQ(figure->Play("none"), nullptr);  // leaves alone what plays
    EXPECT_EQ(figure->Track(0)->animation, "idle");

    // With a negative speed it starts at its end: 0.25 s at double speed go back half of its one
    // second, from 20 to 15. Then it stops at its start, 10, and reports its completion like a
    // forward run.
    figure->Play("open")->speed = -2;
    Run(0.25f);
    EXPECT_NEAR(BodyX(), 15, 0.01);
    Run(1);
    EXPECT_NEAR(BodyX(), 10, 0.01);
    EXPECT_EQ(said, "open idle open ");
    // At speed 0 frames move nothing, but Advance still does: 0.3 s into "open" the body is at 10
    // + 3.
    figure->speed = 0;
    figure->Play("open");
    figure->Advance(0.3f);  // frozen on a chosen picture
    Run(1);
    EXPECT_NEAR(BodyX(), 13, 0.01);
}

TEST_F(FigureTest, SkinsAndPictures) {
    EXPECT_EQ(HandPicture(), "coin");
    figure->SetSkin("poor");
    // This skin leaves the hand's picture as it was.
    EXPECT_EQ(HandPicture(), "coin");
    figure->SetSkin("rich");
    EXPECT_EQ(HandPicture(), "gem");
    // Plays on track 1, which Stop(1) ends below.
    figure->Play("wink", false, 1);
    Run(0.6f);
    EXPECT_EQ(HandPicture(), "heart");
    // From weakest to strongest: the skin's picture, the animation's, the one set by hand. An
    // empty sprite takes the last away, and stopping the track lets the skin's "gem" show again.
    figure->SetPicture("hand", Sprite::Get("bomb"));
    EXPECT_EQ(HandPicture(), "bomb");
    figure->SetPicture("hand", {});
    figure->Stop(1);
    EXPECT_EQ(HandPicture(), "gem");
}

TEST_F(FigureTest, CopiesBuildTheirOwnParts) {
    // An object hung onto a part, so that the parts hold more than the figure has built.
    GameObject::Create("badge", figure->Part("hand"));
    GameObject* copy = Instantiate(figure->Owner());
    // A single child shows that the original's parts were not copied beside the newly built ones.
    EXPECT_EQ(copy->Children().size(), 1u);
    EXPECT_NE(copy->GetComponent<Figure>()->Part("hand"), figure->Part("hand"));
}

TEST_F(FigureTest, OutlivesItsParts) {
    figure->Play("idle", true);
    // Both pointers are taken before the first is destroyed. The hand goes first, then the
    // figure's first child; after either loss, playing, changing the skin and setting a picture
    // must still work.
    for (GameObject* gone : {figure->Part("hand"), figure->Owner().Child(0)}) {
        DestroyNow(gone);
        Run(0.1f);
        figure->SetSkin("rich");
        figure->SetPicture("hand", Sprite::Get("bomb"));
        EXPECT_EQ(figure->Part("hand"), nullptr);
    }
}

TEST(MascotTest, HasWhatTheScreensPlay) {
    auto mascot = FigureData::Get("mascot");
    for (const char* name : {"idle", "appear", "disappear", "happy", "sad", "wave"})
        EXPECT_GT(mascot->animations.Find(name)->length, 0) << name;
}

}  // namespace
}  // namespace talmo
