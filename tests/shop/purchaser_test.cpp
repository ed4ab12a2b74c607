/*
 * Follows purchases from the order to the grant, the save and the confirmation, with a test store
 * that can decline, wait, defer or report something again. A transaction stays in the store's open
 * list until it is confirmed, and confirming needs a login, so an empty list means that all is
 * settled. The store outlives a restart of the game within a test, and what is still open there is
 * delivered to the new Purchaser. Other tests replace the player's record in between, or look at
 * the counts of shown offers and at the popup for what was bought.
 */
#include "shop/purchase/purchaser.h"

#include "app/popups/popups_loader.h"
#include "app/rewards/reward_ui_base.h"
#include "../net/notebook.h"
#include "data/neighbours.h"
#include "engine/core/templates.h"
#include "engine/ui/text.h"
#include "foundation/codec/json_compress.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/text/number_formatter.h"
#include "shop/purchase/purchase_log.h"
#include "shop/screens/pack_ui.h"
#include "shop/screens/purchase_popups.h"
#include "services/ads/ads_manager.h"
#include "shop_fixture.h"

using namespace talmo;

namespace {

// Shared by the whole process, as the feature below is made once for all tests. A test that reads
// it has to clear it first.
std::vector<int> granted;  // of the feature's products
// Two products that do not belong to the shop. The index is also the number of rewards: "pass" at
// 0 brings none, "treasure" at 1 brings 7 coins once.
const FeatureProducts feature{{
    .products = {{"pass", "3.99$"}, {"treasure", "4.99$"}},
    .rewards = [](int index) { return std::vector<RewardData>(std::size_t(index), {RewardItemType::Coin, 7}); },
    .onGranted = [](int index) {
        granted.push_back(index);
        // A change in the player's record made during the grant, so that a test can see whether it
        // was saved together with the coins.
        DataManager::Instance().Events().piggyBankData.progress += 1;
    },
}};

class PurchaserTest : public PlayerTest {
protected:
    // The store is a member and so already there when the body runs. The Purchaser that Start
    // creates must find it.
    PurchaserTest() { Start(); }
    static void Start() {
        Player().SetLoginSuccess(true);
        Purchaser::Instance();
        Run(0.2);
    }
    // Ends the game and starts it again in the same process, logged in. What was only in memory,
    // such as waiting callbacks, is gone; the open transactions in the store are not.
    void RestartGame() {
        FrameLoop::Shutdown();
        Start();
    }
    TestStore store;
};

TEST_F(PurchaserTest, EveryProductHasAPriceAndContent) {
    EXPECT_EQ(IAPKey::Products().size(), 36u) << "34 of the shop, 2 of a feature";
    EXPECT_FLOAT_EQ(*IAPKey::TryGetUsdPrice("weekend_loop_pack_0_99"), 0.99f);
    EXPECT_FALSE(IAPKey::TryGetUsdPrice("cake"));
    // The extra is in coins per dollar against the smallest pack: 6000 for 4.99 is about 1202,
    // 3000 for 2.99 about 1003, which is 19.8 percent more. The smallest itself has none.
    EXPECT_NEAR(IAPKey::GetExtra("coin_pack_4_99"), 0.198, 0.001);
    EXPECT_EQ(IAPKey::GetExtra("coin_pack_2_99"), 0);
    // The second amount can't be read, so that pack keeps its built-in one. Measured against a
    // single coin for the first pack its extra would be enormous; it has to be 0 instead.
    Configure("GOLD_PACK_VALUE_CONFIG", "1,x");
    EXPECT_EQ(IAPKey::ToPurchaseRewardData(*IAPKey::Find("coin_pack_4_99"))[0].quantity, 6000) << "the built-in amount";
    EXPECT_EQ(IAPKey::GetExtra("coin_pack_4_99"), 0);
    Configure("GOLD_PACK_VALUE_CONFIG", "3000,7000");
    EXPECT_EQ(IAPKey::ToPurchaseRewardData(*IAPKey::Find("coin_pack_4_99"))[0].quantity, 7000);
    EXPECT_EQ(Purchaser::GetLocalizedPrice("coin_pack_4_99"), "€1,99");
    EXPECT_EQ(Purchaser::GetLocalizedPrice("cake"), "N/A");
}

TEST_F(PurchaserTest, EveryProductCanBeBought) {
    for (const Product& product : IAPKey::Products()) {
        // A skin is bought through BuySkin, which also takes the number of the skin.
        if (product.family == Product::Family::Skin) continue;
        SCOPED_TRACE(product.id);
        const int coins = Player().Coin();
        bool isSold = false;
        Purchaser::Buy(product.id, [&] { isSold = true; });
        Run(0.2);
        EXPECT_TRUE(isSold);
        EXPECT_TRUE(store.open.empty());
        EXPECT_TRUE(Player().HasBoughtIAPKey(product.id));
        // The pass has no rewards at all, and the cheaper removal of ads brings no coins.
        const bool hasCoins = product.id != "pass" && product.id != "remove_ads_7_99";
        EXPECT_EQ(Player().Coin() > coins, hasCoins);
    }
    EXPECT_TRUE(Player().Events().piggyBankData.buy);
}

TEST_F(PurchaserTest, WhatIsPaidForIsGrantedOnce) {
    const int coins = Player().Coin();
    int successes = 0;
    Purchaser::Buy("coin_pack_2_99", [&] { ++successes; });
    EXPECT_EQ(Player().Coin(), coins + 3000);
    // The same transaction once more, as a store does when it missed the confirmation. It is
    // confirmed again but brings nothing.
    store.open.push_back({"coin_pack_2_99", "transaction 1", ""});
    store.Deliver();
    EXPECT_EQ(Player().Coin(), coins + 3000) << "reported again";
    Run(0.2);
    EXPECT_TRUE(store.open.empty()) << "confirmed";
    EXPECT_EQ(successes, 1);

    // A declined order must also forget its callback. Otherwise the purchase from elsewhere, which
    // has the same product, would report a success to someone who was told of a failure.
    store.declines = true;
    Purchaser::Buy("coin_pack_2_99", [&] { ++successes; });
    store.declines = false;
    store.open.push_back({"coin_pack_2_99", "from elsewhere", ""});
    store.Deliver();
    EXPECT_EQ(successes, 1) << "the one who waited was told that it failed";
    EXPECT_EQ(Player().Coin(), coins + 6000);
}

// This device may be lost before the next save.
TEST_F(PurchaserTest, ReachesTheServerAtOnce) {
    std::size_t known = 0;
    const StandIn session(ServerLink::isSessionActive, [] { return true; });
    // Keeps the number of purchases in the record that was pushed last. No frame is run after
    // buying, so the push has to happen within the call itself.
    const StandIn push(ServerLink::pushRecord, [&](const ClientData& record) { known = record.gameData->productPurchased.size(); });
    for (std::size_t count : {1u, 2u}) {
        Purchaser::Buy("coin_pack_2_99");
        EXPECT_EQ(known, count);
    }
}

class OtherRecordTest : public PurchaserTest {
protected:
    // Logs in with a record from elsewhere, at level 40 and with 10 coins. Whatever is above 10
    // afterwards was brought along by purchases.
    static void TakeOver(int code) {
        const ClientData other = Player().DataNewUser();
        other.userData->code = code;
        other.gameData->level = 40;
        other.currency->coin = 10;
        Player().UpdateAllDataFromServer(other);
        Player().SetLoginSuccess(true);
        Run(0.2);
    }
    const StandIn<Hook<void()>> restarts_{AppShell::restartGame, [] {}}, disconnects_{ServerLink::disconnect, [] {}};
};

// The login brings the newer record of another device, or a guest signs in: what was paid for comes into that, too. Who goes
// from one profile to another takes along only what he has bought and not received yet.
TEST_F(OtherRecordTest, GetsWhatWasPaidFor) {
    // Without a login the coins are granted on the device, but the store's transaction stays open
    // until a record from the server has taken them in: 10 and 3000.
    Player().SetLoginSuccess(false);
    Purchaser::Buy("coin_pack_2_99");
    Run(0.2);
    EXPECT_EQ(store.open.size(), 1u) << "not confirmed yet";
    TakeOver(7);
    EXPECT_EQ(Player().Coin(), 3010);
    EXPECT_TRUE(store.open.empty());

    // Each of these records comes with 10 coins and no purchase, once for the same code and once
    // for another. The settled purchase is carried into both, and only once.
    for (const int code : {7, 8}) {
        TakeOver(code);
        EXPECT_EQ(Player().Coin(), 3010) << "confirmed long ago";
        EXPECT_EQ(Player().Game().productPurchased.size(), 1u);
    }
    // Now a named profile is left. Its purchase is confirmed and belongs to it, so the next record
    // keeps its bare 10 coins.
    Player().User().bind_id = "ann";
    TakeOver(9);
    EXPECT_EQ(Player().Coin(), 10);

    Player().User().bind_id = "bob";
    // The same change of profile, but with a purchase that isn't confirmed yet. This one goes
    // along.
    Player().SetLoginSuccess(false);
    Purchaser::Buy("coin_pack_2_99");
    Run(0.2);
    TakeOver(10);
    EXPECT_EQ(Player().Coin(), 3010);
    EXPECT_TRUE(store.open.empty());
}

// A second device may sell it once more before it knows. What was paid is received, but nothing comes of a removal that the
// store has only found again.
TEST_F(OtherRecordTest, KnowsThatAdsAreRemovedAndWhatThatBrought) {
    // The same code as in the TakeOver below, so that one brings a newer record of the same player
    // and not a change to another.
    Player().User().code = 7;
    Purchaser::Buy("remove_ads_9_99");
    Run(0.2);
    Player().SetLoginSuccess(false);
    // A second paid order for the same product. It has a transaction of its own, so its 2000 coins
    // are due as well, which makes 4000.
    Purchaser::Buy("remove_ads_9_99");
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(Player().Coin(), 4000);
        // RestartGame would log in and so confirm. Here the game has to start without a link, and
        // the open transaction must not pay again at any start.
        FrameLoop::Shutdown();
        Purchaser::Instance();
        Run(0.2);
    }
    EXPECT_EQ(store.open.size(), 1u) << "not confirmed without a link";
    store.open.push_back({"remove_ads_7_99", "found again", ""});
    store.Deliver();
    // Removes the device's own mark. That ads are gone must then follow from the purchases in the
    // record.
    Preferences::Delete("RemoveAds");
    EXPECT_TRUE(AdsManager::IsRemoveAds());
    TakeOver(7);
    EXPECT_EQ(Player().Coin(), 4010);
    EXPECT_TRUE(AdsManager::IsRemoveAds());
    EXPECT_TRUE(store.open.empty());
}

