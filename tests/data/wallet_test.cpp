/*
 * Drives the player's purse through the calls the game itself makes and reads back balances,
 * events and log lines. Single amounts go in through the Wallet functions or the player's own
 * methods; lists of rewards go through AddReward, which shares them out by type. The fixture
 * replaces the resource log with one that writes into a list of strings, so a change can be
 * compared as one short text. Where a test needs a session, a price, an unlock level or a server's
 * time, it replaces that hook with a local object, so the replacement has to stay in scope while
 * the calls run.
 */
#include <limits>

#include "data/catalogue/item_config.h"
#include "data/catalogue/own_currency.h"
#include "data/catalogue/item_config.h"
#include "data/wallet/constant.h"
#include "data/wallet/frame_data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "player_fixture.h"

namespace talmo {
namespace {

using enum SourceSinkTypeEnum;
namespace Wallet = Constant::CurrencyManager;

// A logged change becomes one string, item, signed value, then before>after: taking 30 coins from
// 100 gives "Coin -30 100>70". The logger writes into log and is declared after it, so it is
// destroyed first and can't write into a list that is gone.
struct WalletTest : PlayerTest {
    std::vector<std::string> log;
    StandIn<decltype(Insights::logResource)> logger{Insights::logResource, [this](const auto& change) {
        log.push_back(std::string(change.item) + ' ' + std::to_string(change.value) + ' ' +
                      std::to_string(change.before) + '>' + std::to_string(change.after));
    }};
    const ResourceDetail detail{"Test", "why"};
};

TEST_F(WalletTest, CoinsAndStars) {
    // Starts at a value no balance here takes, so a listener that is never called fails the check.
    int shown = -1;
    EventManager::Instance().UpdateCurrency.Add([&](int coins) { shown = coins; });
    Player().SetCoin(100);
    // The amount is signed and BuyBooster is merely the reason. The listener is told the new
    // balance, 100 - 30 = 70, not the change.
    Wallet::AddCurrency(-30, BuyBooster, detail, false);
    EXPECT_EQ(shown, 70);

    // The two numbers after the reason are the balance before and after as the caller states them.
    // They go into the log as they are, while the balance itself is kept apart.
    Wallet::AddStar(2, WinGame, 0, 2, detail, false);
    EXPECT_EQ(Player().StarsLeft(), 2);
    Wallet::AddStar(4, WinGame, 2, 6, detail, false);  // no level gives four
    Wallet::AddStar(0, WinGame, 2, 2, detail, false);
    EXPECT_EQ(Player().StarsLeft(), 2);
    // Taking more than there is ends at nothing: 2 - 5 gives 0, not -3.
    Wallet::AddStar(-5, Skin_Inventory, 2, 0, detail, false);
    EXPECT_EQ(Player().StarsLeft(), 0);
    // Five calls leave four lines. A change of 0 isn't logged, while the four stars that the
    // balance refused are, with the caller's own 2>6.
    EXPECT_EQ(log, (std::vector<std::string>{"Coin -30 100>70", "Star 2 0>2", "Star 4 2>6", "Star -5 2>0"}));
}

// A reward's type is text, so a list can name one that nothing handles. That must leave a trace in
// the log and must not stop the rewards that follow it.
TEST_F(WalletTest, ARewardThatNoFeatureGivesIsTold) {
    std::string told;
    Log::Sink sink([&](const LogLine& line) { told += line.text; });
    Player().AddReward({RewardData("Dandelion", 1), RewardData("Coin", 5)}, TUT, "here", "why", false);
    // Looks for the name alone, so the wording of the message may change.
    EXPECT_NE(told.find("Dandelion"), told.npos);
    EXPECT_EQ(Player().Coin(), 5) << "the others are given all the same";
}

TEST_F(WalletTest, AFeatureHasACurrencyOfItsOwn) {
    int balls = 0;
    // Constructing the object is enough to make the currency known, nothing else here refers to
    // it. Its balance lives with the feature, which hears of new amounts through add.
    const OwnCurrency currency({.name = "Marble", .number = 700, .picture = "basketball", .add = [&](int more) { balls += more; }});
    // Entries are parted by commas, and each is number+amount. 700 is the number given above, so
    // 15 marbles reach add, and 1 stands for coins, which go to the player's 5.
    const auto rewards = ItemConfig::GetListRewardDataFromStringConfig("700+15,1+5");
    ASSERT_EQ(rewards.size(), 2);
    EXPECT_EQ(rewards[0].GetIcon(), "basketball");
    Player().AddReward(rewards, TUT, "here", "why", false);
    EXPECT_EQ(balls, 15);
    EXPECT_EQ(Player().Coin(), 5);
}

// Adding must stop at the largest int, since a signed sum beyond it is undefined in C++. Here
// kMost - 10 + 50 would pass it by 40. The same holds for boosters and for the sequence number of
// the record.
TEST_F(WalletTest, SumsEndAtTheirLimit) {
    constexpr int kMost = std::numeric_limits<int>::max();
    Player().SetCoin(kMost - 10);
    Wallet::AddCurrency(50, BuyBooster, detail, false);
    EXPECT_EQ(Player().Coin(), kMost);
    Player().SetBoosterQuantityByType(Booster_PowerUp_Type::Magnet, kMost);
    Player().AddBooster(Booster_PowerUp_Type::Magnet, 1, InGame, detail, false);
    EXPECT_EQ(Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Magnet), kMost);
    Player().ClientData().sequence = kMost;
    Player().SaveData_Server();
    EXPECT_EQ(Player().ClientData().sequence, kMost);
}

TEST_F(WalletTest, OnlyInLevelBoostersStopAtZero) {
    // The first listener adds a bool, so changes of the Chrono count as 0. Both counters run over
    // the two rounds of the loop.
    int magnetChanges = 0, quantityChanges = 0;
    const auto first = DataManager::OnBoosterAmountChangedEvent.Add(
        [&](Booster_PowerUp_Type type) { magnetChanges += type == Booster_PowerUp_Type::Magnet; });
    const auto second = DataManager::UpdateBoosterQuantityAction.Add([&] { ++quantityChanges; });
    // Both go from 3 down by 5. The Magnet is kept in boosterData and stops at 0, the Chrono is
    // kept in preBoosterData and goes on to -2.
    for (auto type : {Booster_PowerUp_Type::Magnet, Booster_PowerUp_Type::Chrono}) {
        Player().SetBoosterQuantityByType(type, 3);
        Player().AddBooster(type, -5, InGame, detail, false);
    }
    EXPECT_EQ(Player().Game().boosterData.magnet, 0);
    EXPECT_EQ(Player().Game().preBoosterData.chrono, -2);
    EXPECT_EQ(magnetChanges, 3);
    EXPECT_EQ(quantityChanges, 1);
    // The log shows the plain sum, 3 - 5 = -2, even though the stored Magnet count stopped at 0.
    EXPECT_EQ(log[0], "Magnet Booster -5 3>-2");
    EXPECT_EQ(log[1], "Coin_Booster -3330 0>0");
    // The events belong to the class and outlive this test, while the listeners refer to its local
    // counters, so they have to be taken out before those go.
    DataManager::OnBoosterAmountChangedEvent.Remove(first);
    DataManager::UpdateBoosterQuantityAction.Remove(second);
}

TEST_F(WalletTest, UnlimitedTimeAddsUp) {
    const DateTime now = SystemRealTime::DateTimeNow();
    // A second grant is added to what is left of the first, 300 + 600 = 900 seconds. The tolerance
    // of 2 covers the time that passes while the test runs.
    Player().AddTimeBooster(Booster_PowerUp_Type::Lightning, 300, now, TUT, detail, false);
    Player().AddTimeBooster(Booster_PowerUp_Type::Lightning, 600, now, TUT, detail, false);
    EXPECT_NEAR(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Lightning), 900, 2);
    // The end is stored as text. Once it has passed, 0 seconds are left, not -50, and a new grant
    // counts from now: 60 seconds, not 60 - 50 = 10.
    Player().Game().preBoosterData.lightingTime = now.AddSeconds(-50).ToString();
    EXPECT_EQ(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Lightning), 0);
    Player().AddTimeBooster(Booster_PowerUp_Type::Lightning, 60, now, TUT, detail, false);
    EXPECT_NEAR(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Lightning), 60, 2);
    EXPECT_EQ(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Chrono), 0);
}

