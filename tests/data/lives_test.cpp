/*
 * Checks the count of lives, the clock that refills it, and the spans of unlimited lives, mostly
 * by passing LivesManager an explicit time. The state sits in the player's LivesData as a number
 * and texts of moments; the tests set those fields, call the manager and read them back. An empty
 * refill text means that no life is on its way. The last test goes through the full check, whose
 * outcome depends on login, session and whether the server's time is known.
 */
#include "data/lives/lives_manager.h"

#include "data/config/game_config.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "player_fixture.h"

namespace talmo {
namespace {

DateTime At(const char* time) { return *DateTime::Parse(std::string("03/07/2025 ") + time); }

// The reference is bound when the fixture is built and names the record loaded at that moment.
// After a restart of the game, ask LivesManager for the count instead.
struct LivesTest : PlayerTest {
    LivesData& lives = Player().Game().livesData;
};

TEST_F(LivesTest, RefillClock) {
    struct Case {
        int lives;
        const char *anchor, *now;
        int livesAfter;
        const char* anchorAfter;
    };
    const int saves = Player().ClientData().sequence;
    for (const Case& c : {
             // A life takes 300 seconds. From 10:00:00 to 10:12:30 are 750, so two lives arrive
             // and the anchor moves by 600 to 10:10:00, which keeps the remaining 150 seconds.
             Case{2, "10:00:00", "10:12:30", 4, "10:10:00"},  // the started life goes on
             Case{4, "09:00:00", "12:00:00", 5, ""},
             Case{2, "10:00:00", "10:04:59", 2, "10:00:00"},
             Case{2, "10:00:00", "09:00:00", 2, "10:00:00"},  // the device's clock went back
             Case{2, "", "10:00:00", 2, "10:00:00"},
             Case{5, "", "10:00:00", 5, ""},
             Case{12, "10:00:00", "10:00:00", 5, ""},  // the premium pass ended
         }) {
        lives.livesQuantity = c.lives;
        lives.lastTimeDecreaseLiveFromMax = *c.anchor ? At(c.anchor).ToString() : "";
        // Takes in the starting values without raising the sequence, so a change of the sequence
        // further down could only come from the check.
        Player().SaveData_Local(false);
        LivesManager::CheckAndResetLivesQuantity(At(c.now));
        EXPECT_EQ(lives.livesQuantity, c.livesAfter) << c.now;
        EXPECT_EQ(lives.lastTimeDecreaseLiveFromMax, *c.anchorAfter ? At(c.anchorAfter).ToString() : "") << c.now;
        Player().SaveNews_Server();
        EXPECT_EQ(Player().ClientData().sequence, saves) << c.now << ": each device finds by itself what time has changed";
    }
    lives.lastTimeDecreaseLiveFromMax = At("10:10:00").ToString();
    // The next life is due at 10:15:00, 150 seconds away, and the answer is one second more. With
    // a clock that stands before the anchor the wait is capped at the full 300.
    EXPECT_EQ(LivesManager::GetSecondLeftToNextLives(At("10:12:30")), 151);
    EXPECT_EQ(LivesManager::GetSecondLeftToNextLives(At("09:00:00")), 300);
}

TEST_F(LivesTest, ALevelTakesALifeAndAWinGivesItBack) {
    LivesManager::DoSomethingAfterPlay(At("10:00:00"));
    EXPECT_EQ(LivesManager::GetLivesQuantity(false), 4);
    // While the level runs, the call with true still counts the life at stake, so the player is at
    // the maximum with 4 in the record.
    EXPECT_TRUE(LivesManager::IsMaxLivesQuantity(true));
    EXPECT_EQ(lives.lastTimeDecreaseLiveFromMax, At("10:00:00").ToString());
    LivesManager::DoSomethingAfterCompleteLevel();
    EXPECT_EQ(LivesManager::GetLivesQuantity(true), 5);
    EXPECT_EQ(lives.lastTimeDecreaseLiveFromMax, "");

    for (int level = 0; level < 2; ++level) {
        LivesManager::DoSomethingAfterPlay(At(level ? "11:05:00" : "11:00:00"));
        LivesManager::DoSomethingAfterLoseLevel();
    }
    EXPECT_EQ(LivesManager::GetLivesQuantity(true), 3);
    // The first lost life starts the clock and the second leaves it alone. Starting a level
    // doesn't refill by itself either, although five minutes have passed between the two.
    EXPECT_EQ(lives.lastTimeDecreaseLiveFromMax, At("11:00:00").ToString());

    // Lasts until 12:10:00. The level started at 12:09:00 costs no life, so winning it must not
    // give one back, or the player would gain a fourth.
    LivesManager::AddUnlimitedLivesTime(600, At("12:00:00"), SourceSinkTypeEnum::TUT, false);
    LivesManager::DoSomethingAfterPlay(At("12:09:00"));
    EXPECT_EQ(LivesManager::GetLivesQuantity(true), 3);
    LivesManager::DoSomethingAfterCompleteLevel();
    EXPECT_EQ(LivesManager::GetLivesQuantity(true), 3);

    lives.livesQuantity = 0;
    EXPECT_TRUE(LivesManager::CheckCanPlay(At("12:09:59")));
    EXPECT_FALSE(LivesManager::CheckCanPlay(At("12:10:01")));
    LivesManager::DecreaseLives(1, At("13:00:00"));
    EXPECT_EQ(lives.livesQuantity, 0);

    lives.livesQuantity = 3;
    LivesManager::DoSomethingAfterPlay(At("14:00:00"));
    Player().RestartGameNow();  // another record came from the server
    // The life at stake is forgotten with the restart, so the level that was running counts as
    // lost: 3 - 1 = 2.
    EXPECT_EQ(LivesManager::GetLivesQuantity(true), 2);
}

TEST_F(LivesTest, UnlimitedLives) {
    const auto add = [](int minutes, const char* now) {
        LivesManager::AddUnlimitedLivesTime(minutes * 60, At(now), SourceSinkTypeEnum::TUT, false);
    };
    add(5, "10:00:00");
    add(10, "10:00:00");
    // Time added during a running span extends its end: 10:00 + 5 + 10 minutes. After the end, as
    // at 10:16 below, the new span starts from the given moment.
    EXPECT_EQ(lives.unlimitedLivesEndTime, At("10:15:00").ToString());
    add(10, "10:16:00");
    EXPECT_EQ(lives.unlimitedLivesEndTime, At("10:26:00").ToString());
    EXPECT_EQ(LivesManager::GetUnlimitedSecondLeft(At("10:20:00")), 361);
    LivesManager::unlimitedMinusCache = 5;  // not yet shown by the reward's animation
    // The cache holds back 5 minutes: 361 - 300 = 61. It is static, so it must go back to 0 for
    // whatever runs later.
    EXPECT_EQ(LivesManager::GetUnlimitedSecondLeft(At("10:20:00")), 61);
    LivesManager::unlimitedMinusCache = 0;
    LivesManager::CheckAndResetUnlimitedLives(At("10:25:59"), false);
    EXPECT_FALSE(lives.unlimitedLivesEndTime.empty());
    LivesManager::CheckAndResetUnlimitedLives(At("10:26:00"), false);
    EXPECT_TRUE(lives.unlimitedLivesEndTime.empty());
}

// The player travels, or turns the device's zone.
TEST_F(LivesTest, TimedPossessionsLastAsLongInEveryZone) {
    const std::int64_t noon = DateTime(2026, 3, 16, 12).Ticks();
    const auto now = [] { return SystemRealTime::DateTimeNow(); };
    lives.livesQuantity = 2;
    lives.lastTimeDecreaseLiveFromMax = DateTimeExtension::WriteMoment(now());
    LivesManager::AddUnlimitedLivesTime(3600, now(), SourceSinkTypeEnum::TUT, false);
    Player().AddTimeBooster(Booster_PowerUp_Type::Chrono, 3600, now(), SourceSinkTypeEnum::TUT, {}, false);
    for (int hours : {9, -8, 14}) {
        // The moment stays the same and just the zone moves, so nothing may run out or refill. If
        // local times were compared, nine hours ahead would end the hour and fill the lives.
        Time::SetWallClock(noon, hours * TimeSpan::kHour);
        EXPECT_EQ(LivesManager::GetUnlimitedSecondLeft(now()), 3601) << hours;
        EXPECT_EQ(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Chrono), 3601) << hours;
        LivesManager::CheckAndResetLivesQuantity(now());
        EXPECT_EQ(lives.livesQuantity, 2) << hours;
    }
}

TEST_F(LivesTest, ThePremiumPassRaisesTheMaximum) {
    QuorellPassData& pass = Player().Game().quorellPassData;
    EXPECT_EQ(LivesManager::GetMaxLives(), 5);
    pass.isGoldenInt = 1;
    EXPECT_EQ(LivesManager::GetMaxLives(), 15);
    LivesManager::IncreaseLives(7, false);
    EXPECT_EQ(lives.livesQuantity, 12);
    // An expired pass counts as none even with its golden mark still set, and the 12 lives are cut
    // to 5.
    pass.isExpiredInt = 1;
    LivesManager::ChangeMaxLiveQuantity();
    EXPECT_EQ(lives.livesQuantity, 5);
}

TEST_F(LivesTest, PaidRefills) {
    int succeeded = 0;
    lives.livesQuantity = 1;
    LivesManager::RefillSuccess([&] { ++succeeded; }, {}, -1);
    EXPECT_EQ(succeeded, 1);
    EXPECT_EQ(lives.livesQuantity, 5);
    EXPECT_EQ(LivesManager::GetRefillTimeInDay(), 1);
    LivesManager::CheckAndResetRefillTimeInDay(DateTime::Now());
    EXPECT_EQ(LivesManager::GetRefillTimeInDay(), 1);
    LivesManager::CheckAndResetRefillTimeInDay(DateTime::Now().AddDays(1));
    EXPECT_EQ(LivesManager::GetRefillTimeInDay(), 0);
}

// Who hears of a check, by what is known at that moment.
TEST_F(LivesTest, TheCheckBeforeAScreenUsesTheLives) {
    std::string heard;
    StandIn unable(AppShell::toastUnableToConnect, [&] { heard += "unable "; });
    StandIn noInternet(AppShell::toastNoInternet, [&] { heard += "offline "; });
    bool active = false;
    StandIn session(ServerLink::isSessionActive, [&] { return active; });
    const auto check = [&](bool deviceTime) {
        heard.clear();
        // The callbacks append to one text, so the expectations check their order as well as who
        // is called.
        LivesManager::CheckAndResetAllData([&] { heard += "done "; }, [&](DateTime) { heard += "timed "; }, deviceTime,
                                           [&] { heard += "finally"; });
        return heard;
    };
    lives.unlimitedLivesMinutesFromCSKH = 60;
    EXPECT_EQ(check(false), "unable finally");
    EXPECT_EQ(check(true), "done timed finally");
    Player().SetLoginSuccess(true);
    EXPECT_EQ(check(false), "offline finally");
    active = true;
    EXPECT_EQ(check(false), "finally");  // the server's time has not arrived
    EXPECT_EQ(check(true), "done timed finally");
    // Checks by the device's time leave the granted minutes waiting; they are turned into
    // unlimited time further down, once the server's time is known.
    EXPECT_EQ(lives.unlimitedLivesMinutesFromCSKH, 60);

    // The reply is posted to the main thread, so it arrives during the frames of Run below. The
    // number is milliseconds since 1970, a moment on 14 November 2023, far behind the device's
    // date in 2026.
    const TimeServer server([](auto reply) { MainThread::Post([reply] { reply(true, "1700000000000"); }); });
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    Run(1);
    lives.livesQuantity = 3;
    lives.lastTimeDecreaseLiveFromMax = DateTime::Now().AddDays(300).ToString();  // the device's date was ahead
    EXPECT_EQ(check(false), "done timed finally");
    EXPECT_EQ(lives.unlimitedLivesMinutesFromCSKH, 0);
    EXPECT_NEAR(LivesManager::GetUnlimitedSecondLeft(SystemRealTime::DateTimeNow()), 3600, 5);
    // An anchor in the future would hold up the refill until that date, so the check has to pull
    // it back to the server's present.
    EXPECT_LT(*DateTime::Parse(lives.lastTimeDecreaseLiveFromMax), DateTime(2023, 11, 17));
}

}  // namespace
}  // namespace talmo
