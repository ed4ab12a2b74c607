// That each ad pays once or not at all, and never costs the player anything.
#include "ads_fixture.h"

#include "foundation/text/any_text.h"
#include "services/ads/ads_recommend_popup.h"
#include "services/ads/mediation/log_firebase.h"
#include "services/ads/native/zorin_ad_manager.h"
#include "services/ads/network/stand_in_ad.h"
#include "services/analytics/orlek_firebase.h"
#include "services/start/outside_services.h"

namespace talmo {
namespace {

using namespace AdsManager;
using enum InterAdsType;
using enum RewardAdsType;

using Ads = AdsTest;

TEST_F(Ads, ARewardIsPaidOnceWhenItWasEarned) {
    struct Case {
        const char* what;
        std::function<void(TestNetwork&)> watch;
        int pays;
    };
    // Each watch plays the network's part between showing and the payout, and pays is how often
    // the callback may run. The order of reward and end isn't fixed, so both are tried.
    const Case cases[] = {
        {"seen to its end", [](auto& ad) { ad.Earn(); ad.Close(); }, 1},
        {"closed early", [](auto& ad) { ad.Close(); }, 0},
        {"the reward comes after the end", [](auto& ad) { ad.Close(); Run(0.5); ad.Earn(); }, 1},
        {"told twice", [](auto& ad) { ad.Earn(); ad.Earn(); ad.Close(); ad.Close(); }, 1},
        {"the app was left in the middle", [](auto& ad) {
            FrameLoop::SetAppPaused(true);
            Run(60);
            FrameLoop::SetAppPaused(false);
            Run(1);
            ad.Earn();
            ad.Close();
        }, 1},
    };
    Start();
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        int paid = 0;
        ASSERT_TRUE(IsVideoRewardAvailable());
        ShowVideoReward(Victory_RW, [&] { ++paid; }, "Here", 6);
        EXPECT_EQ(paid, 0);
        EXPECT_EQ(Time::Scale(), 0) << "the level waits";
        one.watch(*network);
        // The payout may take some frames after the end of the ad, so it is checked only after a
        // short run.
        Run(0.3);
        EXPECT_EQ(paid, one.pays);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_FALSE(ZorinAdOverlay::IsShown());
        // Gives the mediation time to load again, as the next case asserts at its start that a
        // video is available.
        Run(2);
    }
    // Four of the five cases earned their reward. The video closed early isn't counted, and the
    // one told twice counts once.
    EXPECT_EQ(Player().Game().loginAndSessionData.rwAd, 4);

