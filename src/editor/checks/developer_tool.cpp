/*
 * Keeps one list of tools, sorted by name, which a tool enters through its constructor and which
 * the lookups read.
 */
#include "editor/checks/developer_tool.h"

#include <algorithm>

namespace talmo {
namespace {

// Made on first use, so tools that are globals in other files can enter it in whatever order those
// files start.
std::vector<DeveloperTool>& Tools() {
    static std::vector<DeveloperTool> tools;
    return tools;
}

}  // namespace

DeveloperTool::DeveloperTool(const char* name, const char* purpose, Run run) : name(name), purpose(purpose), run(run) {
    const auto place = std::ranges::upper_bound(Tools(), std::string_view(name), {}, [](const auto& tool) { return std::string_view(tool.name); });
    // A copy goes in, and may move the others, so pointers from Find hold only until the next tool
    // is made.
    Tools().insert(place, *this);
}

const std::vector<DeveloperTool>& DeveloperTool::All() { return Tools(); }

const DeveloperTool* DeveloperTool::Find(std::string_view name) {
    const auto found = std::ranges::find(Tools(), name, [](const auto& tool) { return std::string_view(tool.name); });
    return found == Tools().end() ? nullptr : &*found;
}

}  // namespace talmo
