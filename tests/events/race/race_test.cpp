/*
 * Runs races from given standings: SCGetRaceStatus tells whether the player takes part and for how
 * long, TakeRace brings the racers, and the controller works out win, end and loss from both.
 * Either can arrive first, so a race without a status is covered as well as a status without a
 * race. The last test checks that drills move on from where the popup last showed them. Race and
 * status are static and forgotten after each test.
 */
#include "../../data/player_fixture.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "engine/core/json.h"
#include "events/race/race_controller.h"
#include "events/race/race_player_row.h"
#include "events/race/race_popups.h"
#include "foundation/codec/json_compress.h"

namespace talmo {
namespace {

using Controller = RaceController;
constexpr int kMe = 1001;
constexpr std::int64_t kHour = 3'600'000;

// Points in the order of the seats; the player has the first one.
RaceData RaceOf(const std::vector<int>& points, const std::vector<int>& ranks, int prizes = 3) {
    // points and ranks must be equally long. Ranks count from 0, so three prizes go to ranks 0 to
    // 2.
    RaceData race;
    race.rewards.resize(std::size_t(prizes));
    for (std::size_t i = 0; i < points.size(); ++i) {
        RacePlayerData racer;
        racer.code = i == 0 ? kMe : int(i);
        racer.point = points[i];
        racer.rank = ranks[i];
        race.players_data.push_back(racer);
    }
    return race;
}

class RaceTest : public PlayerTest {
protected:
    RaceTest() {
        Player().Game().level = 20;
        Player().User().code = kMe;
        Take(1);
    }
    ~RaceTest() override { Controller::Forget(); }

