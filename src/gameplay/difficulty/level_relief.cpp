/*
 * Changes a loaded level in place to carry out a relief. Required kinds are sorted by difficulty,
 * the hardest are no longer required, and then, from the hardest remaining kind down, look-alike
 * groups that are not required are renamed to the wanted kind. No group is added, so the board
 * keeps its number of items. The dropping must come first, since it frees kinds whose groups may
 * then be renamed.
 */
#include "gameplay/difficulty/level_relief.h"

#include "data/config/game_config.h"
#include "engine/core/log.h"
#include "gameplay/difficulty/closest_subset.h"
#include "gameplay/difficulty/same_same_item.h"
#include "gameplay/items/item_props.h"
#include "level/map/level_map_data.h"

namespace talmo::LevelRelief {
namespace {

// The required kinds, hardest last; among equals the one of which fewest are wanted.
std::vector<std::string> FromEasyToHard(const Dict<int>& required, const PropsOf& propsOf) {
    struct Kind {
        std::string id;
        int level, count;
    };
    std::vector<Kind> kinds;
    for (const auto& [id, count] : required) {
        // A kind without props stays required but is left out of the order, so it is neither
        // dropped nor increased.
        if (const FoodInGameProps* food = propsOf(id)) kinds.push_back({id, food->level, count});
        else Log::Error("Food props of " + id + " is null!");
    }
    // Callers read from the back. Kinds of level 1 wanted 9 times, level 2 wanted 5 times and
    // level 2 wanted 3 times keep this order, so the last is dropped first.
    std::ranges::stable_sort(kinds, [](const Kind& a, const Kind& b) {
        return a.level != b.level ? a.level < b.level : a.count > b.count;
    });
    std::vector<std::string> ids;
    for (Kind& kind : kinds) ids.push_back(std::move(kind.id));
    return ids;
}

// At least one kind stays.
void DropHardest(int amount, const std::vector<std::string>& kinds, Dict<int>& required) {
    // With three required kinds an amount of 5 drops two. The second limit keeps the index valid
    // when kinds without props were left out.
    const int most = std::min(int(required.Entries().size()) - 1, int(kinds.size()));
    // Set to 0 and not erased, so the number of entries stays the same.
    for (int i = 0; i < std::min(amount, most); ++i) required[kinds[kinds.size() - 1 - std::size_t(i)]] = 0;
}

// Groups that nobody misses and whose items take no more room.
ClosestSubset::Groups LookAlikes(const std::string& id, const LevelMapDataVer1& level, const PropsOf& propsOf) {
    ClosestSubset::Groups found;
    const std::vector<std::string>* alike = SameSameItem::GetSameList(id);
    const FoodInGameProps* wanted = propsOf(id);
    if (!alike || !wanted) return found;
    for (const auto& group : level.groupsDataNormBasic.ToDataNormList()) {
        const int* required = level.itemRequire.Find(group->id);
        // Renaming a group that is still required could leave too few of its kind to finish the
        // level.
        if (group->id == id || (required && *required > 0) || std::ranges::find(*alike, group->id) == alike->end()) continue;
        const FoodInGameProps* food = propsOf(group->id);
        if (food && food->size == wanted->size && food->level == wanted->level) found.push_back(group);
    }
    return found;
}

}  // namespace

Task Apply(LevelCustomRuntimeInfo& relief, LevelMapDataVer1& level, PropsOf propsOf) {
    const std::vector<std::string> kinds = FromEasyToHard(level.itemRequire, propsOf);
    DropHardest(relief.decreaseAmount, kinds, level.itemRequire);
    // Written back to the relief, so the caller sees the number. Dropped kinds are counted in it.
    if (relief.itemTypesAffected == -1) relief.itemTypesAffected = int(level.itemRequire.Entries().size());
    // The dropping above is already done, so a relief without extra items ends here, as does one
    // with a negative percentage.
    if (relief.itemTypesAffected < 1 || relief.increasePercentage <= 0) co_return;

    const Dict<int> placed = level.GetItemAmountDic();
    const int tolerance = GameConfig::Now().LC_TOLERANCE;
    int done = 0, skipped = 0;
    for (auto id = kinds.rbegin(); id != kinds.rend(); ++id) {
        // Limits the search too: with 2 kinds to affect it ends after two successes or at the
        // third kind skipped.
        if (done >= relief.itemTypesAffected || skipped > relief.itemTypesAffected) break;
        const int* amount = placed.Find(*id);
        // Rounded down: 12 placed and 35 percent give 4. Dropped kinds get 0 and count as skipped.
        const int more = amount && level.itemRequire[*id] > 0 ? int(std::int64_t(*amount) * relief.increasePercentage / 100) : 0;
        const auto chosen = more > 0 ? ClosestSubset::Choose(LookAlikes(*id, level, propsOf), more, tolerance)
                                     : ClosestSubset::Groups();
        for (const auto& group : chosen) group->id = *id;
        if (chosen.empty()) {
            ++skipped;
            continue;
        }
        ++done;
        // Waits after a kind that was changed; skipped ones go on in the same frame.
        co_await NextFrame();
    }
}

}  // namespace talmo::LevelRelief
