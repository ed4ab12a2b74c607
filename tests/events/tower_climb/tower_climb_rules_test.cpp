/*
 * Feeds hand-made server answers to the static race controller and checks what it then reports,
 * pays and remembers. Status, race data and roll results go in through three helpers, each of
 * which fills one message and hands it over. The controller's state outlives a test because it is
 * static, so the fixture starts from a known status and makes the controller forget the race at
 * the end. The last two tests turn to the popup's texts and to the hints, which note in the
 * preferences that they were shown.
 */
#include "../../data/player_fixture.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "engine/core/assets.h"
#include "events/tower_climb/rules/tower_climb_controller.h"
#include "events/tower_climb/screens/tower_climb_popup.h"
#include "events/tower_climb/screens/tower_climb_tutorial.h"

using namespace talmo;
using Race = TowerClimbController;

namespace {

class TowerClimbTest : public PlayerTest {
protected:
    TowerClimbTest() {
        Player().Game().level = 60;
        Tell(1);
    }
    ~TowerClimbTest() override { Race::Forget(); }

    // The time left is in milliseconds, so the default is one hour.
    static void Tell(int status, std::int64_t timeLeft = 3'600'000) {
        SCGetTowerClimbStatus told;
        told.status = status;
        told.timeLeft = timeLeft;
        Race::TakeStatus(told);
    }
    // Builds a race with one rival, whose code is 7, and ten rewards on floors 100 to 1000. The
    // claimed ones are counted from the bottom: claimed = 2 ticks the rewards on floors 100 and
    // 200, which have indexes 0 and 1.
    static void Show(int floor, int other = 0, int claimed = 0, int dice = 20) {
        TowerClimbData race;
        race.myData = std::make_shared<TowerClimbPlayerData>();
        race.myData->floor = floor;
        race.playerData.resize(1);
        race.playerData[0].floor = other;
        race.playerData[0].data.code = 7;
        for (int i = 1; i <= 10; ++i) {
            race.rewardData.emplace_back();
            race.rewardData.back().floor = i * 100;
            race.rewardData.back().claim = i <= claimed;
        }
        race.dice = dice;
        Race::TakeData(std::move(race));
    }
    // The codes in pushed need not belong to the rival in the data: 8 and 9 are paid for as well.
    // The id is what marks an answer as one that came before.
    static void Result(const char* id, int step, std::vector<int> pushed) {
        SCRollTowerClimb result;
        result._id = id;
        result.step = step;
        result.playerko = std::move(pushed);
        Race::TakeResult(result);
    }
};

TEST_F(TowerClimbTest, ShowsWhatThePlayerCanDo) {
    struct Case {
        int status, floor, other, claimed, dice;
        std::int64_t left;
        bool inRace, button, notice;
        std::vector<int> claimable;
    };
    // In the first row floor 250 has passed the rewards at 100 and 200. One is claimed, so index 1
    // is left, and it alone raises the notice without any dice. With no reward waiting, the dice
    // decide: 2 raise the notice, 0 don't. A rival on floor 1000 ends the race as the player's own
    // arrival does. With 999 ms left the race already counts as over, yet the button stays while a
    // reward waits. With status 0 nothing is claimable, even on floor 250.
    for (const Case& one : {Case{1, 250, 0, 1, 0, 3'600'000, true, true, true, {1}},
                            Case{1, 50, 0, 0, 2, 3'600'000, true, true, true, {}},
                            Case{1, 50, 0, 0, 0, 3'600'000, true, true, false, {}},
                            Case{1, 50, 1000, 0, 2, 3'600'000, false, true, false, {}},   // lost
                            Case{1, 1000, 0, 10, 2, 3'600'000, false, true, false, {}},   // won
                            Case{1, 150, 0, 0, 2, 999, false, true, true, {0}},           // over, a reward waits
                            Case{1, 150, 0, 1, 2, -5000, false, false, false, {}},        // over
                            Case{0, 250, 0, 1, 0, 3'600'000, false, true, true, {}},      // may join
                            Case{2, 250, 0, 1, 0, 3'600'000, false, false, false, {}}}) {
        SCOPED_TRACE(one.status * 10000 + one.floor);
        Show(one.floor, one.other, one.claimed, one.dice);
        Tell(one.status, one.left);
        EXPECT_EQ(Race::InRace(), one.inRace);
        EXPECT_EQ(Race::IsShowButton(), one.button);
        EXPECT_EQ(Race::IsShowNotice(), one.notice);
        EXPECT_EQ(Race::GetRewardCanClaimByIndex(), one.claimable);
    }
}

TEST_F(TowerClimbTest, ARollIsPaidOnceAlsoAfterARestart) {
    Show(95);
    std::vector<Race::Rolled> shown;
    const SignalToken token = Race::OnRolled.Add([&](const Race::Rolled& rolled) { shown.push_back(rolled); });
    const int coins = Player().Coin();
    // The roll stakes 10 of the 20 dice. The answer's 30 steps divided by this stake give face 3,
    // and 95 + 30 leads to floor 125. Each pushed player brings 25 coins, so three bring 75.
    Race::Roll(10, [](const CSSCResponse&) {});
    Result("a", 30, {7, 8, 9});
    EXPECT_EQ(Player().Coin(), coins + 75);
    // The same id again must neither pay nor reach the listener.
    Result("a", 30, {7, 8, 9});
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(std::tuple(shown[0].face, shown[0].from, shown[0].to, Race::Data->dice), std::tuple(3, 95, 125, 10));

    // The id of the last paid roll has to survive the restart, or the repeated answer would bring
    // another 75 coins.
    Restart();
    Result("a", 30, {7, 8, 9});
    EXPECT_EQ(Player().Coin(), coins + 75);
    // No roll was started since the restart, so this answer is paid but not shown, and its 4 steps
    // don't move the floor from 125.
    Result("b", 4, {7});
    EXPECT_EQ(Player().Coin(), coins + 100);
    Result("a", 30, {7, 8, 9});
    EXPECT_EQ(Player().Coin(), coins + 100) << "overtaken by the newer one";
    EXPECT_EQ(shown.size(), 1u) << "nobody waits for it";
    EXPECT_EQ(Race::Data->myData->floor, 125);

    // 30 steps for a stake of 5 give face 6. 990 + 30 would be 1020, but the climb ends at the top
    // floor, 1000.
    Show(990);
    Race::Roll(5, [](const CSSCResponse&) {});
    Result("c", 30, {});
    EXPECT_EQ(std::pair(shown[1].face, shown[1].to), std::pair(6, 1000));
    // The listener writes to a local vector and the signal is static, so it has to go before the
    // vector does.
    Race::OnRolled.Remove(token);
}

TEST_F(TowerClimbTest, AClaimWithoutAnswerIsSettledByTheNextData) {
    // Leaves the record of a claim that was sent but not answered. The end time is part of it and
    // ties the claim to this race; it is read at the call, after the status has set it.
    const auto askedFor = [](int index) {
        Player().Events().openClaims.push_back({"tower_climb", std::to_string(Race::TimeEnd.Ticks()), std::to_string(index), {}});
    };
    const int coins = Player().Coin();
    askedFor(0);
    // Reward 0 comes back ticked, so the open claim is paid now.
    Show(150, 0, 1);
    EXPECT_EQ(Player().Coin(), coins + 50) << "the server had granted it";
    askedFor(1);
    // Index 1 is still unticked here, so its claim is dropped without pay. When the tick does come
    // with the next data, no open claim is left to pay for.
    Show(250, 0, 1);
    EXPECT_TRUE(Player().Events().openClaims.empty()) << "the server never heard of it";
    Show(250, 0, 2);
    EXPECT_EQ(Player().Coin(), coins + 50);
}

TEST_F(TowerClimbTest, APushIsForgottenWithItsRace) {
    TowerClimbData race;
    race.lastStep = 137;
    race.playerKickData = std::make_shared<TowerClimbPlayerData>();
    Race::TakeData(race);
    // Another status 1 keeps the knock-out; status 0 clears it.
    Tell(1);
    EXPECT_TRUE(Race::LastKnockOut);
    Tell(0);
    EXPECT_FALSE(Race::LastKnockOut);
}

TEST_F(TowerClimbTest, ReadsItsConfiguration) {
    // A text without two readable numbers falls back to {3, 3}: "4" has just one, and "a,5" starts
    // with none.
    const std::pair<const char*, std::pair<int, int>> items[] = {{"2,5", {2, 5}}, {"4", {3, 3}}, {"a,5", {3, 3}}, {"", {3, 3}}};
    for (const auto& [text, range] : items) {
        Configure("TOWER_CLIMB_ITEMS_SPAWN", text);
        EXPECT_EQ(Race::GetItemCanSpawn(), range) << text;
    }
    ASSERT_TRUE(Race::GetRewardDataByConfig(0));
    EXPECT_EQ(Race::GetRewardDataByConfig(0)->rewardDatas.size(), 2u);
    EXPECT_FALSE(Race::GetRewardDataByConfig(10));
    // The progress is 10 here, one past the last reward's index, 9.
    Show(1000, 0, 10);
    EXPECT_EQ(Race::GetRewardProgress(), 10) << "all are ticked";
}

TEST_F(TowerClimbTest, ShowsWhatTheDeviceKnowsUntilTheServerAnswers) {
    Assets::SetDownloaded(std::string(TowerClimbPopup::File), true);
    auto& popup = Popups::Get<TowerClimbPopup>();
    // The texts are copied before the popup closes, and half a second passes before it may open
    // again.
    const auto shown = [&] {
        popup.OnShow();
        const std::string all = std::string(popup.diceTmp->text) + ", " + std::string(popup.timeCountDownFormatDHM->txtTime->text);
        popup.OnClose();
        Run(0.5);
        return all;
    };
    // 30 hours are 1 day and 6 hours. The extra minute keeps the hours at 6 while frames pass. The
    // dash stands for dice that no race data has told yet.
    Tell(1, 30 * 3'600'000 + 60'000);
    EXPECT_EQ(shown(), "–, 1d 6h");
    Show(0, 0, 0, 7);
    EXPECT_EQ(shown(), "7, 1d 6h");
}

TEST_F(TowerClimbTest, AHintShowsOnceAndNoneWithoutAKey) {
    auto& hints = *GameObject::Create("Hints")->AddComponent<TowerClimbTutorialManager>();
    auto& hint = *GameObject::Create("Hint", &hints.Owner())->AddComponent<TowerClimbTutorialUI>();
    // Slot 0 stays empty on purpose, so that a gap in the list is tried as well as indexes outside
    // it.
    hints.tutorials = {{}, &hint};
    hint.Owner().SetActive(false);
    // Without a key there is nothing to remember the hint by, so it isn't shown.
    hints.ShowTutorial(1);
    EXPECT_FALSE(hint.Owner().IsActive());
    hints.tutKey = "Tower";
    EXPECT_FALSE(hints.CanShow(0) || hints.CanShow(2) || hints.CanShow(-1));
    ASSERT_TRUE(hints.CanShow(1));
    hints.ShowTutorial(1);
    EXPECT_TRUE(hint.Owner().IsActive());
    // The mark is made of the key and the index, and it is set on showing: the hint can't be shown
    // again even while it is still open.
    EXPECT_EQ(Preferences::GetInt("Tower_1"), 1);
    EXPECT_FALSE(hints.CanShow(1));
    Run(1);
    hints.HideTutorial(1);
    Run(1);
    EXPECT_FALSE(hint.Owner().IsActive());
}

}  // namespace
