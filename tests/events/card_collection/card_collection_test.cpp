/*
 * Checks how card packs are drawn, paid and shown, and how the collection's rewards, star shop and
 * editions behave. The fixture fixes the clock and announces edition 7, and tests then change the
 * collection data directly, pay packs or move the clock. Where saving matters, Restart stands for
 * the app being killed and the data is read again afterwards. The collection has nine groups of
 * nine cards, hence the 81 that several tests count on.
 */
#include "../../data/player_fixture.h"
#include "app/rewards/reward_popup.h"
#include "events/card_collection/collection_controller.h"
#include "events/card_collection/paid_packs.h"

using namespace talmo;
using namespace talmo::CollectionDataFunction;

namespace {

using Collection = CollectionController;

class CardCollectionTest : public TimedTest {
protected:
    CardCollectionTest() {
        initConfig = false;
        // The clock is set before Tell, which reckons the end of the edition from the current
        // time.
        GoTo(DateTime(2026, 3, 20, 12));
        Player().Game().level = 90;
        Tell(7, 1'000'000);
    }
    ~CardCollectionTest() override { initConfig = false; }

    // The time left is in milliseconds and may be negative, which announces an end that has
    // already passed.
    static void Tell(int edition, std::int64_t left) {
        SCGetCollectionEventTime message;
        message.eventIndex = edition;
        message.timeEnd = SystemRealTime::EpochMilliseconds() + left;
        message.OnData();
    }
    static void OwnAll() {
        for (CollectionGroupData& group : Collection::Data().listCollection) group.listCard.assign(9, 2);
    }
    static RewardData Pack(CardPackType colour, int count = 1) { return {RewardItemType::CardPack, count, int(colour)}; }
    static void Pay(const std::vector<RewardData>& rewards) { Player().AddReward(rewards, SourceSinkTypeEnum::CardChest, "", "", true); }
};

// In the green pack's rates, 1_0 holds from the first pack and 7_100 from the seventh. Six draws
// therefore raise the streak to 6, and the seventh brings only new cards and sets it back to 0.
TEST_F(CardCollectionTest, SurelyNewCardsComeByStreak) {
    // A rate of 100 % ends the streak, one of 0 % leaves it.
    Configure("RANDOM_CARD_RATIO_CONFIG", "2|14_7_3_2_1|1_0,7_100#3|1|2_0#4|1|1_0#5|1|1_0#6|4|1_100");
    for (int i = 1; i <= 6; ++i) {
        EXPECT_EQ(RandomCard(7).size(), 2u) << "an unknown colour is green";
        EXPECT_EQ(Collection::Data().cardGreenStreak, i);
    }
    for (const CardRewardData& card : RandomCard(0)) EXPECT_FALSE(card.isDuplicate);
    EXPECT_EQ(Collection::Data().cardGreenStreak, 0);

    // 13 gold packs bring 78 new cards, the 14th the last three and three duplicates.
    Collection::Data().listCollection = CollectionData().listCollection;
    int duplicates = 0;
    for (int i = 0; i < 14; ++i)
        for (const CardRewardData& card : RandomCard(4)) duplicates += card.isDuplicate;
    EXPECT_EQ(duplicates, 3);
    EXPECT_EQ(Collection::CardCollected(), 81);
    // A duplicate is worth at least 2 stars.
    EXPECT_GE(Collection::Data().collectionStar, 3 * 2);
    EXPECT_EQ(Collection::Data().cardGoldStreak, 0);
}

// One fault drops the whole setting, not just the faulty pack: the last text gives the gold pack 1
// card, yet the built-in 6 hold.
TEST_F(CardCollectionTest, BadConfigurationCountsAsTheBuiltInOne) {
    for (const char* text : {"", "2|14_7|x", "2|1|1_3#3|1|1_3", "0|1|1_1#1|1|1_1#1|1|1_1#1|1|1_1#1|1|1_1"}) {
        SCOPED_TRACE(text);
        Configure("RANDOM_CARD_RATIO_CONFIG", text);
        InitCardPackData();
        EXPECT_EQ(collectionCardPackData.cardPackGold.numOfCards, 6);
        // In round brackets this is five elements of value 4, not the two elements 5 and 4.
        EXPECT_EQ(collectionCardPackData.cardPackRed.cardLevelRatio, std::vector(5, 4));
        EXPECT_EQ(collectionCardPackData.cardPackGreen.missingRates.size(), 5u);
    }
    Configure(Value::Map{});
    Configure("CARD_CHEST_PACK_1", "free|Coin_1");
    EXPECT_EQ(Collection::Chest(0).price, 150);
    Configure("COLLECTION_GROUP_REWARD_CONFIG", "Coin_500");
    EXPECT_EQ(Collection::GroupReward(8).quantity, 1000);
    Configure("COLLECTION_CURRENCY_CONFIG", "many");
    EXPECT_EQ(GetStarOfCard({CollectionType::Toys, 8}), 15);
}

// Paid packs keep the cards drawn for them until a popup asks, and are matched by colour and count
// instead of by order. An entry that has its cards keeps them when it is filled again, even if
// another pack of that colour was paid meanwhile.
TEST_F(CardCollectionTest, APackShowsTheCardsThatWereDrawnForIt) {
    using enum CardPackType;
    Pay({Pack(CardPackGreen)});  // nobody sees it
    Pay({Pack(CardPackGold), Pack(CardPackGreen, 2)});
    std::vector<RewardData> shown{Pack(CardPackGreen, 2), {RewardItemType::Coin, 5}, Pack(CardPackGold), Pack(CardPackRed)};
    RewardPopup::fillCardPacks(shown);
    EXPECT_EQ(PaidPacks::Of(shown[0]).size(), 2u);
    ASSERT_EQ(PaidPacks::Of(shown[2]).size(), 1u);
    EXPECT_EQ(PaidPacks::Of(shown[2])[0].size(), 6u);
    const auto gold = PaidPacks::Of(shown[2]);
    Pay({Pack(CardPackGold)});  // comes between, and isn't seen
    RewardPopup::fillCardPacks(shown);
    EXPECT_EQ(PaidPacks::Of(shown[2]), gold);
    EXPECT_TRUE(PaidPacks::Of(shown[3]).empty()) << "none was paid";
}

TEST_F(CardCollectionTest, EveryPaymentIsOneSave) {
    OwnAll();
    // Returns how far the save counter has moved since the last call, because the exchange stores
    // the current count for the next one.
    auto saves = [before = Player().ClientData().sequence]() mutable {
        const int now = Player().ClientData().sequence;
        return now - std::exchange(before, now);
    };
    Player().SaveData_Server();
    // What a single save adds to the counter is measured, not assumed, and serves as the yardstick
    // below.
    const int once = saves();
    Pay({Pack(CardPackType::CardPackGold, 5)});
    EXPECT_EQ(saves(), once);
    EXPECT_TRUE(Collection::PayGroup(0, "Fruits"));
    EXPECT_EQ(saves(), once);
    EXPECT_TRUE(Collection::PayGrandReward());
    EXPECT_EQ(saves(), once);
    const int coins = Player().Coin();

    Restart();  // as if the app had been killed right after
    EXPECT_EQ(Player().Coin(), coins);
    // The mark that a reward was paid is saved together with the reward, so a restart cannot bring
    // it twice. Group 1 was not paid yet and still can be.
    EXPECT_FALSE(Collection::PayGroup(0, "Fruits"));
    EXPECT_FALSE(Collection::PayGrandReward());
    EXPECT_TRUE(Collection::PayGroup(1, "Vegetables"));
}

TEST_F(CardCollectionTest, AChestCostsItsStarsOrStaysClosed) {
    // The chest costs 150. One star less must neither open it nor draw a card.
    Collection::Data().collectionStar = 149;
    EXPECT_FALSE(Collection::HasReward_CanBuyStarShop());
    EXPECT_FALSE(Collection::BuyChest(0));
    EXPECT_EQ(Collection::CardCollected(), 0);
    Collection::Data().collectionStar = 150;
    EXPECT_TRUE(Collection::HasRewardToClaim());
    EXPECT_TRUE(Collection::BuyChest(0));
    Restart();
    EXPECT_GE(Collection::CardCollected(), 1);
    EXPECT_LE(Collection::Data().collectionStar, 4) << "a duplicate's at most";
}

TEST_F(CardCollectionTest, OnlyTheServerEndsAnEdition) {
    OwnAll();
    Collection::Data().collectionStar = 40;
    // The message claims an end five seconds ago, but the end first told for edition 7 stays. Only
    // moving the clock to May passes it.
    Tell(7, -5000);
    EXPECT_FALSE(Collection::ClearStarsWhenOver()) << "a known edition keeps its end";
    GoTo(DateTime(2026, 5, 1, 12));
    EXPECT_TRUE(Collection::ClearStarsWhenOver());
    SCGetCollectionEventTime().OnData();  // an answer that says nothing
    EXPECT_EQ(Collection::CardCollected(), 81);
    // A higher edition number empties the collection, unlike the message without content above.
    Tell(8, 1'000'000);
    Restart();
    EXPECT_EQ(Collection::CardCollected(), 0);
    EXPECT_EQ(Collection::Data().eventIndex, 8);
    EXPECT_GT(Collection::Data().timeEnd, 0);

    Collection::Data().collectionStar = 40;
    // This end is long past, but no message has come since the restart, so the stars stay.
    Collection::Data().timeEnd = 1;
    EXPECT_FALSE(Collection::ClearStarsWhenOver()) << "the device's clock alone";
}

}  // namespace
