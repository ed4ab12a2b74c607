/*
 * Works out the points that rewards fly to and the order in which they take them, without any
 * state. Around and PlaceCards belong together: a reward goes to the point with its own index, so
 * both count places from the outermost arc inwards and from left to right. Their tables have an
 * entry for each count from 1 to kMost, and other counts throw.
 */
#include "app/rewards/reward_places.h"

#include <algorithm>
#include <array>
#include <optional>

#include "data/catalogue/item_config.h"

namespace talmo::RewardPlaces {
namespace {

// Arcs come in three kinds, which hold so many rewards and spread them by so many degrees.
constexpr std::array MAX_ITEM{2, 3, 5};
constexpr std::array angleOffsetWith2Arc{40.f, 30.f, 19.f}, angleOffsetWith3Arc{45.f, 25.f, 16.f};

// For 1 to 10 rewards: the kinds of the arcs in the order in which they are filled, and the places of card packs.
const std::array<std::vector<int>, kMost> CONFIG_POSITION{{{0}, {0}, {1}, {1, 0}, {1, 0}, {0, 2}, {1, 2}, {1, 2}, {0, 1, 2}, {0, 1, 2}}};
// Each place is the right end of an arc. Five rewards make an outer arc with places 0 to 2 and an
// inner one with 3 and 4, hence 2 and 4.
const std::array<std::vector<int>, kMost> CARD_POSITION{{{0}, {1}, {2}, {2, 3}, {2, 4}, {3, 5}, {3, 6}, {4, 7}, {3, 6, 8}, {4, 7, 9}}};

Vec2 At(float degrees, float radius) {
    const float angle = glm::radians(degrees);
    return radius * Vec2(std::cos(angle), std::sin(angle));
}

}  // namespace

std::vector<Vec2> Around(int count, const Arcs& arcs) {
    const std::vector<int>& kinds = CONFIG_POSITION.at(std::size_t(count - 1));
    const auto& steps = kinds.size() == 3 ? angleOffsetWith3Arc : angleOffsetWith2Arc;
    struct Arc {
        float radius;
        std::vector<Vec2> points;
    };
    std::vector<Arc> made;
    for (int kind : kinds) {
        // Arcs aren't filled in order of distance; a kind that holds more lies further out.
        const auto rank = std::ranges::count_if(kinds, [&](int other) { return other < kind; });
        const int held = std::min(count, MAX_ITEM[std::size_t(kind)]);
        count -= held;
        // Fewer arcs are centred in the room of three. With the defaults one stands at 690, two at
        // 550 and 830, three at 410, 690 and 970.
        Arc arc{arcs.radius + arcs.offset * ((3 - float(kinds.size())) * 0.5f + float(rank)), {}};
        const float step = steps[std::size_t(kind)];
        // Four rewards 19 degrees apart run from 118.5 down to 61.5 degrees.
        for (int i = 0; i < held; ++i) arc.points.push_back(At(90 + (float(held - 1) / 2 - float(i)) * step, arc.radius));
        made.push_back(std::move(arc));
    }
    std::ranges::stable_sort(made, std::greater(), &Arc::radius);
    std::vector<Vec2> points;
    for (const Arc& arc : made) points.insert(points.end(), arc.points.begin(), arc.points.end());
    return points;
}

std::vector<Vec2> InCircle(int count, float radius) {
    if (count == 1) return {Vec2(0)};
    if (count == 2) return {{-radius, 0}, {radius, 0}};
    return {At(90, radius), At(210, radius), At(330, radius)};
}

std::vector<RewardData> PlaceCards(const std::vector<RewardData>& rewards) {
    std::vector<std::optional<RewardData>> places(rewards.size());
    std::vector<RewardData> others;
    auto card = CARD_POSITION.at(rewards.size() - 1).begin();
    const auto end = CARD_POSITION.at(rewards.size() - 1).end();
    for (const RewardData& reward : rewards)
        if (reward.GetRewardItemType() == RewardItemType::CardPack && card != end) places[std::size_t(*card++)] = reward;
        else others.push_back(reward);
    auto other = others.begin();
    std::vector<RewardData> placed;
    // Packs beyond the reserved places went to the others, so there are as many gaps as others and
    // `other` can't run out.
    for (auto& place : places) placed.push_back(place ? *place : *other++);
    return placed;
}

std::vector<RewardData> ByType(std::vector<RewardData> rewards) {
    const auto place = [](const RewardData& reward) {
        const RewardItemType type = reward.GetRewardItemType();
        // false sorts before true, which puts None last whatever its number.
        return std::pair(type == RewardItemType::None, int(type));
    };
    std::ranges::stable_sort(rewards, {}, place);
    return rewards;
}

}  // namespace talmo::RewardPlaces
