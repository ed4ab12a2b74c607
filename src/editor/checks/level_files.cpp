/*
 * Finds the level files of one form below a folder, reads them and hands them over in the order of
 * their names. The form decides by name or folder which files belong to it, and whether a level
 * that was read is also looked through for damage. A file that fails stays in the list with a null
 * level, so that the tools can report it.
 */
#include "editor/checks/level_files.h"

#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"
#include "generator/presets/preset.h"

namespace talmo {
namespace {

// Has no general body: a new form of level needs its own answer here.
template <class Level> bool IsFileOf(const std::filesystem::path& file);
template <> bool IsFileOf<LevelMapData>(const std::filesystem::path& file) { return file.stem().string().starts_with("Lvl_"); }
template <> bool IsFileOf<Editor_LevelMapData>(const std::filesystem::path& file) { return file.stem().string().starts_with("ELvl_"); }
template <> bool IsFileOf<PD>(const std::filesystem::path& file) { return file.parent_path().filename() == "presets"; }
// Whatever no other form claims, so a new form must be ruled out here as well.
template <> bool IsFileOf<LevelMapDataVer1>(const std::filesystem::path& file) {  // coin maps have names of their own
    return !IsFileOf<LevelMapData>(file) && !IsFileOf<Editor_LevelMapData>(file) && !IsFileOf<PD>(file);
}

template <class Level> bool IsDamaged(const Level& level) { return !level.FindDamage().empty(); }
template <> bool IsDamaged(const PD&) { return false; }  // each tool looks through its presets

// "Lvl_2" stands before "Lvl_10".
auto Order(const std::string& name) {
    // Splits off the digits at the end, then lets the shorter name go first: "Lvl_2" has 5
    // characters and "Lvl_10" has 6. A name of digits alone has an empty front part, as npos + 1
    // is 0.
    const std::size_t digits = name.find_last_not_of("0123456789") + 1;
    return std::tuple(name.substr(0, digits), name.size(), name);
}

}  // namespace

template <class Level>
std::vector<LevelFile<Level>> ReadLevels(const std::filesystem::path& folder) {
    std::vector<LevelFile<Level>> levels;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".txt" || !IsFileOf<Level>(entry.path())) continue;
        auto level = std::make_shared<Level>();
        const std::string json = JsonCompress::Decompress(Files::Read(entry.path()).value_or(""));
        // Json::Read answers with something true when it fails, so either a failed read or damage
        // leads to null.
        levels.push_back({entry.path().stem().string(), Json::Read(json, *level) || IsDamaged(*level) ? nullptr : level, entry.path()});
    }
    std::ranges::sort(levels, {}, [](const auto& file) { return Order(file.name); });
    return levels;
}

// The body of the template is only in this file, so each form that a tool reads must be named here
// or the program won't link.
template std::vector<LevelFile<LevelMapData>> ReadLevels(const std::filesystem::path&);
template std::vector<LevelFile<LevelMapDataVer1>> ReadLevels(const std::filesystem::path&);
template std::vector<LevelFile<Editor_LevelMapData>> ReadLevels(const std::filesystem::path&);
template std::vector<LevelFile<PD>> ReadLevels(const std::filesystem::path&);

std::vector<std::string> Chosen(const ToolInput& input) {
    std::vector<std::string> ids;
    for (const std::string_view id : SplitFilled(input.items, ',')) ids.emplace_back(Trim(id));
    return ids;
}

std::string Join(const std::vector<std::string>& parts, std::string_view between) {
    std::string all;
    // Compares addresses and not texts, so a later part equal to the first still gets its
    // separator.
    for (const std::string& part : parts) all += (&part == &parts.front() ? "" : std::string(between)) + part;
    return all;
}

}  // namespace talmo
