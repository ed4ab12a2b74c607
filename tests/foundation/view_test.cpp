/*
 * These tests drive view helpers on a simulated screen: camera fitting and ground points,
 * scrolling, text cutting, small animations and debug text. Scenes are built in code or from
 * template text, then the frame loop is stepped by hand at a fixed 0.05 seconds, so animations end
 * at known moments. Screen size, tweens and the frame loop are shared by the whole process, which
 * is why the fixture sets the size before each test and clears up after it.
 */
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/view/camera_tools.h"
#include "foundation/view/fade_image_anim.h"
#include "foundation/view/fps_display.h"
#include "foundation/view/scroll_event_register.h"
#include "foundation/view/tick_anim.h"
#include "foundation/view/transform_node.h"
#include "foundation/view/ui_extension.h"

namespace talmo {
namespace {

class View : public testing::Test {
protected:
    View() { SetScreen(1080, 1920); }
    // Tweens are ended before the frame loop shuts down, and the size is put back because some
    // tests change it. Without this, one test's animations could run on into the next.
    ~View() override {
        Tween::KillAll();
        FrameLoop::Shutdown();
        SetScreen(1080, 1920);
    }
    static void SetScreen(int width, int height) {
        Frame::SetSize(width, height);
    }
    // Twenty frames make one second, so Run(0.1f) is two frames. Rounding keeps a float product
    // just below a whole number from losing a frame.
    static void Run(float seconds) {
        for (int i = 0; i < std::lround(seconds * 20); ++i) FrameLoop::Run(0.05);
    }
    // A screen from a template text.
    GameObject& Show(const std::string& text) { return *Instantiate(Templates::Parse(text, "test")); }
    static Camera* MakeCamera() {
        GameObject* object = GameObject::Create("Camera");
        object->tag = "MainCamera";
        auto* camera = object->AddComponent<Camera>();
        camera->orthographic = true;
        // This is half the height seen, so the camera shows 14 world units from top to bottom.
        camera->orthographicSize = 7;
        return camera;
    }
};

TEST_F(View, CamerasKeepTheBoardsWidthOnTallScreens) {
    // A screen taller than 1920 gets a larger size, while at 1920 and below the camera keeps its
    // 7.
    for (auto [height, size] : {std::pair(2400, 12.5f), {1920, 7.0f}, {1500, 7.0f}}) {
        SetScreen(1080, height);
        Camera* camera = MakeCamera();
        GameObject* fit = GameObject::Create("Fit");
        // The object is switched off while the component gets its camera, as the fitting happens
        // on activation. No frame runs before the check, so it must be done by the time SetActive
        // returns.
        fit->SetActive(false);
        fit->AddComponent<CameraFit>()->mainCam = camera;
        fit->SetActive(true);
        EXPECT_FLOAT_EQ(camera->orthographicSize, size);
        DestroyNow(&camera->Owner());
    }
}

TEST_F(View, CamerasMeetTheGround) {
    // There is no camera yet, and the helpers must answer 0 then, so these checks have to come
    // before MakeCamera.
    EXPECT_EQ(CameraUtility::Height(), 0);
    EXPECT_EQ(ScreenUtility::WorldHeightToScreenViews(5), 0);
    EXPECT_EQ(CameraUtility::Center(nullptr), Vec3(0));

    Camera* camera = MakeCamera();
    camera->Owner().SetPosition({0, 10, 0});
    // The camera looks straight down, so the ground it sees is a plain rectangle around the
    // origin: 14 high and 14 * 1080 / 1920 = 7.875 wide.
    camera->Owner().SetEuler({90, 0, 0});
    EXPECT_FLOAT_EQ(CameraUtility::Height(), 14);
    EXPECT_FLOAT_EQ(CameraUtility::Width(), 14 * 1080 / 1920.0f);
    EXPECT_FLOAT_EQ(ScreenUtility::ScreenHeightToScreenViews(28), 2);
    auto expectNear = [](Vec3 point, Vec3 expected) { EXPECT_LT(glm::distance(point, expected), 0.01f); };
    expectNear(CameraUtility::Center(camera), {0, 0, 0});
    expectNear(CameraUtility::RightTop(camera), {3.9375f, 0, 7});
    // The two numbers move the corner in pixels. The full 1080 leads from x -3.9375 to 3.9375, and
    // 960, half the height, leads from z -7 to 0.
    expectNear(CameraUtility::LeftBottom(camera, 1080, 960), {3.9375f, 0, 0});

    camera->orthographic = false;
    camera->Owner().SetEuler({60, 30, 0});
    EXPECT_NEAR(CameraUtility::LeftBottom(camera).y, 0, 0.001);
    // Height is answered for orthographic cameras and is 0 for a perspective one, though the
    // corner is still found on the ground.
    EXPECT_EQ(CameraUtility::Height(), 0);
}

TEST_F(View, ScrollPositionsBringAHeightIntoView) {
    GameObject& screen = Show(R"(
Canvas: {}
children:
  - List:
      Rect: {size: [300, 400]}
      ScrollView: {content: Content}
      ScrollEventRegister: {draggingTriggerRange: 100}
      children:
        - Content:
            Rect: {size: [300, 1000]}
            children:
              - Row: {Rect: {position: [0, 100], size: [300, 50]}}
)");
    auto* list = screen.GetComponentInChildren<ScrollView>();
    Rect* row = Rect::Of(*screen.FindDeep("Row"));
    Run(0.1f);
    // A content of 1000 in a view of 400 leaves 600 to scroll, and heights count from the middle:
    // (0 + 300) / 600 = 0.5. A height of 400 would give more than 1 and is clamped. The row at 100
    // with 50 added gives 450 / 600 = 0.75.
    EXPECT_FLOAT_EQ(UIExtension::GetVerticalNormalizedPosition(list, 0.0f), 0.5f);
    EXPECT_FLOAT_EQ(UIExtension::GetVerticalNormalizedPosition(list, 400), 1);
    EXPECT_FLOAT_EQ(UIExtension::GetVerticalNormalizedPosition(list, row, 50), 0.75f);
    EXPECT_EQ(UIExtension::GetVerticalNormalizedPosition(list, nullptr, 50), 0);
    EXPECT_EQ(UIExtension::GetVerticalNormalizedPosition(nullptr, 50), 0);
    EXPECT_EQ(UIExtension::GetRootCanvas(*row), screen.GetComponent<Canvas>());

    // One long drag acts once, a short one not at all.
    auto* trigger = screen.GetComponentInChildren<ScrollEventRegister>();
    int acted = 0;
    // The listener counts first and then throws. If the exception came out of the frame loop, the
    // test would end inside the drag.
    trigger->action.Add([&] { ++acted; throw std::runtime_error("a broken listener"); });
    auto drag = [&](float distance) {
        // Each drag starts from the middle, so the list has room to move and the first drag has no
        // bearing on the second.
        list->SetVerticalPosition(0.5f);
        Run(0.1f);
        const Vec2 middle = Frame::Size() / 2.0f;
        Input::FeedDown(0, middle);
        // The pointer moves in tenths with a frame after each. For 190 it first passes 100 at step
        // 6, with 114, and the steps after that must not set off the action again.
        for (int step = 0; step <= 10; ++step) {
            Input::FeedMove(0, middle + Vec2(0, distance * step / 10));
            FrameLoop::Run(0.05);
        }
        Input::FeedUp(0, middle + Vec2(0, distance));
        Run(1);
    };
    auto* catcher = list->Owner().AddComponent<Box>();  // something to touch
    // The box is invisible but still catches touches.
    catcher->color.a = 0;
    drag(60);
    EXPECT_EQ(acted, 0);
    drag(190);
    EXPECT_EQ(acted, 1);

    // The content is now as tall as the view, so there is nothing to scroll. The answer is 0 and
    // not a division by zero.
    list->content->SetSize({300, 400});
    EXPECT_EQ(UIExtension::GetVerticalNormalizedPosition(list, 100), 0);
}

TEST_F(View, ElementsLieOverOthers) {
    GameObject& screen = Show(R"(
Canvas: {}
children:
  - Left: {Rect: {position: [-200, 30], size: [10, 10]}, children: [{Mark: {Rect: {size: [10, 10]}}}]}
  - Right: {Rect: {position: [100, 70], size: [10, 10]}}
)");
    Run(0.1f);
    Rect* mark = Rect::Of(*screen.FindDeep("Mark"));
    Rect* right = Rect::Of(*screen.FindDeep("Right"));
    // The two have different parents, so copying the local position would not do. Right lies at
    // (300, 40) as seen from Left, and that is where the mark has to go.
    UIExtension::SyncPosition(*mark, *right);
    Run(0.1f);
    EXPECT_LT(glm::distance(mark->WorldCenter(), right->WorldCenter()), 0.5f);
}

TEST_F(View, NamesAreCutToTheRoomTheyHave) {
    GameObject& screen = Show("Canvas: {}\nchildren: [{Name: {Rect: {size: [200, 50]}, Text: {size: 40}}}]\n");
    Text* name = screen.GetComponentInChildren<Text>();
    EXPECT_EQ(TMPUtils::TruncateWithSignStr(*name, "Ed", "..."), "Ed");
    // Many of these letters take several bytes, so the cut has to respect whole letters. The first
    // word must come through intact, and the width gets one unit of slack over the 200.
    const std::string cut = TMPUtils::TruncateWithSignStr(*name, "Đặng Văn Đặng Văn Đặng", "...");
    EXPECT_TRUE(cut.starts_with("Đặng") && cut.ends_with("...")) << cut;
    EXPECT_LE(name->PreferredWidth(cut), 201);

    // A text that fits alone but not with the sign is cut too.
    name->GetRect().SetSize({name->PreferredWidth("Edward") + 1, 50});
    EXPECT_TRUE(TMPUtils::TruncateWithSignStr(*name, "Edward", "...").ends_with("..."));
}

TEST_F(View, MarksTickAndFade) {
    GameObject* object = GameObject::Create("Tick");
    GameObject* mark = GameObject::Create("Mark", object);
    auto* tick = object->AddComponent<TickAnim>();
    tick->target = mark;
    object->SetActive(false);
    // Show has to wake the object that was switched off, and it sets the starting pose at once: no
    // size, turned by -45 degrees, which reads as 315.
    tick->Show();
    EXPECT_EQ(mark->LocalScale(), Vec3(0));
    EXPECT_NEAR(mark->LocalEuler().z, 315, 0.01);
    Run(0.5f);
    EXPECT_EQ(mark->LocalScale(), Vec3(1));
    // The cosine is compared because a finished turn may read as 0 or as just under 360.
    EXPECT_NEAR(std::cos(glm::radians(mark->LocalEuler().z)), 1, 1e-4);
    tick->Show();
    // Hiding in the middle of the show must also end its tweens, or the mark would grow again in
    // the half second that follows.
    tick->ForceHide();
    Run(0.5f);
    EXPECT_FALSE(object->IsActive());
    EXPECT_EQ(mark->LocalScale(), Vec3(0));

    GameObject& screen = Show("Canvas: {}\nchildren: [{Picture: {Image: {color: [1, 1, 1, 0]}}}]\n");
    auto* fade = screen.AddComponent<FadeImageAnim>();
    Image* image = screen.GetComponentInChildren<Image>();
    fade->targetImage = image;
    image->Owner().SetActive(false);
    fade->Hide();
    EXPECT_FALSE(image->Owner().IsActive());
    fade->Show();
    Run(0.5f);
    EXPECT_EQ(image->color.a, 1);
    fade->Show();
    // The later call wins over the fade that is still running. A faded-out image stays active, and
    // ForceHide is what switches it off.
    fade->Hide();
    Run(0.5f);
    EXPECT_EQ(image->color.a, 0);
    EXPECT_TRUE(image->Owner().IsActive());
    fade->ForceHide();
    EXPECT_FALSE(image->Owner().IsActive());
}

TEST_F(View, TreesAndFrameTimesAreWritten) {
    GameObject* root = GameObject::Create("Root");
    GameObject::Create("Leaf", GameObject::Create("A", root));
    GameObject::Create("B", root);
    // Each level is indented by four spaces, children keep the order they were created in, and no
    // line break follows the last name.
    EXPECT_EQ(TransformNode(*root).ToString(), "Root\n    A\n        Leaf\n    B");

    auto* display = GameObject::Create("Developer")->AddComponent<FPSDisplay>();
    Run(10);
    // Frames of 0.05 seconds make 50 ms, or 20 per second. The second line holds a single space.
    EXPECT_EQ(display->GetComponentInChildren<Text>()->text, "50.0 ms (20 fps) \n ");
}

}  // namespace
}  // namespace talmo
