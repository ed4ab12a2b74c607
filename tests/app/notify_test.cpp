/*
 * Checks how toasts queue, break and are used again, and how a notice from the server becomes a
 * popup. One Notify is made from its template for each test; toasts go in through OnShowToast,
 * frames are run in steps of 0.02 seconds, and the texts of the active cells are read back in
 * order. Notices are handed over directly, without a connection, and a button is clicked to see
 * whether the popup stays.
 */
#include "app/toasts/notify.h"

#include <gtest/gtest.h>

#include "app/toasts/toast_cell.h"
#include "engine/core/frame_loop.h"
#include "engine/core/language.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "net/sync/notice_messages.h"

namespace talmo {
namespace {

struct Notices : testing::Test {
    ~Notices() override {
        Time::SetScale(1);
        FrameLoop::Shutdown();
    }
    static void Run(double seconds) {
        // Rounding keeps the step count right where the product falls just below a whole number;
        // 0.44 seconds make 22 steps.
        for (int i = 0; i < std::lround(seconds * 50); ++i) FrameLoop::Run(0.02);
    }
    // From the oldest cell to the newest.
    std::string Shown() const {
        std::string texts;
        for (const ToastCell* cell : notify.toastCellParent->GetComponentsInChildren<ToastCell>())
            texts += cell->txtContent->text + "|";
        return texts;
    }
    Notify& notify = *Templates::Create<Notify>("app/notify");
};

TEST_F(Notices, ToastsComeHalfASecondApart) {
    // With the scale at zero the toasts still come and go, so their timing must not depend on
    // scaled time.
    Time::SetScale(0);
    notify.OnShowToast("before the first frame", true);
    EXPECT_EQ(Shown(), "");
    Run(0.04);
    EXPECT_EQ(Shown(), "before the first frame|");
    // The second A repeats the one waiting before it and is dropped; the last A follows B and
    // stays. Four calls make three toasts.
    for (const char* text : {"A", "A", "B", "A"}) notify.OnShowToast(text);
    // Still inside the half second since the first toast; the 0.1 that follows crosses it.
    Run(0.44);
    EXPECT_EQ(Shown(), "before the first frame|");
    Run(0.1);
    EXPECT_EQ(Shown(), "before the first frame|A|");
    Run(1.05);
    EXPECT_EQ(Shown(), "before the first frame|A|B|A|");
    Run(2.5);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(notify.listToast.size(), 4u) << "free for the next ones";
    notify.FullLivesToast();
    EXPECT_EQ(Shown(), "Your lives are full!|");
    // The four cells made so far are kept, and the new toast takes one of them instead of adding a
    // fifth.
    EXPECT_EQ(notify.toastCellParent->ChildCount(), 4);
    Language::Set(*Language::Find("Longish"));
    Run(0.04);
    EXPECT_EQ(Shown(), "Yöüren lîvésens äréen füllen!|") << "follows the language";
    Language::Set(*Language::Find("English"));
}

// Up to 40 characters stay on one line: 30 + 1 + 9 fits, 30 + 1 + 10 is broken before the space,
// which is kept. A text without a space, or with a break of its own, is left as it is, however
// long.
TEST_F(Notices, LongToastsBreakOnce) {
    const std::string x20(20, 'x'), x30(30, 'x');
    for (const auto& [text, shown] : std::vector<std::pair<std::string, std::string>>{
             {x30 + " " + std::string(9, 'y'), x30 + " " + std::string(9, 'y')},        // 40
             {x30 + " " + std::string(10, 'y'), x30 + "\n " + std::string(10, 'y')},    // 41
             {x20 + x20 + x20, x20 + x20 + x20},
             {"a\n" + x30 + " " + x30, "a\n" + x30 + " " + x30}}) {
        // Passes the half-second gap, so the toast shows at once instead of waiting in the queue.
        Run(0.6);
        notify.OnShowToast(text);
        EXPECT_NE(Shown().find(shown + "|"), std::string::npos) << shown;
    }
}

TEST_F(Notices, TheServerAsks) {
    Run(0.02);
    SCNotifyFromServer notice;
    notice.title = "News";
    // Takes away the popup of the call before, sends the notice and clicks the button if something
    // opened. The result tells whether a popup is still there after the click.
    const auto isOpenAfter = [&](const char* type, Button& button) {
        notice.type = type;
        notify.DisablePopup();
        notify.NotifyFromServer(notice);
        if (notify.IsShowingPopup()) button.Click();
        return notify.IsShowingPopup();
    };
    EXPECT_FALSE(isOpenAfter("", *notify.btnLeft));
    EXPECT_EQ(notify.txtTitle->text, "Title");
    EXPECT_FALSE(isOpenAfter("ok_cancel", *notify.btnRight));
    EXPECT_EQ(notify.txtTitle->text, "News");
    EXPECT_EQ(notify.txtBtnRight2->text, "Cancel");
    EXPECT_FALSE(isOpenAfter("OK_ONLY_CAN_CLOSE", *notify.btnLeft));
    EXPECT_FALSE(notify.btnRight->Owner().IsActiveSelf());
    std::string log;
    Log::Sink sink([&](const LogLine& line) { log += line.text; });
    notice.action = {"open_url", "https://example.com/news"};
    // With this type the click carries out the action, seen by its address in the log, but leaves
    // the popup open.
    EXPECT_TRUE(isOpenAfter("OK_ONLY_CANNOT_CLOSE", *notify.btnLeft));
    EXPECT_NE(log.find("https://example.com/news"), std::string::npos);
}

}  // namespace
}  // namespace talmo
