// Long lists: few rows, each entry in its place.
#include "../engine/ui/ui_test.h"
#include "app/lists/detect_element.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

namespace talmo {
namespace {

struct Lists : UiTest {
    // Rows of 100 with 20 between them, in a view of 600.
    template <class List = InfScroll>
    List& Make(const std::string& more = "", bool isFilled = true) {
        Templates::Define("test/row", "Rect: {size: [700, 100]}\nText: \"\"");
        List& list = *Show("use: base/long_list\nRect: {size: [800, 600]}\n" + more +
                           "\nInfScroll: {itemTemplate: template:test/row, space: [0, 20], margins: 0}").GetComponent<List>();
        if (isFilled) Fill(list);
        return list;
    }
    void Fill(InfScroll& list) {
        // The count shows whether rows are written again without need.
        list.OnRow<Text>([this](Text& row, int index) {
            row.text = std::to_string(index);
            ++filled;
        });
    }
    // The entries in view from the top, as their rows write them.
    static std::string Seen(InfScroll& list) {
        std::map<float, std::string> texts;
        const RectArea view = list.ViewportRt().Area();
        for (RecyclableBase* row : list.Items()) {
            const RectArea area = Rect::Of(row->Owner())->AreaIn(list.ViewportRt());
            // y grows upwards, so the negative key puts the top row first. Rows that reach less
            // than 1 unit into the view are left out, and two rows in one place would run together
            // as one word.
            if (area.Top() > view.y + 1 && area.y < view.Top() - 1) texts[-area.y] += row->GetComponent<Text>()->text;
        }
        std::string all;
        for (const auto& [y, text] : texts) all += text + ' ';
        return all;
    }
    static void ScrollTo(InfScroll& list, float depth) {
        list.ContentRt().SetPosition({0, depth});
        RunFrames(1);
    }
    int filled = 0;
};

TEST_F(Lists, RowsFollowTheView) {
    InfScroll& list = Make();
    std::string changes;
    list.OnChangeIndex.Add([&](int before, int now) { changes += std::to_string(before) + '>' + std::to_string(now) + ' '; });
    ASSERT_TRUE(list.Init(10'000));
    // 600 / 120 makes five rows in view, and two spare ones let the list scroll without creating
    // more.
    EXPECT_EQ(list.Items().size(), 7u);
    EXPECT_EQ(Seen(list), "0 1 2 3 4 ");
    const std::set<RecyclableBase*> rows(list.Items().begin(), list.Items().end());
    filled = 0;
    ScrollTo(list, 130);
    // At 130 the view spans 130 to 730: row 1 (120 to 220) still shows at the top and row 6 (720
    // to 820) already at the foot.
    EXPECT_EQ(Seen(list), "1 2 3 4 5 6 ");
    EXPECT_EQ(changes, "0>1 ");
    ScrollTo(list, 250);
    ScrollTo(list, 370);
    EXPECT_EQ(Seen(list), "3 4 5 6 7 8 ");
    // The first index went from 0 to 3 one by one, and each step moves one row from the top to the
    // bottom.
    EXPECT_LE(filled, 3) << "only those that changed their entry";
    ScrollTo(list, 10);
    EXPECT_EQ(Seen(list), "0 1 2 3 4 5 ");
    ScrollTo(list, 5000 * 120);  // far in one frame
    EXPECT_EQ(Seen(list), "5000 5001 5002 5003 5004 ");
    list.SetDefaultScrollBarValue(0);
    RunFrames(1);
    EXPECT_EQ(Seen(list), "9995 9996 9997 9998 9999 ");
    // Beyond the top the index must stay at 0 and not turn negative.
    ScrollTo(list, -400);  // dragged past the top
    EXPECT_EQ(list.CachingIndex(), 0);
    for (RecyclableBase* row : list.Items()) EXPECT_TRUE(rows.contains(row)) << "no row was made";

    // A start too near the end is held to the last full view. For 8 entries the content is 8 * 120
    // - 20 = 940 high, so it scrolls to 340, where entry 2 has just left and entry 3 begins at
    // 360.
    const struct { int count, start; const char* seen; } cases[] = {
        {100, 95, "95 96 97 98 99 "}, {100, 40, "40 41 42 43 44 "}, {3, 2, "0 1 2 "}, {0, 0, ""}, {8, 99, "3 4 5 6 7 "}};
    for (const auto& one : cases) {
        list.ResetAll();
        list.Init(one.count, one.start);
        RunFrames(1);
        EXPECT_EQ(Seen(list), one.seen) << one.count << " from " << one.start;
    }
}

// A popup may show its data before it was ever seen, and before anybody has said how a row shows an entry.
TEST_F(Lists, RowsThatStandAlreadyAreFilled) {
    InfScroll& list = Make("", false);
    list.Init(100, 40);
    Fill(list);
    // Setting the row function fills the rows that Init has already placed, without a frame.
    EXPECT_EQ(Seen(list), "40 41 42 43 44 ");
    filled = 0;
    Fill(list);
    EXPECT_EQ(filled, 0) << "the new content comes with its own number of rows";
}

TEST_F(Lists, RowsFollowTheHeight) {
    InfScroll& list = Make();
    list.Init(100, 40);
    const auto resize = [&](float height) {
        Rect::Of(list.Owner())->SetSize({800, height});
        RunFrames(2);
    };
    resize(1000);
    // The view spans 4800 to 5800, and row 48 begins at 5760, so nine rows show.
    EXPECT_EQ(Seen(list), "40 41 42 43 44 45 46 47 48 ");
    const std::vector<Ref<RecyclableBase>> rows = list.Items();
    filled = 0;
    resize(300);
    EXPECT_EQ(Seen(list), "40 41 42 ");
    resize(1000);
    EXPECT_EQ(Seen(list), "40 41 42 43 44 45 46 47 48 ");
    // Shrinking keeps the surplus rows with their entries, so growing again needs neither new rows
    // nor a fill.
    EXPECT_EQ(list.Items(), rows) << "somebody may still be busy with one";
    EXPECT_EQ(filled, 0);
    resize(300);
    ScrollTo(list, 50 * 120);
    EXPECT_EQ(Seen(list), "50 51 52 ");
    // Close to the end, growing reaches past the last entry. The last view of 1000 begins at 11980
    // - 1000 = 10980, where row 91, ending at 11020, still shows.
    ScrollTo(list, 97.5f * 120);
    resize(1000);
    list.SetDefaultScrollBarValue(0);
    RunFrames(1);
    EXPECT_EQ(Seen(list), "91 92 93 94 95 96 97 98 99 ");
    resize(300);
    list.Init(100, 40);
    // Init gives the surplus rows up: two whole steps of 120 fit into 300, and two spare rows make
    // 4.
    EXPECT_EQ(list.Items().size(), 4u);
}

TEST_F(Lists, HeadingsStandBetweenTheRows) {
    Templates::Define("test/heading", "Rect: {size: [700, 60]}");
    auto& list = Make<InfScrollInsertLabels>("InfScrollInsertLabels: {labelTemplate: template:test/heading}");
    // The numbers name the entries that a heading stands before, in no order and with repeats: two
    // before entry 0, one before entry 5.
    list.Init(50, 0, {5, 0, 0});
    const auto depth = [](const Component& part) { return -Rect::Of(part.Owner())->position.y; };
    std::string places;
    for (InfScrollLabelBase* label : list.Labels())
        places += std::to_string(label->PageIndex) + '.' + std::to_string(label->DuplicateLabelPageIndex) + " at " +
                  std::to_string(int(depth(*label))) + ", ";
    // A heading takes 60 + 20 = 80, and depths are measured to the centre: 30, then 30 + 80 = 110,
    // and before entry 5 it is 160 + 5 * 120 + 30 = 790.
    EXPECT_EQ(places, "0.0 at 30, 0.1 at 110, 5.0 at 790, ");
    EXPECT_EQ(depth(*list.Items()[0]), 160 + 50);
    EXPECT_EQ(depth(*list.Items()[5]), 240 + 5 * 120 + 50);
    // The three headings lie above entry 20 and push it down by 3 * 80 = 240.
    ScrollTo(list, 20 * 120 + 240);
    EXPECT_EQ(Seen(list), "20 21 22 23 24 ");
    list.Init(4, 0, {});
    EXPECT_TRUE(list.Labels().empty());
}

TEST_F(Lists, TheOwnRowStaysInSight) {
    InfScroll& list = Make("DetectElement: {onlyBottom: false, coveredFoot: 30}");
    auto& own = *list.GetComponent<DetectElement>();
    list.Init(1000);
    own.InitDetectedIndex(500);
    // Runs a frame so that the copy can react, then tells its place by the sign of y, which counts
    // from the middle of the view.
    const auto pinned = [&] {
        RunFrames(1);
        const GameObject& copy = own.detectedElement->Owner();
        return !copy.IsActive() ? "" : Rect::Of(copy)->position.y > 0 ? "top" : "bottom";
    };
    EXPECT_STREQ(pinned(), "bottom");
    EXPECT_EQ(own.detectedElement->GetComponent<Text>()->text, "500");
    // The foot of the view is at -300; the covered 30 and half a row, 50, put the copy's centre at
    // -220.
    EXPECT_EQ(Rect::Of(own.detectedElement->Owner())->position.y, 30 + 50 - 300);
    ScrollTo(list, 498 * 120);
    EXPECT_STREQ(pinned(), "");
    ScrollTo(list, 700 * 120);
    EXPECT_STREQ(pinned(), "top");
    own.onlyBottom = true;
    EXPECT_STREQ(pinned(), "");
    own.onlyBottom = false;
    ScrollTo(list, 0);
    own.InitDetectedIndex(0);
    EXPECT_STREQ(pinned(), "") << "the first one rests in its place";
    // Being partly cut off is enough: 40 of the row's 100 are out of view.
    ScrollTo(list, 40);
    EXPECT_STREQ(pinned(), "top");
    own.InitDetectedIndex(500);
    ScrollTo(list, 0);
    // The second argument switches the copy off: entry 500 is out of view here and would otherwise
    // be pinned at the bottom.
    own.InitDetectedIndex(500, false);
    EXPECT_STREQ(pinned(), "");
}

TEST_F(Lists, TellWhenTheyComeToRest) {
    InfScroll& list = Make("ScrollStopDetector:");
    list.Init(1000);
    std::string told;
    auto& detector = *list.GetComponent<ScrollStopDetector>();
    detector.onScrolling.Add([&] { told += "on "; });
    detector.onScrollStop.Add([&] { told += "off "; });
    list.ScrollRect().SetVelocity({0, 500});
    RunFrames(30);
    EXPECT_EQ(told, "on ");
    list.ScrollRect().Stop();
    RunFrames(4);
    // Rest must last several frames before it is told: four are too few, eight are enough.
    EXPECT_EQ(told, "on ");
    RunFrames(4);
    EXPECT_EQ(told, "on off ");
}

}  // namespace
}  // namespace talmo
