// Small views that many screens place.
#include "../engine/ui/ui_test.h"
#include "app/guides/event_guide.h"
#include "app/popups/event_unlock_popup.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_ui_base.h"
#include "app/text_styles/curve_tmp.h"
#include "app/widgets/move_ui_to_show_banner.h"
#include "app/widgets/progress_views.h"
#include "app/widgets/skin_ui.h"
#include "app/widgets/switches.h"
#include "foundation/text/number_formatter.h"

namespace talmo {
namespace {

struct Widgets : UiTest {
    // The path must lead to an object with a text, as nothing is checked on the way. The reference
    // is good only while that object lives.
    static const Words& TextOf(GameObject& object, const char* path) { return object.Find(path)->GetComponent<Text>()->text; }
};

TEST(Numbers, HaveTheirThousandsApart) {
    using namespace NumberFormatter;
    EXPECT_EQ(FormatWithComma(1234567), "1,234,567");
    EXPECT_EQ(FormatWithComma(-1234), "-1,234");
    // Three digits and a sign are four characters, but the sign must not count, or a comma would
    // follow it.
    EXPECT_EQ(FormatWithComma(-123), "-123");
    EXPECT_EQ(FormatWithComma(" 1000 "), "1,000");
    // The space is a non-breaking one, so a line can't end in the middle of a number.
    EXPECT_EQ(FormatWithSpace(1000), "1\u00A0" "000");
    // Fractions, letters and a number too large for 32 bits are all answered with the same words
    // instead of a partly read value.
    for (const char* text : {"", "1.5", "12a", "99999999999"}) EXPECT_EQ(FormatWithComma(text), "Invalid Number") << text;
}

TEST_F(Widgets, BarsCountToTheirAmount) {
    GameObject& shown = Show("Rect: {size: [500, 40]}\nSliderUI: {slider: ., fill: Fill, txtProgress: Count}\n"
                             "children:\n  - Fill: {Rect: {anchor: left, size: [0, 40]}}\n  - Count: {Text: \"\"}");
    auto& bar = *shown.GetComponent<SliderUI>();
    bar.SetSlide(3, 10, false);
    EXPECT_EQ(TextOf(shown, "Count"), "3/10");
    // Without animation the width is right at once: 3 of 10 on a bar of 500 is 150. The animated
    // change below ends at 450.
    EXPECT_FLOAT_EQ(bar.fill->Width(), 150);
    int ends = 0;
    bar.SetSlide(9, 10, true, [&] { ++ends; });
    RunFrames(20);
    // Halfway the bar has moved, but the callback waits for the end and then comes once.
    EXPECT_TRUE(bar.fill->Width() > 150 && ends == 0);
    RunFrames(30);
    EXPECT_EQ(TextOf(shown, "Count"), "9/10");
    EXPECT_NEAR(bar.fill->Width(), 450, 0.01);
    EXPECT_EQ(ends, 1);
}

TEST_F(Widgets, ASlideIsNotPressedTwice) {
    GameObject& shown = Show("Rect:\nSlideButton: {slider: Bar, btn: Go, content: Page}\n"
                             "children:\n  - Bar: {use: base/slider}\n  - Go: {use: base/green_button}\n  - Page: {Rect: }");
    auto& slide = *shown.GetComponent<SlideButton>();
    slide.Switch();
    // Ignored because the page is still sliding. Otherwise it would turn back, and the page would
    // end at 0 and not at -800.
    slide.Switch();
    EXPECT_FALSE(slide.btn->interactable);
    RunFrames(25);
    EXPECT_EQ(slide.content->LocalPosition().x, -800);
    EXPECT_TRUE(slide.btn->interactable);
    slide.Switch();
    RunFrames(25);
    EXPECT_EQ(slide.content->LocalPosition().x, 0);
}

// The banner needs 160 units. A bar at the bottom moves up by that much, from 20 to 180, while a
// page that fills its parent only lifts its lower edge, from 10 to 170, and keeps the upper one.
TEST_F(Widgets, PanelsMakeRoomForABanner) {
    GameObject& shown = Show("Rect: {size: [1000, 1000]}\nchildren:\n"
                             "  - Bar: {Rect: {anchor: bottom, position: [0, 20]}, MoveUIToShowBanner: {rect: .}}\n"
                             "  - Page: {Rect: {anchor: fill, inset: 10}, MoveUIToShowBanner: {rect: .}}");
    MoveUIToShowBanner::OnReloadBanner(true);
    // Checked before any frame has run: the page is resized at once, whereas the bar is given ten
    // frames to glide.
    EXPECT_EQ(RectOf(shown, "Page").OffsetMin(), Vec2(10, 170));
    EXPECT_EQ(RectOf(shown, "Page").OffsetMax(), Vec2(-10, -10));
    RunFrames(10);
    EXPECT_FLOAT_EQ(RectOf(shown, "Bar").position.y, 180);
    MoveUIToShowBanner::OnReloadBanner(false);
    RunFrames(10);
    EXPECT_FLOAT_EQ(RectOf(shown, "Bar").position.y, 20);
    EXPECT_EQ(RectOf(shown, "Page").OffsetMin(), Vec2(10, 10));
}

TEST_F(Widgets, OneRewardEach) {
    GameObject& shown = Show("use: base/slot\nRewardUIBase: {icon: Icon, txtQuantity: Label}");
    auto& view = *shown.GetComponent<RewardUIBase>();
    // One view is used for all rewards in turn, so each call also tests that nothing of the one
    // before is left. A hidden label is written as a dash.
    const auto quantity = [&](const RewardData& reward) {
        view.Init(reward, "x", true);
        return view.txtQuantity->Owner().IsActive() ? std::string(view.txtQuantity->text) : "-";
    };
    // Coins go without the prefix that was passed in, unlike the magnets after them.
    EXPECT_EQ(quantity({RewardItemType::Coin, 50}), "50");
    EXPECT_EQ(quantity({RewardItemType::Magnet, 2}), "x2");
    EXPECT_EQ(view.txtQuantity->color, Color());
    quantity({RewardItemType::LivesUnlimited, 30});
    EXPECT_NEAR(view.txtQuantity->color.r, 163 / 255.0, 1e-3);
    EXPECT_TRUE(view.icon->sprite);
    EXPECT_EQ(quantity({RewardItemType::Skin, 1, 2}), "-");
    // A skin is shown by a view of its own below the icon. It has to be the only one before it is
    // looked into, and the next coin has to remove it again.
    ASSERT_EQ(view.icon->Owner().GetComponentsInChildren<SkinUI>().size(), 1u);
    EXPECT_TRUE(view.icon->Owner().GetComponentsInChildren<SkinUI>()[0]->Skin());
    quantity({RewardItemType::Coin, 50});
    EXPECT_TRUE(view.icon->Owner().GetComponentsInChildren<SkinUI>().empty());
}

TEST_F(Widgets, AClosedEventTellsItsLevel) {
    auto& popup = Popups::Get<EventUnlockPopup>();
    popup.InitAndShow({.title = "Flower Raise Streak", .icon = "blossom"}, EventUnlockPopup::BackgroundColor::Yellow, 12);
    EXPECT_EQ(popup.title->text, "Flower Raise Streak");
    EXPECT_EQ(popup.detailTmp->text, "Reach <color=#FFE400>Level 12</color> to join Flower Raise Streak");
    EXPECT_EQ(popup.decor->sprite.Name(), "blossom");
}

TEST_F(Widgets, AGuideComesInStepByStep) {
    GameObject& shown = Show("use: gallery/guide");
    auto& guide = *shown.Find("Guide")->GetComponent<EventGuide>();
    std::string told;
    guide.OnComplete = [&] { told += "end"; };
    guide.OnShow();
    // After 40 frames the first group is fully there and the third not yet begun. The popup takes
    // no touches until the last group has come in, so the guide can't be closed halfway.
    RunFrames(40);
    EXPECT_EQ(guide.canvasGroups[0]->alpha, 1);
    EXPECT_EQ(guide.canvasGroups[2]->alpha, 0);
    EXPECT_FALSE(guide.popupCanvasGr->interactable);
    RunFrames(80);
    EXPECT_TRUE(guide.popupCanvasGr->interactable);
    EXPECT_EQ(guide.canvasGroups[2]->Owner().LocalScale(), Vec3(1));
    guide.OnClose();
    RunFrames(12);
    EXPECT_FALSE(guide.Owner().IsActive());
    // The text would read "endend" if the guide reported its end twice.
    EXPECT_EQ(told, "end");
}

TEST_F(Widgets, ACurvedTextBendsAgainWhenItChanges) {
    GameObject& shown = Show("Rect: {size: [600, 100]}\nText: \"\"\nCurveTmp: {yCurveScaling: 100}");
    Text& text = *shown.GetComponent<Text>();
    // How much higher the middle letter stands than the first.
    const auto rise = [&] {
        // There must be at least one letter. For the thirteen used here the middle one has index
        // 6. All are the same letter, so a difference in height comes from the bend alone.
        const auto& letters = text.Layout().characters;
        return letters[letters.size() / 2].corners[0].y - letters[0].corners[0].y;
    };
    // The view was made with an empty text, so the bend has to be worked out anew for the letters
    // that come later.
    text.text = "HHHHHHHHHHHHH";
    EXPECT_GT(rise(), 3);
    // Switching the component off must straighten the text again, not just leave the last bend in
    // place.
    shown.GetComponent<CurveTmp>()->SetEnabled(false);
    EXPECT_NEAR(rise(), 0, 1e-3);
}

}  // namespace
}  // namespace talmo
