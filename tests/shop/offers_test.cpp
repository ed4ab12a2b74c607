// Offers in time: by the day, the week and a clock that was set.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "app/toasts/toast_cell.h"
#include "data/neighbours.h"
#include "engine/core/http.h"
#include "engine/core/templates.h"
#include "engine/motion/figure.h"
#include "engine/ui/canvas.h"
#include "shop/catalogue/piggy_bank.h"
#include "shop/catalogue/super_offer.h"
#include "shop/catalogue/weekend_loop_pack.h"
#include "shop/screens/free_coins.h"
#include "shop/screens/mini_packs.h"
#include "shop/screens/pack_ui.h"
#include "shop/screens/piggy_bank_popup.h"
#include "shop/screens/shop_screens.h"
#include "shop/screens/shop_selection.h"
#include "shop_fixture.h"

using namespace talmo;

namespace {

// Each test begins online and at level 31. The connection is a setting of the whole process, so
// the destructor takes it back.
class OffersTest : public TimedTest {
protected:
    OffersTest() {
        Device::SetOnline(true);
        Player().Game().level = 31;
    }
    ~OffersTest() override { Device::SetOnline({}); }
    // Writes a purchase straight into the record, past the store and without any reward. It is
    // there to change what the offers know of the player's past.
    static void Paid(const char* productId) { Player().AddPurchase(productId, "1", "", 1, ""); }
};

TEST_F(OffersTest, TheWeekendsPackIsChosenOnceASale) {
    using Sale = WeekendLoopPackService;
    // Ten seconds before the Saturday on which the sale opens.
    GoTo(DateTime(2026, 3, 20, 23, 59, 50));  // a Friday
    EXPECT_FALSE(Sale::CanBuy());
    GoTo(DateTime(2026, 3, 21));
    EXPECT_TRUE(Sale::CanBuy());
    EXPECT_EQ(Sale::GetAndInitPackIndex(), 1);
    Player().Game().level = 50;
    // The index was settled by the first question and is kept for this sale, so the higher level
    // no longer changes it.
    EXPECT_EQ(Sale::GetAndInitPackIndex(), 1);
    Sale::CurrentData()->buy = true;
    GoTo(DateTime(2026, 3, 22, 23, 59, 50));
    EXPECT_FALSE(Sale::CanBuy()) << "bought";
    // A week later the renewal clears both the purchase and the kept index. The new choice is 0
    // and no longer 1.
    GoTo(DateTime(2026, 3, 28, 1));
    Sale::CheckAndRenewPackData();
    EXPECT_TRUE(Sale::CanBuy());
    EXPECT_EQ(Sale::GetAndInitPackIndex(), 0);
    for (auto [product, index] : {std::pair("small_pack_9_99", 2), {"medium_pack_19_99", 3}, {"large_pack_44_99", 4}, {"xl_pack_89_99", 5}}) {
        Paid(product);
        // GetPackIndex follows the purchases at once, without a renewal. The record keeps all of
        // them, so each dearer pack moves the index one further, from 2 to 5.
        EXPECT_EQ(Sale::GetPackIndex(), index);
    }
    Configure("WEEKEND_LOOP_PACK_DATA", "7-8");
    EXPECT_FALSE(Sale::CanBuy());
}

// On whichever device, and only in the sale in which it was ordered.
TEST_F(OffersTest, WhatIsSoldOnceIsNotForSaleInAnotherRecord) {
    // Taking over a record must not really restart the game or cut the link while the test goes
    // on, so both hooks do nothing.
    const StandIn restarts(AppShell::restartGame, [] {}), disconnects(ServerLink::disconnect, [] {});
    using Sale = WeekendLoopPackService;
    // Brings a newcomer's record at level 31, always for the same code. It holds no purchases of
    // its own, so an offer that stays closed after this is closed by what was carried over.
    const auto takeOver = [] {
        const ClientData other = Player().DataNewUser();
        other.userData->code = 7;
        other.gameData->level = 31;
        Player().UpdateAllDataFromServer(other);
        Player().SetLoginSuccess(true);
        Sale::CheckAndRenewPackData();
    };
    TestStore store;
    GoTo(DateTime(2026, 3, 21));  // a Saturday
    takeOver();
    Purchaser::Instance();
    Run(0.2);
    EXPECT_TRUE(Sale::CanBuy());
    EXPECT_TRUE(PiggyBankController::IsShowPiggyBank());
    Purchaser::Buy(Sale::GetPackIAPKeyByPackIndex(1));
    Purchaser::Buy("piggy_bank_3_99");
    // The first turn looks right after the purchases, the second after another record has replaced
    // the one that held them.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Sale::CanBuy());
        EXPECT_FALSE(PiggyBankController::IsShowPiggyBank());
        takeOver();
    }
    GoTo(DateTime(2026, 3, 28, 1));
    Sale::CheckAndRenewPackData();
    EXPECT_TRUE(Sale::CanBuy());
    // Ordered in the sale of 28 March but delivered in that of 4 April. The coins come, yet the
    // pack of the newer sale can still be bought.
    store.waits = true;
    Purchaser::Buy(Sale::GetPackIAPKeyByPackIndex(1));
    GoTo(DateTime(2026, 4, 4, 1));
    Sale::CheckAndRenewPackData();
    const int coins = Player().Coin();
    store.Deliver();
    EXPECT_GT(Player().Coin(), coins);
    EXPECT_TRUE(Sale::CanBuy());
}

