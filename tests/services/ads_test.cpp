// When ads may show, and that each pays exactly once.
#include "../data/player_fixture.h"

#include "services/ads/ads_manager.h"
#include "services/ads/network/stand_in_ad.h"

namespace talmo {
namespace {

using namespace AdsManager;
using enum InterAdsType;
using enum RewardAdsType;

struct Ads : PlayerTest {
    Ads() {
        Player();
        IsVideoRewardAvailable();
        IsInterstitialAvailable();
        Run(1);
        PlayNewLevel();
    }
    static StandInAd* Shown() { return FindFirst<StandInAd>(false); }
    void Watch(RewardAdsType type, double seconds) {
        ShowVideoReward(type, [this] { ++paid; }, "Here", 1);
        Run(seconds);
        Shown()->Close();
        Run(0.5);
    }
    int paid = 0;
};

TEST_F(Ads, ARewardIsPaidOnceWhenItWasEarned) {
    ASSERT_TRUE(IsVideoRewardAvailable());
    Watch(Victory_RW, 6);
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(Player().Game().loginAndSessionData.rwAd, 1);
    Run(1);
    Watch(Victory_RW, 2);
    EXPECT_EQ(paid, 1) << "closed early";
    EXPECT_EQ(Shown(), nullptr);
}

}  // namespace
}  // namespace talmo
