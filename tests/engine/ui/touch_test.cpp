/*
 * Feeds made-up fingers into the input layer, runs frames and checks what the controls report
 * through their events and fields. A test builds its screen from a YAML text with Show, so the
 * sizes and positions in that text decide which offsets from the middle land on a control.
 * Listeners append words to a string, and the tests compare the order of those words. Fed events
 * are followed by at least one frame before their effect is read. The scroll tests share a fixture
 * that drags a long content inside a smaller view.
 */
#include "engine/ui/controls.h"
#include "engine/ui/group.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "ui_test.h"

namespace talmo {
namespace {

// Half of the 1080 x 1920 screen that UiTest sets up.
constexpr Vec2 kMiddle(540, 960);

TEST_F(UiTest, TheTopmostTouchableGraphicIsHit) {
    // What lies at the middle, and at 150 units to the right of it.
    const struct { const char* children; const char *middle, *aside; } cases[] = {
        {"A: {Rect: {size: 400}, Box: }, B: {Rect: {size: 100}, Box: }", "B", "A"},
        {"A: {Rect: {size: 400}, Box: }, B: {Rect: {size: 100}, Box: {touchable: false}}", "A", "A"},
        {"A: {Rect: {size: 400}, Box: }, B: {Rect: {size: 100}, Box: , Group: {blocksTouches: false}}", "A", "A"},
        {"A: {Rect: {size: 400}, Box: }, B: {Rect: {size: 100}, Box: , Group: {alpha: 0}}", "B", "A"},
        {"A: {Rect: {size: 100}, Mask: , children: [B: {Rect: {size: 400}, Box: }]}", "B", nullptr},
        {"A: {Rect: {size: 400}, Box: , Canvas: {sorted: true, order: 2}}, B: {Rect: {size: 400}, Box: }", "A", "A"},
        {"A: {Rect: {size: 400}, Box: , Canvas: {sorted: true, order: 2}}, "
         "B: {Rect: {size: 100}, Box: , Canvas: {sorted: true, sortingLayer: UIFront}}", "B", "A"},
        {"A: {Rect: {size: 90}}, Dim: {Rect: {size: 800}, Mask: {hole: A}, Box: }", nullptr, "Dim"},
        {"A: {Rect: {size: [400, 20]}, rotation: [0, 0, 90], Box: }", "A", nullptr},
    };
    // A box of 400 reaches 200 units from the middle and one of 100 only 50, so the point at 150
    // meets A but not B. An alpha of 0 still takes touches, while the mask of 100 cuts its child
    // of 400 off at 50. A sorted canvas beats a later sibling, and the UIFront layer beats order
    // 2. The last box, 400 by 20, is only 20 wide after its turn.
    for (const auto& one : cases) {
        GameObject& parent = Show(std::string("Rect: {anchor: fill}\nchildren: [") + one.children + "]");
        const auto name = [](GameObject* object) { return object ? object->name : std::string("nothing"); };
        EXPECT_EQ(name(Ui::ObjectAt(kMiddle)), one.middle ? one.middle : "nothing") << one.children;
        EXPECT_EQ(name(Ui::ObjectAt(kMiddle + Vec2(150, 0))), one.aside ? one.aside : "nothing") << one.children;
        // Show returns the object below its canvas, so the canvas is the parent. If it stayed,
        // this screen would lie under the next and could turn an expected "nothing" into a hit.
        DestroyNow(parent.Parent());
    }
}

TEST_F(UiTest, AButtonIsClickedPressedAndReleased) {
    GameObject& object = Show("Rect: {size: 200}\nBox: green\nButton: {number: 7}\nchildren: [Label: {Rect: {size: 150}, Box: }]");
    Button& button = *object.GetComponent<Button>();
    std::string heard;
    button.onPress.Add([&] { heard += "press "; });
    button.onRelease.Add([&] { heard += "release "; });
    button.onClick.Add([&] { heard += "click "; });
    button.onNumberClick.Add([&](int number) { heard += std::to_string(number) + " "; });

    Input::FeedDown(0, kMiddle);
    RunFrames(2);
    EXPECT_EQ(Rect::Of(object)->contentShift, Vec2(0, -9));  // half of the lip
    object.Find("Label")->SetLocalPosition({0, 5, 0});  // by an animation that ends meanwhile
    RunFrames(1);
    Input::FeedUp(0, kMiddle);
    RunFrames(2);
    EXPECT_EQ(Rect::Of(object)->contentShift, Vec2(0));
    // The shift of a pressed button is kept apart from the children's own positions, so undoing it
    // must not bring back where the label stood when the press began.
    EXPECT_EQ(object.Find("Label")->LocalPosition().y, 5);
    // The exchange also empties the string, so that each step compares only its own events.
    EXPECT_EQ(std::exchange(heard, ""), "press release click 7 ");

    // Left before lifting the finger: no click.
    Input::FeedDown(0, kMiddle);
    // The button reaches 100 units from its middle, so 300 is well outside. The release is still
    // heard, which lets a listener undo what it did on the press.
    Input::FeedMove(0, kMiddle + Vec2(300, 0));
    Input::FeedUp(0, kMiddle + Vec2(300, 0));
    RunFrames(1);
    EXPECT_EQ(std::exchange(heard, ""), "press release ");

    // Only the left button of the mouse presses.
    Input::FeedDown(0, kMiddle, 1);
    Input::FeedUp(0, kMiddle, 1);
    RunFrames(1);
    EXPECT_EQ(std::exchange(heard, ""), "");

    // Something comes over it while the finger rests.
    Input::FeedDown(0, kMiddle);
    RunFrames(1);
    // Instantiated later under the same canvas, the cover lies above the button when the finger is
    // lifted.
    GameObject* cover = Instantiate(Templates::Parse("Rect: {anchor: fill}\nBox: ", "test"), object.Parent());
    Input::FeedUp(0, kMiddle);
    RunFrames(1);
    EXPECT_EQ(std::exchange(heard, ""), "press release ");
    DestroyNow(cover);

    // A finger came down on what covered it; it goes on with who asks for it.
    cover = Instantiate(Templates::Parse("Rect: {anchor: fill}\nBox: ", "test"), object.Parent());
    Input::FeedDown(0, kMiddle);
    RunFrames(1);
    // The press went to the cover, so the button has heard nothing. Taking up the finger works
    // only once the button is what lies under it, which is why the same call succeeds after the
    // cover is destroyed.
    Input::TakeUpFinger(object);
    EXPECT_EQ(heard, "") << "it is still covered";
    DestroyNow(cover);
    Input::TakeUpFinger(object);
    // Asking for the canvas afterwards does not take the finger from the button: there is one
    // press, and lifting still clicks.
    Input::TakeUpFinger(*object.Parent());
    Input::FeedUp(0, kMiddle);
    RunFrames(1);
    EXPECT_EQ(std::exchange(heard, ""), "press release click 7 ");

    button.interactable = false;
    Tap(kMiddle);
    button.interactable = true;
    // A group that is not interactable silences the button as the button's own flag does, press
    // and release included. Both flags are set back, since the steps below need a working button.
    object.AddComponent<Group>()->interactable = false;
    Tap(kMiddle);
    EXPECT_EQ(heard, "");
    object.GetComponent<Group>()->interactable = true;

    // The second finger is heard only with multi-touch.
    for (const bool multiTouch : {false, true}) {
        Input::SetMultiTouch(multiTouch);
        // The first finger rests in a corner, off the button, and is still down while the second
        // one taps.
        Input::FeedDown(1, {5, 5});
        Input::FeedDown(2, kMiddle);
        Input::FeedUp(2, kMiddle);
        Input::FeedUp(1, {5, 5});
        RunFrames(1);
        EXPECT_EQ(std::exchange(heard, ""), multiTouch ? "press release click 7 " : "");
    }

    // A finger that nobody saw lifted holds up no other.
    Input::SetMultiTouch(false);
    Input::FeedDown(1, kMiddle);
    // Losing the fingers ends the press of finger 1 with a release but no click. Finger 2 then
    // counts as a first finger, though multi-touch is off.
    Input::FeedLost();
    Input::FeedDown(2, kMiddle);
    Input::FeedUp(2, kMiddle);
    RunFrames(1);
    EXPECT_EQ(heard, "press release press release click 7 ");
}

// The listener deletes the button while its click is still being handled, so the code that raises
// the event must not touch the button afterwards. The Ref turns false once its object is gone.
TEST_F(UiTest, AListenerMayDestroyItsOwnScreen) {
    GameObject& object = Show("Rect: {size: 200}\nBox: green\nButton: ");
    const Ref<GameObject> watched = &object;
    object.GetComponent<Button>()->onClick.Add([&] { DestroyNow(&object); });
    Tap(kMiddle);
    EXPECT_FALSE(watched);
}

TEST_F(UiTest, ValuesSetFromCodeRaiseTheirEventUnlessSilent) {
    GameObject& parent = Show("Rect: {anchor: fill}\nchildren:\n"
                              "  - A: {Rect: {size: 100}, Toggle: {on: true, group: A, whenOn: Mark}, Box: , children: [Mark: ]}\n"
                              "  - B: {Rect: {size: 100, position: [200, 0]}, Box: , Toggle: {group: A}}\n"
                              "  - S: {Rect: {size: [200, 50], position: [0, 300]}, Box: , Slider: {max: 10, whole: true}}\n");
    Toggle& a = *parent.Find("A")->GetComponent<Toggle>();
    Toggle& b = *parent.Find("B")->GetComponent<Toggle>();
    Slider& slider = *parent.Find("S")->GetComponent<Slider>();
    std::string heard;
    a.onChange.Add([&](bool on) { heard += on ? "a+ " : "a- "; });
    b.onChange.Add([&](bool on) { heard += on ? "b+ " : "b- "; });
    slider.onChange.Add([&](float value) { heard += std::to_string(int(value)) + " "; });

    Tap(kMiddle);  // the one of its group that is on stays on
    EXPECT_EQ(heard, "");
    // The toggle that goes off reports before the one that comes on.
    Tap(kMiddle + Vec2(200, 0));
    EXPECT_EQ(std::exchange(heard, ""), "a- b+ ");
    EXPECT_FALSE(a.whenOn->IsActive());
    // Silence concerns the events only: the mark of A shows again, and B still goes off as the
    // other member of the group.
    a.SetSilently(true);
    EXPECT_TRUE(a.whenOn->IsActive());
    EXPECT_FALSE(b.on);
    slider.SetSilently(4);
    EXPECT_EQ(heard, "");
    // With whole values 4.2 becomes 4, which is the value already set, so no event is raised. 99
    // is cut to the maximum of 10 and gives the only entry.
    slider.SetValue(4.2f);
    slider.SetValue(99);
    EXPECT_EQ(std::exchange(heard, ""), "10 ");
    // The slider is 200 wide and begins 100 left of the middle, so the tap falls 50 units in: 0.25
    // of 10 is 2.5.
    Tap(kMiddle + Vec2(-50, 300));
    EXPECT_EQ(slider.value, 3);  // a quarter of the way, rounded up
}

// A view 400 high over a content of 1000, which leaves 600 units to scroll. A button fills the
// content, so each drag starts on a button and the clicks show whether the scroll view took the
// touch over.
class ScrollTest : public UiTest {
protected:
    ScrollTest() {
        GameObject& view = Show("Rect: {size: 400}\nBox: \nMask: \nScrollView: {content: Content}\n"
                                "children: [Content: {Rect: {anchor: fill top, size: [0, 1000]}, "
                                "children: [B: {Rect: {anchor: fill}, Box: , Button: }]}]");
        scroll = view.GetComponent<ScrollView>();
        view.Find("Content/B")->GetComponent<Button>()->onClick.Add([this] { ++clicks; });
    }
    // Moves the finger by the given height in equal steps, one a frame: 120 in 6 frames is 20 a
    // frame, or 1200 units a second. The finger stays down, so a caller that wants a fling must
    // lift it.
    void Drag(float by, int frames) {
        Input::FeedDown(0, kMiddle);
        RunFrames(1);
        for (int i = 1; i <= frames; ++i) {
            Input::FeedMove(0, kMiddle + Vec2(0, by * float(i) / float(frames)));
            RunFrames(1);
        }
    }
    ScrollView* scroll = nullptr;
    int clicks = 0;
};

TEST_F(ScrollTest, PositionsCountFromTheFootAndMayGoPastTheEnds) {
    EXPECT_FLOAT_EQ(scroll->VerticalPosition(), 1);
    scroll->SetVerticalPosition(0.25f);
    // The top is 1 and the foot 0, so 0.25 leaves three quarters of the 600 units above the view,
    // which is 450. In the same way 1.1 is a tenth too far: -60.
    EXPECT_FLOAT_EQ(scroll->content->position.y, 450);
    scroll->SetVerticalPosition(1.1f);
    EXPECT_FLOAT_EQ(scroll->content->position.y, -60);
    RunFrames(60);  // springs back
    EXPECT_FLOAT_EQ(scroll->VerticalPosition(), 1);
}

TEST_F(ScrollTest, AFlingGoesOnAndSlowsDown) {
    Drag(120, 6);
    const float dragged = scroll->content->position.y;
    EXPECT_NEAR(dragged, 100, 10);  // all but the way that made it a drag
    Input::FeedUp(0, kMiddle + Vec2(0, 120));
    RunFrames(2);
    const float speed = scroll->Velocity().y;
    EXPECT_GT(speed, 500);
    RunFrames(20);
    EXPECT_GT(scroll->content->position.y, dragged + 100);
    // Twenty frames are a third of a second, in which more than 40 % of the speed must be lost.
    EXPECT_LT(scroll->Velocity().y, speed * 0.6f);
    EXPECT_EQ(clicks, 0);  // the drag took the touch from the button
    Input::FeedDown(0, kMiddle);  // a finger stops it
    RunFrames(1);
    EXPECT_EQ(scroll->Velocity(), Vec2(0));
}

TEST_F(ScrollTest, PastTheEndTheContentResists) {
    Drag(-300, 10);
    // Pulled down past the top the content has a negative position, and of the 300 units the
    // finger made it follows fewer than 200. The finger is still down, so nothing has sprung back
    // yet.
    const float past = -scroll->content->position.y;
    EXPECT_GT(past, 50);
    EXPECT_LT(past, 200);
    EXPECT_GT(scroll->VerticalPosition(), 1);
    // Without elasticity the same drag stops exactly at the end.
    scroll->elastic = false;
    Drag(-300, 10);
    EXPECT_EQ(scroll->VerticalPosition(), 1);
}

}  // namespace
}  // namespace talmo