TEST_F(OffersTest, TheSuperOfferEndsWithItsTimeOrAPurchase) {
    using Offer = SuperOfferController;
    GoTo(DateTime(2026, 3, 16, 10));
    EXPECT_TRUE(Offer::IsOffer());
    // From ten in the morning 14 hours are left of this day, and 14 whole days follow. The first
    // day counts in full, so with 3 configured it is 14 hours and two days. The ten seconds allow
    // for the clock that goes on.
    EXPECT_NEAR(double(Offer::GetTimeLeft()), 14.0 * 86400 + 14 * 3600, 10);
    Configure("SUPER_OFFER_TIME_OFFER", "3");
    EXPECT_NEAR(double(Offer::GetTimeLeft()), 2.0 * 86400 + 14 * 3600, 10);
    // No pack stands out until something was paid. The one for 19.99 then makes it the second,
    // index 1.
    EXPECT_EQ(Offer::HighlightedPack(), -1);
    Paid("medium_pack_19_99");
    EXPECT_EQ(Offer::HighlightedPack(), 1);
    Paid("super_offer_pack_4_99");
    EXPECT_FALSE(Offer::IsOffer());
}

TEST_F(OffersTest, TheShopShowsAllTimedOffersAlsoToWhoPaysALot) {
    // Each id is followed by a space, the last one too, which is why the expected texts end with
    // one.
    const auto ids = [] {
        std::string all;
        for (const Product* product : MiniPackController::Packs()) all += product->id + ' ';
        return all;
    };
    GoTo(DateTime(2026, 3, 21));  // a Saturday
    EXPECT_EQ(ids(), "weekend_loop_pack_2_99 super_offer_pack_4_99 ");
    Paid("xl_pack_89_99");
    // The first list has already settled this sale's index. It is taken back to -1, so that the
    // next list chooses with the large purchase in mind.
    WeekendLoopPackService::CurrentData()->packIndex = -1;
    EXPECT_EQ(ids(), "super_offer_pack_29_99 weekend_loop_pack_59_99 ");
}

TEST_F(OffersTest, TheShopHasEachCardOnceAlsoAfterTheLastTimedOffer) {
    GoTo(DateTime(2026, 3, 21));  // a Saturday
    GameObject* canvas = GameObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    auto* shop = Templates::Create<IAPShopController>("shop/list", canvas);
    shop->isFull = true;
    // Counts what lies in the coin list after a full refresh and some frames.
    const auto cards = [&] {
        shop->OnRefresh();
        Run(0.1);
        return shop->coins->Children().size();
    };
    const std::size_t before = cards();
    // The timed packs must be on show at first. Otherwise the second count, taken when both are
    // gone, would prove nothing.
    ASSERT_TRUE(FindFirst<MiniPackController>());
    Paid("super_offer_pack_4_99");
    WeekendLoopPackService::CurrentData()->buy = true;
    EXPECT_EQ(cards(), before);
}

