// What is left, in all its forms.
#include "../engine/ui/ui_test.h"
#include "app/countdowns/clock_countdown.h"
#include "app/countdowns/count_down_time_tmp_controller.h"
#include "app/countdowns/simple_countdown.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "engine/core/time.h"

namespace talmo {
namespace {

struct Countdowns : UiTest {
    // Steps of 0.1 s; rounding keeps a product such as 5.2 * 10 from losing its last frame to a
    // floating-point error.
    static void Run(double seconds) {
        for (int i = 0; i < std::lround(seconds * 10); ++i) FrameLoop::Run(0.1);
    }
};

// Two units are shown and the rest is dropped: 90061 s are 1 day, 1 hour, 1 minute and 1 second,
// written as 1d 1h.
TEST_F(Countdowns, Texts) {
    for (const auto& [seconds, text] : std::vector<std::pair<int, const char*>>{
             {0, "00:00"}, {65, "01:05"}, {3599, "59:59"}, {3600, "1h 0m"}, {86399, "23h 59m"}, {90061, "1d 1h"}})
        EXPECT_EQ(TimeCountDownFormatDHM::ConvertSecondsToTime(seconds), text);
    const TimeSpan span = TimeSpan::FromSeconds(86400 * 3 + 3600 * 5 + 60 * 7 + 9);
    // hh is the hour within the day, 05, and not the 77 hours of the whole span.
    for (const auto& [format, text] : std::vector<std::pair<const char*, const char*>>{
             {"%d\\d\\ %h\\h", "3d 5h"}, {"hh\\:mm\\:ss", "05:07:09"}, {"dd\\d\\ hh\\h", "03d 05h"}, {"%s", "9"}})
        EXPECT_EQ(FormatTimeSpan(span, format), text);
}

TEST_F(Countdowns, OfAnEventGoOnWhileTheGameStands) {
    GameObject& shown = Show("Text: \"\"\nTimeCountDownFormatDHM: {txtTime: .}");
    auto& countdown = *shown.GetComponent<TimeCountDownFormatDHM>();
    const Words& text = shown.GetComponent<Text>()->text;
    FrameLoop::SetAppPaused(true);  // it never counted: nothing to go on with
    FrameLoop::SetAppPaused(false);
    Run(1.5);
    EXPECT_EQ(text, "");
    // With scale 0 the game's own time stands still, so the seconds counted below come from
    // unscaled time.
    Time::SetScale(0);
    int ends = 0;
    countdown.StartCountDown(3602, [&] {
        ++ends;
        countdown.StartCountDown(1, [&] { ++ends; });  // the next one is not lost
    }, "in ");
    EXPECT_EQ(text, "in 1h 0m");
    // 3602 less five whole seconds is 3597, or 59:57; falling under an hour also changes the form.
    Run(5.2);
    EXPECT_EQ(text, "in 59:57");
    // The time left is handed out as a reference, so it can be cut to 1 s without losing the
    // callback.
    countdown.TimeCountDown() = 1;
    Run(1.1);
    EXPECT_EQ(ends, 1);
    Run(1.2);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(text, "Finished");

    Time::SetWallClock(Time::UtcTicks(), 0);
    countdown.StartCountDown(100);
    FrameLoop::SetAppPaused(true);
    Run(40);
    FrameLoop::SetAppPaused(false);
    // The 40 s spent in pause are taken off on return, without another frame: 100 - 40 = 60.
    EXPECT_EQ(text, "01:00");
    // Wall clock and scale are static and would reach the next test.
    Time::ResetWallClock();
    Time::SetScale(1);
}

TEST_F(Countdowns, EndInTimeOnASlowDevice) {
    GameObject& shown = Show("Text: \"\"\nTimeCountDownFormatDHM: {txtTime: .}\nCountDownTimeTMPController: {timeTMP: ., timeScale: true}");
    double now = 0, eventEnds = 0, clockEnds = 0;
    shown.GetComponent<TimeCountDownFormatDHM>()->StartCountDown(3900, [&] { eventEnds = now; });
    auto& clock = *shown.GetComponent<CountDownTimeTMPController>();
    clock.onCompleteAction = [&] { clockEnds = now; };
    clock.InitTimeAndAutoCountdown(300);
    // A countdown that took off one second per tick and dropped the rest would need four frames,
    // or 1.2 s, for each: 300 s would last 360, and 3900 would not end before this loop does.
    while (now < 4000) {
        now += 0.3;
        FrameLoop::Run(0.3);
    }
    EXPECT_NEAR(eventEnds, 3900, 1);
    EXPECT_NEAR(clockEnds, 300, 1);
}

TEST_F(Countdowns, BetweenTwoMoments) {
    Time::SetWallClock(Time::UtcTicks(), 0);
    GameObject& shown = Show("Text: \"\"\nSimpleCountdown: {timeLeftTmp: ., endedString: finished}");
    auto& countdown = *shown.GetComponent<SimpleCountdown>();
    const Words& text = shown.GetComponent<Text>()->text;
    const DateTime start(2026, 3, 1);
    int ends = 0;
    shown.SetActive(false);
    // The object is inactive, and the 4.5 s still count: 5.5 are left, shown as 0m 5s.
    countdown.SetData(start, start.AddSeconds(10), [&] { ++ends; });
    Run(4.5);
    shown.SetActive(true);
    EXPECT_EQ(text, "0m 5s");
    Run(7);
    EXPECT_EQ(text, "Finished");
    EXPECT_EQ(ends, 1);
    // An end before the start calls back inside SetData, without waiting for a frame.
    countdown.SetData(start, start.AddSeconds(-1), [&] { ++ends; });
    EXPECT_EQ(ends, 2);
    Time::ResetWallClock();
}

TEST_F(Countdowns, ByTheHandOfAClock) {
    GameObject& shown = Show("Text: \"\"\nClockCountdown: {timeLeftTmp: ., secondStick: Hand, warningScaleTransform: .}\n"
                             "children: [Hand: {Rect: }]");
    auto& clock = *shown.GetComponent<ClockCountdown>();
    const Words& text = shown.GetComponent<Text>()->text;
    int ends = 0;
    clock.InitData(TimeSpan::FromSeconds(7), [&] { ++ends; });
    clock.StartCounting();
    // The first second is taken off at the start: 7 shows as 6, zero stands after 6 s, and the
    // callback follows at 7.
    EXPECT_EQ(text, "00:00:06");
    Run(0.5);
    EXPECT_EQ(shown.LocalScale().x, 1);
    // The tick at 1 s starts a beat: at 1.1 s the scale is above 1, at 1.9 s it has come back.
    Run(0.6);
    EXPECT_GT(shown.LocalScale().x, 1) << "the last seconds beat";
    Run(0.8);
    EXPECT_EQ(shown.LocalScale().x, 1);
    Run(4.2);
    EXPECT_EQ(text, "00:00:00");
    EXPECT_EQ(ends, 0);
    Run(1);
    EXPECT_EQ(ends, 1);
}

}  // namespace
}  // namespace talmo
