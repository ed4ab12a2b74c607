/*
 * Checks the jump event as the client sees it: what home shows for each status, when a level
 * counts, and how the prize is claimed and paid. The fixture sends status and run through OnData,
 * and a WrittenLink notes what the client sends and answers when a test says so. A level goes
 * through a start, the server's answer to it and an outcome, and the tests cut this chain at
 * different points. Some drop the link and restart the game to see what the next start still
 * reports.
 */
#include <gmock/gmock.h>

#include "../../data/player_fixture.h"
#include "../../net/notebook.h"
#include "events/space_jump/space_jump_controller.h"
#include "foundation/codec/json_compress.h"
#include "net/claims/claims.h"

namespace talmo {
namespace {

using Jump = SpaceJumpController;
constexpr std::int64_t kHour = 3'600'000;

class SpaceJumpTest : public PlayerTest {
protected:
    // Status 1 with a streak of 2 puts the player in the middle of a match, with the prize still
    // to be won.
    SpaceJumpTest() {
        Player().Game().level = 40;
        Tell(1);
        TellRun(2);
    }
    // The controller's state is static and would reach into the next test. The link is a member,
    // so it is still there while this runs.
    ~SpaceJumpTest() override { Jump::Forget(); }

    static void Tell(int status, std::int64_t timeLeft = kHour, std::int64_t cooldownLeft = 0) {
        SCGetSpaceJumpStatus told;
        told.status = status;
        told.timeLeft = timeLeft;
        told.cooldownLeft = cooldownLeft;
        told.coinValue = 3000;
        told.OnData();
    }
    // With three others where the player is, and one a step behind.
    static void TellRun(int streak) {
        SpaceJumpData run;
        run.myData.code = 1001;
        run.myData.streak = streak;
        // Codes 1 to 3 stand at the player's streak, which makes four sharers with him. Code 4 is
        // behind and gets no share.
        for (int code = 1; code <= 4; ++code) run.botData.push_back({.code = code, .streak = code == 4 ? streak - 1 : streak});
        run.rewardData.rewards = {{RewardItemType::Coin, 3000}, {RewardItemType::Magnet, 3}};
        TellText(Json::Write(run));
    }
    static void TellText(const std::string& json) {
        SCGetSpaceJumpData told;
        // The text is packed without being read, so broken JSON gets through here and fails only
        // in OnData.
        told.data = JsonCompressing::Compressing(json);
        told.OnData();
    }
    // What the server hears of a level.
    std::vector<Value> Outcomes() const { return link_->Sent("cs_win_space_jump_level"); }