TEST_F(OffersTest, TheWeekendsCardLooksLikeThatWeeksPopup) {
    struct Case {
        int day;  // a Saturday
        const char *mascot, *gift;
    };
    // With no days configured the super offer is out of the way and can't take the place of the
    // weekend's card.
    Configure("SUPER_OFFER_TIME_OFFER", "0");
    Paid("remove_ads_7_99");
    Paid("beginner_pack_2_99");  // now the small shop has room for the card
    GameObject* canvas = GameObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    auto* shop = Templates::Create<IAPShopController>("shop/list", canvas);
    // Three Saturdays in a row, each with a look of its own, and each seen in the small shop and
    // in the carousel. The same shop is refreshed every time, so nothing of the week before may
    // stay on the card.
    for (const Case& one : {Case{7, "", "PinkBox"}, Case{14, "coin", "RedBox"}, Case{21, "hard", "BlueBox"}})
        for (bool isInCarousel : {false, true}) {
            SCOPED_TRACE(testing::Message() << one.day << (isInCarousel ? " in the carousel" : ""));
            GoTo(DateTime(2026, 3, one.day, 1));
            WeekendLoopPackService::CheckAndRenewPackData();
            shop->isFull = isInCarousel;
            shop->OnRefresh();
            Run(0.1);
            const auto* card = shop->offers->GetComponentInChildren<PackUIBase>();
            // Ends the test here if the card or its mascot is missing, since the lines below reach
            // into both.
            ASSERT_TRUE(card && card->Owner().Find("Card/Hero/Mascot"));
            EXPECT_EQ(card->gift->skin, one.gift);
            EXPECT_EQ(card->Owner().Find("Card/Hero/Mascot")->GetComponent<Figure>()->skin, one.mascot);
        }
}

TEST_F(OffersTest, ThePiggyBankFillsAndIsOfferedTwice) {
    using Piggy = PiggyBankController;
    GoTo(DateTime(2026, 3, 16, 10));
    PiggyBankData& data = Player().Events().piggyBankData;
    // Shows the popup anew each time, because the old price is switched on or off only then.
    const auto showsOldPrice = [&popup = Popups::Get<PiggyBankPopup>()] {
        popup.OnShow();
        return popup.fullPriceTmp->Owner().IsActive();
    };
    // The first round sells at 3.99, the second at 2.99, and only the second may show an old
    // price, once the bank is full.
    for (int offer = 0; offer < 2; ++offer) {
        Piggy::CheckAndResetData(true);
        EXPECT_EQ(IAPKey::IdOf(Product::Family::PiggyBank, Piggy::ProductIndex()), offer ? "piggy_bank_2_99" : "piggy_bank_3_99");
        EXPECT_FALSE(showsOldPrice()) << "nothing is for sale yet";
        for (int win = 0; win < 9; ++win) Piggy::ClaimPiggyBankCoin(false);
        EXPECT_EQ(showsOldPrice(), offer == 1);
        EXPECT_EQ(data.progress, 8000);
        EXPECT_TRUE(Piggy::IsOfferOpen());
        EXPECT_TRUE(Piggy::IsShowPiggyBank());
        // The first offer is over on the 20th and the second on the 27th. The next rounds begin on
        // the 23rd and the 30th, and on the 30th there is no third one.
        GoTo(DateTime(2026, 3, 20 + offer * 7));
        EXPECT_FALSE(Piggy::IsShowPiggyBank()) << "a pause";
        GoTo(DateTime(2026, 3, 23 + offer * 7, 10));
    }
    Piggy::CheckAndResetData(true);
    EXPECT_FALSE(Piggy::IsShowPiggyBank()) << "never again";
}