TEST_F(WalletTest, RewardsAreCreditedByTypeAndPushedOnce) {
    int pushes = 0;
    std::string elsewhere;
    // The session looks active and the push is merely counted, so no server is needed. The count
    // proves that one list makes one push, however many rewards it has.
    StandIn session(ServerLink::isSessionActive, [] { return true; });
    StandIn push(ServerLink::pushRecord, [&](const ClientData&) { ++pushes; });
    StandIn cards(FeatureRewards::cardPacks, [&](const auto& grant) { elsewhere += grant.reward.rewardType; });
    // After the type come the amount and, where it matters, which item: skin 7, name style 1. A
    // name style with amount 0 is owned for ever.
    Player().AddReward({{RewardItemType::Coin, 100}, {RewardItemType::Skin, 1, 7}, {RewardItemType::SpeedUp, 2},
                        {RewardItemType::ChronoUnlimited, 15}, {RewardItemType::LivesUnlimited, 30},
                        {RewardItemType::NameStyle, 0, 1}, {RewardItemType::CardPack, 1, 2},
                        {RewardItemType::Star, 3}, {"Nonsense", 3}},
                       DailyLogin, "Home", "Day 7", true);
    EXPECT_EQ(pushes, 1);
    EXPECT_EQ(Player().Coin(), 100);
    EXPECT_TRUE(Player().Game().skinOwned.IsOwned(7));
    EXPECT_EQ(Player().Game().boosterData.speedUp, 2);
    // Amounts of unlimited time are in minutes, so 15 gives 900 seconds.
    EXPECT_NEAR(Player().GetTimeSecondLeft(Booster_PowerUp_Type::Chrono), 15 * 60, 2);
    EXPECT_FALSE(Player().Game().livesData.unlimitedLivesEndTime.empty());
    EXPECT_TRUE(Player().HasExclusiveItemForever(RewardItemType::NameStyle, 1));
    // Card packs are handed to their feature's hook. The exact text also proves that no other
    // reward of the list went there.
    EXPECT_EQ(elsewhere, "CardPack");
    // AddReward doesn't credit stars, so the 3 in the list change nothing.
    EXPECT_EQ(Player().StarsLeft(), 0);
}