    // An ad that can't be displayed pays nothing, but the overlay goes and time runs again, as
    // after any other end.
    network->isBroken = true;
    int paid = 0;
    ShowVideoReward(Victory_RW, [&] { ++paid; }, "Here", 6);
    Run(0.3);
    EXPECT_EQ(paid, 0);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(ZorinAdOverlay::IsShown());
}

TEST_F(Ads, AVideoThatNeverAnswersGivesTheScreenBack) {
    Start();
    network->isSilent = true;
    int paid = 0;
    ShowVideoReward(Victory_RW, [&] { ++paid; }, "Here", 6);
    // After 5.5 seconds without an answer the overlay is gone and the level runs on. The signals
    // that follow arrive only after that: the video shows, closes, and its reward comes twice. The
    // player is still paid, and once.
    Run(5.5);
    EXPECT_FALSE(ZorinAdOverlay::IsShown());
    EXPECT_EQ(Time::Scale(), 1);
    network->Of(AdFormat::Rewarded).displayed(network->shown);
    network->Close();
    Run(0.5);
    network->Earn();
    network->Earn();
    EXPECT_EQ(paid, 1) << "however late";
}

TEST_F(Ads, AnInterstitialAlwaysLetsTheGameGoOn) {
    int closed = 0;
    const auto next = [&] { ++closed; };
    // The number closed is the point of the whole test: each show has to call back exactly once,
    // whatever the network does. Before the start there is nothing to wait for, so the call comes
    // at once.
    ShowInterNow(next, 6, "Here");
    EXPECT_EQ(closed, 1) << "the network hasn't started";

    // Set before Start(), since that is when the first loads run and have to fail.
    network->empty = {"ia", "ib"};
    Start();
    ShowInterNow(next, 6, "Here");
    EXPECT_EQ(closed, 2) << "nothing loaded";

    network->empty.clear();
    network->revenues = {{"ia", 0}, {"ib", 0}};
    // Long enough for the units that failed to be tried again, ia after 10 seconds. Both now bring
    // 0, and ia, the first of them, is shown.
    Run(25);
    ShowInterNow(next, 6, "Here");
    EXPECT_EQ(closed, 2);
    EXPECT_EQ(network->shown.adUnitId, "ia") << "one that brings nothing is better than a black screen";
    network->Close();
    EXPECT_EQ(closed, 3) << "in the same frame";
    // A second report of the same end must not let the game go on twice.
    network->Close();
    EXPECT_EQ(closed, 3);

    Run(2);
    network->isBroken = true;
    ShowInterNow(next, 6, "Here");
    EXPECT_EQ(closed, 4);
    EXPECT_FALSE(ZorinAdOverlay::IsShown());

    Run(2);
    // The game waits a while for a silent network: at 4.5 seconds nothing is called yet, at 5.5 it
    // has gone on. When the ad shows up after that, time stops and starts again with it, but the
    // callback isn't run a second time.
    network->isBroken = false, network->isSilent = true;
    ShowInterNow(next, 6, "Here");
    EXPECT_EQ(closed, 4);
    Run(4.5);
    EXPECT_EQ(closed, 4) << "it may still come";
    Run(1);
    EXPECT_EQ(closed, 5);
    EXPECT_FALSE(ZorinAdOverlay::IsShown());
    network->Of(AdFormat::Interstitial).displayed(network->shown);
    EXPECT_EQ(Time::Scale(), 0) << "it comes after all";
    network->Close();
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(closed, 5);

    // With ads removed the callback still runs at once, otherwise the game would hang after a won
    // level. Banners are off too, while rewarded videos remain, being the player's own choice.
    Player().Game().forceRemoveAds = true;
    ShowInterstitial(Win_Level_IV, next, "Here", 6, true);
    EXPECT_EQ(closed, 6);
    EXPECT_FALSE(CanShowBanner());
    EXPECT_TRUE(CanShowRewardNow(Victory_RW)) << "who wants to see one still may";
    // An empty callback is allowed. The line passes when nothing is thrown.
    ShowInterNow({}, 6, "Here");
}

TEST_F(Ads, TheFloorThatBringsMostIsShown) {
    network->revenues = {{"ra", 0.002}, {"rb", 0.005}};
    Start();
    std::vector<std::string> shown;
    // Both units are loaded at the start. The first show takes rb with 0.005, and as that uses it
    // up, the second one 0.2 seconds later takes ra with 0.002.
    for (int i = 0; i < 2; ++i) {
        ShowVideoReward(Victory_RW, {}, "Here", 6);
        shown.push_back(network->shown.adUnitId);
        network->Close();
        Run(0.2);
    }
    EXPECT_EQ(shown, (std::vector<std::string>{"rb", "ra"}));
}

TEST_F(Ads, AFailedLoadIsTriedAgainOnItsOwnSchedule) {
    network->empty = {"ra"};
    network->throwing = {"rb"};
    Start();
    Run(59);
    std::map<std::string, std::vector<int>> times;
    // Times are counted from the first load of all and rounded to whole seconds, so the length of
    // a frame doesn't matter.
    for (const auto& [unit, time] : network->loads) times[unit].push_back(int(std::round(time - network->loads[0].second)));
    // The waits are 10 and 20 seconds, and the last one repeats: 0, 10, 30, 50. The next try would
    // come at 70, after the run has ended.
    EXPECT_EQ(times["ra"], (std::vector<int>{0, 10, 30, 50}));
    // A load that throws must not break its schedule. With 5 seconds between tries about twelve
    // fit into the run, and ten are asked for to leave some room.
    EXPECT_GE(times["rb"].size(), 10u);
    EXPECT_FALSE(IsVideoRewardAvailable()) << "a loaded interstitial doesn't count";
    EXPECT_TRUE(IsInterstitialAvailable());
}

TEST_F(Ads, ABannerShowsAsSoonAsItIsLoaded) {
    network->empty = {"talmo-banner"};
    Start();
    // The wish to show is remembered. The banner isn't there yet, and once a later try has loaded
    // it, it appears without a second call.
    OrlekMediation::ShowBanner();
    EXPECT_FALSE(network->isBannerShown);
    network->empty.clear();
    Run(6);
    EXPECT_TRUE(network->isBannerShown);
    SetRemoveAds();
    EXPECT_FALSE(network->isBannerShown);
}

TEST_F(Ads, OneAdGreetsThePlayerWhoWasAway) {
    int greetings = 0;
    network->Of(AdFormat::AppOpen).displayed.Add([&](const AdOffer&) { ++greetings; });
    const auto comeBack = [](bool wasAway) {
        // A return without a pause before it is no absence, so it must not bring an ad.
        if (wasAway) FrameLoop::SetAppPaused(true);
        FrameLoop::SetAppPaused(false);
        Run(1);
    };
    Start();
    comeBack(false);
    EXPECT_EQ(greetings, 0) << "his window is just no longer maximised";
    comeBack(true);
    EXPECT_EQ(greetings, 1);
    // Showing has used the ad up, so it is made ready again by hand. What holds the second
    // greeting back is then the open ad, not the lack of another.
    network->ready.insert("talmo-app-open");
    comeBack(true);
    EXPECT_EQ(greetings, 1) << "none opens over another";
    network->Close();
    EXPECT_EQ(greetings, 1) << "nor after it";
    EXPECT_EQ(Time::Scale(), 1);

    for (int expected : {2, 3}) {
        comeBack(true);
        EXPECT_EQ(greetings, expected) << "the next one was loaded meanwhile";
        network->Close();
    }
}

TEST_F(Ads, EachPlaceForAdsOfOurOwnIsKeptReadyWhereItIsSwitchedOn) {
    Value::Map config;
    // Rewarded isn't named at all and adBreak is switched off, so both have to be missing from the
    // result, one by absence and one by its switch.
    config["moMulZorinAdsConfigs"] = R"({"interstitial": {"isEnable": true, "adIds": ["a"]}, "collapsible": {"isEnable": true, "adIds": ["c"]},
        "aoa": {"isEnable": true, "adIds": ["o"]}, "adBreak": {"isEnable": false, "adIds": ["b"]}})";
    Start(config);
    Run(8);
    std::string ready;
    for (const auto type : {ZorinAdType::Interstitial, ZorinAdType::Rewarded, ZorinAdType::Collapsible, ZorinAdType::Aoa, ZorinAdType::AdBreak})
        if (ZorinAdManager::Instance().IsNativeReady(type)) ready += std::string(NameOf(type)) + " ";
    EXPECT_EQ(ready, "Interstitial Collapsible Aoa ");
}

