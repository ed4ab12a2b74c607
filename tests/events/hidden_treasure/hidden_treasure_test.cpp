/*
 * Digs up boards of hidden treasures, from the layout of a single board to the progress saved over
 * all five. A layout is made around the first square dug, so that this square hits something; Dig
 * and RevealAll spend rakes, and a finished board leads to the next and leaves a chest for
 * ClaimPhaseReward. Progress lives in the player's data and survives Restart, while the edition
 * comes from TakeStatus and has to be cleared after a test.
 */
#include "events/hidden_treasure/dig_board.h"

#include "../../data/player_fixture.h"
#include "engine/core/json.h"
#include "foundation/codec/json_compress.h"

using namespace talmo;
namespace Treasure = HiddenTreasureController;

namespace {

constexpr std::int64_t kDay = 24 * 3'600'000, kToday = 1'773'662'400'000;  // 16 March 2026, noon

class HiddenTreasureTest : public PlayerTest {
protected:
    HiddenTreasureTest() { Player().Game().level = 40; }
    ~HiddenTreasureTest() override { Tell(0, 0, 0); }
    static HiddenTreasureData& Saved() { return Player().Events().hiddenTreasureData; }
    static void Tell(int status, std::int64_t timeLeft, std::int64_t startTime) {
        SCGetHiddenTreasureData told;
        told.status = status;
        told.timeLeft = timeLeft;
        told.startTime = startTime;
        Treasure::TakeStatus(told);
    }
};

TEST_F(HiddenTreasureTest, EveryFirstSquareOfEveryBoardHidesPartOfATreasure) {
    for (int phase = 0; phase < Treasure::kPhases; ++phase) {
        const int size = Treasure::GetTreasuresSize(phase);
        const auto treasures = Treasure::GetNewListTreasureHidden(phase);
        for (int place = 0; place < size * size; ++place) {
            const Cell first{place / size, place % size};
            const TreasureGrid layout = HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, first);
            ASSERT_TRUE(HiddenTreasureOccupy::Fits(layout, size, treasures, first)) << phase << ": " << place;
        }
    }
}

TEST_F(HiddenTreasureTest, ABoardMayBeFullButNotFuller) {
    for (int size = 4; size <= 8; ++size) {
        // Blocks are two squares wide, so a side of 5 holds two of them and the board 2 * 2 = 4,
        // though by area six would go into 25 squares.
        const int most = (size / 2) * (size / 2);
        for (int large = most - 4; large <= most; ++large) {
            std::vector<HiddenItemData> treasures(std::size_t(std::max(0, large)), {.index = 1, .size = 2});
            // Singles fill what the blocks leave: on side 5 with four blocks, 25 - 16 = 9 of them.
            // The new size is worked out before the vector grows.
            treasures.resize(treasures.size() + std::size_t(size * size) - 4 * treasures.size(), {.index = 0, .size = 1});
            EXPECT_TRUE(HiddenTreasureOccupy::Fits(HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, {1, 2}), size, treasures, {1, 2}))
                << large << " on " << size;
            // One single more makes 26 squares of treasure for 25; an empty matrix says that no
            // layout exists.
            treasures.push_back({.index = 0, .size = 1});
            EXPECT_TRUE(HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, {1, 2}).empty());
        }
        const std::vector<HiddenItemData> tooMany(std::size_t(most) + 1, {.index = 1, .size = 2});
        EXPECT_TRUE(HiddenTreasureOccupy::GetTreasureMatrix(size, tooMany, {0, 0}).empty());
    }
}

TEST_F(HiddenTreasureTest, AllFiveBoardsPayWhatIsPromisedForOneRakeASquare) {
    for (bool revealsHalf : {false, true}) {
        Saved() = {};
        Player().SetCoin(0);
        const int rakes = 4 * 4 + 5 * 5 + 6 * 6 + 7 * 7 + 8 * 8;
        Saved().pickAxe = rakes;
        int dug = 0;
        for (int phase = 0; phase < Treasure::kPhases; ++phase) {
            const int size = Treasure::GetTreasuresSize(phase);
            // A board is done when its last treasure is open, which may be before its last square,
            // so the phase is checked too. The dig that ends a board is still counted, as the
            // loop's step runs before its condition.
            for (int place = 0; place < size * size && Saved().phase == phase; ++place, ++dug) {
                if (revealsHalf && place == 5) {
                    // RevealAll costs what the open board still needs, so the price is asked
                    // before the call moves on to the next board.
                    dug += Treasure::GetPickAxeNeedToComplete(*Treasure::GetTreasuresDataFromJsonCompress());
                    ASSERT_TRUE(Treasure::RevealAll());
                    break;
                }
                ASSERT_TRUE(Treasure::Dig({place / size, place % size}));
                // The phase is compared first: after the dig that finishes a board, the same
                // square lies closed on the next one, and a second Dig could open it.
                EXPECT_FALSE(Saved().phase == phase && Treasure::Dig({place / size, place % size})) << "open already";
                // In phase 2 this restarts after places 2, 9, 16 and so on, so the boards are
                // interrupted at different squares.
                if (place % 7 == phase) Restart();  // nothing of it waits for a later save
            }
            ASSERT_EQ(Saved().phase, phase + 1);
            EXPECT_TRUE(Treasure::ClaimPhaseReward(phase));
            Restart();
            EXPECT_FALSE(Treasure::ClaimPhaseReward(phase)) << "once";
            EXPECT_FALSE(Treasure::ClaimPhaseReward(phase + 1)) << "not finished";
        }
        EXPECT_EQ(Saved().pickAxe, rakes - dug);
        // 160 + 300 + 300 = 760 in both rounds: treasures that are revealed pay the same as those
        // dug up.
        EXPECT_EQ(Player().Coin(), 16 * 10 + 12 * 25 + 300) << "singles, blocks and the last chest";
        EXPECT_FALSE(Treasure::Dig({0, 0}));
    }
}

