// Checks of levels that list every item, and of the shapes in the editor's files.
#include <map>
#include <set>

#include "data/config/game_config_service.h"
#include "editor/checks/level_files.h"
#include "editor/document/editor_items.h"
#include "editor/document/shape_data.h"
#include "engine/core/words.h"
#include "foundation/text/split.h"
#include "gameplay/hole/growth.h"

namespace talmo {
namespace {

// The limit itself still passes: 500 items are not crowded, 501 are.
constexpr std::size_t kLimitItemForShadow = 500;  // beyond it the game leaves out shadows

// The id goes through the replacement of themes before the lookup, so two ids may lead to the same
// food. The result can be null, and callers have to check for that.
const FoodInGameProps* GetFoodProps(const std::string& id) {
    return EditorItems::FoodProps(GameConfigService::GetItemThemeAbReplace(id));
}

// --- Crowded boards and items that no level may hold ------------------------------------------------

ToolReport CheckLevelData(const ToolInput& input, bool onlyObjectiveCheck) {
    ToolReport report;
    std::vector<std::string> crowded, forbidden;
    for (const auto& [name, level, path] : ReadLevels<LevelMapData>(input.folder)) {
        // A level that did not read gets no line here and does not make the report unsound.
        if (!level) continue;
        std::vector<std::string> found;
        // For the objectives an item must both lie in the level and be asked for by it; otherwise
        // lying there is enough.
        for (const std::string& id : Chosen(input))
            if (level->items.Has(id) && (!onlyObjectiveCheck || level->itemRequire.Has(id))) found.push_back(id);
        if (!found.empty()) forbidden.push_back(name + " : " + Join(found, ", "));
        std::size_t count = 0;
        // Items are kept in lists by id, so the total is the sum of the lists' sizes, not the
        // number of ids.
        for (const auto& [id, items] : level->items) count += items.size();
        report.text += WithValues("{0} - Items: {1}\n", {name, std::to_string(count)});
        if (count > kLimitItemForShadow) crowded.push_back(name + ": " + std::to_string(count));
    }
    if (!crowded.empty())
        report.text += WithValues("Levels have a lot of item ({0})\n{1}\n", {std::to_string(crowded.size()), Join(crowded, "\n")});
    // Crowded levels are listed as a hint; forbidden items alone decide whether the check passes.
    report.isSound = forbidden.empty();
    report.text += report.isSound ? "Toàn bộ map đều hợp lệ"
                                  : WithValues("Error map ({0})\n{1}", {std::to_string(forbidden.size()), Join(forbidden, "\n")});
    return report;
}

const LevelTool checkLevelData("CheckLevelData", "crowded levels; levels that hold the given items",
                                   [](const ToolInput& input) { return CheckLevelData(input, false); });
const LevelTool checkObjectives("CheckLevelData_Objectives", "crowded levels; levels that ask for the given items",
                                    [](const ToolInput& input) { return CheckLevelData(input, true); });

// --- Whether the hole can grow ----------------------------------------------------------------------

struct Least {
    int exp;
    std::string level;  // the one that offers so little
};

// By hole level: the points that the hole starts with, and those of all food that it can catch.
std::vector<int> Available(const LevelMapData& level, const LevelConfig::Steps& steps) {
    // Keyed by the food and not by the id, so ids that lead to the same food are counted together.
    // Ids without food properties add nothing.
    std::map<const FoodInGameProps*, int> foods;
    int top = 0;
    for (const auto& [id, items] : level.items)
        if (const FoodInGameProps* food = GetFoodProps(id)) {
            foods[food] += int(items.size());
            top = std::max(top, food->level);
        }
    // One entry for each level below that of the highest food, each beginning with the starting
    // points. Without food above level 0 the result is empty, and callers must expect that.
    std::vector<int> available(std::size_t(top), LevelConfig::GetTotalExpRequire(level.startLevel - 1, steps));
    for (const auto& [food, count] : foods)
        for (int i = food->level; i < top; ++i) available[i] += food->score * count;
    return available;
}

// Each level comes once, in the order in which its first item is met. Items that are no food, and
// food of level 0, are left out.
std::vector<int> NeededLevels(const LevelMapData& level, bool ofAllObjects) {
    std::vector<int> needed;
    const auto add = [&](const std::string& id) {
        const FoodInGameProps* food = GetFoodProps(id);
        const int wanted = food ? food->level : 0;
        if (wanted > 0 && std::ranges::find(needed, wanted) == needed.end()) needed.push_back(wanted);
    };
    if (ofAllObjects)
        for (const auto& [id, items] : level.items) add(id);
    else
        for (const auto& [id, count] : level.itemRequire) add(id);
    return needed;
}

ToolReport DebugMapFoodLevels(const ToolInput& input, bool ofAllObjects) {
    ToolReport report;
    // What other tools read as item ids is a list of numbers here: "0,10,20" gives three steps. If
    // there are none, the game's own steps apply.
    LevelConfig::Steps steps = SplitInts(input.items, ',');
    if (steps.empty()) steps = LevelConfig::LevelExp();
    std::vector<std::pair<int, Least>> least;  // by hole level, in the order in which they come up
    for (const auto& [name, level, path] : ReadLevels<LevelMapData>(input.folder)) {
        // Such a level is named in the report and skipped, but does not make it unsound.
        if (!level || level->itemRequire.IsEmpty() || level->items.IsEmpty()) {
            report.text += "Cannot handle " + name + "!\n";
            continue;
        }
        const std::vector<int> available = Available(*level, steps);
        for (const int needed : NeededLevels(*level, ofAllObjects)) {
            // The index is held within the list: level 3 with three entries reads the last one,
            // and an empty list counts as 0 points.
            const int exp = available.empty() ? 0 : available[std::min(std::size_t(needed), available.size() - 1)];
            const auto known = std::ranges::find(least, needed, &std::pair<int, Least>::first);
            // Across all levels the smallest offer stays. The comparison is strict, so when two
            // levels offer the same, the one read first keeps its name in the report.
            if (known == least.end()) least.push_back({needed, {exp, name}});
            else if (exp < known->second.exp) known->second = {exp, name};
        }
    }
    // Objectives stay in the order in which levels bring them up; for all food the list goes by
    // hole level.
    if (ofAllObjects) std::ranges::sort(least, {}, &std::pair<int, Least>::first);

    report.text += std::string("Danh sách kinh nghiệm ") + (ofAllObjects ? "" : "(Objectives) ") + "theo cấp nhỏ nhất nhặt được trên toàn bộ map:\n";
    std::vector<std::string> missing;
    for (const auto& [level, offer] : least) {
        const std::string step = std::to_string(level - 1) + " → " + std::to_string(level);
        report.text += step + "\t" + std::to_string(offer.exp) + "\t" + offer.level + "\n";
        const int need = LevelConfig::GetTotalExpRequire(level - 1, steps);
        // With 30 points needed and 22 on offer, the line tells that 8 are missing, followed by
        // (30 - 22).
        if (offer.exp < need) missing.push_back(WithValues("{0}\t thiếu {1}\t({2} - {3})", {step, std::to_string(need - offer.exp), std::to_string(need), std::to_string(offer.exp)}));
    }
    report.isSound = missing.empty();
    report.text += report.isSound ? "✅ Toàn bộ level đều thỏa mãn config exp hiện tại!"
                                  : WithValues("⚠ Có ({0}) mốc bị thiếu exp với config hiện tại:\n{1}", {std::to_string(missing.size()), Join(missing, "\n")});
    return report;
}

const LevelTool objectives("DebugMapFoodLevels", "whether the hole can grow enough for what levels ask for, by the game's steps or others: 0,10,20",
                               [](const ToolInput& input) { return DebugMapFoodLevels(input, false); });
const LevelTool allObjects("DebugMapFoodLevels_AllObjects", "the same for all food",
                               [](const ToolInput& input) { return DebugMapFoodLevels(input, true); });

// --- Shapes -----------------------------------------------------------------------------------------

const LevelTool checkShape("CheckShape", "free shapes in the editor's files", [](const ToolInput& input) {
    // `shapes` gathers ids over all files, while `own` below starts anew for each level. Both keep
    // an id once, in the order of first use.
    std::vector<std::string> shapes, levels;
    for (const auto& [name, level, path] : ReadLevels<Editor_LevelMapData>(input.folder)) {
        std::vector<std::string> own;
        if (level)
            for (const auto& group : level->groupsDataNorm.shape)
                for (auto* list : {&own, &shapes})
                    if (std::ranges::find(*list, group->id) == list->end()) list->push_back(group->id);
        if (!own.empty()) levels.push_back(name + ": " + Join(own, ", "));
    }
    return ToolReport{WithValues("Shape đã dùng ({0}): \n{1}\nLevel có dùng shape ({2}): \n{3}",
                             {std::to_string(shapes.size()), Join(shapes, "\n"), std::to_string(levels.size()), Join(levels, "\n")})};
});

// The editor keeps its shapes beside its levels: a folder lies within what it keeps, or holds all of that.
std::filesystem::path FolderWithShapes(const std::filesystem::path& folder) {
    // canonical gives an absolute path without links or dots, and throws if the folder does not
    // exist. From /a/b/c the search tries c, b and a and takes the first that holds the shapes; it
    // ends at the root, whose relative path is empty.
    for (auto above = std::filesystem::canonical(folder); above.has_relative_path(); above = above.parent_path())
        if (const auto shapes = above / ShapeDataServiceV2::kFolder; std::filesystem::is_directory(shapes)) return shapes;
    return folder;
}

// The key is the id inside the file, not the file's name. A file that does not load is left out,
// and the caller then reports its id as missing. If two files share an id, the one read last
// stays.
std::map<std::string, ShapeDataV2> ReadShapes(const std::filesystem::path& folder) {
    std::map<std::string, ShapeDataV2> shapes;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(FolderWithShapes(folder)))
        if (entry.path().extension() == ".txt" && entry.path().stem().string().starts_with("shape2."))
            if (const auto shape = ShapeLibrary<ShapeDataV2>::Load(entry.path())) shapes[shape->id] = *shape;
    return shapes;
}

const LevelTool synchronizeShape("SynchronizeShape", "free shapes in the editor's files, as the groups of shape2. with the same name", [](const ToolInput& input) {
    const auto shapes = ReadShapes(input.folder);
    ToolReport report;
    for (const auto& [name, level, path] : ReadLevels<Editor_LevelMapData>(input.folder)) {
        if (!level) continue;
        for (const auto& placed : level->groupsDataNorm.shape) {
            // "shape.star" becomes "shape2.star". An id that already begins with "shape2." has no
            // "shape." in it and stays as it is.
            const std::string id = ReplacedAll(placed->id, "shape.", "shape2.");
            if (!shapes.contains(id)) {
                report.text += name + ": " + id + " is missing or does not read\n";
                report.isSound = false;
                continue;
            }
            // A copy, because several places and levels may use the same shape and each must start
            // from it as it was read. The outcome goes into the report and no file is written.
            ShapeDataV2 shape = shapes.at(id);
            shape.SynchronizeShape(*placed);
            report.text += name + ": " + placed->id + "\n" + Json::Write(shape.groupsDataNorm) + "\n";
        }
    }
    // Each placed shape adds text, whether it is found or missing, so an empty report means that
    // none was met.
    if (report.text.empty()) report.text = "No level in " + input.folder.string() + " has a free shape";
    return report;
});

}  // namespace
}  // namespace talmo
