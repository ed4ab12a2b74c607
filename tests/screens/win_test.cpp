// What the popup after a won level promises.
#include "../data/player_fixture.h"

#include "screens/flow/win_popup.h"
#include "screens/themes/theme_info.h"
#include "screens/themes/unlock_feature_controller.h"

namespace talmo {
namespace {

TEST(Wheel, PaysWhatTheArrowPointsAt) {
    // The values on either side of a border show which band owns it. The upper end belongs to the
    // band and the lower doesn't: 4.5 pays 3 but -4.5 pays 2, and 13 pays 2 but -13 pays 1.5.
    const std::pair<float, float> cases[] = {{20, 1.5f}, {13.1f, 1.5f}, {13, 2}, {4.5f, 3},     {0, 3},
                                             {-4.4f, 3}, {-4.5f, 2},    {-13, 1.5f}, {-20, 1.5f}};
    for (const auto& [degrees, multiplier] : cases) EXPECT_EQ(WinPopup::MultiplierAt(degrees), multiplier) << degrees;
}

TEST_F(PlayerTest, AWinLeadsToTheNextTheme) {
    struct Case {
        int level, previous, next;
        bool unlocks;
    };
    // A theme is still the next one on the very level that unlocks it. At level 8 the answer is 0
    // and 8, and only at 9 does 8 become the previous one.
    for (const Case& one : {Case{1, 0, 8, false}, {8, 0, 8, true}, {9, 8, 23, false}, {58, 38, 58, true}}) {
        const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(one.level);
        EXPECT_EQ(way.previous, one.previous) << one.level;
        EXPECT_EQ(way.next, one.next) << one.level;
        EXPECT_EQ(UnlockFeatureController::Unlocks(one.level), one.unlocks) << one.level;
    }
    EXPECT_LT(ThemeInfoSO::After(59).next, 0) << "all are open";
    // The entry that is no number is passed over: after level 11 the 10 lies behind, so 30 comes
    // next.
    Configure("LEVEL_UNLOCK_THEME", "0_10_x_30");
    EXPECT_EQ(ThemeInfoSO::After(11).next, 30);
}

}  // namespace
}  // namespace talmo
