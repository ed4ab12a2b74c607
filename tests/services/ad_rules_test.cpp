// When ads may show.
#include "ads_fixture.h"

#include "data/neighbours.h"
#include "services/ads/segment_strategy_manager.h"

namespace talmo {
namespace {

using namespace AdsManager;
using enum InterAdsType;
using enum RewardAdsType;
using enum SegmentEnum;

struct AdRulesTest : AdsTest {
    AdRulesTest() { Start(); }
    void BeginLevels(int count) { for (int i = 0; i < count; ++i) PlayNewLevel(); }
    void ShowOne() {
        // The ad is closed by hand, since the network keeps it open until told. The two seconds
        // that follow already count towards the distance to the next one, which is why the cases
        // below subtract them.
        ShowInterNow({}, 6, "Here");
        network->Close();
        Run(2);
    }
    void Be(SegmentEnum segment, int level = 6) {
        Player().SetSegmentType(segment);
        Player().Game().level = level;
    }
};

TEST_F(AdRulesTest, InterstitialsKeepTheirDistance) {
    struct Case {
        SegmentEnum segment;
        int level, levelsBegun;
        double seconds;
        bool may;
    };
    // The rows try one condition after another: the level (4 against 5), the time since the last
    // ad (170 against 200 seconds) and the levels begun since then (0 against 1). The segments
    // differ too: 130 seconds are enough for IAA_User_Type_1, while Whale_Payers need two levels.
    const Case cases[] = {
        {IAA_User_Type_0, 4, 1, 200, false}, {IAA_User_Type_0, 5, 1, 200, true},
        {IAA_User_Type_0, 6, 1, 170, false}, {IAA_User_Type_0, 6, 0, 200, false},
        {IAA_User_Type_1, 6, 1, 130, true},  {Whale_Payers, 6, 1, 200, false},
        {Whale_Payers, 6, 2, 200, true},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(std::string(NameOf(one.segment)) + ' ' + std::to_string(one.level) + ' ' + std::to_string(one.seconds));
        // Each case begins with an ad of its own, so time and levels are counted from there and
        // not from the case before.
        ShowOne();
        Be(one.segment, one.level);
        BeginLevels(one.levelsBegun);
        Run(one.seconds - 2);
        EXPECT_EQ(CanShowInterNow(Win_Level_IV), one.may);
    }
    EXPECT_TRUE(CanShowInterNow(Win_Level_IV, true));
    ShowOne();
    EXPECT_FALSE(CanShowInterNow(Win_Level_IV));
    // The flag lifts the distance altogether: the question refused a line earlier is now granted,
    // though no time has passed and no level has begun.
    Player().User().testing_ignore_iaa = true;
    EXPECT_TRUE(CanShowInterNow(Win_Level_IV));
}

TEST_F(AdRulesTest, TheFirstOnesOfAPlayWindowHaveRulesOfTheirOwn) {
    Configure("FIRST_INTER_CONFIG", "0#0#0|0#0#0|0#0#0|0#0#0|10#0#2");
    Be(IAA_User_Type_0);
    SetInter_ShowTimes(0);
    std::vector<bool> may;
    // Each round leaves 17 seconds and one level after its ad. That is enough after the first ad
    // of the window but not after the second and third, so the rule depends on how many were
    // shown.
    for (int i = 0; i < 3; ++i) {
        ShowOne();
        BeginLevels(1);
        Run(15);
        may.push_back(CanShowInterNow(Win_Level_IV));
    }
    EXPECT_EQ(may, (std::vector<bool>{true, false, false}));

    EXPECT_EQ(Inter_ShowTimes(), 3);
    // The start of the window is overwritten directly, behind the setter's back. The count of 3 is
    // still stored, but without a readable start it no longer holds.
    Preferences::SetText("Inter_ShowTimes_LastUpdated", "some day in May");
    EXPECT_EQ(Inter_ShowTimes(), 0) << "an unreadable start is a window that is over";
    SetInter_ShowTimes(2);
    // The window has ended by 121 minutes, and the count of 2 goes with it without anyone setting
    // it back.
    Run(121 * 60);
    EXPECT_EQ(Inter_ShowTimes(), 0);
}

TEST_F(AdRulesTest, BoosterVideosAreCountedByLevel) {
    Be(IAA_User_Type_0);
    BeginLevels(1);
    // The two kinds take turns, five videos each, yet Magnet is refused after the tenth. So
    // boosters share one count for the level. None of these videos earned its reward, so showing
    // one is what counts. Victory_RW stays open, and beginning a level opens the boosters again.
    for (int i = 0; i < 10; ++i) {
        ASSERT_TRUE(CanShowRewardNow(Booster_Magnet_RW));
        ShowVideoReward(i % 2 ? Booster_Magnet_RW : Booster_SpeedUp_RW, {}, "Here", 6);
        network->Close();
        Run(1);
    }
    EXPECT_FALSE(CanShowRewardNow(Booster_Magnet_RW));
    EXPECT_TRUE(CanShowRewardNow(Victory_RW));
    BeginLevels(1);
    EXPECT_TRUE(CanShowRewardNow(Booster_Magnet_RW));
}

TEST_F(AdRulesTest, CampaignsHaveRulesOfTheirOwn) {
    Be(IAA_User_Type_0);
    // A campaign alone changes nothing. Only when the configured list names it, as 12 stands in
    // "11,12", do its rules apply: no banner and no Victory_RW, while videos for lives remain.
    Player().ThirdParty().appsflyer_data.appsflyerCampaignID = "12";
    EXPECT_EQ(GetCampaignIDType(), CampaignIDType::None);
    EXPECT_TRUE(CanShowRewardNow(Victory_RW));
    Configure("LIST_CP_ID_IAP", "11,12");
    EXPECT_EQ(GetCampaignIDType(), CampaignIDType::IAP);
    EXPECT_FALSE(CanShowRewardNow(Victory_RW));
    EXPECT_FALSE(GetBannerAllowByCampaignID());
    EXPECT_TRUE(CanShowRewardNow(Refill_1_Lives_RW));
}

TEST_F(AdRulesTest, AFaultInTheRulesLeavesThoseBeforeIt) {
    // The first entry has five fields, the second stops after four, before the level to unlock.
    // The check at level 4 shows that Whale_Payers then aren't held back by their level, while the
    // break doesn't undo what was read earlier.
    Configure("ADS_LIMIT_CONFIG", "10#0#180#1#5|10#0#180#0");
    Be(Leviathan_Payers, 4);
    EXPECT_FALSE(CanShowInterNow(Win_Level_IV));
    Be(Whale_Payers, 4);
    BeginLevels(2);
    EXPECT_TRUE(CanShowInterNow(Win_Level_IV)) << "its level to unlock is missing";
}

// --- Segments

TEST_F(AdRulesTest, WhoBuysNothingIsJudgedByProgress) {
    struct Case {
        int level;
        const char* campaign;
        SegmentEnum segment;
    };
    // The same level can give another segment when the player came through a campaign: level 10 is
    // IAA_User_Type_0 without one and IAA_User_Type_1 with one.
    const Case cases[] = {{10, "", IAA_User_Type_0},  {16, "", IAA_User_Type_1},  {81, "", IAA_User_Type_3},
                          {101, "", IAA_User_Type_4}, {10, "7", IAA_User_Type_1}, {31, "7", IAA_User_Type_2}};
    Player().User().country_code = "US";
    for (const Case& one : cases) {
        Player().Game().level = one.level;
        Player().ThirdParty().appsflyer_data.appsflyerCampaignID = one.campaign;
        // The segment is kept with the player, so a change of level or campaign shows only after
        // it has been judged anew.
        SegmentStrategyManager::ResetSegmentType();
        EXPECT_EQ(Player().SegmentType(), one.segment) << one.level << one.campaign;
    }
}

TEST_F(AdRulesTest, WhoBuysIsJudgedByIt) {
    // The price lookup is replaced while this object lives, so every product costs 19.99$ and no
    // shop is needed.
    const StandIn price(Products::price, [](const std::string&) { return std::optional<std::string>("19.99$"); });
    ProductPurchase purchase;
    purchase.productId = "big";
    purchase.purchaseDate = Player().CreatedDate();
    purchase.ev = 1;
    Player().Game().productPurchased = {purchase};
    // The purchase stays the same and only the sessions grow. The same money over 30 sessions
    // instead of 5 puts the player in another segment.
    const std::pair<int, SegmentEnum> bySessions[] = {{5, Leviathan_Payers}, {30, Dolphin_Payers}};
    for (const auto& [sessions, segment] : bySessions) {
        Player().Game().loginAndSessionData.sessions = sessions;
        SegmentStrategyManager::ResetSegmentType();
        EXPECT_EQ(Player().SegmentType(), segment) << sessions;
    }
    EXPECT_NEAR(SegmentStrategyManager::GetValue({{RewardItemType::SpeedUp, 1}, {RewardItemType::Lives, 5}}), 1, 1e-5)
        << "what has no price is left out, and the rest counts";
}

}  // namespace
}  // namespace talmo
