/*
 * Keeps the level tools sorted by name for the editor, and enters each of them a second time as a
 * developer's tool for the command line. There the arguments are turned into a folder and a text
 * of items before the same function runs.
 */
#include "editor/checks/level_tool.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/files.h"

namespace talmo {
namespace {

// Made on first use, because the tools are globals of several files and enter it while the program
// starts.
std::vector<LevelTool>& Tools() {
    static std::vector<LevelTool> tools;
    return tools;
}

// On the command line the game's own levels are meant unless another folder is named.
ToolReport RunOnFolder(LevelTool::Run run, const std::vector<std::string>& arguments) {
    const std::filesystem::path folder = arguments.empty() ? Files::BakedFolder() : std::filesystem::path(arguments[0]);
    if (!std::filesystem::is_directory(folder)) throw std::invalid_argument(folder.string() + " is no folder");
    ToolReport report = run({folder, arguments.size() > 1 ? arguments[1] : ""});
    // A tool may do part of its work and leave the rest as a text, which is handed back as its
    // items until none is left. The texts are strung together, and one unsound part makes the
    // whole unsound.
    while (!report.rest.empty()) {
        const ToolReport next = run({folder, report.rest});
        report = {report.text + next.text, report.isSound && next.isSound, {}, next.rest};
    }
    return report;
}

}  // namespace

LevelTool::LevelTool(const char* name, const char* purpose, Run run, Changes changes)
    : name(name), purpose(purpose), run(run), changes(changes) {
    const auto place = std::ranges::upper_bound(Tools(), std::string_view(name), {}, [](const auto& tool) { return std::string_view(tool.name); });
    Tools().insert(place, *this);
    // Captures the function itself, since the command runs long after this constructor has
    // returned.
    DeveloperTool(name, "[FOLDER [ITEMS]]", purpose, [run](const auto& arguments) { return RunOnFolder(run, arguments); });
}

const std::vector<LevelTool>& LevelTool::All() { return Tools(); }

const LevelTool* LevelTool::Find(std::string_view name) {
    const auto found = std::ranges::find(Tools(), name, [](const auto& tool) { return std::string_view(tool.name); });
    return found == Tools().end() ? nullptr : &*found;
}

}  // namespace talmo
