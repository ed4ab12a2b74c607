/*
 * Holds what each tier of the season pass costs and pays, and answers questions from that table.
 * The record keeps one total of keys, which ProgressOf splits into full tiers and a rest; Cell and
 * ToWear turn table entries into rewards. The bonus chest draws from a weighted list of its own.
 * Rewards are built anew for each call, so callers may change them without touching the tables.
 */
#include "events/season_pass/quorell_pass_config.h"

#include <algorithm>

#include "data/config/game_config.h"
#include "engine/core/time.h"
#include "foundation/text/split.h"

namespace talmo::QuorellPassConfig {
namespace {

using enum RewardItemType;

struct Item {
    RewardItemType type;
    int quantity, form = 0;
};
struct CellOf {
    std::vector<Item> items;
    // Passed on as chestType. The track's cell tests it for "SPECIAL" to choose its layout, so
    // that word must match there.
    std::string_view look = "";
};
struct Tier {
    // Keys to fill this tier alone, not the total up to it.
    int keys;
    CellOf free, premium;
};

const std::vector<Tier>& Tiers() {
    // A row's position is its tier number, so inserting or moving one shifts the tiers after it,
    // and the claimed tiers in players' records would then point at other rewards.
    static const std::vector<Tier> tiers{
        {0, {{{LivesUnlimited, 15}}}, {{{Coin, 1000}, {MaxLive, 15}, {AvatarFrame, 1, 6}, {NameStyle, 1, 1}}, "SPECIAL"}},
        {1, {{{LightningUnlimited, 15}}}, {{{SizeUp, 1}}}},
        {2, {{{Coin, 50}}}, {{{Coin, 200}}}},
        {3, {{{ChronoUnlimited, 15}}}, {{{Magnet, 1}}}},
        {4, {{{Coin, 50}}}, {{{Compass, 1}}}},
        {5, {{{LivesUnlimited, 15}, {Compass, 1}}, "WoodenChest"},
            {{{Coin, 200}, {Lightning, 1}, {Chrono, 1}, {Freeze, 1}}, "GoldenChest"}},
        {6, {{{Lightning, 1}}}, {{{SizeUp, 1}}}},
        {7, {{{Coin, 50}}}, {{{Coin, 200}}}},
        {8, {{{ChronoUnlimited, 15}}}, {{{Magnet, 1}}}},
        {9, {{{Coin, 50}}}, {{{Freeze, 1}}}},
        {10, {{{Coin, 100}, {LightningUnlimited, 15}}, "WoodenChest"},
             {{{Coin, 400}, {SizeUp, 1}, {Magnet, 1}, {Compass, 1}}, "GoldenChest"}},
        {11, {{{LivesUnlimited, 15}}}, {{{Freeze, 2}}}},
        {12, {{{Coin, 50}}}, {{{Coin, 400}}}},
        {13, {{{Freeze, 1}}}, {{{Compass, 1}}}},
        {14, {{{Coin, 50}}}, {{{SizeUp, 1}}}},
        {15, {{{ChronoUnlimited, 15}, {SizeUp, 1}}, "BronzeChest"},
             {{{Coin, 400}, {LivesUnlimited, 30}, {Freeze, 1}, {Magnet, 1}}, "GoldenChest"}},
        {15, {{{Lightning, 1}}}, {{{Compass, 1}}}},
        {15, {{{Coin, 50}}}, {{{Coin, 600}}}},
        {15, {{{LivesUnlimited, 15}}}, {{{SizeUp, 1}}}},
        {15, {{{Chrono, 1}}}, {{{Lightning, 1}}}},
        {20, {{{Coin, 100}, {LightningUnlimited, 15}}, "BronzeChest"},
             {{{Coin, 800}, {Freeze, 2}, {Magnet, 2}, {Compass, 2}}, "GoldenChest"}},
        {20, {{{Magnet, 1}}}, {{{SizeUp, 2}}}},
        {20, {{{Coin, 50}}}, {{{Coin, 800}}}},
        {20, {{{ChronoUnlimited, 15}}}, {{{ChronoUnlimited, 30}}}},
        {20, {{{Coin, 50}}}, {{{Magnet, 2}}}},
        {25, {{{LivesUnlimited, 30}, {Freeze, 1}}, "SilverChest"},
             {{{Coin, 800}, {Chrono, 1}, {SizeUp, 1}, {Freeze, 2}}, "GoldenChest"}},
        {25, {{{Coin, 50}}}, {{{Coin, 800}}}},
        {25, {{{Compass, 1}}}, {{{SizeUp, 3}}}},
        {25, {{{Coin, 50}}}, {{{Magnet, 3}}}},
        {25, {{{LightningUnlimited, 15}}}, {{{Freeze, 3}}}},
        {30, {{{Coin, 200}, {SizeUp, 1}}, "SilverChest"},
             {{{Coin, 1000}, {LivesUnlimited, 60}, {SizeUp, 4}, {Magnet, 4}, {Compass, 4}}, "GoldenChest"}},
    };
    return tiers;
}

struct Chance {
    Item reward;
    // Only the proportions matter: the weights add up to 99.95, and ChestReward scales them to
    // 100.
    float weight;
};
constexpr Chance kChest[] = {{{Coin, 80}, 44.4f},           {{LivesUnlimited, 15}, 22.22f}, {{LightningUnlimited, 15}, 11.11f},
                             {{ChronoUnlimited, 15}, 11.11f}, {{SizeUp, 1}, 0.69f},           {{SpeedUp, 1}, 1.39f},
                             {{Freeze, 1}, 5.56f},            {{Magnet, 1}, 0.69f},           {{Compass, 1}, 2.78f}};

RewardData ToReward(const Item& item) {
    const int lives = GameConfig::Now().MAX_LIVE_IN_PREMIUM_PASS;
    // The number of lives comes from the game config; the quantity in the table is ignored for
    // this type.
    return {item.type, item.type == MaxLive ? lives : item.quantity, item.form};
}

}  // namespace

Progress ProgressOf(int keys) {
    Progress progress{0, keys, 0};
    for (const Tier& tier : Tiers()) {
        progress.keysRequire = tier.keys;
        // 7 keys pay for tiers 0 to 3 (0 + 1 + 2 + 3), which leaves 1 of the 4 that tier 4 needs.
        // Tier 0 costs nothing, so even 0 keys give tier 1.
        if (progress.keysLeft < tier.keys) return progress;
        progress.keysLeft -= tier.keys;
        ++progress.tier;
    }
    // Past the last row no tier is left to fill: the requirement is 0, and keysLeft holds the
    // surplus.
    progress.keysRequire = 0;
    return progress;
}

int GetSkipCost(int tier) {
    constexpr int kCoinsPerKey = 30;
    // Tier 5 takes 5 keys, so 150 coins. A tier beyond the last is priced like the last one, which
    // keeps the index inside the table.
    return tier < 0 ? 0 : Tiers()[std::size_t(std::min(tier, kLastTier))].keys * kCoinsPerKey;
}

MultipleRewardData Cell(Track track, int tier) {
    // Throws for a tier outside the table; a negative one turns into a huge index and throws as
    // well.
    const Tier& row = Tiers().at(std::size_t(tier));
    const CellOf& cell = track == Track::Free ? row.free : row.premium;
    MultipleRewardData rewards;
    rewards.chestType = cell.look;
    for (const Item& item : cell.items) rewards.rewardDatas.push_back(ToReward(item));
    return rewards;
}

RewardData ToWear(RewardItemType type) {
    // Looks only at the premium cell of tier 0, and gives an empty reward if the type isn't there.
    for (const RewardData& reward : Cell(Track::Premium, 0).rewardDatas)
        if (reward.GetRewardItemType() == type) return reward;
    return {};
}

// --- The bonus chest

std::vector<RewardData> QuorellChestRewardsList() {
    std::vector<RewardData> rewards;
    for (const Chance& chance : kChest) rewards.push_back(ToReward(chance.reward));
    return rewards;
}

RewardData ChestReward(float draw) {
    float sum = 0, bound = 0;
    for (const Chance& chance : kChest) sum += chance.weight;
    for (const Chance& chance : kChest) {
        bound += chance.weight / sum * 100;
        // The bounds add up along the list: coins reach to about 44.42 and unlimited lives to
        // about 66.65, so a draw of 50 gives the lives.
        if (draw <= bound) return ToReward(chance.reward);
    }
    // Reached only when the draw lies above the last bound, which rounding may leave just under
    // 100.
    return {Coin, 100};
}

RewardData QuorellChestRewardRandom() { return ChestReward(Random::Range(0.0f, 100.0f)); }

int GetThemeById(std::string_view eventId) {
    const auto parts = SplitFilled(eventId, '_');
    // "12_2025" gives 12; an id without parts, or whose first part isn't a number, gives 0.
    return parts.empty() ? 0 : ParseInt(parts[0]).value_or(0);
}

}  // namespace talmo::QuorellPassConfig