// Even if the configuration changes before the player agrees, or before the store delivers.
TEST_F(PurchaserTest, BringsWhatItShowed) {
    store.waits = true;
    GameObject& shop = *GameObject::Create("Shop");
    for (const char* coins : {"7000", "5000"}) {
        // The pack is set up with one amount and the configuration changed to 1 before the button
        // is pressed. Both orders are delivered only after the restart and must bring 7000 and
        // 5000, not what is configured by then.
        Configure("GOLD_PACK_VALUE_CONFIG", coins);
        PackUIBase& pack = *Templates::Create<PackUIBase>("shop/coins", &shop);
        pack.Init(*IAPKey::Find("coin_pack_2_99"));
        EXPECT_EQ(pack.currencyText->text, NumberFormatter::FormatWithSpace(std::atoi(coins)));
        Configure("GOLD_PACK_VALUE_CONFIG", "1");
        pack.OnBuy();
    }
    const int before = Player().Coin();
    RestartGame();
    EXPECT_EQ(Player().Coin(), before + 12000);
}

TEST_F(PurchaserTest, ArrivesAfterARestart) {
    store.waits = true;
    // The store knows only the product. Which skin was meant, number 7, has to be kept by the game
    // until the delivery after the restart.
    Purchaser::BuySkin("qz_skin_4_99", 7, {});
    Purchaser::Buy("remove_ads_9_99", {});
    const int coins = Player().Coin();
    RestartGame();
    EXPECT_EQ(Player().Coin(), coins + 2000);
    EXPECT_TRUE(Player().Game().skinOwned.IsOwned(7));
    EXPECT_EQ(Preferences::GetInt("RemoveAds"), 1);

    // A removal that the store finds again has no order behind it, so it brings no coins a second
    // time.
    store.open.push_back({"remove_ads_9_99", "found again", ""});
    RestartGame();
    EXPECT_EQ(Player().Coin(), coins + 2000) << "ads stay away, the coins came once";
}