TEST_F(Ads, AnAdOfOurOwnFollowsWhereItIsSwitchedOn) {
    Value::Map config;
    config["moMulZorinAdsConfigs"] = R"({"rewarded": {"isEnable": true, "adIds": ["one"]}})";
    std::vector<std::string> payments;
    // Collects the log lines that mention the native format, which here are the reports of revenue
    // for the ad of our own.
    const Log::Sink log([&](const LogLine& line) {
        if (line.text.find("\"native\"") != line.text.npos) payments.push_back(line.text);
    });
    Start(config);
    Run(8);
    int paid = 0;
    ShowVideoReward(Victory_RW, [&] { ++paid; }, "Here", 6);
    // The reward is earned in the network's video, but the payout waits until the ad that follows
    // it has been closed too. Until then paid stays 0 and time stands still.
    network->Earn();
    EXPECT_TRUE(payments.empty()) << "it is only loaded";
    network->Close();
    Run(1);
    auto* own = FindFirst<StandInAd>(false);
    ASSERT_TRUE(own);
    EXPECT_FALSE(ZorinAdOverlay::IsShown());
    EXPECT_EQ(Time::Scale(), 0);
    // Losing and regaining the focus, as happens when another window comes forward, must neither
    // close the ad nor pay the reward.
    FrameLoop::SetAppFocus(false);
    FrameLoop::SetAppFocus(true);
    Run(2);
    EXPECT_EQ(paid, 0);
    own->Close();
    Run(0.5);
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(Time::Scale(), 1);
    const std::vector<std::string> once = {
        R"([Analytics] ad_impression {"ad_platform":"AdMob","ad_source":"Stand-in","ad_unit_id":"one",)"
        R"("ad_format":"native","currency":"USD","value":0.0015})",
        R"([Attribution] ad revenue {"network":"Stand-in","mediation":"googleadmob","currency":"USD","revenue":0.0015,)"
        R"("details":{"ad_unit":"one","ad_type":"native","placement":"zorin_rewarded"}})"};
    // One impression gives two reports, one to analytics and one to attribution, in this order and
    // with the same value. Any repeat would make the lists differ.
    EXPECT_EQ(payments, once);
}

