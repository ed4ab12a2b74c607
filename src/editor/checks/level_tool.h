#pragma once
// Tools for those who make levels: developer's tools that look through a folder of level files. The editor offers them too.
//
//     const LevelTool valid("CheckMapVer1Valid", "levels that can't be won", [](const ToolInput& input) { ... });
#include <filesystem>
#include <string>
#include <vector>

#include "engine/script/developer_tool.h"

namespace talmo {

struct ToolInput {
    std::filesystem::path folder;
    std::string items;  // what the tool is to look for, separated by ","
};

class LevelTool {
public:
    using Run = ToolReport (*)(const ToolInput& input);
    enum class Changes { Nothing, EditorsLevels };
    LevelTool(const char* name, const char* purpose, Run run, Changes changes = Changes::Nothing);

    const char* name;
    const char* purpose;
    Run run;
    Changes changes;  // of files that the editor may have open

    static const std::vector<LevelTool>& All();  // by name
    static const LevelTool* Find(std::string_view name);
};

}  // namespace talmo
