#pragma once
// The ways that a ball can take, recorded on the table that ships. Each file in content/resources/PinBallPath is named
// after what its way brings: 40_7. After a change to the table `./play --tool RecordPaths` makes them anew.
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "events/pinball/table/table_shape.h"

namespace talmo {

struct PB_Point {
    RECORD(PB_Point)
    FIELD(float, x) = 0;
    FIELD(float, y) = 0;
    FIELD(int, point) = 0;  // not 0: here the ball hits a pin

    Vec2 Place() const { return {x, y}; }
};

struct PathData {
    RECORD(PathData)
    FIELD(std::vector<PB_Point>, points);  // one each physics step
};

namespace PinBallPath {

inline constexpr std::string_view kFolder = "PinBallPath";
inline constexpr std::size_t kLongest = 250;  // steps: a run can't be skipped

inline constexpr float kApart = 3;           // so far from a pin, the next touch is a new hit

// Pins are worth 1 each up to the tenth hit, then 10, and 20 at most in a run.
inline constexpr int PINS_TRIGGER = 10, PINS_VALUE[] = {1, 10}, MAX_VALUE_CAN_GET = 20;

std::optional<PathData> Read(std::string_view packed);  // none when it is no path
std::vector<std::filesystem::path> FilesFor(int point);  // by name
std::string Pack(const PathData& path);

int CalculateTotalPoints(const PathData& path, const TableShape& table);
// What is wrong with a way on this table: a pin that it meets without a hit, a wall that it passes through. Empty when
// nothing is.
std::string FindFault(const PathData& path, const TableShape& table);

}  // namespace PinBallPath
}  // namespace talmo
