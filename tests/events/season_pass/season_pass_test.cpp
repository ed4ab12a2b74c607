/*
 * Checks the monthly pass: how keys turn into tiers, how cells and the chest pay, and how one pass
 * ends and the next is joined. The fixture sets the clock to March 2026 and has the server
 * announce 3_2026, so its tests start inside a running pass at level 40. From there a test writes
 * to Data() to reach a state, moves the clock with GoTo and calls Tell for the server's next word.
 * Some tests restart the game or compare the save counter ClientData().sequence, because what gets
 * saved matters as much as what is in memory.
 */
#include <set>

#include "../../shop/shop_fixture.h"
#include "app/flights/flow_outside.h"
#include "engine/core/templates.h"
#include "engine/script/state.h"
#include "events/season_pass/quorell_pass.h"
#include "foundation/time/date_time_extension.h"
#include "home/buttons/home_button.h"
#include "net/events/event_runs.h"
#include "services/notifications/push_notification.h"
#include "services/start/outside_services.h"

using namespace talmo;
using namespace talmo::QuorellPass;

namespace {

constexpr std::int64_t kDay = 86'400'000;

class SeasonPassTest : public TimedTest {
protected:
    // The clock has to be set before Tell, which reckons the end of the pass from it. The pass
    // ends on 30 March at noon, so a test that goes to April is past its end.
    SeasonPassTest() {
        GoTo(DateTime(2026, 3, 20, 12));
        Player().Game().level = 40;
        Player().SetLoginSuccess(true);
        Tell("3_2026", 10 * kDay);
        SetShowFirstTimeFlag(false);  // he has looked at it
    }