TEST_F(WalletTest, TheFrameInUseBringsItsOwnExpiration) {
    // The two lists run side by side: an index means the same frame in both. Frame 2 stands at 0
    // and at 3, and a search must answer 3, passing over the first entry.
    Player().Game().frame.frameList = {2, 0, 1, 2, 3, 4, 9};
    Player().Game().frame.listExpirationDate = {-1, -1, -1, -1, -1, -1, 5000};
    EXPECT_EQ(Player().Game().frame.FindIndexOfFrame(2), 3);
    // Choosing a frame doesn't look at the clock: 5000 milliseconds of epoch time are long over,
    // yet frame 9 can be put on. Its end comes along, and the user's avatar_frame follows.
    EXPECT_TRUE(Player().UseFrameByForm(9, false));
    EXPECT_EQ(Player().FrameUsingExpiration(), 5000);
    EXPECT_EQ(Player().User().avatar_frame, 9);
    EXPECT_TRUE(Player().UseFrameByForm(2, false));  // not the one of the frame that was in use
    EXPECT_EQ(Player().FrameUsingExpiration(), -1);
    EXPECT_FALSE(Player().UseFrameByForm(50, false));
    EXPECT_EQ(Player().GetFrameExpiration(9), 5000);
    EXPECT_FALSE(Player().HasExclusiveItemForever(RewardItemType::AvatarFrame, 9));
    EXPECT_TRUE(Player().HasExclusiveItemForever(RewardItemType::AvatarFrame, 4));
}

