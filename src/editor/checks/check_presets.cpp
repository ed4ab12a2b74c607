// Checks of what generated levels are put together of.
#include "data/ids/data_service.h"
#include "editor/checks/level_files.h"
#include "engine/core/files.h"
#include "foundation/text/split.h"
#include "generator/presets/preset.h"

namespace talmo {
namespace {

// The first theme number that a finished preset may not use: 999 passes FindFault, 1000 does not.
constexpr int kFirstVariant = 1000;  // themes under test

// The tools below unpack this by position, so the order of the two fields matters.
struct Presets {
    std::vector<LevelFile<PD>> files;
    std::string heading;  // of a report: which ones were looked at
};

// The game's own where the folder has none, as the editor's never has.
Presets ReadPresets(std::filesystem::path folder) {
    // The folder is taken by value so that it can be changed to the one that was really read,
    // which the heading then names. Files that don't read are in the list too, as null, so a
    // folder of nothing but broken presets doesn't lead to the game's own.
    auto files = ReadLevels<PD>(folder);
    if (files.empty()) files = ReadLevels<PD>(folder = Files::BakedFolder());
    return {files, "Presets in " + folder.string() + ": " + std::to_string(files.size()) + "\n"};
}

// Empty when the id is in order. The theme is looked at only if the id could be taken apart.
std::string FindFault(const std::string& id) {
    bool ok;
    const int theme = DataService::GetItemThemeInt(id, ok);
    return !ok ? "cannot get item type" : theme >= kFirstVariant ? "item type invalid (" + id + ")" : "";
}

// Gathers all the faults of a preset in one entry, with their number in brackets. A preset that
// doesn't read counts as one fault, as there are no ids to look at.
const LevelTool valid("CheckPresetsValid", "presets with food of no known theme", [](const ToolInput& input) {
    const auto [presets, heading] = ReadPresets(input.folder);
    std::vector<std::string> invalid;
    for (const auto& [name, preset, path] : presets) {
        std::vector<std::string> faults;
        if (!preset) faults.push_back("does not read");
        else
            for (const auto& [id, places] : preset->t)
                if (const std::string fault = FindFault(id); !fault.empty()) faults.push_back(id + " [" + fault + "]");
        if (!faults.empty())
            invalid.push_back(WithValues("<color=yellow>{0}</color> <color=orange>({1})</color>: {2}\n",
                                         {name, std::to_string(faults.size()), Join(faults, " - ")}));
    }
    if (invalid.empty()) return ToolReport{heading + "Toàn bộ preset đều hợp lệ!"};
    // Joined with nothing between, because each entry already ends its own line.
    return ToolReport{heading + WithValues("<color=red>Invalid presets</color> <color=orange>({0})</color>\n{1}",
                                           {std::to_string(invalid.size()), Join(invalid, "")}), false};
});

// Goes by item rather than by preset: each id gets one line with its holders and how many pieces
// they have. An id that no preset holds gets no line, and the report is sound either way.
const LevelTool contain("CheckPresetsContainItem", "the presets that hold the given items", [](const ToolInput& input) {
    const auto [presets, heading] = ReadPresets(input.folder);
    std::vector<std::string> lines;
    for (const std::string& id : Chosen(input)) {
        std::vector<std::string> holders;
        // A preset that doesn't read counts 0 pieces, so it is never named as a holder.
        for (const auto& [name, preset, path] : presets)
            if (const int count = preset ? preset->CountOf(id) : 0) holders.push_back(name + " (" + std::to_string(count) + ")");
        if (!holders.empty()) lines.push_back("<color=yellow>" + id + "</color> - " + Join(holders, ", "));
    }
    if (lines.empty()) return ToolReport{heading + "Không có preset nào chứa item cần check!"};
    return ToolReport{heading + WithValues("<color=orange>Các preset chứa item cần check ({0})</color>\n{1}",
                                           {std::to_string(lines.size()), Join(lines, "\n")})};
});

}  // namespace
}  // namespace talmo