    // The message carries an absolute end, so the time left is added to the clock as it stands at
    // the call. The same arguments after a GoTo give a later end.
    static void Tell(std::string id, std::int64_t left) {
        ScQuorellPassInfo info;
        info.eId = std::move(id);
        info.expired = SystemRealTime::EpochMilliseconds() + left;
        info.OnData();
    }
    // What a start after this moment would find.
    static int SavedCoins() {
        // Read only after the restart, so coins that were added in memory but not saved make the
        // test fail.
        Restart();
        return Player().Coin();
    }
    // A set drops order, quantities and repeats: a comparison with it checks only which kinds were
    // paid.
    static std::set<std::string> Types(const std::vector<RewardData>& rewards) {
        std::set<std::string> types;
        for (const RewardData& reward : rewards) types.insert(reward.rewardType);
        return types;
    }
};

TEST(SeasonPassConfig, KeysFillTiers) {
    struct Case {
        int keys, tier, left;
    };
    // One key already fills tier 1. 434 keys are 29 into tier 30, and one more fills it. Past 435
    // the tier stays at 31 and the surplus is kept as keys left: 1000 - 435 = 565.
    for (const Case& one : {Case{0, 1, 0}, Case{1, 2, 0}, Case{40, 9, 4}, Case{434, 30, 29}, Case{435, 31, 0}, Case{1000, 31, 565}}) {
        SCOPED_TRACE(one.keys);
        const Progress progress = QuorellPassConfig::ProgressOf(one.keys);
        EXPECT_EQ(progress.tier, one.tier);
        EXPECT_EQ(progress.keysLeft, one.left);
    }
    EXPECT_EQ(QuorellPassConfig::GetSkipCost(16), 450);
    EXPECT_EQ(QuorellPassConfig::GetThemeById("12_2025"), 12);
    // An id that doesn't start with a month number gives theme 0.
    EXPECT_EQ(QuorellPassConfig::GetThemeById("soon"), 0);
    EXPECT_EQ(QuorellPassConfig::ChestReward(44.4f).rewardType, "Coin");
    EXPECT_EQ(QuorellPassConfig::ChestReward(99).rewardType, "Compass");
    // A value past 100 still has to yield a reward.
    EXPECT_EQ(QuorellPassConfig::ChestReward(101).quantity, 100);
}

TEST_F(SeasonPassTest, EachCellPaysOnceAndIsSavedWithItsMark) {
    // Three keys are tier 3, and cells count from 0: cells 0, 1 and 2 are reached, cell 3 is not.
    Data().goldenKeys = 3;
    EXPECT_EQ(GetUnclaimedRewards(), 3);
    const int coins = Player().Coin();
    EXPECT_EQ(Claim(Track::Free, 2).size(), 1u);
    EXPECT_TRUE(Claim(Track::Free, 2).empty());
    EXPECT_TRUE(Claim(Track::Free, 3).empty()) << "not reached";
    EXPECT_TRUE(Claim(Track::Premium, 0).empty()) << "not bought";
    // Cell 1 is reached and unclaimed, so only the missing login can refuse it. It must still be
    // Completed at the end, as a refused claim may not leave a mark.
    Player().SetLoginSuccess(false);
    EXPECT_TRUE(Claim(Track::Free, 1).empty()) << "without a link";
    EXPECT_EQ(SavedCoins(), coins + 50);
    EXPECT_EQ(StatusOf(Track::Free, 2), QuorellPassStatus::Claimed);
    EXPECT_EQ(StatusOf(Track::Free, 1), QuorellPassStatus::Completed);
}

TEST_F(SeasonPassTest, PremiumOpensWhatWasReachedAndDressesThePlayer) {
    // The purchase with true brings 40 keys, which is tier 9: nine free cells and nine premium
    // ones make 18.
    TakePurchase(true);
    EXPECT_EQ(Now().tier, 9);
    EXPECT_EQ(GetUnclaimedRewards(), 18);
    const int coins = Player().Coin();
    Claim(Track::Premium, 0);
    EXPECT_EQ(Player().Coin(), coins + 1000);
    // The claim puts the frame and the name style on by itself. The style runs out with the pass,
    // while the frame is his for good.
    EXPECT_EQ(Player().FrameUsingIndex(), 6);
    EXPECT_EQ(Player().Game().nameStyleOwned.UsingNameStyle().expiration, Data().expired);
    EXPECT_TRUE(Player().HasExclusiveItemForever(RewardItemType::AvatarFrame, 6));

    // Without its mark the cell pays again, but the player still has the frame. The second claim
    // brings 1000 coins and 300 in the frame's place: 1000 + 1000 + 300 = 2300.
    Data().goldenClaimed.clear();
    const auto again = Claim(Track::Premium, 0);
    EXPECT_EQ(Player().Coin(), coins + 2300) << "300 for the frame that he has";
    EXPECT_TRUE(again[2].IsDuplicated());
}

TEST_F(SeasonPassTest, AnActivationIsReportedWithTheTierAtWhichItWasBought) {
    std::vector<Value> tiers;
    // The listener writes to a local vector, so it is removed before the test ends; left in place,
    // it could be called after the vector is gone.
    const SignalToken listens = OutsideAnalytics::OnEvent.Add([&](OutsideEvent event) {
        if (event.name == "QuorellPass_Activate") tiers.push_back(event.values["Current_Tier"]);
    });
    // 3 + 40 = 43 keys are tier 9 as well, yet the event must say 3: its tier has to be taken
    // before the purchase adds its keys.
    Data().goldenKeys = 3;
    TakePurchase(true);
    OutsideAnalytics::OnEvent.Remove(listens);
    EXPECT_EQ(tiers, std::vector{Value(3)});
    EXPECT_EQ(Now().tier, 9);
}

TEST_F(SeasonPassTest, ASkipBringsTheWholeTier) {
    // 130 keys are tier 16 with 10 over, and the skip from there costs 450. It adds the keys of a
    // full tier, not just the missing ones, so the 10 are still there at tier 17.
    Data().goldenKeys = 130;
    Player().SetCoin(449);
    const SkipOffer offer = OfferSkip();
    EXPECT_EQ(SkipTier(offer), Skip::NotEnoughCoins);
    Player().SetCoin(450);
    EXPECT_EQ(SkipTier(offer), Skip::Done);
    EXPECT_EQ(Player().Coin(), 0);
    EXPECT_EQ(Now().tier, 17);
    EXPECT_EQ(Now().keysLeft, 10);

    Player().SetCoin(600);
    // More keys make a fresh offer dearer, but the player pays the price he was shown: 600 - 450 =
    // 150.
    IncreaseKeysForce(60);  // while the offer is on the screen
    EXPECT_GT(OfferSkip().cost, offer.cost);
    EXPECT_EQ(SkipTier(offer), Skip::Done);
    EXPECT_EQ(Player().Coin(), 150);
}

TEST_F(SeasonPassTest, WinsBringKeysThenChestSteps) {
    Player().Game().level = 30;  // the one just won was 29
    LiveEvents::WinLevel(3);
    EXPECT_EQ(Data().goldenKeys, 0);
    Player().Game().level = 31;
    LiveEvents::WinLevel(3);
    EXPECT_EQ(Data().goldenKeys, 1);
    // 434 is one key short of the top tier. Six wins make six chest steps, so the win that brings
    // the last key counts as a step too.
    Data().goldenKeys = 434;
    for (int i = 0; i < 6; ++i) CompleteLevel();
    EXPECT_EQ(Data().chestProgress, 6);
    EXPECT_FALSE(OpenChest()) << "without the premium track";
    // The steps gathered without the premium track are kept and can be used once it is bought.
    // Opening the chest sets them back to 0.
    TakePurchase(false);
    EXPECT_TRUE(OpenChest());
    EXPECT_EQ(Data().chestProgress, 0);

    Player().SetLoginSuccess(false);
    CompleteLevel();
    EXPECT_EQ(Data().chestProgress, 0) << "no link, no step";
}

TEST_F(SeasonPassTest, AnEndedPassWaitsForItsRewardsThenMakesRoom) {
    Data().goldenKeys = 3;
    // Past the end with three cells unclaimed. Until they are claimed the pass sells no skip,
    // takes no key from a level, and stays in place when the server names the next one.
    GoTo(DateTime(2026, 4, 2));
    const int coins = Player().Coin();
    EXPECT_EQ(SkipTier(OfferSkip()), Skip::Ended);
    CompleteLevel();
    Tell("4_2026", 28 * kDay);
    EXPECT_EQ(Data().eventId, "3_2026");
    EXPECT_EQ(Data().goldenKeys, 3);
    EXPECT_EQ(Types(ClaimAll()), (std::set<std::string>{"Coin", "LivesUnlimited", "LightningUnlimited"}));
    EXPECT_EQ(Player().Coin(), coins + 50);
    // The same message as before is accepted now, because nothing waits any more.
    Tell("4_2026", 28 * kDay);
    EXPECT_EQ(Data().eventId, "4_2026");
    EXPECT_EQ(Data().theme, 4);
    EXPECT_TRUE(ShowFirstTimeFlag());
    EXPECT_EQ(SavedCoins(), coins + 50);
}

TEST_F(SeasonPassTest, TheEndOfAPassThatIsLeftWaitsToBeToldWhateverTheServerHasSaid) {
    Data().goldenKeys = 3;
    TakePurchase(false);
    ClaimAll();
    // A full chest that was never opened. Unlike an unclaimed cell it must not hold the pass back,
    // so CheckExpired can leave it.
    Data().chestProgress = QuorellPassConfig::LevelsRequirePerChest;
    GoTo(DateTime(2026, 4, 1, 8));
    // Counts the entries, so that an end listed twice fails just like a missing one.
    const auto isUntold = [] { return std::ranges::count(EventRuns::Untold(), LiveEvents::Find(Name), &EventRuns::Ended::event) == 1; };
    EXPECT_TRUE(isUntold()) << "the chest that is lost brings no popup";
    CheckExpired();
    ASSERT_FALSE(IsJoinedEvent());
    EXPECT_TRUE(isUntold()) << "before the server names the next one";
    Tell("4_2026", 29 * kDay);
    ASSERT_TRUE(HasRewardToClaim());
    EventRuns::OpenOwnPopup(*LiveEvents::Find(Name));
    EXPECT_TRUE(isUntold()) << "the new one's first reward is no word on the old one";
}

TEST_F(SeasonPassTest, ThePassJustLeftIsNotJoinedAgain) {
    const int saves = Player().ClientData().sequence;
    // Leaving by choice is saved and a plain join is not, so the counter is read between the two.
    // After leaving, both the same id and an empty one must be turned down.
    RequestJoinNewEvent();
    const int savesOnceLeft = Player().ClientData().sequence;
    EXPECT_GT(savesOnceLeft, saves) << "the player's choice";
    Tell("3_2026", 10 * kDay);
    Tell("", 10 * kDay);
    EXPECT_FALSE(IsJoinedEvent());
    Tell("4_2026", 40 * kDay);
    EXPECT_TRUE(IsJoinedEvent());
    EXPECT_EQ(Player().ClientData().sequence, savesOnceLeft) << "each device joins by itself";
}

TEST_F(SeasonPassTest, WhatWasPaidForBetweenTwoPassesWaitsForTheNext) {
    // Without keys only cell 0 is reached. Once it is claimed, nothing keeps the old pass from
    // ending.
    Claim(Track::Free, 0);
    GoTo(DateTime(2026, 4, 2));
    TakePurchase(true);  // the old pass ends right here, with nothing left to claim
    EXPECT_FALSE(IsJoinedEvent());
    const int saves = Player().ClientData().sequence;
    // A plain join isn't saved, but this one is, as it uses up the waiting purchase. The 40 keys
    // come with it.
    Tell("4_2026", 28 * kDay);
    EXPECT_TRUE(Data().IsGolden());
    EXPECT_EQ(Data().goldenKeys, 40);
    EXPECT_GT(Player().ClientData().sequence, saves) << "on each device it belongs to the same pass";
    RequestJoinNewEvent();
    Tell("5_2026", 58 * kDay);
    EXPECT_FALSE(Data().IsGolden()) << "paid for one month";
}

// A guest buys it and signs in to his profile, which he hasn't opened for a while.
TEST_F(SeasonPassTest, APurchaseCountsForItsOwnPassWhicheverRecordGoesOn) {
    // Both are replaced by functions that do nothing, so that taking over a profile can't break
    // off the loop.
    const StandIn restarts(AppShell::restartGame, [] {}), disconnects(ServerLink::disconnect, [] {});
    TestStore store;
    Purchaser::Instance();
    struct Pass {
        const char* id;
        DateTime end;
        std::int64_t Expired() const { return DateTimeExtension::UtcDateTimeToMilSecond(end); }
        // Ends are fixed dates here. The end is turned into time left, and the fixture's Tell adds
        // the clock again, so the result is the same wherever the clock stands.
        void Tell() const { SeasonPassTest::Tell(id, Expired() - SystemRealTime::EpochMilliseconds()); }
    };
    const Pass october{"10_2026", {2026, 11, 1}}, december{"12_2026", {2027, 1, 1}}, january{"1_2027", {2027, 2, 1}};
    struct Case {
        DateTime bought, signedIn;
        const Pass &ofPurchase, &ofProfile, &now;
        bool isPremium;
    };
    // A purchase for October joins a profile that is in October too. One for December is used up
    // by 2 January and gives January nothing. One for January must reach January even though the
    // profile is still in December's pass.
    for (const Case& one : {Case{{2026, 10, 10}, {2026, 10, 18}, october, october, october, true},
                            Case{{2026, 12, 28}, {2027, 1, 2}, december, december, january, false},
                            Case{{2027, 1, 20}, {2027, 1, 21}, january, december, january, true}}) {
        SCOPED_TRACE(one.bought.ToString());
        GoTo(one.bought);
        // The purchases and the pass of the previous case would otherwise count in this one.
        Player().Game().productPurchased.clear();
        Data() = {};
        one.ofPurchase.Tell();
        Purchaser::Buy(std::string(UltimateProductId));
        EXPECT_TRUE(Data().IsGolden());

        GoTo(one.signedIn);
        const ClientData profile = Player().DataNewUser();
        profile.userData->code = 9;
        profile.gameData->level = 40;
        profile.gameData->quorellPassData.eventId = one.ofProfile.id;
        profile.gameData->quorellPassData.expired = one.ofProfile.Expired();
        Player().UpdateAllDataFromServer(profile);
        one.now.Tell();
        EXPECT_EQ(Data().eventId, one.now.id);
        EXPECT_EQ(Data().IsGolden(), one.isPremium);
        EXPECT_EQ(Data().goldenKeys, one.isPremium ? 40 : 0);
    }
}

TEST_F(SeasonPassTest, APassThatEndedBeforeItCouldBePlayedIsLeft) {
    RequestJoinNewEvent();
    Player().Game().level = 12;
    // This pass has one day to run and ends while the player is still at level 12. It must not
    // stand in the way of the next one.
    Tell("4_2026", kDay);
    GoTo(DateTime(2026, 4, 2));
    Player().Game().level = 30;
    Tell("5_2026", 28 * kDay);
    EXPECT_EQ(Data().eventId, "5_2026");
}

TEST_F(SeasonPassTest, HomeGoesOnWhenTheButtonGoesWhileItsBarFills) {
    LiveEvent& pass = *LiveEvents::Find(Name);
    GameObject* button = Templates::Create("events/season_pass/button");
    button->GetComponent<HomeButton>()->Init(pass);
    Run(0.1);
    auto* goal = button->GetComponent<FlowOutsideShared>();
    IncreaseKeysForce(20);
    pass.gain = 20;
    goal->setUpBeforePlayAction();
    int done = 0;
    goal->afterArrival([&] { ++done; });
    Run(0.3);
    EXPECT_EQ(done, 0);
    // Home waits for the callback given to afterArrival. A button hidden halfway must still call
    // it, exactly once, and clear the gain, or home would never go on.
    button->SetActive(false);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(pass.gain, 0);
}

TEST_F(SeasonPassTest, RemindersComeBackAfterEachClearing) {
    auto& reminders = PushNotification::Instance();
    const auto count = [] { return StateValue::Read("notifications").Items().size(); };
    // The names are separated by commas, and blanks around a name don't matter.
    Configure("PUSH_NOTI_EVENTS", "race, Quorell Pass ");
    Run(0.5);
    // Two rounds, since a clearing must bring back the same four: not none, and not eight.
    for (int i = 0; i < 2; ++i) {
        reminders.ClearAllPush();
        EXPECT_EQ(count(), 4u) << "on the 22nd, two at the month's end, and one for the free tier";
    }
    OrlekConfig::OnUpdateFromNet().Raise();
    EXPECT_EQ(count(), 4u) << "those that wait are replaced, also by the next run";
    // The reminder for the free tier has lost its reason once that reward is claimed, so 4 - 1 = 3
    // are left.
    Claim(Track::Free, 0);
    EXPECT_EQ(count(), 3u);
    Player().Game().level = 29;
    reminders.ClearAllPush();
    EXPECT_EQ(count(), 0u) << "it isn't open yet";
    // Back at an open level, so the zero below can only come from the list, which no longer names
    // the pass.
    Player().Game().level = 40;
    Configure("PUSH_NOTI_EVENTS", "race");
    reminders.ClearAllPush();
    EXPECT_EQ(count(), 0u);
}

}  // namespace
