#pragma once
// Tools for developers. Any room may bring some; `./play --tool` lists them, `./play --tool NAME ARGUMENTS` runs one:
//
//     const DeveloperTool layouts("PinballLayouts", "COUNT [FILE]", "random layouts of the pins, as text",
//                                 [](const std::vector<std::string>& arguments) { return ToolReport{...}; });
//
// Without its arguments it says so with std::invalid_argument.
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace talmo {

struct ToolReport {
    std::string text;
    bool isSound = true;  // false: something is to be mended
    std::optional<std::string> copied;  // what the editor copies in place of the text
    std::string rest;                   // items that a tool which takes long has left for its next call
};

class DeveloperTool {
public:
    using Run = std::function<ToolReport(const std::vector<std::string>& arguments)>;
    DeveloperTool(const char* name, const char* arguments, const char* purpose, Run run);

    // The command line after `--tool`. 1 when the tool found something to mend, so that a script or a test can tell.
    static int RunCommand(const std::vector<std::string>& words);
};

}  // namespace talmo