TEST_F(PurchaserTest, AFeatureChangesWhatItWantsInTheSameSaveAlsoAtTheNextStart) {
    granted.clear();
    store.waits = true;
    // The callback belongs to the run that ordered. The delivery comes in the next one, where
    // calling it would fail the test.
    Purchaser::Buy("treasure", [] { FAIL() << "nobody waits any more"; });
    const int coins = Player().Coin(), before = Player().Events().piggyBankData.progress;
    RestartGame();
    EXPECT_EQ(granted, std::vector{1});
    // A second restart shows that the grant is remembered and that the feature's own change was
    // saved with it: were only one of them stored, the progress or the coins would be off.
    RestartGame();
    EXPECT_EQ(granted, std::vector{1});
    EXPECT_EQ(Player().Coin(), coins + 7);
    EXPECT_EQ(Player().Events().piggyBankData.progress, before + 1);
}

TEST_F(PurchaserTest, APurchaseOnItsWayIsNotSoldAgainAndBringsAllOfIt) {
    store.defers = true;
    std::vector<std::string> told;
    const SignalToken deferred = Purchaser::onBuyDeferredEvent.Add([&](auto& id) { told.push_back("later " + id); });
    const SignalToken failed = Purchaser::onBuyFailedEvent.Add([&](auto& id) { told.push_back("failed " + id); });
    // Three orders, but only one reaches the store. The second is the same product, the third
    // another one that also removes ads, and both are told that it comes later and not that it
    // failed.
    for (const char* product : {"remove_ads_9_99", "remove_ads_9_99", "remove_ads_7_99"}) Purchaser::Buy(product);
    EXPECT_EQ(told, (std::vector<std::string>{"later remove_ads_9_99", "later remove_ads_9_99", "later remove_ads_7_99"}));
    EXPECT_EQ(store.open.size(), 1u);
    const int coins = Player().Coin();
    RestartGame();
    EXPECT_EQ(Player().Coin(), coins + 2000);
    // The handlers write into a list of this test and have to go before it does.
    Purchaser::onBuyDeferredEvent.Remove(deferred);
    Purchaser::onBuyFailedEvent.Remove(failed);
}

