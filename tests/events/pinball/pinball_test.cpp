/*
 * Checks the pinball event from the balls won in levels to the prizes of its ladder, and the
 * recorded ways a ball takes over the table. TakeStatus opens an edition and gives it a list of
 * rolls; WinLevel banks balls; Pull spends them, adds the next roll to the score and pays the
 * milestones passed, all saved before the ball runs. The recorded ways hold just for the table
 * they fit, so they are checked against its shape.
 */
#include "../../data/player_fixture.h"
#include "engine/core/http.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "events/pinball/table/path_recorder.h"
#include "foundation/time/date_time_extension.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using PinBall = PinBallController;
constexpr std::int64_t kDay = 86'400'000;

class PinballTest : public TimedTest {
protected:
    PinballTest() {
        Player().Game().level = 30;
        GoTo(DateTime(2026, 3, 16, 12));
        // Dividing and multiplying by 1000 drops the milliseconds, so start_ is a whole second.
        start_ = DateTimeExtension::DateTimeToMilSecond(DateTime(2026, 3, 16, 0)) / 1000 * 1000;
        Take(start_);
    }
    ~PinballTest() override { PinBall::TimeEnd = {}; }

    static void Take(std::int64_t timeStart, std::int64_t timeLeft = 2 * kDay) {
        SCGetPinBallData status;
        status.timeStart = timeStart;
        status.timeLeft = timeLeft;
        status.avr_session = 2;
        status.avr_level = 4;
        PinBall::TakeStatus(status);
    }
    static int Balls() { return PinBall::Data().ball; }

    std::int64_t start_;
};

TEST_F(PinballTest, AnEditionBeginsOnceADay) {
    PinBallData& data = PinBall::Data();
    EXPECT_EQ(data.timeStart, start_);
    EXPECT_FALSE(data.rollRule.empty());
    data.ball = 7, data.score = 30, data.progress = 3, data.showGuide = 1;
    // kDay / 3 is eight hours, still 16 March. A start on an earlier day must not reset anything
    // either, or the balls would be lost to it.
    for (const std::int64_t same : {start_, start_ + kDay / 3, start_ - kDay}) {
        Take(same);
        EXPECT_EQ(Balls(), 7) << same;
    }
    Take(start_ + kDay);
    EXPECT_EQ(Balls(), 0);
    EXPECT_EQ(PinBall::Data().progress, 0);
    EXPECT_EQ(PinBall::Data().showGuide, 1) << "nobody learns it twice";
}

TEST_F(PinballTest, MilestonesAndRollsFitTogether) {
    for (int i = 0; i < 300; ++i) {
        const int first = PinBall::GetRandomMilestone(0), later = PinBall::GetRandomMilestone(1);
        EXPECT_TRUE(first >= 500 && first <= 650 && first % 50 == 0) << first;
        EXPECT_TRUE(later >= 1000 && later <= 1300 && later % 50 == 0) << later;
        // 2 and 4 are the avr_session and avr_level of the fixture's status. With them the first
        // milestone asks for 2 or 3 levels, later ones for 4 to 8.
        const int levels = PinBall::GetLevelRequired(i % 15, 2, 4);
        EXPECT_TRUE(i % 15 == 0 ? levels == 2 || levels == 3 : levels >= 4 && levels <= 8) << i % 15 << ": " << levels;
        const auto rolls = PinBall::GetRollsFromMilestone(later, i % 15, levels);
        EXPECT_TRUE(std::ssize(rolls) >= 4 * levels && std::ssize(rolls) <= 7 * levels);
        const auto valid = PinBall::GetValidTotalScore();
        // binary_search needs ascending values, so this relies on GetValidTotalScore returning
        // them sorted.
        for (int roll : rolls) EXPECT_TRUE(std::binary_search(valid.begin(), valid.end(), roll)) << roll;
    }
    EXPECT_EQ(PinBall::GetValidTotalScore().size(), 23u);
}

TEST_F(PinballTest, OddConfigurationsStillGiveAGame) {
    Configure("PB_MILESTONE_CONFIG", "0_10");
    EXPECT_EQ(PinBall::GetRandomMilestone(0), 50) << "a milestone of nothing would be passed again and again";
    // Zero levels would ask for no rolls, but Pull goes round this list and needs an entry to
    // take.
    EXPECT_EQ(PinBall::GetRollsFromMilestone(100, 0, 0).size(), 1u);
    // "x_" has a separator but no number. Milestones, balls, levels and scores fall back to
    // defaults, while the prizes have none: index 0 gives no group.
    Value::Map odd;
    for (const char* key : {"PB_MILESTONE_CONFIG", "PB_MIN_MAX_BALL", "PB_MIN_MAX_LEVEL", "PB_PIN_CONFIG", "PB_ROLL_CONFIG",
                            "PB_SPECIAL_MILESTONE_RW", "PB_NORMAL_RW"})
        odd[key] = Value("x_");
    Configure(std::move(odd));
    EXPECT_GE(PinBall::GetRandomMilestone(1), 1000);
    EXPECT_EQ(PinBall::GetBallCanSpawn(), std::pair(4, 8));
    EXPECT_EQ(PinBall::GetLevelRequireConfig(true), std::pair(4, 8));
    EXPECT_GE(PinBall::GetRandomBaseScore() * PinBall::GetRandomMultiplier(0), 5);
    EXPECT_FALSE(PinBall::GetPinBallRewardDatas(0));
}