    static void Take(int status, std::int64_t timeLeft = kHour) {
        SCGetRaceStatus message;
        message.status = status;
        message.timeLeft = timeLeft;
        message.maxWin = 5;
        message.OnData();
    }
    static std::vector<RacePlayerRow*> Rows() { return Popups::Get<RacePopup>().Owner().GetComponentsInChildren<RacePlayerRow>(); }
};

TEST_F(RaceTest, IsWonOnlyWhilePrizesAreLeft) {
    struct Case {
        std::vector<int> points, ranks;
        bool win, finished, lose;
    };
    // A win needs five points and a rank below the number of prizes. In the second case two have
    // arrived and a prize is open, so the race goes on; in the fourth, rank 3 comes after the
    // prizes. The last case takes the third prize, which wins and finishes the race together.
    for (const Case& one : {Case{{3, 5, 1, 0, 0}, {1, 0, 2, 3, 4}, false, false, false},
                            Case{{5, 5, 1, 0, 0}, {1, 0, 2, 3, 4}, true, false, false},
                            Case{{4, 5, 5, 5, 0}, {3, 0, 1, 2, 4}, false, true, true},
                            Case{{5, 5, 5, 5, 0}, {3, 0, 1, 2, 4}, false, true, true},  // arrived too late
                            Case{{5, 5, 5, 0, 0}, {2, 0, 1, 3, 4}, true, true, false}}) {
        SCOPED_TRACE(testing::Message() << one.points[0] << " " << one.ranks[0]);
        const Controller::Race race = RaceOf(one.points, one.ranks);
        EXPECT_EQ(Controller::IsWin(race), one.win);
        EXPECT_EQ(Controller::IsFinished(race), one.finished);
        EXPECT_EQ(Controller::IsLose(race), one.lose);
        // 999 milliseconds are less than a second and count as over, so whoever hasn't won by now
        // has lost.
        Take(1, 999);
        EXPECT_EQ(Controller::IsLose(race), !one.win) << "the time is over";
        Take(0);
        EXPECT_FALSE(Controller::IsWin(race) || Controller::IsFinished(race) || Controller::IsLose(race)) << "not joined";
        Take(1);
    }
}

TEST_F(RaceTest, AfterItsEndOnlyAWonRaceStays) {
    Take(1, 999);
    Controller::TakeRace(RaceOf({5, 1}, {0, 1}));
    EXPECT_TRUE(Controller::IsWin(Controller::RaceData));
    // One point short of a win, the race is dropped and the status goes back to 0, as if not
    // joined.
    Controller::TakeRace(RaceOf({4, 1}, {0, 1}));
    EXPECT_FALSE(Controller::RaceData);
    EXPECT_EQ(Controller::EventStatus, 0);
}

TEST_F(RaceTest, IsNotGivenUpWhenARivalWinsBeforeItsStatusIsKnown) {
    // Forget leaves the status at -1, unknown. Nothing says yet that the time is over, so an
    // unfinished race must not turn the status into 0.
    Controller::Forget();
    Controller::TakeRace(RaceOf({4, 1}, {0, 1}));
    EXPECT_EQ(Controller::EventStatus, -1);
}

TEST_F(RaceTest, ReadsFramesThatExpireLater) {
    SCGetRaceDataCompress message;
    // The expiry of 1,798,000,000,000 milliseconds is far above 2,147,483,647, the most a 32-bit
    // integer holds, so the field needs 64 bits.
    message.data = JsonCompressing::Compressing(
        R"({"players_data":[{"code":1001,"rank":0,"point":2,"frameExpiration":1798000000000}],"rewards":[{"rewardData":[],"chest":""}]})");
    message.OnData();
    ASSERT_TRUE(Controller::RaceData);
    EXPECT_EQ(Controller::RaceData->players_data[0].frameExpiration, 1'798'000'000'000);
    message.data = "nonsense";
    message.OnData();
    EXPECT_TRUE(Controller::RaceData) << "what can't be read changes nothing";
}

TEST_F(RaceTest, AClaimWithoutAnswerIsPaidOnceTheRunIsOver) {
    const int coins = Player().Coin();
    // date lives in the lambda and grows with each call, so a new claim isn't mistaken for one
    // that was settled before.
    auto claim = [date = 0]() mutable { Player().Events().openClaims = {{"race", "", "1", {}, ++date}}; };
    claim();
    Take(1);
    EXPECT_FALSE(Player().Events().openClaims.empty()) << "of which race?";
    // The player's win is still in the race, so the claim had not got through. It is dropped
    // unpaid, and the prize can be claimed again.
    Controller::TakeRace(RaceOf({5, 5}, {1, 0}));
    EXPECT_EQ(Player().Coin(), coins) << "the prize still waits";
    EXPECT_TRUE(Player().Events().openClaims.empty());
    claim();
    // Status 0 means that the player is out of the race, so the claim had been granted: 40 coins,
    // which the second message must not pay again.
    Take(0);
    Take(0);
    EXPECT_EQ(Player().Coin(), coins + 40);
    claim();
    Take(1);
    // A running race the player hasn't won can't be the one that was claimed, so the older prize
    // had been granted and another 40 are due.
    Controller::TakeRace(RaceOf({1, 2}, {1, 0}));
    EXPECT_EQ(Player().Coin(), coins + 80) << "the next race was joined on another device";
}

TEST_F(RaceTest, PrizesComeFromTheConfiguration) {
    EXPECT_EQ(Controller::GetRaceRewardDataByConfig(0)->chestType, "GoldenChest");
    // 99+1 is left out, which leaves one reward for the first place. The text lists two places, so
    // the third has no prize.
    Configure("RACE_RW_CONFIG", "99+1,1+10|1+5");
    const auto first = Controller::GetRaceRewardDataByConfig(0);
    ASSERT_EQ(first->rewardDatas.size(), 1u);
    EXPECT_EQ(first->rewardDatas[0].quantity, 10);
    EXPECT_FALSE(Controller::GetRaceRewardDataByConfig(2));
}

TEST_F(RaceTest, DrillsGoOnFromWhereTheyWereSeen) {
    const auto show = [](const RaceData& race) {
        Controller::TakeRace(race);
        Popups::Get<RacePopup>().OnShow();
        Run(0.1);
    };
    const auto drillAt = [](int row) { return Rows()[std::size_t(row)]->mascotTrans->position.x; };
    show(RaceOf({3, 5, 1}, {1, 0, 2}, 2));
    EXPECT_EQ(drillAt(0), 300) << "at first all start";
    Run(5);
    // Three points carry the drill 291.6 past its start at 300, and five seconds are enough for
    // the whole way.
    EXPECT_NEAR(drillAt(0), 591.6f, 0.1);
    EXPECT_LT(Rows()[1]->rewardTrans->position.x, 0) << "the winner's chest";
    EXPECT_FALSE(Rows()[0]->claimBtn->IsActive());
    Popups::Get<RacePopup>().OnClose();
    Run(1);

    RaceData race = RaceOf({5, 5, 2}, {1, 0, 2}, 2);
    race.players_data[2].code = 77;  // somebody else has taken the seat
    show(race);
    // This drill was last seen at 591.6 and goes on from there, although its racer now has 5
    // points. The newcomer in the third seat has no earlier place and begins at 300.
    EXPECT_NEAR(drillAt(0), 591.6f, 0.1);
    EXPECT_EQ(drillAt(2), 300);
    Run(5);
    // The new point arrives while the popup is open, so the third drill has some way to go when
    // the claim button is checked.
    race.players_data[2].point = 3;
    Controller::TakeRace(race);
    EXPECT_TRUE(Rows()[0]->claimBtn->IsActive());
    EXPECT_FALSE(Popups::Get<RacePopup>().lockGo->IsActive()) << "others may go on, but hold up no claim";
    Popups::Get<RacePopup>().OnClose();

    // Leaving and joining again clears the places last seen, or the next race would begin with its
    // drills halfway.
    Take(0);
    Take(1);
    EXPECT_FALSE(Controller::SeenRace) << "another race";
}

}  // namespace
}  // namespace talmo