TEST_F(PurchaserTest, CountsOffersOverAllRuns) {
    // A copy, because the counts in the controller go on changing while the totals are compared
    // with these.
    const PackData before = *PurchaseLogController::GetPackData("small_pack_9_99");
    PurchaseLogController::CountDisplay("small_pack_9_99");
    PurchaseLogController::CountDisplay("small_pack_9_99");
    Purchaser::Buy("small_pack_9_99");
    const PackData& pack = *PurchaseLogController::GetPackData("small_pack_9_99");
    EXPECT_EQ(pack.displayed_num, 2);
    // Shown twice, but in one session and on one day: these two count the sessions and days in
    // which it was seen, not the single views.
    EXPECT_EQ(pack.session_displayed, 1);
    EXPECT_EQ(pack.day_displayed, 1);
    EXPECT_EQ(pack.total_buy, before.total_buy + 1);
    EXPECT_EQ(pack.total_success, before.total_success + 1);
    EXPECT_EQ(Player().Game().productPurchased.back().displayed_num, 2);
}

// The server's sums of one player never mix with another's, and nothing replaces them that doesn't hold them.
TEST_F(PurchaserTest, CountsOffersForEachPlayer) {
    // Only the code changes and the event is raised, which is enough to move the counts to another
    // player.
    const auto logIn = [](int code) {
        Player().User().code = code;
        DataManager::OnLoginSuccessEvent.RaiseGuarded();
    };
    const auto receive = [](int shown) {
        LogPackData sums;
        sums.list_pack.push_back({.iapKey = "coin_pack_4_99", .displayed_num = shown});
        PurchaseLogController::GetDataFromServer(JsonCompress::Compress(Json::Write(sums)));
    };
    const auto shown = [] { return PurchaseLogController::GetPackDisplayed("coin_pack_4_99"); };
    WrittenLink link;
    // Gives the number of logs sent over this link so far, not just by this stop. An unchanged
    // number therefore means that nothing was sent.
    const auto stop = [&] {
        FGameObj::OnGameStop.RaiseGuarded();
        Run(2);
        return link.Sent("cs_send_purchase_log").size();
    };
    logIn(101);
    EXPECT_EQ(stop(), 0u) << "the server's sums aren't there yet";
    receive(3);
    // The same sums a second time replace the first, so 3 stays 3 and doesn't become 6.
    receive(3);
    EXPECT_EQ(shown(), 3);
    EXPECT_EQ(stop(), 1u);
    logIn(102);
    // The new player's sums haven't arrived, so his stop sends nothing and the count stays at one.
    // They then stand alone: 50, without the 3 of the player before.
    EXPECT_EQ(stop(), 1u);
    receive(50);
    EXPECT_EQ(shown(), 50);
}

