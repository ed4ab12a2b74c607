/*
 * Plays levels against the streak event by calling its hooks in the order the game does:
 * beforeLevel, then playOpened, then a win, a call-off or a restart. The player's saved place and
 * balloons are set directly with Stand and read back after a hook. An edition comes from a status
 * message and must be joined before it counts. That state is static and outlives a test, so the
 * fixture clears the configuration and forgets the event at the end.
 */
#include "events/balloon_streak/independence_streak_controller.h"

#include "../../data/player_fixture.h"
#include "gameplay/run/run_neighbours.h"
#include "net/events/live_event.h"

using namespace talmo;
using Streak = IndependenceStreakController;

namespace {

class BalloonStreakTest : public PlayerTest {
protected:
    BalloonStreakTest() {
        // Above the built-in unlock level of 30.
        Player().Game().level = 40;
        Tell(3);
        Streak::JoinEventSuccess();
    }
    ~BalloonStreakTest() override {
        Configure(Value::Map());
        Streak::Forget();
    }

    static IndependenceStreakData& Saved() { return Player().Events().independenceStreakData; }
    static LiveEvent& Event() { return *LiveEvents::Find(Streak::Name); }
    static void Tell(int edition) {
        SCMountainStreakData status;
        status.eventIndex = edition;
        status.timeLeft = 1000;
        Streak::TakeStatus(status);
    }
    static void Stand(int place, int balloons) {
        Saved().currentPos = place;
        Saved().currentBalloon = balloons;
    }
};

TEST_F(BalloonStreakTest, ALevelStakesABalloonOrTheWayDown) {
    struct Case {
        int place, balloons, stakedPlace, stakedBalloons;
        bool isAtStake;
    };
    // With more than one balloon, a balloon is staked and the place stays. The last balloon stakes
    // the place instead: 7 drops to 5, 3 to 2 and 1 to 0. Whoever stands on 5 or 0 with one
    // balloon has nothing to lose, so there is no stake.
    for (const Case& one : {Case{4, 3, 4, 2, true}, Case{5, 2, 5, 1, true}, Case{7, 1, 5, 1, true}, Case{3, 1, 2, 1, true},
                            Case{1, 1, 0, 1, true}, Case{5, 1, 5, 1, false}, Case{0, 1, 0, 1, false}}) {
        // Place 7 with 1 balloon shows up as 71 in a failure.
        SCOPED_TRACE(one.place * 10 + one.balloons);
        // The loss is written when the level opens, not when it is lost. Until then the saved
        // values must stay as they were, while the stake of the level before is already gone.
        const auto staked = [&] {
            Stand(one.place, one.balloons);
            Event().beforeLevel();
            EXPECT_EQ(std::pair(Saved().currentPos, Saved().currentBalloon), std::pair(one.place, one.balloons)) << "still loading";
            EXPECT_FALSE(Event().atStake()) << "nor does the last level's stake count any longer";
            LevelReports::playOpened();
            return std::pair(Saved().currentPos, Saved().currentBalloon);
        };
        EXPECT_EQ(staked(), std::pair(one.stakedPlace, one.stakedBalloons));
        EXPECT_EQ(Event().atStake().has_value(), one.isAtStake);

        staked();
        Saved().maxStreakGetBefore = 50;  // no chest
        // A win gives back what was staked and adds a place: from 4 with 3 balloons, saved as 4
        // and 2, it leads to 5 and 3.
        Event().atWin();
        EXPECT_EQ(std::pair(Saved().currentPos, Saved().currentBalloon), std::pair(one.place + 1, one.balloons));

        staked();
        LevelReports::calledOff();
        EXPECT_EQ(std::pair(Saved().currentPos, Saved().currentBalloon), std::pair(one.place, one.balloons));

        staked();
        // Nothing reports the end of the level here, so the loss saved at its opening stands.
        Restart();  // in the middle of it
        EXPECT_EQ(std::pair(Saved().currentPos, Saved().currentBalloon), std::pair(one.stakedPlace, one.stakedBalloons));
        Streak::Forget();
        Tell(3);
    }
}

TEST_F(BalloonStreakTest, EachChestIsPaidOnceAnEdition) {
    // Plays one won level and tells whether a chest came with it. TakeReward also collects the
    // chest, so it does not turn up at the next call.
    const auto win = [] {
        Event().beforeLevel();
        LevelReports::playOpened();
        Event().atWin();
        return Streak::TakeReward().has_value();
    };
    // The win leads to 11, where the chest holds 200 coins and a balloon.
    Stand(10, 1);
    const int coins = Player().Coin();
    EXPECT_TRUE(win());
    EXPECT_EQ(Player().Coin(), coins + 200);
    EXPECT_EQ(Saved().currentBalloon, 2);
    Stand(10, 1);
    EXPECT_FALSE(win()) << "once more at 11, after a fall";
    EXPECT_EQ(Player().Coin(), coins + 200);

    Stand(49, 3);
    EXPECT_TRUE(win());
    // The chest at 50 brings 600 coins on top of the earlier 200, and the frame.
    EXPECT_EQ(Player().Coin(), coins + 800);
    EXPECT_TRUE(Player().HasExclusiveItemForever(RewardItemType::AvatarFrame, 5));
    EXPECT_EQ(Saved().totalWin, 1);
    EXPECT_FALSE(win());
    EXPECT_EQ(Saved().currentPos, 50) << "nothing above it";

    // A new edition must be joined again, and joining starts it at place 0 with one balloon. The
    // chest at 50 can then be won a second time.
    Tell(4);
    EXPECT_FALSE(Streak::IsInEvent());
    Streak::JoinEventSuccess();
    EXPECT_EQ(std::pair(Saved().currentPos, Saved().currentBalloon), std::pair(0, 1));
    Stand(49, 1);
    EXPECT_TRUE(win());
    EXPECT_EQ(Player().Coin(), coins + 1700) << "coins for who has the frame";
}

TEST_F(BalloonStreakTest, BalloonsComeAsRewardsUpToThree) {
    Player().AddReward({{"Dandelion", 1}}, SourceSinkTypeEnum::Buy_In_app, "", "", false);
    EXPECT_EQ(Saved().currentBalloon, 2);
    // Two more would make 4, but 3 is the limit.
    Player().AddReward({{"Dandelion", 2}}, SourceSinkTypeEnum::Buy_In_app, "", "", false);
    EXPECT_EQ(Saved().currentBalloon, 3);
}

TEST_F(BalloonStreakTest, WithoutMilestonesItDoesNotRun) {
    EXPECT_EQ(Streak::LevelUnlock(), 30);
    // The milestones are separated by # and reading stops at the one that starts with x, so the
    // well-formed one behind it is lost too. The second field, 17, is the unlock level.
    Configure("INDEPENDENCE_STREAK_RW_DATA", "1:17:2_2|Coin+5|Coin|Nothing+1#x_1|Coin+1#9_2|Coin+9");
    EXPECT_EQ(Streak::LevelUnlock(), 17) << "the server's word comes while the game runs";
    ASSERT_EQ(Streak::StreakData().size(), 1u) << "up to the fault";
    EXPECT_EQ(Streak::StreakData()[0].rewards.size(), 2u);
    // None of these texts holds a milestone, though two of them do name a level.
    for (const char* text : {"", "1:30", "1:30:"}) {
        Configure("INDEPENDENCE_STREAK_RW_DATA", text);
        EXPECT_FALSE(Streak::IsInEvent());
        EXPECT_EQ(Streak::GetMaxStreak(), 0);
    }
}

}  // namespace
