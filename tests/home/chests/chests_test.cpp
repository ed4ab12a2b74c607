/*
 * Checks the two chests that fill up as levels are won, one counting levels and the other stars.
 * Wins arrive through LiveEvents, while the tests set the saved progress directly and then ask the
 * controllers what is shown, due or paid. Both controllers work on the same saved record and read
 * the remote configuration, so a test configures first and looks afterwards.
 */
#include "home/chests/star_level_chest_controller.h"

#include "../../data/player_fixture.h"
#include "net/events/live_event.h"

using namespace talmo;
using Treasure = StarLevelChestController;

namespace {

class ChestsTest : public PlayerTest {
protected:
    const Treasure& level = Treasure::Of(Treasure::StarLevelProgress::Level);
    const Treasure& star = Treasure::Of(Treasure::StarLevelProgress::Star);
    // Fetched anew on each call, so no reference is held across a Restart.
    StarLevelChestData& saved() { return Player().Events().starLevelChestData; }
};

TEST_F(ChestsTest, FillWithWinsFromTheirLevelOn) {
    // The level is already the next one when a win is reported. At 5 the win therefore counts for
    // nothing yet; at 6 it gives one level and three stars.
    Player().Game().level = 5;  // the fourth is won
    LiveEvents::WinLevel(3);
    EXPECT_EQ(star.Total(), 0);
    Player().Game().level = 6;
    LiveEvents::WinLevel(3);
    EXPECT_EQ(level.Total(), 1);
    EXPECT_EQ(star.Total(), 3);
    saved().levelProgress = 99;
    Configure("STAR_CHEST_LEVEL", "5_1_1");
    EXPECT_EQ(level.Count(1), 0) << "there is but one chest";
    Configure("STAR_CHEST_LEVEL", "x");
    EXPECT_FALSE(Treasure::IsUnlocked());
    EXPECT_FALSE(level.IsShown());
}

TEST_F(ChestsTest, AFullOneIsPaidOnceAndAnotherFollows) {
    Player().Game().level = 20;
    saved().starProgress = 22;
    ASSERT_TRUE(star.IsDue());
    // The display stops at the threshold of 20 although 22 are saved. Taking off three on their
    // way gives 19, and after the claim the 2 left over count for the next chest.
    EXPECT_EQ(star.Shown(), 20);
    EXPECT_EQ(star.Shown(3), 19) << "while the last three stars are on their way";
    EXPECT_EQ(star.Claim().rewardDatas[0].quantity, 50);
    EXPECT_FALSE(star.IsDue());
    EXPECT_EQ(star.Shown(), 2);
    for (int i = 0; i < 30; ++i) {
        const int before = saved().starChestIndex;
        star.Claim();
        // The next chest is never the one just opened, and its index stays within the list.
        EXPECT_NE(saved().starChestIndex, before);
        EXPECT_LT(saved().starChestIndex, 6);
    }
    const int coins = Player().Coin();
    Restart();
    EXPECT_EQ(Player().Coin(), coins);
    // The threshold grows with each claim, and 31 claims at 20 stars come to 620.
    EXPECT_GT(star.Threshold(), 600);
}

TEST_F(ChestsTest, HoldWhatThePlayerCanUse) {
    Player().Game().level = 5;
    // Lists the reward types of the first chest in their order; entries the player can't use yet
    // are left out, not replaced.
    const auto amounts = [](const char* list) {
        std::string text;
        const auto chests = Treasure::GetChestReward(list, ChestType::StarChest);
        for (const auto& reward : chests->at(0).rewardDatas) text += reward.rewardType + ' ';
        return text;
    };
    EXPECT_EQ(amounts("0+50,2+1,9+5,99+1,10+1+1"), "Coin ") << "boosters that are closed, cards without a collection";
    Player().Game().level = 90;
    EXPECT_EQ(amounts("0+50,2+1,9+5,99+1,10+1+1"), "Coin Lightning ChronoUnlimited ");
}

TEST_F(ChestsTest, SurviveABrokenConfiguration) {
    Player().Game().level = 20;
    saved().levelProgress = 10;
    // Lies outside each of the lists below, so the first chest has to stand in.
    saved().levelChestIndex = 7;
    for (const char* list : {"", "0+50,x", "0+50|10+1"}) {
        Value::Map broken;
        broken["LEVEL_CHEST_CONFIG_NEW"] = Value(list);
        broken["LEVEL_MAX_PROGRESS"] = Value(0);
        broken["STAR_MAX_PROGRESS"] = Value(-3);
        Configure(std::move(broken));
        EXPECT_EQ(level.Reward().rewardDatas.at(0).quantity, 50) << list;
        // Steps of 0 or less would leave a chest always full, so 10 and 20 take their place.
        EXPECT_EQ(level.Step(), 10);
        EXPECT_EQ(star.Step(), 20);
        EXPECT_TRUE(level.IsDue());
    }
    // The first chest stood in for the seventh, so another one follows.
    for (int i = 0; i < 20; ++i) {
        saved().levelChestIndex = 7;
        level.Claim();
        EXPECT_NE(saved().levelChestIndex, 0);
    }
}

TEST_F(ChestsTest, FollowAChangedStep) {
    struct Case {
        int threshold, progress, step, newThreshold, newProgress;
    };
    // The old threshold is rounded down to the new step, but to no less than one step: 50 in steps
    // of 20 gives 40, 10 in steps of 25 gives 25. Progress beyond the new threshold falls back, as
    // 47 does to 27.
    for (const Case& one : {Case{30, 27, 15, 30, 27}, {30, 27, 20, 20, 7}, {50, 47, 20, 40, 27}, {10, 3, 25, 25, 3},
                            {10, 10, 25, 10, 10}}) {  // the last one is full: it must not be lost
        saved().levelMaxProgress = one.threshold;
        saved().levelProgress = one.progress;
        Configure("LEVEL_MAX_PROGRESS", std::to_string(one.step).c_str());
        level.CheckAndResetData();
        EXPECT_EQ(level.Threshold(), one.newThreshold) << one.step;
        EXPECT_EQ(level.Total(), one.newProgress) << one.step;
    }
}

}  // namespace
