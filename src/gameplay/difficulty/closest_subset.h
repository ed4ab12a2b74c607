#pragma once
// Chooses item groups that together hold about so many items.
#include <memory>
#include <vector>

namespace talmo {

struct ItemGroupDataNorm;

namespace ClosestSubset {

using Groups = std::vector<std::shared_ptr<ItemGroupDataNorm>>;

// The tolerance is in percent; few small groups are tried out in full.
Groups Choose(Groups groups, int target, int tolerancePercent);

Groups FindClosestSubset_Greedy(Groups groups, int target);
Groups FindClosestSubset_GreedyTolerance(Groups groups, int target, float tolerance);
Groups FindClosestSubset_DP_Optimized(const Groups& groups, int target, float tolerance);

}  // namespace ClosestSubset
}  // namespace talmo
