// Popups: their order, their states and moments, and where they come from.
#include <gtest/gtest.h>

#include "app/popups/in_game_popup_base.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/scene_controller.h"
#include "app/widgets/lock_action_manager.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/script/state.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace talmo {

// Stays when the loader releases its popups, and claims three sorting orders above its own for
// effects, so the next popup must open four higher.
class KeptPopup : public PopupBase {
    COMPONENT(KeptPopup, PopupBase);
    bool Destroyable() const override { return false; }
    int EffectSortingOrders() const override { return 3; }
};
DESCRIBE(KeptPopup)

class UsualPopup : public InGamePopupBase {
    COMPONENT(UsualPopup, InGamePopupBase);
    // Popups::Get finds the template by this name, under "Popups/".
    static constexpr std::string_view File = "Usual";
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::PausePopupOpening; }
};
DESCRIBE(UsualPopup)

namespace {

struct PopupsTest : testing::Test {
    PopupsTest() {
        // The constructor runs for each test, but templates outlive a test, so a static makes sure
        // they are defined once.
        static const bool defined = [] {
            Templates::Define("Popups/Plain", "{Canvas: , PopupBase: }");
            Templates::Define("Popups/Kept", "{Canvas: , KeptPopup: }");
            Templates::Define("Popups/Bare", "{Canvas: , InGamePopupBase: }");
            Templates::Define("Popups/Usual", "{use: base/popup, UsualPopup: }");
            return true;
        }();
        (void)defined;
        GameObject* controller = GameObject::Create("Controller");
        controller->SetActive(false);  // it is here to count, not to start the game
        controller->AddComponent<SceneController>();
        // Points into the controller made for this test, so the count is not carried over from
        // another.
        open = &SceneController::Instance().PopupShowing;
    }
    ~PopupsTest() override {
        Time::SetScale(1);
        FrameLoop::Shutdown();
        // A static flag outlives the frame loop's shutdown, so it is cleared by hand.
        PopupBase::IsShowingPopup = false;
    }
    template <class T = PopupBase> static T* Load(const char* name) { return PopupsLoader::Instance().LoadPopup<T>(name); }
    static void Run(double seconds) {
        // A hundred steps to the second, fine enough to stop shortly before and after an animation
        // ends.
        for (int i = 0; i < std::lround(seconds * 100); ++i) FrameLoop::Run(0.01);
    }
    int* open;
};

TEST_F(PopupsTest, TheLastOneShownLiesOnTop) {
    PopupBase &a = *Load("Plain"), &b = *Load("Kept");
    const auto order = [](PopupBase& popup) { return popup.canvas->order; };
    a.OnShow();
    b.OnShow();
    // Showing an open popup again neither raises it nor counts it twice, as the order and the
    // count below confirm.
    a.OnShow();  // is open already
    EXPECT_EQ(order(b), order(a) + 1);
    a.OnClose();
    EXPECT_FALSE(PopupBase::IsShowingPopup);
    EXPECT_EQ(*open, 1);
    // A second close must not lower the count again, since b is still open.
    a.OnClose();
    EXPECT_EQ(*open, 1);
    a.OnShow();
    // One above b plus the three orders b keeps for its effects.
    EXPECT_EQ(order(a), order(b) + 4) << "above the other's effects";
    EXPECT_EQ(a.canvas->sortingLayer, "UIFront");
    EXPECT_EQ(a.canvas->place, CanvasPlace::OverAll);
    Camera* camera = GameObject::Create("Eye")->AddComponent<Camera>();
    a.OnClose();
    a.OnShowWithCamera(camera);
    EXPECT_EQ(a.canvas->WorldCamera(), camera);
}

TEST_F(PopupsTest, LocksOnTheInputNest) {
    GameObject* overlay = GameObject::Create("Overlay");
    overlay->SetActive(false);
    auto* lock = GameObject::Create("Lock")->AddComponent<LockActionManager>();
    lock->lockGO = overlay;
    // The reference turns empty once its object is destroyed, which shows that the second manager
    // removes itself and the first stays the instance.
    Ref<GameObject> second = GameObject::Create("Second");
    second->AddComponent<LockActionManager>();
    Run(0.02);
    EXPECT_FALSE(second);
    ASSERT_EQ(LockActionManager::Instance(), lock);

    // Locks are counted: after two locks and one unlock the overlay still stands.
    lock->Lock();
    lock->Lock();
    lock->Unlock();
    EXPECT_TRUE(overlay->IsActive());
    lock->Unlock();
    // The count must stop at zero. If it fell to -1, the next Lock would only bring it to 0 and
    // the overlay would stay away.
    lock->Unlock();  // one too many
    EXPECT_FALSE(overlay->IsActive());
    lock->Lock();
    EXPECT_TRUE(overlay->IsActive());
}

TEST_F(PopupsTest, OpenAndCloseWhileTheGameStandsStill) {
    auto& popup = Popups::Get<UsualPopup>();
    std::string log;
    // Popups have to open and close in real time, as the level may be paused beneath them.
    Time::SetScale(0);
    popup.OnClose();  // it has never been shown
    Run(0.4);
    const auto show = [&] {
        popup.onShowCompleteAction = [&] { log += "shown "; };
        popup.beforOnClose = [&] { log += "closing "; };
        // The callback looks at the owner itself, so being called before the popup is switched off
        // would show in the log.
        popup.ShowThen([&] { log += popup.Owner().IsActive() ? "too early " : "closed "; });
    };
    show();
    EXPECT_FALSE(popup.contentCanvasGroup->blocksTouches);
    EXPECT_EQ(popup.background->color.a, 0);
    // Opening ends between 0.28 and 0.33 seconds; until then touches are blocked and nobody is
    // told.
    Run(0.28);
    EXPECT_EQ(log, "");
    Run(0.05);
    EXPECT_EQ(log, "shown ");
    EXPECT_TRUE(popup.CompleteShow() && popup.contentCanvasGroup->blocksTouches);
    EXPECT_NEAR(popup.background->color.a, 230 / 255.0, 1e-3);
    EXPECT_EQ(popup.contentCanvasGroup->Owner().LocalScale(), Vec3(1));
    popup.OnClose();
    // Closing takes about 0.2 seconds. The closing callback runs at its start, but the status
    // changes at its end.
    Run(0.18);
    EXPECT_EQ(log, "shown closing ");
    EXPECT_EQ(popup.PopupStatus, PopupBaseShowingStatus::Showing);
    Run(0.05);
    EXPECT_EQ(log, "shown closing closed ");
    EXPECT_EQ(popup.PopupStatus, PopupBaseShowingStatus::Closing);

    // Callbacks are for one show.
    log.clear();
    popup.OnShow();
    Run(0.4);
    EXPECT_EQ(popup.contentCanvasGroup->alpha, 1);
    popup.OnClose();
    Run(0.4);
    // The callbacks of the show before were dropped, so nothing is written this time.
    EXPECT_EQ(log, "");

    // A touch that comes before it has opened closes it for good.
    show();
    Run(0.1);
    // Comes 0.1 seconds into an opening of about 0.3. The callbacks still arrive in full and in
    // order, and the popup does not open afterwards.
    popup.OnClose();
    Run(0.5);
    EXPECT_EQ(log, "shown closing closed ");
    EXPECT_FALSE(popup.CompleteShow() || popup.contentCanvasGroup->blocksTouches);

    // Shown again on its way out, it ends that first; what the caller set for the new show waits for the new close.
    show();
    Run(0.4);
    popup.OnClose();
    // The level goes on as soon as closing begins, not when the animation is over.
    EXPECT_FALSE(PauseController::Pausing());
    Run(0.1);
    log.clear();
    show();
    // The old close is finished inside the new show, before a frame is run, so its callback comes
    // first.
    EXPECT_EQ(log, "closed ");
    EXPECT_TRUE(popup.Owner().IsActive() && PauseController::Pausing());
    Run(0.4);
    EXPECT_EQ(log, "closed shown ");
    popup.GetComponentInChildren<Button>()->Click();
    Run(0.4);
    EXPECT_EQ(log, "closed shown closing closed ");

    auto& bare = *Load<InGamePopupBase>("Bare");
    bare.OnShow();
    // Without a content group or background there is nothing to animate, so it opens and closes
    // within the call.
    EXPECT_TRUE(bare.CompleteShow());
    bare.OnClose();
    EXPECT_FALSE(bare.Owner().IsActive());
}

TEST_F(PopupsTest, AreMadeOnceAndGoWhenReleased) {
    PopupBase *plain = Load("Plain"), *kept = Load("Kept");
    EXPECT_EQ(Load("Plain"), plain);
    EXPECT_FALSE(plain->Owner().IsActive());
    // The loaded copy is inactive, but the template it came from must not be changed by that.
    EXPECT_TRUE(Templates::Get("Popups/Plain").IsActiveSelf());
    EXPECT_EQ(Load<KeptPopup>("Plain"), nullptr) << "of another class";
    std::string errors;
    {
        Log::Sink sink([&](const LogLine& line) { errors += line.text; });
        EXPECT_EQ(Load("Nothing"), nullptr);
    }
    EXPECT_EQ(errors, "Cannot load popup <color=#d9ff00>Nothing</color>");

    // The pointer itself would dangle after the release, while this reference turns empty.
    const Ref<PopupBase> old = plain;
    plain->OnShow();
    PopupsLoader::Instance().ReleaseAllPopups();
    // The objects are gone only after a frame has run.
    Run(0.02);
    EXPECT_FALSE(old);
    EXPECT_EQ(*open, 0) << "it was open";
    EXPECT_EQ(Load("Kept"), kept);
    EXPECT_TRUE(Load("Plain"));

    Popups::Get<UsualPopup>().OnShow();
    kept->OnShow();
    // The state lists open popups in the order they were shown.
    EXPECT_EQ(StateValue::Read("popups").AsText(), "Usual, Kept");
    PopupsLoader::Instance().ReleaseAllPopups();
    Run(0.02);
    EXPECT_FALSE(PauseController::Pausing()) << "whoever paused the level is gone";
    EXPECT_EQ(StateValue::Read("popups").AsText(), "Kept");
}

}  // namespace
}  // namespace talmo
