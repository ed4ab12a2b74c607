/*
 * Turns a win streak into an item count by looking it up in the configured lists, with a built-in
 * 0,1,2,3 when those give no numbers.
 */
#include "level/manager/win_streak_config.h"

#include "data/config/game_config.h"
#include "foundation/text/split.h"

namespace talmo::WinStreakConfig {
namespace {

enum Item { Lightning, Chrono };

// The configuration has two lists by streak, "0,1,2,3|0,1,2,3"; a single one serves both.
int AmountOf(Item item, int streak) {
    if (streak <= 0) return 0;
    const auto lists = SplitFilled(GameConfig::Now().WIN_STREAK_REWARD_AMOUNT_LIST, '|');
    std::vector<int> amounts;
    if (!lists.empty()) amounts = SplitInts(lists[lists.size() > 1 ? item : 0], ',');
    if (amounts.empty()) amounts = {0, 1, 2, 3};
    // A streak past the end takes the last entry: 5 with 0,1,2,3 reads index 3.
    return amounts[std::min(std::size_t(streak), amounts.size() - 1)];
}

}  // namespace

int GetLightningItemAmountByWinStreak(int streak) { return AmountOf(Lightning, streak); }
int GetChronoItemAmountByWinStreak(int streak) { return AmountOf(Chrono, streak); }

}  // namespace talmo::WinStreakConfig
