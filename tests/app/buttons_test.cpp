// What the player presses: sound, motion, locks and the grey look.
#include "../engine/ui/ui_test.h"
#include "app/buttons/feature_button_base.h"
#include "app/buttons/menu_buttons_controller.h"
#include "app/buttons/tag_event_button_controller.h"

namespace talmo {
namespace {

struct Buttons : UiTest {};

TEST_F(Buttons, ALongLabelStaysInItsButton) {
    GameObject& button = Show("use: base/green_button\nLabel/Text: A label much too long for it\nIcon/active: true");
    // Checked at once and again after a frame, so the layout must be right from the start and stay
    // so.
    for (int frame = 0; frame < 2; ++frame, RunFrames(1)) {
        const RectArea icon = AreaInParent(button, "Face/Icon"), label = AreaInParent(button, "Face/Label");
        // y and height are copied from the result and thus not tested. Across, the icon ends at
        // -256 + 92 = -164 and the label runs from -146 to 256, which leaves a gap of 18.
        EXPECT_PRED2(Near, icon, (RectArea{-256, icon.y, 92, 92}));
        EXPECT_PRED2(Near, label, (RectArea{-146, label.y, 402, label.height}));
    }
}

TEST_F(Buttons, GiveWayAndComeBack) {
    auto& button = *Show("use: base/green_button").GetComponent<ButtonUIBase>();
    const auto width = [&] { return button.Owner().LocalScale().x; };
    const Vec2 middle{540, 960};
    Input::FeedDown(0, middle);
    RunFrames(9);
    EXPECT_NEAR(width(), 0.95, 1e-3);
    Input::FeedUp(0, middle);
    RunFrames(9);
    EXPECT_NEAR(width(), 1, 1e-3);

    Input::FeedDown(0, middle);
    RunFrames(9);
    button.Owner().SetActive(false);
    // The scale has to be whole at once, without a frame to animate it and with the finger still
    // down.
    EXPECT_EQ(width(), 1) << "hidden under the finger";
    button.Owner().SetActive(true);
    // Ends this press before the listeners are added, so that what is heard comes from the two
    // presses below.
    Input::FeedUp(0, middle);
    RunFrames(1);

    std::string heard;
    button.onClick.Add([&] { heard += "click "; });
    button.lockActionClick = [&] { heard += "locked "; };
    // While locked, a press doesn't shrink the button, and the tap goes to lockActionClick in
    // place of onClick.
    button.SetIsLock(true);
    Input::FeedDown(0, middle);
    RunFrames(9);
    EXPECT_EQ(width(), 1);
    Input::FeedUp(0, middle);
    RunFrames(2);
    button.SetIsLock(false);
    Tap(middle);
    EXPECT_EQ(heard, "locked click ");
}

TEST_F(Buttons, OfFeaturesThatAreNotOpenYetAreGrey) {
    auto& feature = *Show("use: base/green_button\n"
                          "ButtonUIBase: {ChangeUIToGrey: true, imagesNeedToGrey: [Face/Icon], lockUI: [Lock]}\n"
                          "FeatureButtonBase: {button: ., levelUnlockTmp: Face/Label, needToDisable: [Badge]}\n"
                          "children: [Badge: {Rect: }, Lock: {Rect: }]").GetComponent<FeatureButtonBase>();
    auto* icon = feature.Owner().Find("Face/Icon")->GetComponent<Image>();
    // Some shine to start with, so that its going below 0 in grey and its return can both be seen.
    icon->shine = 0.5f;
    EXPECT_FALSE(feature.Owner().Find("Lock")->IsActive());
    feature.InitLevelUnlock(12);
    EXPECT_EQ(feature.levelUnlockTmp->text, "Level 12");
    feature.SetUnlock(false);
    // Locking twice must not take the grey look for the original one, or the shine would stay
    // below 0 after unlocking.
    feature.SetUnlock(false);
    EXPECT_TRUE(feature.button->IsGrey() && icon->grey == 1 && icon->shine < 0);
    EXPECT_FALSE(feature.needToDisable[0]->IsActive());
    feature.SetUnlock(true);
    EXPECT_TRUE(!feature.button->IsGrey() && icon->grey == 0 && icon->shine >= 0);
    // Without this flag a locked feature keeps its colours.
    feature.button->ChangeUIToGrey = false;
    feature.SetUnlock(false);
    EXPECT_FALSE(feature.button->IsGrey());
}

TEST_F(Buttons, OfNewEventsSaySoOnce) {
    const std::string tag = "Rect:\nTagEventButtonController: {eventName: Collection}";
    GameObject& first = Show(tag);
    // The name of another event leaves this tag alone; its own hides it at once.
    TagEventButtonController::SetEventName(EventName::Tower_Climb);
    EXPECT_TRUE(first.IsActive());
    TagEventButtonController::SetEventName(EventName::Collection);
    EXPECT_FALSE(first.IsActive());
    // A tag made later is hidden from the start, so the event is remembered beyond the first
    // object. One without an event name isn't shown either.
    EXPECT_FALSE(Show(tag).IsActive());
    EXPECT_FALSE(Show("Rect:\nTagEventButtonController:").IsActive());
}

TEST_F(Buttons, AtTheSidesOfTheHomeScreenFitAndSlideInOnce) {
    const char* home = "Rect: {size: [1000, 1000]}\n"
                       "MenuButtonsController: {leftButtonsRect: Left, rightButtonsRect: Right, parentPanel: .,"
                       " leftButtonContainer: Left, rightButtonContainer: Right}\n"
                       "children:\n"
                       "  - Left: {Rect: {position: [-400, 0], size: [100, 0]}, ColumnLayout: {spacing: 200},"
                       " children: [A: {Rect: {size: 500}}, B: {Rect: {size: 500}}]}\n"
                       "  - Right: {Rect: {position: [400, 0], size: [100, 0]}, ColumnLayout: }";
    // Static, so an earlier showing would otherwise count here and the buttons would already be in
    // place.
    MenuButtonsController::IsShowed = false;
    auto& menu = *Show(home).GetComponent<MenuButtonsController>();
    // Waits 500 further out than its place at -400 until the action calls it in.
    EXPECT_EQ(menu.leftButtonsRect->position.x, -900);
    MenuButtonsController::ShowButtonsAction();
    RunFrames(60 + 20);
    EXPECT_NEAR(menu.leftButtonsRect->position.x, -400, 1e-3);
    menu.Owner().SetActive(false);
    menu.Owner().SetActive(true);
    // Enabled again, the buttons stand in their place without a second slide.
    EXPECT_EQ(menu.rightButtonsRect->position.x, 400);

    // Two buttons of 500 and a spacing of 200 need 1200. A room of 1000 gives 980 / 1200, about
    // 0.82; 600 would give less than half and stops at 0.7 with the tighter spacing of 10; 2000
    // has room to spare and stays at 1.
    for (const auto& [room, scale, spacing] : {std::array{1000.f, 980 / 1200.f, 35.f}, {600, 0.7f, 10}, {2000, 1, 35}}) {
        // The round before has changed the spacing, which is part of the 1200, so it is set back
        // first.
        menu.leftButtonContainer->spacing = 200;
        menu.parentPanel->SetSize({1000, room});
        menu.CheckAndRescaleButtonContainer();
        EXPECT_NEAR(menu.leftButtonContainer->Owner().LocalScale().x, scale, 1e-4) << room;
        EXPECT_EQ(menu.leftButtonContainer->spacing, spacing) << room;
    }
}

}  // namespace
}  // namespace talmo
