/*
 * Adds up the points of the food on the board and compares them with what the hole needs for each
 * level of food found there. The constructor does the sums, and the other methods only read its
 * rows. These ascend without duplicates, as the levels come from a set.
 */
#include "editor/document/experience_check.h"

#include <set>

#include "editor/document/editor_items.h"
#include "gameplay/hole/growth.h"

namespace talmo {

using LevelConfig::GetExpRequired;
using LevelConfig::GetTotalExpRequire;

ExperienceCheck::ExperienceCheck(const CreateMapData& data) {
    std::set<int> levels;
    for (const auto& group : data.Groups())
        for (const ItemTransformData& item : group->ItemInGamesList())
            if (const FoodInGameProps* food = EditorItems::FoodProps(item.id)) {
                total += food->score;
                levels.insert(food->level);
            }
    reached = GetTotalExpRequire(data.level.startLevel - 1) + total;
    for (const int level : levels) {
        const int before = GetTotalExpRequire(level - 1), step = GetExpRequired(level - 1);
        const int missing = std::max(before - reached, 0);
        // With 100 and 250 as the two totals, a step of 150 and 180 points reached, the row shows
        // 80 / 150 with 70 missing. Where nothing is missing the step shows as full, without the
        // surplus.
        rows.push_back({level, missing ? std::clamp(reached - GetTotalExpRequire(level - 2), 0, before) : step, step, missing});
    }
}

std::string ExperienceCheck::Row::Text() const {
    return "Level " + std::to_string(level) + ": " + std::to_string(has) + " / " + std::to_string(needed) +
           (missing ? " (Thiếu " + std::to_string(missing) + ")" : " (Đủ)");
}

int ExperienceCheck::CountShort() const {
    return int(std::ranges::count_if(rows, [](const Row& row) { return row.missing > 0; }));
}

bool ExperienceCheck::CheckValidMap() const {
    bool passes = true;
    for (const Row& row : rows) {
        const std::string next = std::to_string(row.level + 1);
        // Looks one step further than the row's missing points: with totals of 250 and 400, 300
        // points leave nothing missing but don't lead on. A board without food has no rows and
        // passes.
        const bool leadsOn = reached >= GetTotalExpRequire(row.level);
        passes = passes && leadsOn;
        if (leadsOn) Log::Error("<color=green>Item level " + std::to_string(row.level) + " qua được! Level up >> " + next + "</color>");
        else Log::Error("<color=orange>Item level " + next + " chưa qua được!</color>");
    }
    if (passes) Log::Error("<color=green>Level có thể qua!</color>");
    return passes;
}

}  // namespace talmo
