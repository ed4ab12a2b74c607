/*
 * Builds the names and folders under which level files are kept, and digs the version out of a
 * level's JSON. The int overloads turn the number into text and hand it to their string_view
 * twins, which put the name together. For a version, the text is parsed first and the resulting
 * tree is then searched.
 */
#include "level/map/create_map_service.h"

#include "data/ids/build_constant.h"
#include "engine/core/files.h"
#include "engine/core/json.h"

namespace talmo::CreateMapService {
namespace {

std::string Name(std::string_view prefix, std::string_view level, int version, bool includeExtension) {
    return (version ? std::to_string(version) : "") + std::string(prefix) + "_" + std::string(level) +
           (includeExtension ? ".txt" : "");
}

// Depth first, in the order of the text.
std::optional<std::int64_t> FindVersion(const Value& value) {
    // A member's whole subtree is searched before the next member, so
    // {"a":{"version":2},"version":5} gives 2. A "version" that is not an integer is searched like
    // other members.
    if (value.IsMap()) {
        for (const auto& [key, member] : value.Members()) {
            if (key == "version" && member.IsInt()) return member.AsInt();
            if (auto found = FindVersion(member)) return found;
        }
    } else if (value.IsList()) {
        for (const Value& item : value.Items())
            if (auto found = FindVersion(item)) return found;
    }
    return std::nullopt;
}

}  // namespace

int Version() { return BuildConstant::MapDataVersion; }

std::string NormalizeLevelTextName(std::string_view level, int version, bool includeExtension) {
    return Name("Lvl", level, version, includeExtension);
}
std::string NormalizeLevelTextName(int level, int version, bool includeExtension) {
    return NormalizeLevelTextName(std::to_string(level), version, includeExtension);
}
std::string NormalizeELevelTextName(std::string_view level, int version, bool includeExtension) {
    return Name("ELvl", level, version, includeExtension);
}
std::string NormalizeELevelTextName(int level, int version, bool includeExtension) {
    return NormalizeELevelTextName(std::to_string(level), version, includeExtension);
}
std::string NormalizeServerLevelTextName(std::string_view level, int, bool includeExtension) {
    return "Level " + std::string(level) + (includeExtension ? ".txt" : "");
}
std::string NormalizeServerLevelTextName(int level, int version, bool includeExtension) {
    return NormalizeServerLevelTextName(std::to_string(level), version, includeExtension);
}

std::string GetDirectoryPath() { return (Files::DataFolder() / "Data/Brio/Levels").string(); }
std::string GetFilePath(std::string_view level, int version) {
    return GetDirectoryPath() + "/" + NormalizeLevelTextName(level, version, true);
}
std::string GetEditorDataDirectoryPath() { return (Files::DataFolder() / "Data/Brio/EditorLevels").string(); }
// Editor names carry no version mark, so a level has a single path here.
std::string GetEditorFilePath(std::string_view level) {
    return GetEditorDataDirectoryPath() + "/ELvl_" + std::string(level) + ".txt";
}

std::optional<int> GetMapVersion(std::string_view json) {
    // Empty text counts as having no version, whereas text that doesn't parse throws.
    if (json.empty()) return std::nullopt;
    Value value;
    if (JsonError error = Json::Parse(json, value)) throw std::runtime_error(error.Text());
    return GetMapVersion(value);
}

std::optional<int> GetMapVersion(const Value& parsed) {
    auto version = FindVersion(parsed);
    // The cast to 32 bits and back changes a number that doesn't fit: 4294967297 would turn into
    // 1, so it throws rather than pass for version 1.
    if (version && *version != std::int32_t(*version)) throw std::runtime_error("The version does not fit");
    return version ? std::optional<int>(int(*version)) : std::nullopt;
}

}  // namespace talmo::CreateMapService
