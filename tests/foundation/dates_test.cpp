/*
 * Checks how dates are read, written and compared, and how the app keeps the server's time. The
 * tests set the device's clock themselves, so "now" and the time zone are known, and put the real
 * clock back afterwards. For the server clock a second fixture replaces the hooks for login,
 * network and request. It collects the reply functions, so that a test can answer late, wrongly or
 * not at all, and runs frames in small steps to let the component notice.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/frame_loop.h"
#include "engine/core/time.h"
#include "foundation/common/some_common_function.h"
#include "foundation/sdk/json_util.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"

namespace talmo {
namespace {

using namespace DateTimeExtension;

// The device stands in a zone seven hours before UTC.
class Dates : public testing::Test {
protected:
    Dates() { SetNow(DateTime(2024, 6, 5, 10, 0, 0)); }
    ~Dates() override {
        Time::ResetWallClock();
        FrameLoop::Shutdown();
    }
    // The local time is UTC plus seven hours: 10:00 UTC is 17:00 on the device.
    static void SetNow(DateTime utc) { Time::SetWallClock(utc.Ticks(), 7 * TimeSpan::kHour); }
};

TEST_F(Dates, ReadAndWriteTexts) {
    const std::string form = "yyyy-MM-dd HH:mm:ss.fff";
    // With slashes the month comes first, so 03/07 is 7 March. A text with a zone is turned into
    // local time: 10:00+02:00 is 08:00 UTC and so 15:00 here. Digits after the milliseconds are
    // cut off.
    const std::pair<std::string, std::string> readable[] = {
        {"2024-06-01 10:00:00", "2024-06-01 10:00:00.000"}, {"2024-06-01", "2024-06-01 00:00:00.000"},
        {"03/07/2025 14:05:09", "2025-03-07 14:05:09.000"}, {"3/7/2025 2:05 PM", "2025-03-07 14:05:00.000"},
        {" 12/31/1999 12:00:01 AM ", "1999-12-31 00:00:01.000"}, {"2024-02-29T01:02:03.4567", "2024-02-29 01:02:03.456"},
        {"2024-06-01T10:00:00Z", "2024-06-01 17:00:00.000"}, {"2024-06-01 10:00:00+02:00", "2024-06-01 15:00:00.000"}};
    for (const auto& [text, written] : readable) {
        auto date = DateTime::Parse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->ToString(form), written);
    }
    // Among the refused are days the month doesn't have, an hour without minutes, extra text at
    // the end, an impossible offset, year 0 and mixed separators.
    for (const char* text : {"", "soon", "2024-13-01", "2023-02-29", "06/31/2024", "2024-06-01 25:00", "2024-06-01 10",
                             "2024-06-01 10:00:00 x", "2024-06-01 10:00:00+99:00", "0000-01-01", "2024-06/01"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;

    const DateTime local(2025, 3, 7, 14, 5, 9, DateTimeKind::Local);
    EXPECT_EQ(local.ToString(), "03/07/2025 14:05:09");
    // Single letters write no leading zero, so 14:05 becomes "2:5 PM". Text in quotes is copied as
    // it is.
    EXPECT_EQ(local.ToString("dddd d MMM yy, h:m tt 'at' zzz"), "Friday 7 Mar 25, 2:5 PM at +07:00");
    EXPECT_EQ(JsonUtil::ToJson(local), R"("2025-03-07 14:05:09+07:00")");
    EXPECT_EQ(JsonUtil::FromJson<DateTime>(R"("2025-03-07 14:05:09+07:00")"), local);
}

TEST_F(Dates, KeepToTheCalendar) {
    const DateTime leap(2024, 2, 29, 13, 0, 0, DateTimeKind::Utc);
    // 31 days of January and 29 of February make 60.
    EXPECT_EQ(leap.DayOfYear(), 60);
    EXPECT_EQ(leap.GetDayOfWeek(), DayOfWeek::Thursday);
    // 2025 has no 29 February, so the day falls back to the 28th.
    EXPECT_EQ(leap.AddMonths(12).Date(), DateTime(2025, 2, 28));
    // The last moment of a month is one tick before the next month begins.
    EXPECT_EQ(LastOfMonth(leap) + TimeSpan{1}, DateTime(2024, 3, 1));
    // No month follows the last one, so the largest date is returned instead of running over.
    EXPECT_EQ(LastOfMonth(DateTime::MaxValue()), DateTime::MaxValue());
    EXPECT_EQ(EndOfDay(leap).ToString("HH:mm:ss.fff"), "23:59:59.999");
    EXPECT_EQ(DateTime::MaxValue().AddDays(1), DateTime::MaxValue());
    EXPECT_EQ(GetDayOfWeekIndex(DayOfWeek::Monday), 0);
    EXPECT_EQ(GetDayOfWeekIndex(DayOfWeek::Sunday), 6);
    EXPECT_EQ(ToMinuteSecondString(75), "01:15");
    // Minutes don't turn into hours: 3725 = 62 * 60 + 5.
    EXPECT_EQ(ToMinuteSecondString(3725), "62:05");
}

TEST_F(Dates, CountMilliseconds) {
    EXPECT_EQ(UtcDateTimeFromMilSecond(1'700'000'000'000).ToString(), "11/14/2023 22:13:20");
    EXPECT_EQ(LocalDateTimeFromMilSecond(1'700'000'000'000).ToString(), "11/15/2023 05:13:20");
    // These ticks don't fill a millisecond, and the part is dropped.
    EXPECT_EQ(DateTimeToMilSecond(DateTime(Time::kEpochTicks + 9000, DateTimeKind::Utc)), 0);
    const DateTime unspecified(2024, 6, 1);
    // For a date without a zone one function assumes UTC and the other local time. Midnight here
    // comes seven hours before midnight UTC, hence the difference.
    EXPECT_EQ(UtcDateTimeToMilSecond(unspecified) - DateTimeToMilSecond(unspecified), 7 * 3'600'000);
    EXPECT_EQ(DateTimeToMilSecond(LocalDateTimeFromMilSecond(-5)), -5);
    // File times count from the year 1601; anything earlier gives 0.
    EXPECT_EQ(LocalFileTime(DateTime(1600, 1, 1)), 0);
}

// In autumn one hour of the local clock comes twice.
TEST_F(Dates, KeepTheHourThatComesTwice) {
    // The set clock has one fixed offset, so it must be off for the zone's real rules to apply.
    Time::ResetWallClock();
    // The value is copied, because the pointer may not outlive the change of the variable.
    const std::string zone = std::getenv("TZ") ? std::getenv("TZ") : "";
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", true);
    tzset();
    // Clocks go back at 01:00 UTC on this day, so 00:30 and 01:30 UTC both read 02:30 locally. The
    // way to milliseconds and back must still tell them apart.
    for (int hour : {0, 1}) {
        const DateTime utc(2024, 10, 27, hour, 30, 0, DateTimeKind::Utc);
        EXPECT_EQ(UtcDateTimeFromMilSecond(UtcDateTimeToMilSecond(utc)), utc);
    }
    zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), true);
    tzset();
}

TEST_F(Dates, TellDaysAndWeeksApart) {
    using namespace SomeCommonFunction;
    // 3 and 10 June 2024 are Mondays, 9 June is a Sunday. Mind the order of arguments: the new
    // week is asked for with the later date first, the new day with the earlier one first.
    auto at = [](int day, int hour) { return DateTime(2024, 6, day, hour, 0, 0, DateTimeKind::Local); };
    EXPECT_TRUE(IsNewWeek(at(10, 1), at(9, 23)));  // a Monday after its Sunday
    EXPECT_FALSE(IsNewWeek(at(3, 1), at(9, 23)));
    EXPECT_TRUE(IsSameDay(at(3, 0), at(3, 23)));
    EXPECT_TRUE(IsNewDay(at(3, 23), at(4, 0)));
    EXPECT_FALSE(IsNewDay(at(4, 0), at(3, 23)));
    EXPECT_TRUE(IsNextDay(DateTime(2024, 12, 31, 20), DateTime(2025, 1, 1)));
    // The two are one hour apart, but calendar days are counted, not spans of 24 hours.
    EXPECT_EQ(TotalDay(at(4, 0)) - TotalDay(at(3, 23)), 1);
    // The date equals the start of the range, and the first flag decides whether that counts.
    EXPECT_TRUE(InRange(at(3, 0), at(3, 0), at(4, 0), true, false));
    EXPECT_FALSE(InRange(at(3, 0), at(3, 0), at(4, 0), false, false));

    // Wednesday 5 June 2024, 10:00 UTC, 17:00 here
    EXPECT_EQ(GetNextDateUTCOfDayInWeek(DayOfWeek::Wednesday), DateTime(2024, 6, 5));
    EXPECT_EQ(GetNextDateUTCOfDayInWeek(DayOfWeek::Monday), DateTime(2024, 6, 10));
    // From 10:00 to midnight are 14 hours; the day ends just before midnight, so the last second
    // isn't full.
    EXPECT_EQ(GetUTCTimeRemainingUntilEndOfDay().TotalSeconds(), 14 * 3600 - 1);
    // The window is in local time and includes its end: 17:00:00 is just inside. 09:00 to 11:00
    // would hold 10:00 UTC, but it is 17:00 here. A missing or unreadable end means outside.
    const std::pair<std::string, bool> windows[] = {
        {"2024-06-05 16:59:59|2024-06-05 17:00:00", true}, {"2024-06-05 09:00:00|2024-06-05 11:00:00", false},
        {"2024-06-01", false}, {"2024-06-01|soon", false}, {"", false}};
    for (const auto& [text, inside] : windows) EXPECT_EQ(InConfigTime(text), inside) << text;
}

// Answers when told to.
class ServerClock : public Dates {
protected:
    // The hooks below are members and so are in place before this body creates the clock. Its
    // first question therefore already lands in the list, and the tests count on finding it at
    // index 0.
    ServerClock() {
        events = SystemRealTime::OnGetSystemTimeEvent.Add([this] { ++taken; });
        clock = GameObject::Create("Clock")->AddComponent<SystemRealTime>();
        Run(0.5);
    }
    ~ServerClock() override { SystemRealTime::OnGetSystemTimeEvent.Remove(events); }
    static void Run(double seconds) {
        // Ten steps of 0.1 add up to slightly less than 1, so without the margin Run(1) would take
        // an eleventh.
        for (double passed = 0; passed < seconds - 0.01; passed += 0.1) FrameLoop::Run(0.1);
    }

    bool loggedIn = true, reachable = true;
    int taken = 0;
    std::vector<SystemRealTime::Reply> asked;
    // The lambdas read the fields at each call, so a test can cut the link halfway through.
    StandIn<Hook<bool()>> loggedIn_{SystemRealTime::isLoggedIn, [this] { return loggedIn; }};
    StandIn<Hook<bool()>> reachable_{SystemRealTime::isReachable, [this] { return reachable; }};
    StandIn<Hook<void(SystemRealTime::Reply)>> ask_{SystemRealTime::askServer, [this](auto reply) { asked.push_back(reply); }};
    Ref<SystemRealTime> clock;
    SignalToken events;
};

TEST_F(ServerClock, TakesOverTheServersTimeAndCountsOn) {
    EXPECT_EQ(SystemRealTime::DateTimeUtcNow().Date(), DateTime(2024, 6, 5));  // the device's
    ASSERT_EQ(asked.size(), 1u);
    // The answer is text, in milliseconds since 1970: 14 November 2023, 22:13:20 UTC. The second
    // run below brings it to 22:13:21.
    asked[0](true, "1700000000000");
    Run(1);
    EXPECT_TRUE(SystemRealTime::GetServerTimeSuccess());
    EXPECT_EQ(taken, 1);
    // Once the server has answered, turning the device's clock must not move the time.
    SetNow(DateTime(2030, 1, 1));  // the player turns the device's clock
    EXPECT_NEAR(SystemRealTime::DateTimeUtcNow().Ticks(), DateTime(2023, 11, 14, 22, 13, 21).Ticks(), 1000);
    // 22:13 UTC is already 05:13 on the 15th here.
    EXPECT_EQ(SystemRealTime::DateTimeNow().Day(), 15);
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    EXPECT_TRUE(SystemRealTime::IsUtcNowInRange(now, now));
    // Parts of a second are cut towards zero, so 1.9 gives 1 and -1.9 gives -1.
    EXPECT_EQ(SystemRealTime::GetSecondsUntilEndDay(now.AddSeconds(1.9)), 1);
    EXPECT_EQ(SystemRealTime::GetSecondsUntilEndDay(now.AddSeconds(-1.9)), -1);
}

// The frames stop while the device sleeps, or the window is dragged.
TEST_F(ServerClock, LosesNoTimeWithoutFrames) {
    Time::ResetWallClock();
    asked[0](true, "1700000000000");
    Run(1);
    const DateTime before = SystemRealTime::DateTimeUtcNow();
    // No frame runs during this sleep, so a clock that just added up frame times would stand
    // still.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_GE((SystemRealTime::DateTimeUtcNow() - before).TotalMilliseconds(), 49);
}

TEST_F(ServerClock, AsksAgainAfterEveryFailure) {
    // A reply marked as failed counts as such even with a good number in it, and so does an
    // unreadable text below. Both lead to a new question within 0.8 seconds.
    asked[0](false, "1700000000000");
    Run(0.8);
    ASSERT_EQ(asked.size(), 2u);
    asked[1](true, "soon");
    Run(0.8);
    ASSERT_EQ(asked.size(), 3u);  // this one is lost
    // An unanswered question is not given up after 9 more seconds, but it is after 11.
    Run(9);
    ASSERT_EQ(asked.size(), 3u);
    Run(2);
    ASSERT_EQ(asked.size(), 4u);
    // Losing the link ends the wait at once; when it is back, a fifth question goes out without
    // the long delay.
    reachable = false;  // the link drops while the answer is on its way
    Run(1);
    reachable = true;
    Run(1);
    ASSERT_EQ(asked.size(), 5u);
    asked[2](true, "1700000000000");  // late, but still right
    Run(0.2);
    EXPECT_TRUE(SystemRealTime::GetServerTimeSuccess());
}

TEST_F(ServerClock, StartsAnewAfterTheBackground) {
    // Going to the background and back twice starts the clock anew, so at least one more question
    // follows the first.
    for (bool paused : {true, false, true, false}) FrameLoop::SetAppPaused(paused);
    Run(0.5);
    ASSERT_GE(asked.size(), 2u);
    // An answer from before the pause would set the clock back by the time slept, so it is
    // ignored.
    asked[0](true, "1600000000000");  // asked before the app slept
    Run(0.5);
    EXPECT_FALSE(SystemRealTime::GetServerTimeSuccess());
    asked.back()(true, "1700000000000");
    Run(0.5);
    EXPECT_EQ(taken, 1);

    GameObject* second = GameObject::Create("Second");
    // A second clock removes itself together with its object, and the first keeps the server's
    // time.
    second->AddComponent<SystemRealTime>();
    Ref<GameObject> copy = second;
    Run(0.1);
    EXPECT_FALSE(copy);
    EXPECT_TRUE(SystemRealTime::GetServerTimeSuccess());
    // With the clock gone, its success has to go too, or a later one would seem to have an answer
    // already.
    DestroyNow(&clock->Owner());
    EXPECT_TRUE(SystemRealTime::IsNull());
    EXPECT_FALSE(SystemRealTime::GetServerTimeSuccess());
}

}  // namespace
}  // namespace talmo
