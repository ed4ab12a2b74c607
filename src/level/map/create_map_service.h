#pragma once
// Names and folders of level files, and the version that a level's text states.
#include <optional>
#include <string>
#include <string_view>

namespace talmo {
class Value;
}

namespace talmo::CreateMapService {

int Version();  // the highest that the game asks for

// "1Lvl_12", "Lvl_12.txt": version 0 has no mark.
std::string NormalizeLevelTextName(std::string_view level, int version, bool includeExtension);
std::string NormalizeLevelTextName(int level, int version, bool includeExtension);
std::string NormalizeELevelTextName(std::string_view level, int version, bool includeExtension);
std::string NormalizeELevelTextName(int level, int version, bool includeExtension);
// "Level 12.txt", whatever the version.
std::string NormalizeServerLevelTextName(std::string_view level, int version, bool includeExtension);
std::string NormalizeServerLevelTextName(int level, int version, bool includeExtension);

std::string GetDirectoryPath();
std::string GetFilePath(std::string_view level, int version);
std::string GetEditorDataDirectoryPath();
std::string GetEditorFilePath(std::string_view level);

// The first "version" anywhere in the JSON that is a whole number. Broken JSON throws.
std::optional<int> GetMapVersion(std::string_view json);
std::optional<int> GetMapVersion(const Value& parsed);

}  // namespace talmo::CreateMapService
