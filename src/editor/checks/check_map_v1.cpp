// Checks of the levels that the game reads first, and of how like each other they are.
#include "data/ids/data_service.h"
#include "editor/checks/level_files.h"
#include "editor/document/editor_items.h"
#include "foundation/text/split.h"
#include "gameplay/hole/growth.h"

namespace talmo {
namespace {

using Level = LevelMapDataVer1;

// An id that the level doesn't hold counts as 0, so callers can ask for ids the table has never
// seen.
int CountOf(const Dict<int>& amounts, const std::string& id) {
    const int* count = amounts.Find(id);
    return count ? *count : 0;
}

// The level that the hole reaches when it catches whatever it can.
int LargestHole(const Dict<int>& amounts, int startLevel) {
    // The exp that the hole has before it eats. Each round below counts again from this sum, so no
    // food is added twice.
    const int atStart = LevelConfig::GetTotalExpRequire(startLevel - 1);
    int hole = 0;
    // Food makes the hole larger, and a larger hole can eat more food, so the rounds go on until
    // one brings no higher level. Say the start gives level 1 and the food of level 1 lifts the
    // hole to 2: the next round counts the food of levels 1 and 2 together, and if that still
    // gives 2, then 2 > 2 fails and 2 is returned.
    for (int next = LevelConfig::GetLevel(atStart); next > hole;) {
        hole = next;
        int exp = atStart;
        for (const auto& [id, count] : amounts)
            if (const FoodInGameProps* food = EditorItems::FoodProps(id); food && food->level <= hole) exp += food->score * count;
        // The level after this round's food. The loop goes on only while it rises, and the food is
        // finite, so it comes to an end.
        next = LevelConfig::GetLevel(exp);
    }
    return hole;
}

// Why the level can't be won; empty when it can.
std::string FindShortage(const Level& level) {
    // The tests run from the plainest to the costliest, and the first one that fails gives the
    // answer, so a level with several faults shows one at a time.
    if (level.itemRequire.IsEmpty()) return "asks for nothing";
    const Dict<int> amounts = level.GetItemAmountDic();
    for (const auto& [id, wanted] : level.itemRequire)
        if (CountOf(amounts, id) < wanted)
            return id + " " + std::to_string(CountOf(amounts, id)) + " / " + std::to_string(wanted);
    // All the food in the level helps the hole to grow, not just what the level asks for.
    const int hole = LargestHole(amounts, level.startLevel);
    // Enough pieces are there by now; what is left to ask is whether the hole can swallow them. An
    // id without food props fails here too, as it could never be caught.
    for (const auto& [id, wanted] : level.itemRequire)
        if (const FoodInGameProps* food = EditorItems::FoodProps(id); !food || food->level > hole)
            return id + (food ? " is too large for the hole, which grows to level " + std::to_string(hole) : " is no food");
    // The level's own test comes last, and its answer is passed on as it is, so an empty one means
    // that no fault was found.
    return level.FindFault();
}

// Gives one row for each faulty level, its name and the first reason, and is sound only when there
// are no rows.
const LevelTool valid("CheckMapVer1Valid", "levels that can't be won", [](const ToolInput& input) {
    std::vector<std::string> faulty;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        // Only a level that was read can be passed over for its map type. A null one goes on to
        // the next line and is listed as a file that does not read.
        if (level && level->mapType != LevelMapDataBase::MapType::Normal) continue;
        const std::string shortage = level ? FindShortage(*level) : "does not read";
        if (!shortage.empty()) faulty.push_back(name + "\t" + shortage);
    }
    return ToolReport{WithValues("Có {0} level cần check\n {1}", {std::to_string(faulty.size()), Join(faulty, "\n")}), faulty.empty()};
});

// Writes out each level that reads, what it holds and what it asks for, and judges nothing: the
// report stays sound even where a count falls short.
const LevelTool specific("CheckMapVer1Specific", "each level in detail", [](const ToolInput& input) {
    ToolReport report;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        if (!level) continue;
        const Dict<int> amounts = level->GetItemAmountDic();
        report.text += name + "\n" + Json::Write(*level) + "\n" + Json::Write(amounts) + "\n" + Json::Write(level->itemRequire) + "\n";
        // What is there against what is wanted: an id with 3 pieces of 5 ends in "3 / 5", and one
        // that the level lacks in "0 / 5".
        for (const auto& [id, wanted] : level->itemRequire)
            report.text += id + "\t " + std::to_string(CountOf(amounts, id)) + " / " + std::to_string(wanted) + "\n";
    }
    return report;
});

const LevelTool themes("GetThemeInLevelInfo", "the themes whose food each level has", [](const ToolInput& input) {
    ToolReport report;
    Dict<std::vector<int>> table;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        // A set, so that a theme counts once however many items share it, and so that the last
        // element is the highest theme, on which the columns below rely.
        std::set<int> used;
        // A level that doesn't read gives an empty list here, leaves the set empty and so gets no
        // row.
        for (const std::string& id : level ? level->GetItemIdList() : std::vector<std::string>()) {
            bool ok;
            const int theme = DataService::GetItemThemeInt(id, ok);
            if (ok && DataService::IsFood(id)) used.insert(DataService::NormalizeItemTheme(theme));
        }
        if (used.empty()) continue;
        table[name] = {used.begin(), used.end()};
        report.text += name + "\t";
        // Theme n always stands in column n, with an empty cell for a theme that the level lacks,
        // so rows line up in a spreadsheet. Themes 0 and 2 give "0", an empty cell, then "2".
        for (int theme = 0; theme <= *used.rbegin(); ++theme) report.text += (used.contains(theme) ? std::to_string(theme) : "") + "\t";
        report.text += "\n";
    }
    report.text += "\nJson\n" + Json::Write(table);
    return report;
});

