/*
 * Makes the set of recorded paths for the shipping table and checks a folder of them. Record
 * launches balls at random speeds, keeps the flights that have no fault and a value still wanted,
 * and writes them only when each value has its full number. ValidateRecords reads such files back
 * and compares the value in the name with the one the path brings. Both take their table from
 * TableThatShips and their values from PinBallController, so a change to either can make the
 * existing files invalid.
 */
#include "events/pinball/table/path_recorder.h"

#include <map>

#include "engine/core/files.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "events/pinball/table/ball_flight.h"
#include "events/pinball/table/pin_ball_table.h"
#include "foundation/text/split.h"
#include "foundation/text/with_values.h"

namespace talmo::PathRecorder {
namespace {

namespace fs = std::filesystem;

constexpr float kSlowest = 1750, kFastest = 2900;  // launches, units a second
constexpr std::size_t kShortest = 60;              // steps: less is no fun to look at

// Players see the frequent ones again and again.
std::size_t Wanted(int value) {
    if (value == 20 || value == 40 || value == 5) return 30;
    return value == 7 || value == 10 || value == 14 || value == 100 ? 12 : 6;
}

// Counts 50 steps a second and cuts off after a tenth: 123 steps are 2 whole seconds and 23 steps,
// which gives 2.4.
std::string SecondsOf(std::size_t steps) { return std::to_string(steps / 50) + "." + std::to_string(steps % 50 / 5); }

std::string Summary(const std::map<int, std::vector<std::size_t>>& lengths) {
    std::string text;
    for (const auto& [value, steps] : lengths) {
        // Needs at least one length for each value. Both callers add a value only together with a
        // length.
        const auto [shortest, longest] = std::minmax_element(steps.begin(), steps.end());
        text += WithValues("{0}: {1} ways, {2} to {3} s\n",
                           {std::to_string(value), std::to_string(steps.size()), SecondsOf(*shortest), SecondsOf(*longest)});
    }
    return text;
}

fs::path OwnFolder() { return Files::ContentFolder() / "resources" / PinBallPath::kFolder; }

const DeveloperTool record("RecordPaths", "", "new ways for the ball, after the pinball table has changed",
                           [](auto&) { return ToolReport{Record(OwnFolder())}; });
const DeveloperTool validate("ValidateRecords", "[FOLDER]", "whether the recorded ways fit the pinball table, and how long they take",
                             [](auto& arguments) { return ValidateRecords(arguments.empty() ? OwnFolder() : fs::path(arguments[0])); });

}  // namespace

TableShape TableThatShips() { return Templates::Create<PinBallTable>("events/pinball/table")->Shape(); }

std::string Record(const fs::path& folder) {
    const TableShape table = TableThatShips();
    const std::vector<int> values = PinBallController::GetValidTotalScore();
    std::map<int, std::vector<PathData>> ways;
    std::size_t missing = 0;
    // Each value must be listed once. A second entry would raise this sum, but its ways would be
    // turned away as too many, and the loop would never get to 0.
    for (int value : values) missing += Wanted(value);
    // A fixed seed makes the launches repeatable, so an unchanged table brings the same files
    // again.
    Random::Seed(1);
    for (int pull = 0; missing > 0; ++pull) {
        // This is thrown before the folder is touched, so a table that can't bring some value
        // leaves the old records in place.
        if (pull == 1'000'000) throw std::runtime_error("There are values that no ball brings on this table");
        PathData way = FlyBall(table, Random::Range(kSlowest, kFastest));
        // A flight that didn't come to rest is empty and goes out here as too short.
        if (way.points.size() < kShortest || !PinBallPath::FindFault(way, table).empty()) continue;
        const int value = PinBallPath::CalculateTotalPoints(way, table);
        // The search needs the values in ascending order. It also stands before ways[value], so
        // values that aren't wanted get no entry.
        if (!std::binary_search(values.begin(), values.end(), value) || ways[value].size() >= Wanted(value)) continue;
        ways[value].push_back(std::move(way));
        --missing;
    }
    // Everything in the folder goes, so ways from an earlier run can't mix with the new ones.
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::map<int, std::vector<std::size_t>> lengths;
    for (const auto& [value, all] : ways)
        for (std::size_t i = 0; i < all.size(); ++i) {
            Files::Replace(folder / (std::to_string(value) + "_" + std::to_string(i + 1) + ".txt"), PinBallPath::Pack(all[i]), false);
            lengths[value].push_back(all[i].points.size());
        }
    return Summary(lengths);
}

// Reports at most one fault for each file, the first that applies, and goes on with the next file.
ToolReport ValidateRecords(const fs::path& folder) {
    if (!fs::is_directory(folder)) return {"Directory not found: " + folder.string(), false};
    const TableShape table = TableThatShips();
    std::vector<fs::path> files;
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().extension() == ".txt") files.push_back(file.path());
    std::sort(files.begin(), files.end());

    std::string faults;
    std::map<int, std::vector<std::size_t>> lengths;
    for (const fs::path& file : files) {
        const std::string name = file.stem().string();
        const auto parts = Split(name, '_');
        const auto expected = ParseInt(parts[0]);
        // A file that can't be read becomes empty text, which Read turns down, so it is reported
        // as holding no path.
        const auto way = PinBallPath::Read(Files::Read(file).value_or(""));
        if (parts.size() < 2 || !expected) {
            faults += "Invalid file name format: " + name + "\n";
        } else if (!way) {
            faults += "Error processing file " + name + ": it holds no path\n";
        } else if (const int found = PinBallPath::CalculateTotalPoints(*way, table); found != *expected) {
            faults += WithValues("Invalid data in file: {0} (Expected: {1}, Found: {2})\n", {name, std::to_string(*expected), std::to_string(found)});
        } else if (const std::string fault = PinBallPath::FindFault(*way, table); !fault.empty()) {
            faults += "Error processing file " + name + ": " + fault + "\n";
        } else {
            // Only files without a fault are counted. A value whose files all failed is therefore
            // also listed below as one that no path brings.
            lengths[*expected].push_back(way->points.size());
        }
    }
    for (int value : PinBallController::GetValidTotalScore())
        if (!lengths.contains(value)) faults += "No path brings " + std::to_string(value) + "\n";
    return {Summary(lengths) + faults, faults.empty()};
}

}  // namespace talmo::PathRecorder
