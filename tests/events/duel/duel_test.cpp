/*
 * Feeds server messages to the duel's static state and checks what that state lets the player do.
 * Statuses and rewards go in through ScGetDuelStatus, scores through Duel::TakeData or
 * ScOpponentScore, and the answers are read back as popup status, button and notice. That state
 * outlives a test, so it is forgotten when the fixture goes and before each row of the table.
 */
#include "events/duel/duel_controller.h"

#include "../../data/player_fixture.h"
#include "engine/core/json.h"
#include "foundation/codec/json_compress.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

using namespace talmo;
using Duel = DuelController;
using enum DuelPopupStatus;

namespace {

class DuelTest : public PlayerTest {
protected:
    DuelTest() { Player().Game().level = 41; }
    ~DuelTest() override { Duel::Forget(); }

    static std::int64_t In(double minutes) {
        return DateTimeExtension::UtcDateTimeToMilSecond(SystemRealTime::DateTimeUtcNow().AddMinutes(minutes));
    }
    // Each number in chests is the state of one phase's chest: in the table below 2 stands for
    // claimed and 1 for waiting. An empty list leaves message.rewards unset. The 7 coins later
    // tell these server rewards from configured ones.
    static void TakeStatus(int status, int phase, const std::vector<int>& chests, double minutesLeft = 600) {
        std::vector<DuelRewardData> rewards;
        for (int chest : chests) rewards.push_back({{RewardData(RewardItemType::Coin, 7)}, "Duel_1", chest});
        ScGetDuelStatus message;
        message.status = status;
        message.phase = phase;
        message.timeEnd = In(minutesLeft);
        if (!chests.empty()) message.rewards = JsonCompressing::Compressing(Json::Write(rewards));
        message.OnData();
    }
    static void TakeData(int mine, int theirs, double minutesLeft) {
        Duel::TakeData({mine, {1, theirs, UserInfo(9, "Bao", 1, "", 0, -1, {})}, In(minutesLeft)});
    }
};

TEST_F(DuelTest, WhatThePlayerMayDoFollowsFromStatusAndData) {
    const struct {
        const char* what;
        int status, phase;
        std::vector<int> chests;
        double left;
        std::optional<std::array<int, 3>> data;  // mine, theirs, minutes left
        DuelPopupStatus expected;
        bool button, notice, balloons;
    } cases[] = {
        {"may join", 0, 0, {0, 0, 0}, 600, {}, NotJoinYet, true, true, false},
        {"joined, but nothing more is known", 1, 0, {0, 0, 0}, 600, {}, Loading, true, false, false},
        {"plays", 1, 1, {2, 0, 0}, 600, {{3, 5, 60}}, Playing, true, false, true},
        {"has won", 1, 1, {2, 1, 0}, 600, {{6, 5, -1}}, EndPhaseWin, true, true, false},
        {"a tie is lost", 1, 1, {2, 0, 0}, 600, {{7, 7, -1}}, EndPhaseLost, true, false, false},
        {"the last phase", 1, 2, {2, 2, 0}, 600, {{3, 5, 60}}, Playing, true, false, true},
        {"through", 1, 3, {2, 2, 1}, 600, {{7, 5, -1}}, End, true, true, false},
        {"all claimed", 1, 3, {2, 2, 2}, 600, {{7, 5, -1}}, End, false, false, false},
        {"the time is over, a chest waits", 1, 1, {1, 0, 0}, -5, {{7, 8, -5}}, End, true, true, false},
        {"the time is over", 1, 1, {2, 0, 0}, -5, {{7, 8, -5}}, End, false, false, false},
        {"no phases", 0, 0, {}, 600, {}, NotJoinYet, true, true, false},
        {"no event", 2, 0, {0, 0, 0}, 600, {}, NotJoinYet, true, false, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        // Without this a row with no data would inherit the duel of an earlier row, so "no phases"
        // would see the scores 7 to 8.
        Duel::Forget();
        TakeStatus(one.status, one.phase, one.chests, one.left);
        if (one.data) TakeData((*one.data)[0], (*one.data)[1], (*one.data)[2]);
        EXPECT_EQ(Duel::Status(), one.expected);
        EXPECT_EQ(Duel::IsShowButton(), one.button);
        EXPECT_EQ(Duel::IsNotice(), one.notice);
        EXPECT_EQ(Duel::InEvent() && !Duel::IsEventEnded(), one.balloons);
    }
}

TEST_F(DuelTest, NobodyHasWonBeforeTheFinalScoresAreHere) {
    TakeStatus(1, 0, {0, 0, 0});
    // 0.02 minutes are 1.2 seconds, so Run(2) passes the end at 5 to 4. The status stays Playing,
    // since the opponent's last points may still be on the way; the next data says 5 to 6 and
    // turns the lead into a loss.
    TakeData(5, 4, 0.02);
    Run(2);
    EXPECT_EQ(Duel::Status(), Playing);
    TakeData(5, 6, -0.02);
    EXPECT_EQ(Duel::Status(), EndPhaseLost);
}

TEST_F(DuelTest, TheConfigurationPaysWhereItHasThePhase) {
    // The bar parts the phases, the comma their rewards. Phase 0 loses 99+4 and keeps two; phase 1
    // has a lone comma and phase 2 is absent, so both fall back to the 7 coins from the status.
    // Phase 3 is in neither source.
    Configure("DUEL_RW_CONFIG", "1+25,99+4,20+1|,");
    TakeStatus(1, 0, {0, 0, 0});
    EXPECT_EQ(Duel::GetRewardAtPhase(0)->rewardDatas.size(), 2u) << "a reward that doesn't exist is left out";
    EXPECT_EQ(Duel::GetRewardAtPhase(1)->rewardDatas.at(0).quantity, 7);
    EXPECT_EQ(Duel::GetRewardAtPhase(2)->rewardDatas.at(0).quantity, 7);
    EXPECT_FALSE(Duel::GetRewardAtPhase(3));
    // Both bounds must be readable: "3" and "x,5" give the whole default of 2 to 4, and the half
    // that can be read is not mixed in.
    for (const auto& [text, range] : {std::pair("3,5", std::pair(3, 5)), std::pair("3", std::pair(2, 4)), std::pair("x,5", std::pair(2, 4))}) {
        Configure("DUEL_ITEMS_SPAWN", text);
        EXPECT_EQ(Duel::GetItemCanSpawn(), range) << text;
    }
}

TEST_F(DuelTest, AScoreWithoutADuelIsDropped) {
    ScOpponentScore score;
    score.score = 5;
    score.OnData();
    EXPECT_FALSE(Duel::data);
    TakeStatus(1, 0, {0});
    TakeData(1, 2, 10);
    score.OnData();
    EXPECT_EQ(Duel::data->other.score, 5);
}

}  // namespace