TEST_F(WalletTest, BoosterTutorialsComeInOrder) {
    // Two boosters unlock at level 5 and the rest at 9, so level 5 has to choose between two and
    // level 6 has none.
    StandIn unlock(LevelUnlockBooster, [](Booster_PowerUp_Type type) {
        return type == Booster_PowerUp_Type::SizeUp || type == Booster_PowerUp_Type::Chrono ? 5 : 9;
    });
    Configure({});
    auto reward = Player().GetBoosterTUTReward(5);
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->rewardType, "SizeUp");
    // Taking the reward and finishing the tutorial are two separate marks. After the first, the
    // tutorial must still be shown.
    Player().SetBoosterTUTGetRewardComplete(reward->rewardType);
    EXPECT_TRUE(Player().HasToShowBoosterTUT(Booster_PowerUp_Type::SizeUp));
    Player().SetBoosterTUTComplete(Booster_PowerUp_Type::SizeUp);
    EXPECT_FALSE(Player().HasToShowBoosterTUT(Booster_PowerUp_Type::SizeUp));

    Value::Map values;
    // With SizeUp's reward taken, level 5 moves on to the Chrono, whose amount is the second one
    // in "1,4".
    values["PREBOOSTER_TUT_RW_COMPLETE"] = "1,4";
    values["BOOSTER_TUT_RW_COMPLETE"] = "1";
    Configure(values);
    reward = Player().GetBoosterTUTReward(5);
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->rewardType, "Chrono");
    EXPECT_EQ(reward->quantity, 4);
    EXPECT_FALSE(Player().GetBoosterTUTReward(9));  // the list has no amount for it
    EXPECT_FALSE(Player().GetBoosterTUTReward(6));
}

TEST_F(WalletTest, Purchases) {
    // Prices come as text with a currency sign and have to be turned into numbers. A product
    // without a price still counts as purchased but adds nothing to the sum.
    StandIn price(Products::price, [](const std::string& id) {
        return id == "unknown" ? std::nullopt : std::optional<std::string>(id == "big" ? "9.99$" : "2.99$");
    });
    for (const char* id : {"small", "remove_ads", "remove_ads_offer", "unknown", "big"})
        Player().AddPurchase(id, "1", "t", 1, "Shop");
    EXPECT_EQ(Player().Game().productPurchased.size(), 5u);
    EXPECT_TRUE(Player().HasBoughtIAPKey("big"));
    EXPECT_FLOAT_EQ(Player().MaxPurchasedPrice(), 9.99f);
    EXPECT_FLOAT_EQ(Player().GetLTV(), 2.99f + 2.99f + 9.99f) << "ads are removed once";
    // Other products add up when bought again: the sum grows from 15.97 to 18.96.
    Player().AddPurchase("small", "1", "t", 1, "Shop");
    EXPECT_FLOAT_EQ(Player().GetLTV(), 3 * 2.99f + 9.99f);
}