    // Optional, so that a test can take the link away before a restart and put a new one in its
    // place afterwards.
    std::optional<WrittenLink> link_{std::in_place};
};

TEST_F(SpaceJumpTest, ShowsWhatThePlayerCanDo) {
    struct Case {
        int status, streak;
        std::int64_t timeLeft, cooldownLeft;
        int shown;
        bool button, notice, inMatch;
    };
    // Less than a second counts as no time left, hence 999. A streak of 7 has won and keeps the
    // button even after the end, while 6 loses it. Status 2 is shown as 0 once its wait is over.
    for (const Case& one : {
             Case{-1, 0, kHour, 0, -1, false, false, false},    // not known yet
             Case{0, 0, kHour, 0, 0, true, true, false},        // may join
             Case{0, 0, 999, 0, 0, false, false, false},        // over
             Case{1, 6, kHour, 0, 1, true, false, true},
             Case{1, 7, kHour, 0, 1, true, true, true},         // a prize waits
             Case{1, 7, 0, 0, 1, true, true, false},            // also after the end
             Case{1, 6, 0, 0, 1, false, false, false},
             Case{2, 0, kHour, kHour, 2, true, false, false},   // has to wait
             Case{2, 0, kHour, 0, 0, true, true, false}})       // has waited
    {
        SCOPED_TRACE(one.status * 10 + one.streak);
        TellRun(one.streak);
        Tell(one.status, one.timeLeft, one.cooldownLeft);
        EXPECT_EQ(Jump::Status(), one.shown);
        EXPECT_EQ(Jump::IsShowEventButton(), one.button);
        EXPECT_EQ(Jump::IsShowNotice(), one.notice);
        EXPECT_EQ(Jump::InMatch(), one.inMatch);
    }
}

TEST_F(SpaceJumpTest, ARunWithoutAllOfItsPartsChangesNothing) {
    // A run needs all three of its parts. Two of these texts carry a streak of 5, so a reader that
    // stored the first part before it failed on the next would show 5 instead of 2.
    for (const char* broken : {"{\"myData\":{\"streak\":5}}", "{}", "[", "{\"myData\":{\"streak\":5},\"botData\":7,\"rewardData\":{}}"}) {
        EXPECT_THROW(TellText(broken), std::runtime_error) << broken;
        EXPECT_EQ(Jump::Data->myData.streak, 2);
    }
    // Empty rewards are accepted and a null among the bots is skipped: the player and one bot make
    // 2.
    TellText("{\"myData\":{\"streak\":5},\"botData\":[null,{\"code\":3,\"streak\":5}],\"rewardData\":{}}");
    EXPECT_EQ(Jump::Data->GroupSize(), 2);
}

TEST_F(SpaceJumpTest, TheShareIsRoundedUp) {
    const SpaceJumpRewardData prize{.rewards = {{RewardItemType::Coin, 3000}, {RewardItemType::Magnet, 3}}};
    // Each reward is divided and rounded up by itself. 3000 / 7 is about 428.6 and gives 429, and
    // 3 magnets among 7 still give 1 to each.
    for (const auto& [sharers, coins, magnets] : {std::tuple(1, 3000, 3), {4, 750, 1}, {7, 429, 1}}) {
        const auto share = prize.ToMultipleRewardData(sharers).rewardDatas;
        EXPECT_EQ(share[0].quantity, coins);
        EXPECT_EQ(share[1].quantity, magnets);
    }
}

TEST_F(SpaceJumpTest, OnlyAnAcceptedLevelCounts) {
    // Nothing is at stake before the server accepts the start. Here its answer comes after the
    // level was completed, and it must not open a streak that the next level would inherit.
    Jump::DoSomethingBeforeStartNewLevel();
    EXPECT_FALSE(Jump::CanLostSomething());
    Jump::DoSomethingAfterCompleteLevel();
    link_->Answer("cs_start_space_jump_level");
    EXPECT_FALSE(Jump::StartStreak) << "that level is over";
    EXPECT_TRUE(Outcomes().empty());

    Jump::DoSomethingBeforeStartNewLevel();
    Run(3);
    link_->Answer("cs_start_space_jump_level");
    EXPECT_TRUE(Jump::CanLostSomething()) << "late, but it is still played";
    Jump::DoSomethingAfterCompleteLevel();
    // The first call has closed the level, so the second must send nothing.
    Jump::DoSomethingAfterCompleteLevel();
    ASSERT_EQ(Outcomes().size(), 1u);
    EXPECT_EQ(Outcomes()[0]["win"], Value(1));
    EXPECT_FALSE(Jump::TakeNewWin()) << "the server hasn't told yet";

    Jump::DoSomethingBeforeStartNewLevel();
    EXPECT_EQ(Outcomes().size(), 2u) << "not answered yet: once more, before the next start";
    link_->Answer("cs_start_space_jump_level");
    Jump::DoSomethingAfterCompleteLevel();
    // A win is new only when the server's run shows it, here as the step from 2 to 3. Taking it
    // also clears it.
    TellRun(3);
    EXPECT_TRUE(Jump::TakeNewWin());
    EXPECT_FALSE(Jump::TakeNewWin()) << "it was shown";

    TellRun(7);
    // The link keeps the earlier starts in its notes, so the count before and after is compared.
    const auto starts = link_->Sent("cs_start_space_jump_level").size();
    Jump::DoSomethingBeforeStartNewLevel();
    EXPECT_EQ(link_->Sent("cs_start_space_jump_level").size(), starts) << "the prize is won";
}

TEST_F(SpaceJumpTest, ALevelThatIsLeftIsLostAtTheNextStart) {
    // Starts a level, ends it in the given way, restarts the game and returns what the server then
    // hears: "won ", "lost " or nothing. An outcome that was heard gets its answer, so that it
    // can't turn up again in the next call.
    const auto afterAStart = [&](const std::function<void()>& ending) {
        Tell(1);
        Jump::DoSomethingBeforeStartNewLevel();
        link_->Answer("cs_start_space_jump_level");
        ending();
        // The old link goes before the restart and the new one comes after it, so the outcomes
        // read below were all sent by the new start.
        link_.reset();
        Restart();
        Run(0.1);
        link_.emplace();
        std::string heard;
        for (const Value& one : Outcomes()) heard += one["win"].AsInt() ? "won " : "lost ";
        if (!heard.empty()) link_->Answer("cs_win_space_jump_level");
        return heard;
    };
    EXPECT_EQ(afterAStart([] {}), "lost ");
    // With the link lost the win can't be answered, so it has to survive in the local save.
    // Without it the next start would report the level as lost.
    EXPECT_EQ(afterAStart([&] { link_->Lose(); Jump::DoSomethingAfterCompleteLevel(); Player().SaveData_Local(true); }), "won ");
    EXPECT_EQ(afterAStart([&] { link_->Lose(); EXPECT_TRUE(Jump::LoseLevel()); }), "lost ");
    EXPECT_EQ(afterAStart([&] { Jump::LoseLevel(); link_->Answer("cs_win_space_jump_level"); }), "") << "heard already";
    EXPECT_EQ(afterAStart([&] { Jump::DropLevel(); }), "") << "it never began";
    EXPECT_EQ(afterAStart([&] { Tell(1, 0); EXPECT_FALSE(Jump::LoseLevel()); }), "") << "the event is over";
}

TEST_F(SpaceJumpTest, ThePrizeIsPaidOnceWithTheShareOfThen) {
    // A streak of 7 wins. Three bots are there too, so the player's share is 3000 / 4 = 750.
    TellRun(7);
    const int coins = Player().Coin();
    int granted = 0, silences = 0;
    const auto claim = [&] {
        Jump::ClaimReward([&](const Claims::Ending& ending) {
            if (ending.isGranted) granted += ending.rewards[0].quantity;
            else ++silences;
            return true;
        });
    };
    claim();
    claim();
    EXPECT_EQ(link_->Sent("cs_claim_space_jump_reward").size(), 1u) << "one at a time";
    // Five seconds without an answer end the claim as not granted, which lets the next one be
    // sent.
    Run(5);
    EXPECT_EQ(silences, 1) << "the stage goes on";
    claim();
    // With status 1 the run is still open, so the prize can't have been granted. Status 2 is taken
    // as the sign that it was, and it pays in place of the lost answer.
    Tell(1);
    EXPECT_EQ(Player().Coin(), coins) << "the server hasn't granted it";
    Tell(2, kHour, kHour);
    EXPECT_EQ(Player().Coin(), coins + 750) << "it has, and the answer got lost";
    link_->Answer("cs_claim_space_jump_reward");
    EXPECT_EQ(Player().Coin(), coins + 750) << "or was late";
    EXPECT_EQ(granted, 750) << "the stage shows it";
    EXPECT_FALSE(Jump::Data);
}

}  // namespace
}  // namespace talmo
