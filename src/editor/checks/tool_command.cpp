// The developer's tools on the command line.
#include <iostream>

#include "app/launch/launch.h"
#include "editor/checks/developer_tool.h"
#include "engine/core/files.h"
#include "engine/core/log.h"

namespace talmo {
namespace {

int List() {
    for (const DeveloperTool& tool : DeveloperTool::All()) std::cout << tool.name << ": " << tool.purpose << "\n";
    return 0;
}

// 1 when the tool found something to mend, so that a script or a test can tell.
const Fill run(runTool, [](const std::vector<std::string>& arguments) {
    if (arguments.empty()) return List();
    const DeveloperTool* tool = DeveloperTool::Find(arguments[0]);
    if (!tool) throw std::invalid_argument("There is no tool '" + arguments[0] + "'");
    const std::filesystem::path folder = arguments.size() > 1 ? std::filesystem::path(arguments[1]) : Files::BakedFolder();
    if (!std::filesystem::is_directory(folder)) throw std::invalid_argument(folder.string() + " is no folder");
    Log::EnableOutput(false);  // the report says it all
    const ToolReport report = tool->run({folder, arguments.size() > 2 ? arguments[2] : ""});
    std::cout << report.text << "\n";
    return report.isSound ? 0 : 1;
});

}  // namespace
}  // namespace talmo
