/*
 * Checks a chain of boxes that are taken one after another, free or paid, inside a configured
 * window. The place in the chain is the saved endless.index: TakeFreeBox and a matching purchase
 * move it on, and a new window that is running sets it back to 0. The clock is set to noon on 20
 * March 2026, so the dates in the configuration decide whether a window is running.
 */
#include "events/endless_treasure/endless_treasure_controller.h"

#include "../../shop/shop_fixture.h"

using namespace talmo;
using namespace talmo::EndlessTreasureConstant;

namespace Treasure = talmo::EndlessTreasureController;

namespace {

class EndlessTreasureTest : public TimedTest {
protected:
    EndlessTreasureTest() {
        GoTo(DateTime(2026, 3, 20, 12));
        Player().Game().level = 30;
        Open("20|03/16/2026 00:00:00|03/23/2026 00:00:00");
    }

    // The text holds the lowest level, the start and the end. The short Run gives the controller
    // time to notice the change.
    static void Open(const char* window) {
        Configure("ENDLESS_CONFIG", window);
        Run(0.2);
    }
    static void CollectCards(bool collect) {
        Player().Game().level = collect ? 80 : 30;
        Player().Events().collectionData.timeEnd = collect ? SystemRealTime::EpochMilliseconds() + 1'000'000 : 0;
    }
    static int& Index() { return Player().Game().endless.index; }
};

TEST_F(EndlessTreasureTest, TheLastSixBoxesComeWithoutEnd) {
    // From 36 on six boxes repeat: 42 gives 36 + 6 % 6 = 36, and 47 gives 36 + 11 % 6 = 41. A
    // negative index is lifted to 0.
    for (const auto& [index, normal] : {std::pair(-3, 0), {41, 41}, {42, 36}, {47, 41}, {48, 36}}) EXPECT_EQ(NormalizeIndex(index), normal);
    EXPECT_EQ(GetItemData(43).condition, ETCondition::IAP6);
    EXPECT_TRUE(GetItemData(43).IsChestReward());
    EXPECT_EQ(GetItemData(0).rewards[0].quantity, 15);
    EXPECT_EQ(GetItemDataByIAPKey("roze_vadovez_izivuzid_7_99")->rewards[0].quantity, 6000);
    EXPECT_EQ(GetIAPKeyByCondition(ETCondition(7)), "");
}

TEST_F(EndlessTreasureTest, CardPacksAreCoinsWhileNoCardsAreCollected) {
    const auto rewardsOf = [](int index) {
        std::string text;
        // GetItemData is given a number one above the saved index, hence the + 1; the purchase
        // test pairs index 3 with GetItemData(4) in the same way.
        for (const RewardData& reward : GetItemData(index + 1).rewards) text += reward.rewardType + " " + std::to_string(reward.quantity) + ";";
        return text;
    };
    CollectCards(true);
    EXPECT_EQ(rewardsOf(2), "CardPack 1;");
    Player().Events().collectionData.timeEnd = 0;
    EXPECT_EQ(rewardsOf(2), "Coin 50;") << "between two editions";
    CollectCards(false);
    EXPECT_EQ(rewardsOf(7), "Coin 100;");
    EXPECT_EQ(rewardsOf(28), "Coin 20200;LivesUnlimited 60;");
}

TEST_F(EndlessTreasureTest, ItRunsInItsWindowAndBeginsAnewInTheNext) {
    EXPECT_TRUE(Treasure::IsShowButton());
    Treasure::TakeFreeBox();
    Treasure::TakeFreeBox();
    EXPECT_EQ(Index(), 2);
    Open("20|broken|03/23/2026 00:00:00");
    EXPECT_TRUE(Treasure::IsShowButton()) << "the last window stays";
    // This window ended twelve hours before the test's noon. The button goes, but the two boxes
    // taken stay counted until a running window replaces it.
    Open("20|03/01/2026 00:00:00|03/20/2026 00:00:00");
    EXPECT_FALSE(Treasure::IsShowButton());
    EXPECT_EQ(Index(), 2) << "what is over ends no chain";
    Open("20|03/20/2026 00:00:00|03/27/2026 00:00:00");
    EXPECT_TRUE(Treasure::IsShowButton());
    EXPECT_EQ(Index(), 0);
    Player().Game().level = 19;
    EXPECT_FALSE(Treasure::IsShowButton());
}

TEST_F(EndlessTreasureTest, WhoeverPaysForTheCurrentBoxHasTakenIt) {
    TestStore store;
    store.defers = true;
    Index() = 3;
    const std::string product = GetIAPKeyByCondition(ETCondition::IAP1);
    Purchaser::Instance();
    Run(0.2);
    // The store holds the payment back, so Buy returns with the index unmoved. When the payment
    // comes, it is announced through onBuySuccessEvent and not through this callback.
    Purchaser::Buy(product, GetItemData(4).rewards, [] { ADD_FAILURE() << "nobody waits any more"; });
    EXPECT_EQ(Index(), 3);
    const int coins = Player().Coin();
    std::vector<std::string> shown;
    const SignalToken shows = Purchaser::onBuySuccessEvent.Add([&](const std::string& bought, const auto&) { shown.push_back(bought); });
    store.Deliver();
    // The same payment handed over twice must count once: 3000 coins, one product shown, one step
    // in the chain.
    store.Deliver();
    EXPECT_EQ(Player().Coin(), coins + 3000);
    EXPECT_EQ(shown, std::vector{product});
    // The handler holds shown by reference and must go before that vector does.
    Purchaser::onBuySuccessEvent.Remove(shows);
    Restart();
    EXPECT_EQ(Index(), 4) << "saved with the rewards";
}

TEST_F(EndlessTreasureTest, APaidBoxOfAnOlderChainMovesNothing) {
    TestStore store;
    Index() = 5;
    Purchaser::Instance();
    Run(0.2);
    bool isTold = false;
    const SignalToken shows = Purchaser::onBuySuccessEvent.Add([](const std::string&, const auto&) { ADD_FAILURE() << "the buyer shows it"; });
    // The box at index 5 is not the one this product pays for, so the purchase is completed and
    // its buyer told, while the chain stays where it is.
    Purchaser::Buy(GetIAPKeyByCondition(ETCondition::IAP1), {}, [&] { isTold = true; });
    Purchaser::onBuySuccessEvent.Remove(shows);
    EXPECT_TRUE(isTold);
    EXPECT_EQ(Index(), 5);
}

}  // namespace
