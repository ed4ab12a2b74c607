#pragma once
// What the checks of levels have in common.
#include <memory>
#include <set>

#include "editor/checks/level_tool.h"
#include "foundation/text/with_values.h"
#include "level/map/level_map_data.h"

namespace talmo {

// The levels of one form in a folder and below it, in the order of their names; `PD`s are those in a folder "presets".
// Null where a file doesn't read.
template <class Level>
struct LevelFile {
    std::string name;
    std::shared_ptr<Level> level;
    std::filesystem::path path;
};
template <class Level>
std::vector<LevelFile<Level>> ReadLevels(const std::filesystem::path& folder);

std::vector<std::string> Chosen(const ToolInput& input);  // the items that the tool is to look for
std::string Join(const std::vector<std::string>& parts, std::string_view between);

}  // namespace talmo
