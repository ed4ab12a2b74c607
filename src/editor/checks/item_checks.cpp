// Checks of the kinds of items, and what changes the ids in level files.
#include "data/ids/data_service.h"
#include "editor/checks/level_files.h"
#include "editor/document/editor_items.h"
#include "engine/core/assets.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/codec/json_extension.h"
#include "foundation/text/split.h"
#include "level/map/create_map_service.h"

namespace talmo {
namespace {

// "1-40,7": from which number to which, then those that need not be there.
const LevelTool missing("CheckMissingIndex", "numbers of food that no item has: FROM-TO,EXCEPT,EXCEPT", [](const ToolInput& input) {
    // Takes the numbers in use, then reports each number in the range that is not among them. If
    // food has 1, 2 and 4, then "1-5,3" leaves only 5 as missing.
    std::set<int> numbers;
    for (const std::string& id : EditorItems::Items()) {
        bool ok;
        const int number = DataService::GetItemType(id, ok);
        if (ok && DataService::IsFood(id)) numbers.insert(number);
    }
    // Without a range in the input, the search goes from the lowest to the highest number in use.
    // Both are taken before the exceptions join the set, so an exception can't widen the range.
    int first = *numbers.begin(), last = *numbers.rbegin();
    // A part with two ends sets the range, and a later one replaces it. Other parts are
    // exceptions, which are simply treated as numbers in use.
    for (const std::string& part : Chosen(input))
        if (const auto ends = SplitInts(part, '-'); ends.size() == 2) first = ends[0], last = ends[1];
        else numbers.insert(ends.begin(), ends.end());
    std::vector<std::string> gaps;
    for (int number = first; number <= last; ++number)
        if (!numbers.contains(number)) gaps.push_back(std::to_string(number));
    return ToolReport{gaps.empty() ? "Wonderful" : "Missing Indices: " + Join(gaps, ", "), gaps.empty()};
});

const LevelTool sizes("TestGetSize", "food that must be downloaded first", [](const ToolInput&) {
    ToolReport report;
    for (const std::string& id : EditorItems::Items()) {
        if (!DataService::IsFood(id)) continue;
        const auto size = Assets::DownloadSize(id);
        // Three answers: no size could be had, nothing is left to download, or the size that still
        // is.
        report.text += !size ? "Cannot get " + id + "\n" : *size <= 0 ? id + " is fine!\n" : id + " - " + std::to_string(*size) + "\n";
    }
    return report;
});

// The highest theme, from that of the first item down, in which all of them are on the device.
const LevelTool fallback("IEFallbackItem", "the theme that has all of the given items", [](const ToolInput& input) {
    const std::vector<std::string> ids = Chosen(input);
    int theme = 0;
    // Items of theme 0 are passed over until one has another theme. If all are of theme 0, the
    // search below starts and ends there.
    for (auto id = ids.begin(); id != ids.end() && theme == 0; ++id) {
        bool ok;
        theme = DataService::GetItemThemeInt(*id, ok);
    }
    // Holds the theme by reference, so it follows the countdown below. A size that can't be had is
    // not equal to 0, so such an item counts as not there.
    const auto isThere = [&](const std::string& id) { return Assets::DownloadSize(DataService::ReplaceItemIdTheme(id, theme)) == 0; };
    ToolReport report;
    // Leaves the loop with the theme that was found, or with -1 when even theme 0 lacks an item.
    // With no items given, the first theme tried fits at once.
    for (; theme >= 0; --theme) {
        report.text += "Checking theme " + std::to_string(theme) + "...\n";
        if (std::ranges::all_of(ids, isThere)) break;
    }
    report.text += theme < 0 ? "None" : std::to_string(theme);
    return report;
});

// --- New ids for tiles ------------------------------------------------------------------------------

// "m.0.1=m.0.4,m.4.1=m.4.4"
Dict<std::string> ReadPairs(const std::string& text) {
    // A part that isn't exactly OLD=NEW is dropped, and the first pair for an id wins: "a=b,a=c"
    // turns a into b.
    Dict<std::string> pairs;
    for (const std::string_view pair : SplitFilled(text, ','))
        if (const auto parts = Split(pair, '='); parts.size() == 2 && !pairs.Has(parts[0])) pairs[parts[0]] = parts[1];
    return pairs;
}

// Shapes, presets and levels of another form read as levels without items, and would be saved as such. The version
// that a file names tells them apart; the editor's files name none.
std::optional<int> VersionOf(const std::filesystem::path& file) {
    return CreateMapService::GetMapVersion(std::string_view(JsonCompress::Decompress(Files::Read(file).value_or(""))));
}

// Renames the tile ids of every level of one form that names the given version, and writes the
// files in place. One that can't be read, renamed or written makes the report unsound, but the
// rest are still done.
template <class Level>
ToolReport ConvertTileIds(const ToolInput& input, std::optional<int> version, const JsonOptions& options) {
    const Dict<std::string> pairs = ReadPairs(input.items);
    if (pairs.IsEmpty()) return {"Name the ids to change: OLD=NEW,OLD=NEW", false};
    ToolReport report;
    for (const auto& [name, level, path] : ReadLevels<Level>(input.folder)) {
        if (!level) {
            report.text += name + " does not read\n";
            report.isSound = false;
            continue;
        }
        // Must come before anything is changed, as files of another form would lose data when
        // written back. They are passed over without a word and don't make the report unsound.
        if (VersionOf(path) != version) continue;
        // The new table is built beside the old one, so each id is looked up once by its old name.
        // That lets "a=b,b=a" swap two ids, where renaming in place would run them together.
        LevelMapDataBase::TileTable renamed;
        for (const auto& [id, tiles] : level->mapTiles) {
            const std::string* changed = pairs.Find(id);
            renamed[changed ? *changed : id] = tiles;
        }
        const bool isClear = renamed.Count() == level->mapTiles.Count();  // else two ids would become one
        level->mapTiles = std::move(renamed);
        // Nothing is written if ids fell together: with tiles a and b, "a=b" leaves 1 id of 2, and
        // the file stays as it was. A level with none of the ids is still written anew.
        const bool isSaved = isClear && Files::Replace(path, JsonCompress::Compress(Json::Write(*level, options)));
        report.text += isSaved   ? "Save level " + name + " data to " + path.string() + ".\n"
                       : isClear ? name + " can't be written\n"
                                 : name + " stays: two of its ids would become one\n";
        report.isSound = report.isSound && isSaved;
    }
    return report;
}

// The editor may have these files open, which is why this tool, unlike the others, says that it
// changes them.
const LevelTool editorTiles(
    "StartConvertEditorTileId", "other tile ids in the editor's files: OLD=NEW,OLD=NEW",
    [](const ToolInput& input) { return ConvertTileIds<Editor_LevelMapData>(input, std::nullopt, {}); },
    LevelTool::Changes::EditorsLevels);
// Takes only files that name version 1. It does write files, though it is not marked with Changes,
// which speaks of the editor's levels only.
const LevelTool playTiles("StartConvertPlayTileId", "other tile ids in the game's files, until the editor saves the level: OLD=NEW,OLD=NEW",
                          [](const ToolInput& input) {
                              return ConvertTileIds<LevelMapDataVer1>(input, 1, JsonExtension::JsonWriteRoundFloatSettings);
                          });

}  // namespace
}  // namespace talmo
