/*
 * Checks where rectangles end up on the screen. The tests build small trees from template text
 * with Show, let anchors, pivots, insets, layouts and canvases place them, and compare areas or
 * world positions with numbers worked out by hand. Several tests then change a field, a parent or
 * the screen's size and look again, because a place is brought up to date when it is asked for or
 * when a frame runs. The sizes rest on a reference screen of 1080 x 1920 units with its centre at
 * 540, 960.
 */
#include "engine/ui/layout.h"

#include "ui_test.h"

namespace talmo {
namespace {

// The area is given as left, bottom, width and height, with y going up: a centred 100 x 50 has its
// left bottom corner at -50, -25.
struct Placed {
    const char* rect;
    RectArea area;  // in a parent of 400 x 200 around its centre
};

TEST_F(UiTest, AnchorsPivotAndInsetPlaceARectangle) {
    // An anchor at a corner also moves the pivot there unless a pivot is given, so "top left" puts
    // the rectangle's own corner on the parent's. Four inset numbers are left, top, right and
    // bottom: [10, 20, 30, 40] leaves 400 - 40 by 200 - 60, starting at -190, -60. Between two
    // anchors the size is added to their distance: 0.25 to 0.75 of 400 is 200, and -20 makes it
    // 180.
    const Placed cases[] = {
        {"{size: [100, 50]}", {-50, -25, 100, 50}},
        {"{size: 40, position: [10, 20]}", {-10, 0, 40, 40}},
        {"{anchor: top left, size: [100, 50]}", {-200, 50, 100, 50}},
        {"{anchor: top left, pivot: [0.5, 0.5], size: [100, 50]}", {-250, 75, 100, 50}},
        {"{anchor: bottom right, position: [-10, 10], size: 20}", {170, -90, 20, 20}},
        {"{anchor: fill}", {-200, -100, 400, 200}},
        {"{anchor: fill, inset: [10, 20, 30, 40]}", {-190, -60, 360, 140}},
        {"{anchor: fill bottom, size: [0, 60]}", {-200, -100, 400, 60}},
        {"{anchor: fill top, inset: [15, 5], size: [0, 60]}", {-185, 45, 370, 50}},
        {"{anchor: [0.25, 0, 0.75, 1], size: [-20, 0]}", {-90, -100, 180, 200}},
    };
    for (const Placed& one : cases) {
        GameObject& parent = Show(std::string("Rect: {size: [400, 200]}\nchildren: [One: {Rect: ") + one.rect + "}]");
        EXPECT_PRED2(Near, AreaInParent(parent, "One"), one.area) << one.rect;
    }
}

TEST_F(UiTest, ARectangleFollowsItsFieldsAndItsObject) {
    GameObject& parent = Show("Rect: {size: [400, 200]}\nchildren: [One: {Rect: {anchor: left, size: 100}}]");
    Rect& one = RectOf(parent, "One");
    one.Owner().SetLocalPosition({0, 30, 0});  // by hand or by a tween
    // The field still has its old value until a question about the place takes the moved object
    // into account; the next line asks one.
    EXPECT_EQ(one.position, Vec2(0));
    EXPECT_EQ(one.WorldCenter(), Vec3(540 + 50, 960 + 30, 0));
    // The pivot, on the left edge, now lies at the parent's centre, which is 200 from the left
    // anchor.
    EXPECT_EQ(one.position, Vec2(200, 30));

    one.SetSize({60, 20});
    // A new size grows from the pivot: the left edge stays at 0 and the height of 20 spreads
    // around y = 30.
    EXPECT_PRED2(Near, AreaInParent(parent, "One"), (RectArea{0, 20, 60, 20}));
    one.SetArea({-200, -100, 400, 50});
    one.SetAnchors(Anchors::Fill());
    // The first offset belongs to the left bottom corner and the second to the right top one, so
    // 400 x 200 becomes 380 x 170.
    one.SetOffsets({10, 10}, {-10, -20});
    EXPECT_PRED2(Near, AreaInParent(parent, "One"), (RectArea{-190, -90, 380, 170}));

    // A copy stays where its original was, and may be moved before it is first placed.
    GameObject* copy = Instantiate(one.Owner(), &parent);
    EXPECT_EQ(Rect::Of(*copy)->WorldCenter(), one.WorldCenter());
    // Under an inactive parent the copy has not been placed yet when it is moved.
    parent.SetActive(false);
    copy = Instantiate(one.Owner(), &parent);
    copy->SetLocalPosition(one.Owner().LocalPosition() + Vec3(5, 0, 0));
    parent.SetActive(true);
    EXPECT_EQ(Rect::Of(*copy)->WorldCenter(), one.WorldCenter() + Vec3(5, 0, 0));
}

TEST_F(UiTest, ANewParentKeepsThePlaceInTheWorldOrByItsSides) {
    GameObject& root = Show("Rect: {anchor: fill}\nchildren:\n"
                            "  - Small: {Rect: {size: 400}, children: [One: {Rect: {anchor: top left, position: [10, -10], size: 50}}]}\n"
                            "  - Large: {Rect: {size: 800, position: [0, 100]}, children: [Wide: {Rect: {anchor: fill top, inset: [10, 0], size: [0, 50]}}]}\n"
                            "  - Twin: {Rect: {size: 200, position: [0, 100]}}\n");
    Rect& one = RectOf(root, "Small/One");
    const Vec3 before = one.WorldCenter();
    one.Owner().SetParent(root.Find("Large"));
    EXPECT_EQ(one.WorldCenter(), before);
    // The corner of One lies at -190, 190 from the middle of the screen and that of Large at -400,
    // 500; the difference is 210, -310.
    EXPECT_EQ(one.position, Vec2(210, -310));
    RunFrames(1);
    EXPECT_EQ(one.WorldCenter(), before);
    one.Owner().SetParent(root.Find("Small"), false);  // the same distances from the new parent's sides
    EXPECT_EQ(one.position, Vec2(210, -310));
    // With 210, -310 kept, the corner comes to 10, -110 where it was at -190, 190, a move of 200,
    // -300.
    EXPECT_EQ(one.WorldCenter(), before + Vec3(200, -300, 0));

    // Where the parents stand alike, its numbers for the parent stay the same; its sides must too.
    Rect& wide = RectOf(root, "Large/Wide");
    const auto corners = wide.WorldCorners();
    // Large and Twin have the same centre but are 800 and 200 wide. The local position does not
    // change, so the new parent must be noticed by other means for the width to stay 780.
    wide.Owner().SetParent(root.Find("Twin"));
    EXPECT_EQ(wide.WorldCorners(), corners);
    EXPECT_EQ(wide.Size(), Vec2(780, 50));
}

TEST_F(UiTest, EveryScreenShowsAtLeastTheReferencePicture) {
    // The scale is the smaller of width / 1080 and height / 1920, and the other direction gets
    // more units. For 1536 x 2048 that is 2048 / 1920, and 1536 divided by it gives 1440 units.
    const struct { Vec2 screen, units; float scale; } cases[] = {
        {{1080, 1920}, {1080, 1920}, 1},
        {{1080, 2400}, {1080, 2400}, 1},
        {{540, 960}, {1080, 1920}, 0.5f},
        {{1536, 2048}, {1440, 1920}, 2048 / 1920.0f},
    };
    Rect& top = *Rect::Of(Show("Rect: {anchor: top, size: 10}"));
    GameObject& root = *top.Owner().Parent();
    for (const auto& one : cases) {
        Frame::SetSize(int(one.screen.x), int(one.screen.y));
        EXPECT_LT(glm::distance(Rect::Of(root)->Size(), one.units), 0.01f);
        EXPECT_EQ(root.GetComponent<Canvas>()->Scale(), one.scale);
        // The pivot of a rectangle anchored at the top is its upper edge, so its point 0, 0 lies
        // at the screen's full height.
        EXPECT_NEAR(top.ToScreen({0, 0}).y, one.screen.y, 0.01f);
        EXPECT_NEAR(top.FromScreen(one.screen).x, one.units.x / 2, 0.01f);
    }
}

TEST_F(UiTest, ACanvasBeforeACameraFillsItsPicture) {
    for (const char* lens : {"{orthographic: true, orthographicSize: 5}", "{fieldOfView: 40}"}) {
        GameObject* eye = Instantiate(Templates::Parse(
            std::string("tag: MainCamera\nposition: [3, 8, -2]\nrotation: [70, 20, 0]\nCamera: ") + lens, "test"));
        GameObject* canvas = Instantiate(Templates::Parse(
            "Canvas: {place: BeforeCamera, distance: 10}\nchildren:\n"
            "  - Corner: {Rect: {anchor: top right, size: [100, 50]}, Box: }\n"
            "  - Turned: {Rect: {anchor: left, size: 100}, rotation: [0, 60, 0]}\n", "test"));
        FrameLoop::Run(1 / 60.0);
        Rect& corner = RectOf(*canvas, "Corner");
        // Points are counted from the pivot, here the right top corner, so the box reaches from
        // 980, 1870 to 1080, 1920. Of the two touches below, x = 1000 is inside and 970 is just
        // outside.
        EXPECT_LT(glm::distance(corner.ToScreen({0, 0}), Vec2(1080, 1920)), 0.1f) << lens;
        EXPECT_LT(glm::distance(corner.ToScreen({-100, -50}), Vec2(980, 1870)), 0.1f) << lens;
        EXPECT_EQ(Ui::ObjectAt({1000, 1900}), &corner.Owner()) << lens;
        EXPECT_EQ(Ui::ObjectAt({970, 1900}), nullptr) << lens;
        Rect& turned = RectOf(*canvas, "Turned");
        // The rectangle is turned out of the picture's plane, so the way back has to find the
        // point on its tilted surface; going there and back must give the same numbers.
        EXPECT_LT(glm::distance(turned.FromScreen(turned.ToScreen({70, -20})), Vec2(70, -20)), 0.1f) << lens;
        // Both go at once, so that the next lens does not find two main cameras.
        DestroyNow(canvas);
        DestroyNow(eye);
    }
}

TEST_F(UiTest, LayoutsArrangeTheirChildren) {
    // In the first row 20 + 100 + 60 and two gaps of 10 make 200, which starts at -100 when
    // centred. In the padded column 130 units stand in the middle of the 170 left below the top
    // 30. In the second grid two cells of 150 fit side by side and the third is centred below
    // them. In the last one three columns share 400 - 2 * 20, so each cell is stretched from 110
    // to 120.
    const struct { const char* layout; std::vector<RectArea> areas; } cases[] = {
        {"RowLayout: {spacing: 10}", {{-100, -10, 20, 20}, {-70, -20, 100, 40}, {40, -30, 60, 60}}},
        {"RowLayout: {spacing: 10, align: top left, padding: [5, 0]}", {{-195, 80, 20, 20}, {-165, 60, 100, 40}, {-55, 40, 60, 60}}},
        {"RowLayout: {reversed: true, align: bottom right, stretch: true}", {{180, -100, 20, 200}, {80, -100, 100, 200}, {20, -100, 60, 200}}},
        {"ColumnLayout: {align: top}", {{-10, 80, 20, 20}, {-50, 40, 100, 40}, {-30, -20, 60, 60}}},
        {"ColumnLayout: {spacing: 5, align: left, padding: [0, 30, 0, 0]}", {{-200, 30, 20, 20}, {-200, -15, 100, 40}, {-200, -80, 60, 60}}},
        {"GridLayout: {cell: [100, 50], spacing: [10, 20], columns: 2, align: top left}",
         {{-200, 50, 100, 50}, {-90, 50, 100, 50}, {-200, -20, 100, 50}}},
        {"GridLayout: {cell: [150, 50]}", {{-150, 0, 150, 50}, {0, 0, 150, 50}, {-75, -50, 150, 50}}},
        {"GridLayout: {cell: [110, 50], spacing: [20, 0], stretch: true}", {{-200, -25, 120, 50}, {-60, -25, 120, 50}, {80, -25, 120, 50}}},
    };
    for (const auto& one : cases) {
        // Hidden and Aside are 500 wide and would push the others far off if a layout counted
        // them. The anchors of A and C must not matter either.
        GameObject& parent = Show(std::string("Rect: {size: [400, 200]}\n") + one.layout +
                                  "\nchildren:\n"
                                  "  - A: {Rect: {size: 20, anchor: top left}}\n"
                                  "  - Hidden: {active: false, Rect: {size: 500}}\n"
                                  "  - B: {Rect: {size: [100, 40]}}\n"
                                  "  - Aside: {LayoutItem: {ignore: true}, Rect: {size: 500}}\n"
                                  "  - C: {Rect: {size: 60, anchor: bottom}}\n");
        int index = 0;
        for (const char* name : {"A", "B", "C"})
            EXPECT_PRED2(Near, AreaInParent(parent, name), one.areas[index++]) << one.layout << " " << name;
    }
}

TEST_F(UiTest, ALayoutThatIsSwitchedOffLeavesItsChildrenInPlace) {
    GameObject& parent = Show("Rect: {size: [400, 200]}\nRowLayout: {align: left}\n"
                              "children: [A: {Rect: {size: 50}}, B: {LayoutItem: {grow: 1}, Rect: {size: 50}}]");
    // A takes 50 from the left edge at -200, and B grows over the remaining 350.
    EXPECT_PRED2(Near, AreaInParent(parent, "B"), (RectArea{-150, -25, 350, 50}));
    RowLayout& row = *parent.GetComponent<RowLayout>();
    row.SetEnabled(false);
    Rect::Of(parent)->size.x = 300;
    parent.Find("A")->SetActive(false);
    RunFrames(2);
    // With the layout off, neither the narrower parent nor the missing A may move B.
    EXPECT_PRED2(Near, AreaInParent(parent, "B"), (RectArea{-150, -25, 350, 50}));
    row.SetEnabled(true);
    Ui::LayOutNow(parent);
    // Without A, the whole new width of 300 goes to B, and at once, without a frame in between.
    EXPECT_PRED2(Near, AreaInParent(parent, "B"), (RectArea{-150, -25, 300, 50}));
}

TEST_F(UiTest, ContentGivesItsSizeThroughSeveralLevels) {
    GameObject& list = Show(
        "Rect: {anchor: top, size: [400, 0]}\nColumnLayout: {spacing: 10, padding: 5}\nFitContent: {width: false}\n"
        "children:\n"
        "  - First: {FitContent: , RowLayout: {spacing: 4}, children: [A: {Rect: {size: 30}}, B: {Rect: {size: [50, 70]}}]}\n"
        "  - Second: {Rect: {size: [100, 20]}}\n"
        "  - Frame: {Rect: {size: [200, 100]}, children: [Fit: {FitAspect: {ratio: 1}}, Cover: {FitAspect: {ratio: 1, cover: true}}]}\n");
    EXPECT_EQ(RectOf(list, "First").Size(), Vec2(84, 70));
    // Rows, two gaps of 10 and the padding of 5 above and below make 220 less 10, which is 210;
    // the width stays 400 because only the height is fitted.
    EXPECT_EQ(Rect::Of(list)->Size(), Vec2(400, 70 + 20 + 100 + 2 * 10 + 10));
    EXPECT_EQ(RectOf(list, "Frame/Fit").Size(), Vec2(100));
    EXPECT_EQ(RectOf(list, "Frame/Cover").Size(), Vec2(200));
    list.Find("First/B")->SetActive(false);
    RunFrames(1);
    // Without B the first row is 30 high instead of 70, and the change must reach the list through
    // both levels within one frame.
    EXPECT_EQ(Rect::Of(list)->Size().y, 180);
}

}  // namespace
}  // namespace talmo
