#pragma once
// Tools for those who make levels. `./play --tool` lists them, `./play --tool NAME [FOLDER]` runs one on a folder of
// level files, and the editor offers the same list:
//
//     const DeveloperTool valid("CheckMapVer1Valid", "levels that can't be won", [](const ToolInput& input) { ... });
#include <filesystem>
#include <string>
#include <vector>

namespace talmo {

struct ToolInput {
    std::filesystem::path folder;
    std::string items;  // what the tool is to look for, separated by ","
};
struct ToolReport {
    std::string text;
    bool isSound = true;  // false: something is to be mended
};

class DeveloperTool {
public:
    using Run = ToolReport (*)(const ToolInput& input);
    DeveloperTool(const char* name, const char* purpose, Run run);

    const char* name;
    const char* purpose;
    Run run;

    static const std::vector<DeveloperTool>& All();  // by name
    static const DeveloperTool* Find(std::string_view name);
};

}  // namespace talmo
