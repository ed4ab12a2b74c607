/*
 * Checks the daily gifts: when one may be claimed, what a video adds, and how the list of days is
 * read. Each test sets the configuration, moves the clock with GoTo and then claims, reading the
 * outcome from the coins or the status. The controller is static and its state lies in the
 * player's saved record, so the order of claims and clock changes within a test matters.
 */
#include "home/daily/daily_login_controller.h"

#include "../../data/player_fixture.h"

using namespace talmo;
using Daily = DailyLogin::DailyLoginController;
using DailyLogin::RewardStatus;

namespace {

class DailyLoginTest : public TimedTest {
protected:
    // Level 10 is set for every test here, so none depends on the level a new player starts with.
    DailyLoginTest() { Player().Game().level = 10; }
    static int Coins() { return Player().Coin(); }
    static DailyLoginData& Saved() { return Player().Events().dailyLoginData; }
};

TEST_F(DailyLoginTest, OneGiftADayByTheServersClock) {
    // Each gift is a different power of ten, so the sum of coins tells which ones were paid: 11 is
    // the first two, 111 the first three.
    Configure("DAILY_LOGIN_CONFIG", "0#0+1|0#0+10|0#0+100|0#0+1000");
    EXPECT_FALSE(Daily::Claim()) << "nobody knows the day yet";
    GoTo(DateTime(2026, 3, 10, 23, 59, 50));
    EXPECT_EQ(Daily::GetStatusOfReward(0), RewardStatus::CanClaim);
    ASSERT_TRUE(Daily::Claim());
    EXPECT_FALSE(Daily::Claim());
    EXPECT_EQ(Daily::GetStatusOfReward(0), RewardStatus::LastClaimed);
    EXPECT_LE(Daily::GetTimeEndOfDay(), 10);

    GoTo(DateTime(2026, 3, 11, 0, 0, 1));
    EXPECT_EQ(Daily::GetStatusOfReward(1), RewardStatus::CanClaim);
    EXPECT_TRUE(Daily::Claim()) << "midnight has passed";
    EXPECT_EQ(Coins(), 11);

    GoTo(DateTime(2026, 3, 11, 12), {}, {14 * TimeSpan::kHour});
    EXPECT_FALSE(Daily::Claim()) << "another zone makes no other day";
    GoTo(DateTime(2026, 3, 11, 13), {40 * TimeSpan::kHour});
    EXPECT_FALSE(Daily::Claim()) << "the device's clock was set ahead";
    // An earlier day than that of the last claim must not count as a new one, for the video
    // either.
    GoTo(DateTime(2026, 3, 9, 12));
    EXPECT_FALSE(Daily::Claim()) << "or the server's back";
    EXPECT_FALSE(Daily::ClaimByAds());

    GoTo(DateTime(2026, 3, 18, 8));
    Restart();
    // The time is given again after the restart, as without it no day is known and nothing could
    // be claimed.
    GoTo(DateTime(2026, 3, 18, 8));
    EXPECT_TRUE(Daily::Claim()) << "a week away costs nothing";
    EXPECT_EQ(Coins(), 111);
    EXPECT_TRUE(Daily::HasDailyLogin());

    Configure("DAILY_LOGIN_RESET", "true");
    // The last claim was on the 18th, so the 19th was missed and the row starts over at the first
    // gift.
    GoTo(DateTime(2026, 3, 20, 8));
    Daily::CheckAndResetData(false);
    EXPECT_EQ(Daily::GetStatusOfReward(0), RewardStatus::CanClaim) << "unless the calendar is strict";
}

TEST_F(DailyLoginTest, AVideoDoublesOrRepeatsTheDaysGift) {
    Configure("DAILY_LOGIN_CONFIG", "0#0+1|0#0+10");
    GoTo(DateTime(2026, 3, 10, 9));
    EXPECT_TRUE(Daily::Claim());
    // After a plain claim the video pays the same gift once more, 1 + 1. Used first, as on the
    // next day, it pays 2 x 10 at once and uses up that day's claim.
    EXPECT_TRUE(Daily::ClaimByAds());
    EXPECT_EQ(Coins(), 2) << "once more";
    EXPECT_FALSE(Daily::ClaimByAds());
    GoTo(DateTime(2026, 3, 11, 9));
    EXPECT_TRUE(Daily::ClaimByAds());
    EXPECT_EQ(Coins(), 22) << "doubled";
    EXPECT_FALSE(Daily::Claim());
    EXPECT_FALSE(Daily::HasDailyLogin()) << "all is claimed";
    GoTo(DateTime(2026, 3, 12, 9));
    EXPECT_FALSE(Daily::ClaimByAds());
}

TEST_F(DailyLoginTest, TheDayMayBeginLater) {
    // The day now turns at five: 4:00 still belongs to the day before, with one hour left, and
    // 6:00 is a new day.
    Configure("DAILY_LOGIN_TIME", "5");
    GoTo(DateTime(2026, 3, 10, 4));
    EXPECT_TRUE(Daily::Claim());
    EXPECT_NEAR(double(Daily::GetTimeEndOfDay()), 3600, 5);
    GoTo(DateTime(2026, 3, 10, 6));
    EXPECT_TRUE(Daily::Claim());
}

TEST_F(DailyLoginTest, ReadsItsDays) {
    const auto days = Daily::GetRewardDatas();
    ASSERT_EQ(days.size(), 7u);
    EXPECT_EQ(days[0].chestType, "RedBox");
    EXPECT_EQ(days[6].chestType, "PurpleBox");
    ASSERT_EQ(days[6].rewardDatas.size(), 3u);
    EXPECT_EQ(days[6].rewardDatas[1].rewardType, "Compass");
    Configure("DAILY_LOGIN_SECRET", "false");
    EXPECT_EQ(Daily::GetRewardDatas()[0].chestType, "");
    // One unreadable day empties the whole list; it isn't merely shortened, and there is then no
    // daily login at all.
    for (const char* broken : {"", "0#0+1|x#0+1", "0#0+1|0#0", "0"}) {
        Configure("DAILY_LOGIN_CONFIG", broken);
        EXPECT_TRUE(Daily::GetRewardDatas().empty()) << broken;
        EXPECT_FALSE(Daily::HasDailyLogin());
    }
}

}  // namespace
