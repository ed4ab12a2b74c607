#pragma once
// Where the rewards of a chest fly to: up to three arcs above it, the outermost first, each from left to right.
#include <vector>

#include "data/catalogue/reward_data.h"
#include "engine/core/math.h"

namespace talmo::RewardPlaces {

inline constexpr int kMost = 10;  // more don't fit around a chest

struct Arcs {
    float radius = 410, offset = 280;  // of the innermost of three, and from one to the next
};
std::vector<Vec2> Around(int count, const Arcs& arcs = {});  // count from 1 to kMost; the chest stands at (0, 0)
std::vector<Vec2> InCircle(int count, float radius);         // count from 1 to 3

// The order in which they fly: card packs take the places where they can be opened well.
std::vector<RewardData> PlaceCards(const std::vector<RewardData>& rewards);

// As a bubble lists them: by their types, unknown ones last.
std::vector<RewardData> ByType(std::vector<RewardData> rewards);

}  // namespace talmo::RewardPlaces