// Times in minutes from noon, when the first frame is won; -1: for ever.
TEST_F(WalletTest, AFrameLastsUntilTheLatestOfItsEnds) {
    const std::int64_t noon = SystemRealTime::EpochMilliseconds();
    // Wins frame 7 and tells its end in minutes after noon. Half a minute is added before
    // dividing, so the moments the test itself takes are rounded away. An end of -1 is passed on
    // unchanged.
    const auto win = [&](int minutes, std::int64_t expiration = -1) {
        Player().AddReward({RewardData("AvatarFrame", minutes, 7, expiration)}, DailyLogin, "Test", "why", false);
        const std::int64_t end = Player().GetFrameExpiration(7);
        return end > 0 ? int((end - noon + 30'000) / 60'000) : int(end);
    };
    EXPECT_EQ(win(60), 60);
    EXPECT_TRUE(Player().UseFrameByForm(7, false));
    EXPECT_EQ(win(120), 120);
    EXPECT_EQ(Player().FrameUsingExpiration(), Player().GetFrameExpiration(7)) << "the frame in use lasts longer too";
    // Frames don't add up their times as boosters do: 30 minutes end before the 120 already won,
    // so the later end stays.
    EXPECT_EQ(win(30), 120);
    // With 0 minutes, a given expiration is taken as the end itself. With neither, two wins
    // further on, the frame is owned for ever.
    EXPECT_EQ(win(0, noon + 180 * 60'000), 180);
    EXPECT_EQ(Player().Coin(), 0);
    EXPECT_EQ(win(0), -1);
    EXPECT_EQ(win(60), -1);
    EXPECT_EQ(Player().Coin(), 300) << "owned for ever already";
    // Six wins must leave frame 7 in the list once.
    EXPECT_EQ(Player().Game().frame.frameList.size(), 7u);
}

// The device's clock may say anything. The server's time alone ends what was won for a while.
TEST_F(WalletTest, WhatIsOverGoesWhenTheServerTellsTheTime) {
    constexpr double kWeek = 7 * 24 * 60;
    // Half an hour before midnight, so 45 minutes later is 00:15 of the next day. A check by date
    // would end a frame that has 15 of its 60 minutes left.
    const DateTime start(2026, 3, 16, 23, 30);
    struct Case { const char* what; double deviceMinutes, serverMinutes; int hoursFromUtc; bool isOver; };
    for (const Case& one : {Case{"past midnight", 45, 45, 0, false}, {"in another time zone", 45, 45, -11, false},
                            {"an hour later", 61, 61, 0, true}, {"after a week", kWeek, kWeek, 5, true},
                            {"the clock set back", -kWeek, 61, 0, true}, {"the clock set forward", kWeek, 10, 0, false}}) {
        SCOPED_TRACE(one.what);
        Time::SetWallClock(start.Ticks(), 0);
        // The server's time is worked out before the device's clock is moved. The frame and the
        // name style last 60 minutes, so a case is over when serverMinutes is more than that,
        // whatever deviceMinutes says.
        const std::int64_t now = SystemRealTime::EpochMilliseconds() + std::int64_t(one.serverMinutes) * 60'000;
        Player().Game().frame = {};
        Player().Game().nameStyleOwned = {};
        Player().AddReward({RewardData("AvatarFrame", 60, 7), RewardData("NameStyle", 60, 1)}, DailyLogin, "Test", "why", false);
        Player().UseFrameByForm(7, false);
        Player().Game().nameStyleOwned.UseNameStyle(1);
        Time::SetWallClock(start.AddSeconds(one.deviceMinutes * 60).Ticks(), one.hoursFromUtc * 3600 * TimeSpan::kSecond);
        EXPECT_TRUE(FrameDataManager::RemoveExpired().empty()) << "no server has told the time yet";
        {
            // Answers with the time as text, from the main thread. The block ends the server
            // together with the clock that asked it, so the next case begins without either.
            const TimeServer server([=](auto reply) { MainThread::Post([=] { reply(true, std::to_string(now)); }); });
            GameObject* clock = GameObject::Create("Clock");
            clock->AddComponent<SystemRealTime>();
            Run(1);
            ASSERT_TRUE(SystemRealTime::GetServerTimeSuccess());
            EXPECT_EQ(FrameDataManager::RemoveExpired().size(), one.isOver);
            EXPECT_EQ(Player().Game().nameStyleOwned.CheckAndRemoveExpiredNameStyle(1), one.isOver);
            Destroy(clock);
            Run(0.1);
        }
        // When the frame in use goes, frame 0 takes its place, and the user's avatar_frame must
        // change with it. Name styles fall back to form 0 in the same way.
        EXPECT_EQ(Player().FrameUsingIndex(), one.isOver ? 0 : 7);
        EXPECT_EQ(Player().User().avatar_frame, Player().FrameUsingIndex());
        EXPECT_EQ(Player().Game().nameStyleOwned.UsingNameStyle().form, one.isOver ? 0 : 1);
    }
}

TEST_F(WalletTest, NameStylesAddUpUntilTheyAreForever) {
    NameStyleOwned owned;
    // The answer says whether the style was owned for ever before the call, not whether anything
    // was added. So even the call that makes it infinite answers false, and the one after it true.
    EXPECT_FALSE(owned.AddNameStyleByQuantity(1, 10));
    const std::int64_t once = owned.Find(1)->expiration;
    EXPECT_FALSE(owned.AddNameStyleByQuantity(1, 10));
    EXPECT_NEAR(double(owned.Find(1)->expiration - once), 10 * 60'000, 1000);
    EXPECT_FALSE(owned.AddNameStyleByEpochTime({1, 5}));  // over before it began
    EXPECT_FALSE(owned.AddNameStyleByEpochTime({1, -1}));
    EXPECT_TRUE(owned.AddNameStyleByQuantity(1, 10));
    EXPECT_TRUE(owned.Find(1)->IsInfinite());

    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    for (const int endedBefore : {10, 60}) {  // 30 more minutes count from the old end, unless that leaves nothing
        // Writing the end anew makes the infinite style a limited one again. Ended 10 minutes ago,
        // -10 + 30 leaves 20; ended 60 minutes ago, -60 + 30 would leave nothing, so the full 30
        // count from now.
        owned.Find(1)->expiration = now - endedBefore * 60'000;
        owned.AddNameStyleByQuantity(1, 30);
        EXPECT_NEAR(double(owned.Find(1)->expiration - now), (endedBefore == 10 ? 20 : 30) * 60'000, 1000);
    }
}

}  // namespace
}  // namespace talmo
