/*
 * Checks the skins from their price list to the player's saved record. A configured text is parsed
 * into price entries, Buy takes such an entry and adds the skin to the player's record, and Wear
 * chooses among those owned. The tests feed in faulty prices and damaged records to pin down the
 * fallbacks, and go through the price list to see that its skins can be had and have a look.
 */
#include "home/inventory/skins.h"

#include "../../shop/shop_fixture.h"
#include "engine/core/templates.h"
#include "gameplay/hole/zadu_skin.h"

using namespace talmo;
using namespace talmo::SkinConfigService;

namespace {

class SkinsTest : public PlayerTest {
protected:
    static SkinOwned& Owned() { return Player().Game().skinOwned; }
};

TEST_F(SkinsTest, PricesAreReadWithTheirFaults) {
    EXPECT_EQ(SkinPriceInfoDic().size(), 18u);
    EXPECT_EQ(TryGetSkinPriceInfo(5)->source, "Starter Pack");
    // Of the two rows for 4 the first counts, and the empty field in the row for 7 is skipped, so
    // 300 is still read as its coins. The empty row is dropped, "x" reads as form 0, and 99 and -2
    // are left out. That leaves 4, 7, 0, 9 and 10. The row for 10 is one field shorter than that
    // for 9 and gets no key.
    Configure("SKIN_PRICE_CONFIG", "4,0,2000|4,0,1|7,,0,300||x,0,100|9,1,0,4.99,0,0|10,1,0,3.99,0|99,0,1|-2,0,1");
    ASSERT_EQ(SkinPriceInfoDic().size(), 5u);
    EXPECT_EQ(TryGetSkinPriceInfo(4)->coins, 2000) << "the first one counts";
    EXPECT_EQ(TryGetSkinPriceInfo(7)->coins, 300);
    EXPECT_EQ(TryGetSkinPriceInfo(0)->coins, 100);
    EXPECT_EQ(TryGetSkinPriceInfo(9)->iapKey, "qz_skin_4_99");
    EXPECT_EQ(TryGetSkinPriceInfo(10)->iapKey, "");
    EXPECT_EQ(TryGetSkinPriceInfo(99), nullptr);
    EXPECT_EQ(Skins::soldAs("qz_skin_4_99"), 9);
    Player().AddSkin(9, false);
    // A product stands for its skin until the player owns it; after that the answer is -1.
    EXPECT_EQ(Skins::soldAs("qz_skin_4_99"), -1);
}

TEST_F(SkinsTest, AreBoughtOnceWornAtOnceAndKept) {
    Player().SetCoin(3500);
    Player().Game().levelStar = {0, 0, 50};
    EXPECT_TRUE(Buy(*TryGetSkinPriceInfo(8)));
    EXPECT_FALSE(Buy(*TryGetSkinPriceInfo(8))) << "owned";
    EXPECT_FALSE(Buy(*TryGetSkinPriceInfo(4))) << "too dear";
    EXPECT_FALSE(Buy(*TryGetSkinPriceInfo(5))) << "comes in a pack";
    EXPECT_TRUE(Buy(*TryGetSkinPriceInfo(2)));
    EXPECT_FALSE(Buy(*TryGetSkinPriceInfo(1)));
    // Buying 2 after 8 put 2 on, so wearing 8 is a change the first time and none the second.
    EXPECT_TRUE(Wear(8));
    EXPECT_FALSE(Wear(8));
    EXPECT_FALSE(Wear(13)) << "not owned";
    Restart();
    // The purchases took 3000 of the 3500 coins. The restart shows that coins and skins come back
    // from the saved record.
    EXPECT_EQ(Player().Coin(), 500);
    EXPECT_EQ(Player().StarsLeft(), 50);
    EXPECT_TRUE(Owned().IsOwned(2));
    EXPECT_EQ(Owned().UsingSkin().form, 8);
}

TEST_F(SkinsTest, ADamagedRecordStillWearsOne) {
    Owned().AddSkin(4);
    Owned().AddSkin(8);
    // The index points past the end, and the last skin is worn instead. A form that does not exist
    // then falls back to 0, and an emptied list gets one entry again as soon as it is asked.
    Owned().usingIndex = 7;
    EXPECT_EQ(Owned().UsingSkin().form, 8);
    Owned().skins[2].form = 400;
    EXPECT_EQ(Owned().UsingSkin().form, 0);
    Owned().skins.clear();
    EXPECT_TRUE(Owned().IsSelecting(0));
    EXPECT_EQ(Owned().skins.size(), 1u);
}

TEST_F(SkinsTest, EachCanBeHadAndHasItsLook) {
    Player().SetCoin(1'000'000);
    Player().Game().levelStar = {0, 0, 1000};
    const auto comesInAPack = [](int form) {
        return std::ranges::any_of(IAPKey::Products(), [=](const Product& product) {
            return std::ranges::any_of(IAPKey::ToPurchaseRewardData(product), [=](const RewardData& reward) {
                return reward.GetRewardItemType() == RewardItemType::Skin && reward.form == form;
            });
        });
    };
    for (const SkinPriceInfo& skin : SkinPriceInfoDic()) {
        // Form 0 is the one a record falls back to, so it is not bought. A skin sold in a pack
        // must be among some product's rewards.
        if (skin.form > 0) EXPECT_TRUE(skin.Is(PurchaseType::InPack) ? comesInAPack(skin.form) : Buy(skin)) << skin.form;
        const ZaduSkin* look = ZaduSkinSO::GetZaduSkinPrefab(skin.form);
        ASSERT_TRUE(look) << skin.form;
        EXPECT_TRUE(look->lootRequirementFx && look->levelUpFx) << skin.form;
    }
    EXPECT_EQ(ZaduSkinSO::GetZaduSkinPrefab(18), nullptr);
}

}  // namespace
