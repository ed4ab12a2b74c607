/*
 * Answers questions about a preset from its two tables, which share item ids: where the items lie,
 * and what each kind is worth. The methods index the descriptions without checking their length,
 * so they rely on FindFault having passed; the library calls it before it keeps a preset.
 */
#include "generator/presets/preset.h"

#include "foundation/codec/json_float_list_parser.h"

namespace talmo {
namespace {

// The order of the numbers in each description. LevelDraft::Place reads score and level by the
// plain positions 0 and 2, so a change here must be made there too.
constexpr std::size_t kScore = 0, kSize = 1, kLevel = 2;

FoodSize SizeOf(const std::vector<int>& data) { return FoodSize(data[kSize]); }

}  // namespace

int PD::CountOf(std::string_view id) const {
    const auto* items = t.Find(id);
    return items ? int(items->size()) : 0;
}

std::map<FoodSize, int> PD::GetPresetExp() const {
    std::map<FoodSize, int> sums;
    // A kind with score 5 and 4 items adds 20 to its class; one that is described but lies nowhere
    // adds 0.
    for (const auto& [id, data] : d) sums[SizeOf(data)] += data[kScore] * CountOf(id);
    return sums;
}

std::map<int, int> PD::GetItemsScore() const {
    std::map<int, int> sums;
    for (const auto& [id, data] : d) sums[data[kLevel]] += data[kScore] * CountOf(id);
    return sums;
}

Dict<int> PD::GetItemsWithFoodSize(FoodSize size) const {
    Dict<int> counts;
    for (const auto& [id, data] : d)
        if (SizeOf(data) == size) counts[id] = CountOf(id);
    return counts;
}

std::pair<FoodSize, int> PD::GetMaxFoodSizeAndLevelRequireOfZadu() const {
    std::pair most(FoodSize::Small, 0);
    // The two maxima are independent and may come from different kinds. Without descriptions the
    // result is Small and 0.
    for (const auto& [id, data] : d) most = {std::max(most.first, SizeOf(data)), std::max(most.second, data[kLevel])};
    return most;
}

Dict<std::vector<std::string>> PD::GetItemsTransform(float x, float y, float z) const {
    // Works on a copy, because the same preset can be placed several times.
    Dict<std::vector<std::string>> moved = t;
    for (auto& [id, places] : moved)
        for (std::string& place : places)
            place = JsonFloatListParserOptimized::AddOffsetToFirstVector3(place, {x, y, z});
    return moved;
}

std::vector<std::vector<int>> PD::GetItemDataByType(FoodSize size) const {
    std::vector<std::vector<int>> found;
    for (const auto& [id, data] : d)
        if (SizeOf(data) == size) found.push_back(data);
    return found;
}

std::string PD::FindFault() const {
    if (w < 1 || h < 1 || w > 64 || h > 64) return "it has no size";
    for (const auto& [id, data] : d) {
        if (data.size() < 3 || data[kSize] < 0 || data[kSize] > int(FoodSize::XXXXL)) return id + " is not described";
        // Widened first, since the absolute value of the lowest int doesn't fit into an int.
        if (std::abs(std::int64_t(data[kScore])) > 1'000'000) return id + " has no sound score";
    }
    for (const auto& [id, places] : t) {
        if (!d.Has(id)) return id + " is not described";
        for (const std::string& place : places) {
            const auto pose = JsonFloatListParserOptimized::Parse(place);
            if (pose.size() != 3 || std::ranges::any_of(pose, [](const auto& part) { return part.size() != 3; }))
                return "one " + id + " has no place";
        }
    }
    return {};
}

}  // namespace talmo
