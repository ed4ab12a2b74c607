/*
 * These tests build a small rig of camera, hole, view and controller from template text and check
 * where the camera stands and what it sees. The controller turns a level into a distance through
 * the factor table, and the camera follows the hole at that distance. Frames are stepped by hand
 * at 60 per second, so a check can fall before, during or after a zoom. The event manager is
 * shared by the process, so leaving the scene must also take its listener away.
 */
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/picture/camera.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/camera/camera_config.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/camera/camera_view.h"

namespace talmo {
namespace {

// Objects refer to each other by name, and Eye names Hole before Hole appears, so names must
// resolve across the whole tree.
constexpr const char* kRig = R"(
children:
  - Eye:
      tag: MainCamera
      rotation: [64.4, 0, 0]
      Camera: {}
      FollowCamera: {target: Hole}
  - Hole: {}
  - View: {CameraView: {}}
  - Controller: {CameraController: {virtualCamera: Eye, zaduTrans: Hole, sizeDuration: 0.5}}
)";

class PlayCamera : public testing::Test {
protected:
    void SetUp() override {
        scene = Instantiate(Templates::Parse(kRig, "rig"));
        controller = scene->GetComponentInChildren<CameraController>();
        eye = scene->Find("Eye");
        hole = scene->Find("Hole");
    }
    void TearDown() override { FrameLoop::Shutdown(); }
    static void Seconds(float seconds) {
        // Adding a half rounds to the nearest frame; cutting off could lose one when the float
        // product lands just below a whole number.
        for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) FrameLoop::Run(1.0 / 60);
    }
    GameObject *scene, *eye, *hole;
    CameraController* controller;
};

TEST(CameraDistance, FollowsTheTableAndGoesOn) {
    // Levels below 1 use the first factor. Past level 10 each level adds 0.05, so 13 gives 2.0 + 3
    // * 0.05 = 2.15.
    for (const auto& [level, factor] : {std::pair(0, 0.725f), {1, 0.725f}, {10, 2.0f}, {11, 2.05f}, {13, 2.15f}})
        EXPECT_NEAR(CameraConfig::GetScaleByLevel(level), factor, 1e-4f) << level;
}

TEST_F(PlayCamera, KeepsTheHoleInTheMiddleAndStandsOffAsItGrows) {
    hole->SetPosition({3, 0, -2});
    controller->ResetZoomAtStartingGame(1);
    controller->SetSize(1);
    // 0.725 * 11.79 is about 8.55, and the start adds 10. No frame has run, so the camera must
    // already be in place.
    EXPECT_NEAR(eye->Position().y, 0.725f * 11.79f + 10, 0.01f) << "a level starts from farther up, at once";
    const Vec3 middle = scene->GetComponentInChildren<CameraView>()->CenterPos();
    EXPECT_NEAR(middle.x, 3, 0.05f);
    EXPECT_NEAR(middle.z, -2, 0.05f);

    controller->PlayZoomAtStartingGame(1, 1);
    Seconds(1.1f);
    EXPECT_NEAR(eye->Position().y, 0.725f * 11.79f, 0.01f);

    controller->PlaySize(4, true);
    // After 0.3 seconds the camera has not moved yet, and after a full second the zoom of 0.5
    // seconds is over.
    Seconds(0.3f);
    EXPECT_NEAR(eye->Position().y, 0.725f * 11.79f, 0.01f) << "growing has its moment first";
    Seconds(0.7f);
    EXPECT_NEAR(eye->Position().y, 1.3f * 11.79f, 0.01f);

    EXPECT_TRUE(controller->IsInSight({3, 0, -2}));
    EXPECT_FALSE(controller->IsInSight({60, 0, -2}));
}

TEST_F(PlayCamera, StartsFromWhereTheSidesOfAWideBoardAreInSight) {
    const Camera& camera = *eye->GetComponent<Camera>();
    const auto isSeen = [&](Vec3 point) {
        const float x = camera.WorldToScreen(point).x;
        return x >= -0.5f && x <= camera.PixelSize().x + 0.5f;
    };
    // Seven units to the side are scaled by the aspect against 9:16, so the point lies equally far
    // out on a screen of any width.
    const float wide = 7 * camera.Aspect() / 0.5625f;
    controller->ShowSides({{-wide, 0, -6}, {0, 0, 0}, {1, 0, 9}});
    controller->ResetPosition(1);
    Seconds(0.1f);
    // The start leaves a margin beyond the outermost point of between half a unit and one unit.
    EXPECT_TRUE(isSeen({-wide - 0.5f, 0, -6}));
    EXPECT_FALSE(isSeen({-wide - 1, 0, -6})) << "no farther than need be";

    // A narrow board needs no extra distance, so the offset falls back to the usual start.
    controller->ShowSides({{-1, 0, 0}, {1, 0, 0}});
    controller->ResetPosition(1);
    EXPECT_NEAR(controller->Offset().y, 0.725f * 11.79f + 10, 0.01f);
}

TEST_F(PlayCamera, SeesWidenedBounds) {
    controller->ResetPosition(1);
    Seconds(0.1f);
    const auto* view = scene->GetComponentInChildren<CameraView>();
    const auto plain = view->GetMinMaxPos(0), wide = view->GetMinMaxPos();
    EXPECT_EQ(plain.min.y, 0);
    EXPECT_NEAR(wide.max.x - wide.min.x, 1.5f * (plain.max.x - plain.min.x), 0.01f);
    EXPECT_LT(wide.min.z, plain.min.z);
}

TEST_F(PlayCamera, TakesNoPartInLessonsOnceItsSceneIsGone) {
    // The listener has to be there first, or finding none at the end would prove nothing.
    ASSERT_FALSE(EventManager::Instance().TUT_Action.IsEmpty());
    Destroy(scene);
    Seconds(0.1f);
    EXPECT_TRUE(EventManager::Instance().TUT_Action.IsEmpty());
}

}  // namespace
}  // namespace talmo
