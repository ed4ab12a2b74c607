/*
 * Follows collected items from a won level to milestones, and from there to coins that are paid at
 * once but kept out of the displayed value until they are released. TakeStatus joins an edition,
 * LiveEvents::WinLevel adds the caught items to the saved score, and ReleaseRewards and Play let
 * the display catch up. Edition and milestones are static state, so the fixture clears both after
 * a test.
 */
#include "events/golden_treasure/golden_treasure_controller.h"

#include "../../data/player_fixture.h"
#include "app/counters/pending_rewards.h"
#include "net/events/live_event.h"

using namespace talmo;
using Treasure = GoldenTreasureController;

namespace {

class GoldenTreasureTest : public PlayerTest {
protected:
    GoldenTreasureTest() {
        Player().Game().level = 40;
        Tell(3);
    }
    ~GoldenTreasureTest() override {
        Treasure::ReleaseAll();
        Treasure::Forget();
        // ReadConfiguration keeps what it parsed until it is called again, so the configuration is
        // emptied first and then read; otherwise the next test would get this one's milestones.
        Configure(Value::Map());
        Treasure::ReadConfiguration();
    }

    static GoldenTreasureData& Saved() { return Player().Events().goldenTreasureData; }
    static void Tell(int edition, int timeLeft = 1000, int item = 800) {
        SCGoldenTreasureData status;
        status.eventIndex = edition;
        status.timeLeft = timeLeft;
        status.itemType = item;
        Treasure::TakeStatus(status);
    }
    static void Win(int caught) {
        LiveEvent& event = *LiveEvents::Find(Treasure::Name);
        event.itemsCaught = caught;
        LiveEvents::WinLevel(3);
    }
};

TEST_F(GoldenTreasureTest, ReachedMilestonesArePaidOnceAndShownLater) {
    Saved().score = 1;
    const int coins = Player().Coin();
    Win(5);  // past 2 and 6
    EXPECT_EQ(Saved().score, 6);
    EXPECT_EQ(Saved().progress, 2);
    EXPECT_EQ(Player().Coin(), coins + 100);
    EXPECT_EQ(PendingRewards::GetPreValueOfResource(RewardItemType::Coin), coins);
    EXPECT_EQ(Treasure::ShownScore(), 1);

    // The score goes from 6 to 9 without reaching another milestone, so nothing more is paid.
    Win(3);  // before the first points were played
    EXPECT_EQ(Treasure::ShownScore(), 1);
    EXPECT_EQ(Player().Coin(), coins + 100);
    Treasure::ReleaseRewards(0);
    Treasure::ReleaseRewards(1);
    Treasure::Play(9);
    EXPECT_FALSE(Treasure::HasAnimation());
    EXPECT_EQ(PendingRewards::GetPreValueOfResource(RewardItemType::Coin), coins + 100);
}

TEST_F(GoldenTreasureTest, ANewEditionBeginsAtNothing) {
    Win(7);
    Tell(3);
    EXPECT_EQ(Saved().score, 7) << "the same one";
    // Edition 4 arrives with its time used up and isn't joined. The old edition no longer counts
    // wins either, so the next seven items add nothing.
    Tell(4, -1);
    EXPECT_EQ(Saved().eventJoinIndex, 3) << "over already";
    Win(7);
    EXPECT_EQ(Saved().score, 7);
    // Joining has to drop the animation and the hidden coins of the first win along with the
    // score, or the new edition would show rewards of the old one.
    Tell(5);
    EXPECT_EQ(Saved().eventJoinIndex, 5);
    EXPECT_EQ(Saved().score, 0);
    EXPECT_FALSE(Treasure::HasAnimation());
    EXPECT_EQ(PendingRewards::Of(RewardItemType::Coin), 0) << "nothing stays hidden";
}

TEST_F(GoldenTreasureTest, WhatIsAtStakeLooksLikeTheEditionsItemBeforeAnyWin) {
    for (const auto& [item, picture] : {std::pair(801, "gem"), {802, "crown"}, {77, "crown"}}) {  // the last one is unknown
        Tell(4, 1000, item);
        EXPECT_EQ(LiveEvents::Find(Treasure::Name)->icon, picture) << item;
    }
}

TEST_F(GoldenTreasureTest, ItOpensByLevelAndEndsWithItsLadder) {
    Player().Game().level = 14;
    Tell(6);
    EXPECT_FALSE(Treasure::IsInEvent());
    Player().Game().level = 15;
    LiveEvents::BeginLevel();
    EXPECT_TRUE(Treasure::IsInEvent());
    Player().Game().level = 16;
    // 650 points pass the last milestone in one win. With no next one the index is -1, and the
    // event is over for this player although time is left.
    Win(650);
    EXPECT_EQ(Saved().totalWin, 1);
    EXPECT_FALSE(Treasure::IsInEvent());
    EXPECT_EQ(Treasure::GetNextMilestoneIndex(650), -1);
}

TEST_F(GoldenTreasureTest, BadConfigurationKeepsWhatCanBeRead) {
    const auto milestones = [](const char* text) {
        Configure("GOLDEN_TREASURE_RW_DATA", text);
        Treasure::ReadConfiguration();
        return Treasure::MilestoneData();
    };
    // The 9 before the colon is the unlock level, and # parts the milestones. Of the first one's
    // four rewards 1+2+3 and x+1 can't be read, which leaves two. The second, headed "bad", stays
    // in the list without rewards, so the third keeps its index.
    const auto some = milestones("9:2_1|1+50|1+2+3|x+1|3+1#bad|1+1#8_0|11+5");
    ASSERT_EQ(some.size(), 3u);
    EXPECT_EQ(some[0].rewards.size(), 2u);
    EXPECT_EQ(some[0].InChest().chestType, "WoodenChest");
    EXPECT_TRUE(some[1].rewards.empty());
    EXPECT_EQ(Treasure::LevelUnlock(), 9);
    EXPECT_TRUE(milestones("").empty());
    EXPECT_FALSE(Treasure::IsInEvent());
}

}  // namespace