TEST_F(OffersTest, CoinsForNothingComeAfterAPause) {
    using namespace FreeCoins;
    using enum FreeCoins::Kind;
    GoTo(DateTime(2026, 3, 16, 12));
    // The first is switched off by its leading 0, the second lacks its last part. Both close the
    // offer.
    for (const char* closed : {"0_100_120", "1_50"}) {
        Configure("FREE_GOLD_PACK_V2_CONFIG", closed);
        EXPECT_FALSE(CanClaim()) << closed;
    }
    // An amount that can't be read does not close it: the built-in 100 coins are paid instead. The
    // last part is the pause in minutes, so a claim at 12:00 opens the next one at 13:00.
    Configure("FREE_GOLD_PACK_V2_CONFIG", "1_abc_60");
    EXPECT_TRUE(CanClaim());
    const int coins = Player().Coin();
    Claim(AtOnce);
    EXPECT_EQ(Player().Coin(), coins + 100);
    EXPECT_FALSE(CanClaim());
    GoTo(DateTime(2026, 3, 16, 12, 59));
    EXPECT_FALSE(CanClaim());
    GoTo(DateTime(2026, 3, 16, 13, 0, 10));
    EXPECT_TRUE(CanClaim());

    Configure("FREE_GOLD_PACK_NEW", "1__30_3");
    EXPECT_EQ(Coins(ForAnAd), 100) << "what isn't there is the built-in one";
    // 200 coins, a pause of 30 minutes and three claims before it.
    Configure("FREE_GOLD_PACK_NEW", "1_200_30_3");
    for (int left : {3, 2, 1}) {
        EXPECT_EQ(ClaimsForAds().left, left);
        // There is no wait between the three claims; the half hour begins only after the last.
        // They bring 600 coins, with the 100 from before 700.
        EXPECT_EQ(SecondsLeft(ForAnAd), 0);
        Claim(ForAnAd);
    }
    EXPECT_EQ(Player().Coin(), coins + 700);
    EXPECT_NEAR(double(SecondsLeft(ForAnAd)), 1800, 5);
    // Presses the button and gives back the text of the toast that comes up, or an empty text if
    // there is none.
    const auto toast = [] {
        Notify& notify = *Templates::Create<Notify>("app/notify");
        Templates::Create<FreeCoinShopPack>("shop/free_coins_for_ad")->OnClaimButtonClick();
        Run(0.2);
        const auto* cell = notify.GetComponentInChildren<ToastCell>();
        return cell ? std::string(cell->txtContent->text) : "";
    };
    // The last claim was at 13:00:10, so 20 seconds are missing here, and they are rounded up to a
    // whole minute.
    GoTo(DateTime(2026, 3, 16, 13, 29, 50));
    EXPECT_EQ(toast(), "Please wait 1 minute<br>before claiming again") << "in the last one, too";
    GoTo(DateTime(2026, 3, 16, 13, 31));
    EXPECT_EQ(SecondsLeft(ForAnAd), 0);
    Claim(ForAnAd);
    // After the pause all three claims are there again, and one of them was just used.
    EXPECT_EQ(ClaimsForAds().left, 2);
}

TEST_F(OffersTest, TheSmallShopStandsAroundWhatWasPaid) {
    const auto ids = [](const std::vector<const Product*>& products) {
        std::string all;
        for (const Product* product : products) all += product->id + ' ';
        return all;
    };
    // The number asked for is that of the bundles. The coin packs are three here, too.
    EXPECT_EQ(ids(ShopSelection::Mini(2).bundles), "remove_ads_9_99 beginner_pack_2_99 ");
    EXPECT_EQ(ids(ShopSelection::Mini(3).bundles), "remove_ads_9_99 beginner_pack_2_99 small_pack_9_99 ");
    EXPECT_EQ(ids(ShopSelection::Mini(2).coins), "coin_pack_2_99 coin_pack_4_99 coin_pack_9_99 ");
    Paid("small_pack_9_99");
    // After a payment of 9.99 the coin pack of that price gives way to the next dearer one.
    EXPECT_EQ(ids(ShopSelection::Mini(2).coins), "coin_pack_2_99 coin_pack_4_99 coin_pack_19_99 ");
    Paid("beginner_pack_2_99");
    Paid("large_pack_44_99");
    // This mark takes the packs that remove ads out of the choice. The highest payment is then
    // 44.99, so 19.99 and 89.99 are shown, and what was bought isn't offered again.
    Preferences::SetInt("RemoveAds", 1);
    EXPECT_EQ(ids(ShopSelection::Mini(2).bundles), "medium_pack_19_99 xl_pack_89_99 ") << "the nearest below and above";
}

}  // namespace