ENUM(CheckMapVer1CopyType, None = -1, All = 0, LevelContain = 1, UsedItem = 2)

const LevelTool include("CheckMapIncludeItem", "how many of the given items each level has; LevelContain, UsedItem or None among them: copies less", [](const ToolInput& input) {
    std::vector<std::pair<std::string, int>> totals;
    auto copyType = CheckMapVer1CopyType::All;
    // A word that names a copy type sets what is copied, and the last such word wins. Anything
    // else is an item id, kept once and in the order given, since a repeated id would get a second
    // column.
    for (const std::string_view id : SplitFilled(input.items, ','))
        if (const auto type = ParseEnum<CheckMapVer1CopyType>(id)) copyType = *type;
        else if (std::ranges::find(totals, id, &std::pair<std::string, int>::first) == totals.end()) totals.emplace_back(id, 0);
    ToolReport report{"Danh sách levels chứa item:\nLevel"};
    for (const auto& [id, total] : totals) report.text += "\t" + id;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        if (!level || level->version != 1) continue;
        const Dict<int> amounts = level->GetItemAmountDic();
        // Levels with none of the items get no row. With no ids given, none_of holds for the empty
        // list, so every level is passed over.
        if (std::ranges::none_of(totals, [&](const auto& one) { return CountOf(amounts, one.first) > 0; })) continue;
        report.text += "\n" + name;
        // Taken by reference, as the totals grow along with the row. The cells follow the order of
        // the heading, so the totals must not be sorted before the last row is written.
        for (auto& [id, total] : totals) {
            total += CountOf(amounts, id);
            report.text += "\t" + std::to_string(CountOf(amounts, id));
        }
    }
    // Largest total first. Turning the list round before a stable sort puts the later of two equal
    // items first: a 3, b 5, c 3 becomes b, c, a.
    std::ranges::reverse(totals);
    std::ranges::stable_sort(totals, std::greater(), &std::pair<std::string, int>::second);
    std::string used = "Số lượng item đã sử dụng:\n";
    for (const auto& [id, total] : totals) used += id + "\t" + std::to_string(total) + "\n";
    using enum CheckMapVer1CopyType;
    // Must come before the totals are added to the text, so that LevelContain copies the table
    // alone. None copies an empty text, while All leaves the field as it was.
    if (copyType != All) report.copied = copyType == LevelContain ? report.text : copyType == UsedItem ? used : "";
    report.text += "\n\n" + used;
    return report;
});

// --- Files and likeness -----------------------------------------------------------------------------

const LevelTool readable("CheckLevel1Valid", "files that don't read or hold no groups", [](const ToolInput& input) {
    std::vector<std::string> faulty;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        // The null test must stay first, as the others look into the level. The tab within two of
        // the faults moves them one column to the right of "Null", which sets files that don't
        // read apart from those that do.
        const char* fault = !level                                                    ? "Null"
                            : level->version == 0                                     ? "\tVersion 0"
                            : level->groupsDataNormBasic.ToDataNormList().empty() ? "\tGroupData null"
                                                                                      : nullptr;
        if (fault) faulty.push_back(name + "\t" + fault);
    }
    return ToolReport{Join(faulty, "\n"), faulty.empty()};
});

// Compares each pair of levels once and notes the score for both sides, so 4 levels take 6
// comparisons. This rests on a match being worth the same from either side.
const LevelTool matching("CheckMatchingAndCopy", "for each level the one that is most like it", [](const ToolInput& input) {
    auto levels = ReadLevels<Editor_LevelMapData>(input.folder);
    // Unread files go before the table of best matches is made, since its indices are those of the
    // remaining levels and the loops use each level without asking for null.
    std::erase_if(levels, [](const auto& file) { return !file.level; });
    // The best match so far of the level at the same index; partner is an index into the same
    // list.
    struct Best {
        std::size_t partner = 0;
        float score = -2;
    };
    std::vector<Best> best(levels.size());
    for (std::size_t i = 0; i < levels.size(); ++i)
        for (std::size_t j = i + 1; j < levels.size(); ++j) {
            const float score = levels[i].level->groupsDataNorm.Match(&levels[j].level->groupsDataNorm);
            // Only a higher score replaces the old one, so among equals the partner that comes
            // first by name stays.
            if (score > best[i].score) best[i] = {j, score};
            if (score > best[j].score) best[j] = {i, score};
        }
    std::vector<std::string> rows;
    // A lone level has no other to be compared with, and its partner index would point to itself,
    // so it gets the heading and no row.
    for (std::size_t i = 0; i < levels.size() && levels.size() > 1; ++i) {
        char percent[32];
        // The score is a fraction: 0.875 is shown as 87.5%.
        std::snprintf(percent, sizeof(percent), "%.1f%%", best[i].score * 100);
        rows.push_back(levels[i].name + "\t" + levels[best[i].partner].name + "\t" + percent);
    }
    return ToolReport{"Level\tBest match \tMatch\n" + Join(rows, "\n")};
});

}  // namespace
}  // namespace talmo
