/*
 * Keeps the tools by name and runs one from the command line. Constructors fill the table;
 * RunCommand lists it when given no words, or else passes the words after the name to that tool
 * and turns its report into an exit code.
 */
#include "engine/script/developer_tool.h"

#include <iostream>
#include <map>
#include <stdexcept>

#include "engine/core/log.h"

namespace talmo {
namespace {

struct Tool {
    std::string arguments, purpose;
    DeveloperTool::Run run;
};

// Made on first use, so tools that are static objects in other files can register in whatever
// order those start.
std::map<std::string, Tool>& Tools() {
    static std::map<std::string, Tool> tools;
    return tools;
}

}  // namespace

DeveloperTool::DeveloperTool(const char* name, const char* arguments, const char* purpose, Run run) {
    Tools()[name] = {arguments, purpose, std::move(run)};
}

int DeveloperTool::RunCommand(const std::vector<std::string>& words) {
    if (words.empty()) {
        for (const auto& [name, tool] : Tools())
            std::cout << name << (tool.arguments.empty() ? "" : " ") << tool.arguments << ": " << tool.purpose << "\n";
        return 0;
    }
    const auto found = Tools().find(words.front());
    if (found == Tools().end()) throw std::invalid_argument("There is no tool '" + words.front() + "'");
    Log::EnableOutput(false);  // the report says it all
    const ToolReport report = found->second.run({words.begin() + 1, words.end()});
    std::cout << report.text << "\n";
    return report.isSound ? 0 : 1;
}

}  // namespace talmo