TEST_F(Ads, TheStandInEarnsItsRewardAfterAWhile) {
    int earned = 0;
    StandInAd& ad = StandInAd::Open(true);
    ad.OnEarned.Add([&] { ++earned; });
    // The reward falls between the fourth and the sixth second. It is told by itself, before the
    // ad is closed.
    Run(4);
    EXPECT_EQ(earned, 0);
    Run(2);
    EXPECT_EQ(earned, 1);
    EXPECT_TRUE(ad.earned->IsActive());
    ad.Close();
    Run(0.2);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(Ads, ThePopupBeforeAdsComesTwiceInAll) {
    auto& shown = Player().Game().adsRecommend;
    // Adds the level only when the popup would come, as the list of past showings is what the rule
    // goes by. Hence 15 is refused the second time, and 90 is refused once the list holds 15 and
    // 50.
    const auto comesAt = [&](int level) {
        Player().Game().level = level;
        if (!AdsRecommendPopup::IsShowAdsRcm()) return false;
        shown.push_back(level);
        return true;
    };
    EXPECT_FALSE(comesAt(14));
    EXPECT_TRUE(comesAt(15));
    EXPECT_FALSE(comesAt(15));
    EXPECT_TRUE(comesAt(50));
    EXPECT_FALSE(comesAt(90));
    shown.clear();
    // The list of showings is empty again, yet 15 is refused. One level that can't be read makes
    // the configured list useless, even for those before it.
    Configure("ADS_LEVEL_RECOMMEND", "15,x");
    EXPECT_FALSE(comesAt(15));
}

// --- Thresholds of revenue

TEST_F(Ads, RevenueThresholdsTellTheirEvents) {
    Value::Map config;
    config["dataTachiV2"] = R"({"key": "1", "dct_data_tachi_v2": {"two": 0.01}})";
    // One configuration that can't be read must not keep the other two from working.
    config["dataBambo"] = "no configuration";
    config["dataTachiV3"] = R"({"key": "1", "dct_data_tachi_v3": {"low": 0.01, "high": 0.02}})";
    Configure(config);
    // This switch is static and is set back below, so that other tests don't start with it on.
    OrlekFirebase::isInitialize = true;
    std::vector<std::string> told;
    const SignalToken token = OutsideAnalytics::OnEvent.Add([&](const OutsideEvent& event) {
        // The value is cut to five characters, so the last digits of a float sum don't decide the
        // comparison.
        told.push_back(event.name + ' ' + ToText(float(event.values.Find("value")->AsFloat())).substr(0, 5));
    });
    // The sum runs 0.004, 0.008, 0.012, 0.016, 0.020. It first passes 0.01 at the third call,
    // hence the 0.012, and reaches the 0.02 of high only at the fifth, so high comes last.
    for (int i = 0; i < 5; ++i) LogFirebase::AddValue(0.004);
    // The listener writes to a local list, so it has to be gone before the test returns.
    OutsideAnalytics::OnEvent.Remove(token);
    OrlekFirebase::isInitialize = false;
    EXPECT_EQ(told, (std::vector<std::string>{"two 0.01", "low 0.012", "low 0.01", "two 0.01", "low 0.01", "high 0.020"}));
}

}  // namespace
}  // namespace talmo
