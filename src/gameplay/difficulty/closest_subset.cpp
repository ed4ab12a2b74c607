/*
 * Picks item groups whose amounts add up to about a target. Choose sends small cases to an exact
 * search over reachable sums and the rest to a greedy pass that takes large groups first. Both
 * keep within the upper bound; a result below the lower one can come from the greedy pass alone,
 * when the groups run out.
 */
#include "gameplay/difficulty/closest_subset.h"

#include <algorithm>
#include <cmath>

#include "level/groups/item_group_data_norm.h"

namespace talmo::ClosestSubset {
namespace {

// Largest first, leaving out what would go beyond `most`, until there are enough.
Groups TakeLargest(Groups groups, int enough, int most) {
    const auto amountOf = [](const auto& group) { return group->GetAmount(); };
    std::ranges::stable_sort(groups, std::greater(), amountOf);
    Groups chosen;
    int sum = 0;
    for (const auto& group : groups) {
        const int amount = amountOf(group);
        // Skips rather than stops, so a smaller group can still fill the gap: for 9, amounts 7, 5
        // and 2 give 7 and 2.
        if (amount > most - sum) continue;
        chosen.push_back(group);
        sum += amount;
        if (sum >= enough) break;
    }
    return chosen;
}

// Both bounds round outward: 25 with 10 percent allows 22 to 28.
int Upper(int target, float tolerance) { return int(std::ceil((1 + tolerance) * float(target))); }
int Lower(int target, float tolerance) { return int(std::floor((1 - tolerance) * float(target))); }

}  // namespace

Groups Choose(Groups groups, int target, int tolerancePercent) {
    tolerancePercent = std::clamp(tolerancePercent, 0, 100);
    if (tolerancePercent == 0) return FindClosestSubset_Greedy(std::move(groups), target);
    const float tolerance = float(tolerancePercent) / 100;
    // These limits keep the exact search cheap: at most 19 passes over 146 sums, as 127 with 14
    // percent reaches up to 145.
    if (groups.size() > 19 || target > 127 || tolerancePercent > 14)
        return FindClosestSubset_GreedyTolerance(std::move(groups), target, tolerance);
    return FindClosestSubset_DP_Optimized(groups, target, tolerance);
}

Groups FindClosestSubset_Greedy(Groups groups, int target) { return TakeLargest(std::move(groups), target, target); }

Groups FindClosestSubset_GreedyTolerance(Groups groups, int target, float tolerance) {
    return TakeLargest(std::move(groups), Lower(target, tolerance), Upper(target, tolerance));
}

Groups FindClosestSubset_DP_Optimized(const Groups& groups, int target, float tolerance) {
    const int upper = Upper(target, tolerance);
    if (upper < 0) return {};
    struct Way {
        int group = -1;
        int before = 0;
    };
    std::vector<Way> ways(std::size_t(upper) + 1);  // to each sum, the first that was found
    const auto isReachable = [&](int sum) { return sum == 0 || ways[std::size_t(sum)].group >= 0; };
    for (int g = 0; g < int(groups.size()); ++g) {
        const int amount = groups[std::size_t(g)]->GetAmount();
        // Going down uses each group once; going up, an amount of 3 would build 6 and 9 out of
        // itself.
        for (int sum = upper - amount; sum >= 0; --sum)
            if (isReachable(sum) && !isReachable(sum + amount)) ways[std::size_t(sum + amount)] = {g, sum};
    }
    int best = -1;
    // On a tie the smaller sum stays: for 20, 18 wins over 22. If no sum lies in range, best stays
    // -1 and the result is empty.
    for (int sum = std::max(0, Lower(target, tolerance)); sum <= upper; ++sum)
        if (isReachable(sum) && (best < 0 || std::abs(sum - target) < std::abs(best - target))) best = sum;
    Groups chosen;
    // Follows the links back to 0. They hold because a sum's first way is not overwritten; the
    // groups come out last first, hence the reversal.
    for (int sum = best; sum > 0; sum = ways[std::size_t(sum)].before)
        chosen.push_back(groups[std::size_t(ways[std::size_t(sum)].group)]);
    std::ranges::reverse(chosen);
    return chosen;
}

}  // namespace talmo::ClosestSubset