TEST_F(HiddenTreasureTest, WhatCannotBeDugTakesNoRake) {
    Saved().pickAxe = 30;
    // A pair is a kind and a count. Kind 12 is unknown, and 1+5 asks for five blocks where side 4
    // takes four; both must fail before a rake is taken.
    Configure("HT_PHASE_HIDDEN", "12+1");
    EXPECT_FALSE(Treasure::Dig({0, 0}));
    EXPECT_FALSE(Treasure::RevealAll());
    Configure("HT_PHASE_HIDDEN", "1+5");
    EXPECT_FALSE(Treasure::Dig({0, 0})) << "five blocks don't fit";
    EXPECT_EQ(Saved().pickAxe, 30);
    Configure({});
    EXPECT_FALSE(Treasure::Dig({4, 0}));
    EXPECT_TRUE(Treasure::Dig({3, 0}));
    EXPECT_EQ(Saved().pickAxe, 29);
}

TEST_F(HiddenTreasureTest, RememberedLayoutsOfOtherTreasuresAreNotUsed) {
    for (int i = 0; i < 3; ++i) {
        Saved() = {};
        Saved().pickAxe = 1;
        ASSERT_TRUE(Treasure::Dig({2, 3}));
    }
    Configure("HT_PHASE_HIDDEN", "0+1");
    Saved() = {};
    Saved().pickAxe = 1;
    // The configured board holds one single, and it has to lie under the first square, so one dig
    // finishes it. A layout remembered for {2, 3} from the boards above would leave more to find.
    const auto dig = Treasure::Dig({2, 3});
    ASSERT_TRUE(dig);
    EXPECT_TRUE(dig->isPhaseDone);
}

TEST_F(HiddenTreasureTest, AnEditionBeginsAnewOnlyForWhoIsThrough) {
    Tell(1, kDay, kToday);
    EXPECT_TRUE(Treasure::IsShowButton());
    Saved().timeStart = kToday;
    Saved().pickAxe = 3;
    Tell(1, 0, kToday);
    EXPECT_TRUE(Treasure::IsShowButton()) << "rakes that are left can still be used";
    EXPECT_FALSE(Treasure::IsEventFinished());
    Tell(1, kDay, kToday + 7 * kDay);
    EXPECT_EQ(Saved().pickAxe, 3) << "the next edition begins while rakes are left";

    // All five chests are claimed and no rake is left, so the very message that kept the progress
    // before now starts again at phase 0.
    Saved().phase = 5;
    Saved().phaseClaimed.assign(5, true);
    Saved().pickAxe = 0;
    EXPECT_FALSE(Treasure::IsShowButton());
    Tell(1, kDay, kToday + 7 * kDay);
    EXPECT_EQ(Saved().phase, 0);
    EXPECT_EQ(Saved().timeStart, kToday + 7 * kDay);
    Tell(0, 0, 0);
    EXPECT_FALSE(Treasure::IsShowButton());
}

TEST_F(HiddenTreasureTest, ChestsAndRakesComeFromTheConfiguration) {
    EXPECT_EQ(Treasure::GetPhaseRewardData(4)->rewardDatas.size(), 4u);
    EXPECT_EQ(Treasure::GetPhaseRewardData(4)->chestType, "HT_5");
    EXPECT_FALSE(Treasure::GetPhaseRewardData(5));
    // One of the two pairs for phase 0 gives a reward. In phase 1 the count is no number and
    // nothing else is listed, so there is no chest at all.
    Configure("HT_PHASE_RW", "11+5,0+100|2+x");
    EXPECT_EQ(Treasure::GetPhaseRewardData(0)->rewardDatas.size(), 1u);
    EXPECT_FALSE(Treasure::GetPhaseRewardData(1));
    Configure("HT_RAKE_CONFIG", "7_1000000");
    EXPECT_EQ(Treasure::GetItemsCanSpawn(), 7);
}

}  // namespace