TEST_F(PinballTest, PrizesComeFromTheLadder) {
    const auto prize = [](int index) {
        const auto group = PinBall::GetPinBallRewardDatas(index);
        std::string text = std::to_string(group->candyType) + ":";
        for (const auto& reward : group->rewards) text += " " + reward.rewardType + "+" + std::to_string(reward.quantity);
        return text;
    };
    EXPECT_EQ(prize(0), "1: LivesUnlimited+15 LightningUnlimited+15");
    EXPECT_EQ(prize(2), "5: LivesUnlimited+15 Coin+100 Magnet+1") << "a special one";
    EXPECT_EQ(prize(6), "5: LivesUnlimited+15 Coin+150 Freeze+1");
    EXPECT_EQ(prize(10), "0: PinBall+35");
    // The configured candy is 0, but a group of two rewards gets candy 1 instead.
    Configure("PB_NORMAL_RW", "0#1+5,2+1");
    EXPECT_EQ(prize(0), "1: Coin+5 SizeUp+1") << "several things need a candy";
}

TEST_F(PinballTest, APullIsSettledAndKeptBeforeTheBallMoves) {
    Player().Game().level = 40;
    PinBallData& data = PinBall::Data();
    // rollTime 3 in a list of two gives entry 3 % 2 = 1, the 200. The score becomes 90 + 200 =
    // 290; one milestone of 100 leaves 190, the next leaves 90, so progress goes from 9 to 11.
    data.ball = 12, data.progress = 9, data.currentMileStones = 100, data.score = 90, data.rollRule = {20, 200}, data.rollTime = 3;
    // Both bounds are 100, so the milestone drawn after the first is no longer random.
    Configure("PB_MILESTONE_CONFIG", "100_100");
    const int coins = Player().Coin();
    const PinBallPull pull = PinBall::Pull(1);  // 290 points: past milestones 9 and 10
    EXPECT_EQ(pull.point, 200) << "the list goes round";
    EXPECT_EQ(pull.ballsLeft, 11);
    EXPECT_EQ(pull.milestones, (std::vector{100, 100}));
    Restart();  // the app ends while the ball runs
    // The 120 coins are the prize at index 9, the 35 balls the one at index 10. pull.ballsLeft was
    // 11 because it doesn't include balls won by the same pull.
    EXPECT_EQ(Player().Coin(), coins + 120);
    EXPECT_EQ(Balls(), 11 + 35);
    EXPECT_EQ(PinBall::Data().progress, 11);
    EXPECT_EQ(PinBall::Data().score, 90);

    // Index 14 is the last of the ladder. 90 + 200 points would pass two milestones of 100, but
    // the ladder ends after one, and the event with it.
    PinBall::Data().progress = 14, PinBall::Data().rollRule = {200};
    EXPECT_EQ(PinBall::Pull(10).milestones.size(), 1u) << "there is no prize after the last one";
    EXPECT_FALSE(PinBall::InEvent());
    EXPECT_FALSE(PinBall::HasNotice());
}

TEST_F(PinballTest, BallsAreBankedByAWin) {
    LiveEvent& event = *LiveEvents::Find(PinBall::Name);
    const auto isOnBoard = [&] { return std::ranges::count(LiveEvents::ItemsToSpawn(), &event.item) > 0; };
    struct Case {
        int level;  // after the win
        std::int64_t timeLeft;
        bool online;
        int banked;
    };
    // The event opens at level 25. A win that leads to 25 was played at 24 and banks nothing,
    // though the item is on the board from then on; 26 means that level 25 itself was won.
    for (const Case& one : {Case{26, kDay, true, 5}, {25, kDay, true, 0}, {26, -1000, true, 0}, {26, kDay, false, 0}}) {
        SCOPED_TRACE(one.level);
        Player().Game().level = one.level;
        Take(start_, one.timeLeft);
        Device::SetOnline(one.online);
        PinBall::Data().ball = 0;
        event.itemsCaught = 5;
        LiveEvents::WinLevel(3);
        EXPECT_EQ(Balls(), one.banked);
        EXPECT_EQ(isOnBoard(), one.online && one.timeLeft > 0);
        Device::SetOnline(true);
    }
    Player().Game().level = 24;
    EXPECT_FALSE(isOnBoard());
}

TEST_F(PinballTest, PinsCountAsOneUpToTheTenth) {
    TableShape table;
    // The path ends at (24, 4), inside the second slot, so the hits are multiplied by its 2. Ten
    // hits give 10 * 2 = 20; with 11 or 15 they count as 20 together, which makes 40.
    table.slots = {{{0, 0, 10, 10}, 5}, {{20, 0, 10, 10}, 2}};
    for (auto [hits, value] : {std::pair(0, 0), {1, 2}, {10, 20}, {11, 40}, {15, 40}}) {
        PathData path;
        for (int i = 0; i < hits; ++i) path.points.push_back({0, 0, 1});
        path.points.push_back({24, 4, 0});
        EXPECT_EQ(PinBallPath::CalculateTotalPoints(path, table), value) << hits;
    }
}

TEST_F(PinballTest, AChangedTableNeedsNewWays) {
    TableShape table = PathRecorder::TableThatShips();
    std::vector<PathData> ways;
    for (const auto& file : PinBallPath::FilesFor(20)) ways.push_back(*PinBallPath::Read(*Files::Read(file)));
    const auto faults = [&] { return std::ranges::count_if(ways, [&](auto& way) { return !PinBallPath::FindFault(way, table).empty(); }); };
    // Without a fair number of ways, finding no faults would prove nothing.
    ASSERT_GE(ways.size(), 30u);
    EXPECT_EQ(faults(), 0);
    // The lambda holds table by reference and so sees the moved pins. The ways are fixed points,
    // so none of them fits the table any more once the pins are 12 further on.
    for (Vec2& pin : table.pins) pin.x += 12;
    EXPECT_EQ(faults(), std::ssize(ways));
}

}  // namespace
}  // namespace talmo