TEST_F(PurchaserTest, WhatWasBoughtStandsInRowsByItsKind) {
    using enum RewardItemType;
    auto& popup = Popups::Get<PurchaseRewardPopup>();
    // Fills the popup and counts the visible entries row by row. A row that is hidden counts as 0,
    // whatever it still holds from the call before.
    const auto rows = [&](const std::vector<RewardData>& rewards) {
        popup.Setup(rewards);
        popup.OnShow();
        std::vector<std::size_t> counts;
        for (const GameObject* row : {popup.coinRow, popup.boosterRow, popup.boosterRow1, popup.powerUpRow, popup.unlimitedLivesRow}) {
            const auto isShown = [](const GameObject* view) { return view->IsActive(); };
            counts.push_back(std::size_t(row->IsActive() ? std::ranges::count_if(row->Children(), isShown) : 0));
        }
        return counts;
    };
    // Five boosters with a quantity stand in rows of three and two. The last one has a quantity of
    // 0 and isn't shown.
    std::vector<RewardData> bundle = {{Coin, 5}, {SizeUp, 1}, {Magnet, 1}, {Compass, 1}, {Freeze, 1}, {SpeedUp, 1}, {Chrono, 0}};
    EXPECT_EQ(rows(bundle), (std::vector<std::size_t>{1, 3, 2, 0, 0}));
    // With both booster rows in use the two unlimited ones share the last row. Without boosters,
    // as in the check after this, each has a row of its own.
    bundle.insert(bundle.end(), {{LivesUnlimited, 60}, {ChronoUnlimited, 30}});
    EXPECT_EQ(rows(bundle), (std::vector<std::size_t>{1, 3, 2, 0, 2})) << "no fifth row";
    EXPECT_EQ(rows({{Coin, 5}, {LivesUnlimited, 60}, {ChronoUnlimited, 30}}), (std::vector<std::size_t>{1, 0, 0, 1, 1}));

    popup.OnClose();
    Run(1);
    // The second call comes while the first is still on show, so it adds to it: 5 and 7 coins make
    // 12, and the magnet stays.
    PurchaseRewardPopup::ShowBought({{Coin, 5}, {Magnet, 1}});
    PurchaseRewardPopup::ShowBought({{Coin, 7}});
    EXPECT_EQ(popup.coinReward->txtQuantity->text, "12") << "what arrives together is shown together";
    EXPECT_TRUE(popup.boosterRow->IsActive());
}

}  // namespace
