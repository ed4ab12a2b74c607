/*
 * Loads and saves recorded paths, works out what a path is worth, and checks that it fits a table.
 * Read and Pack are the two directions of the same compressed JSON. CalculateTotalPoints trusts
 * the hit marks in the points, while FindFault compares these marks with the geometry, so a path
 * needs both to be known as good. The value must follow the same counting as
 * PinBallTable::OnHitPinBonus, or a ball would bring something other than its file name says.
 */
#include "events/pinball/table/path_data.h"

#include "engine/core/files.h"
#include "engine/core/json.h"
#include "foundation/codec/json_compress.h"

namespace talmo::PinBallPath {
namespace {

constexpr float kTouch = 0.5f;    // so near is a touch
constexpr float kOverlap = 1.5f;  // between two steps the way is a little rounder than it is drawn
constexpr float kFastest = 60;    // in one step
constexpr float kSlow = 1.5f;
constexpr int kStill = 8;         // so many slow steps look like a stop

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = glm::dot(way, way);
    const float share = length > 0 ? Clamp01(glm::dot(point - from, way) / length) : 0;
    return glm::distance(point, from + way * share);
}

// The ball is taken as kOverlap smaller than it is, which leaves room for rounding and for the
// straight lines between steps. The arch and the door aren't looked at here.
bool IsInWall(Vec2 ball, const TableShape& table) {
    const float free = table.ballRadius - kOverlap;
    const RectArea& field = table.field;
    if (ball.x < field.x + free || ball.x > field.Right() - free || ball.y < field.y + free || ball.y > field.Top() - free) return true;
    for (const RectArea& wall : table.walls) {
        const float half = wall.width / 2, x = wall.x + half;
        if (DistanceToLine(ball, {x, wall.y}, {x, wall.Top() - half}) < half + free) return true;
    }
    return false;
}

}  // namespace

std::optional<PathData> Read(std::string_view packed) {
    PathData path;
    const std::string text = JsonCompress::Decompress(packed);
    // A true result from Json::Read counts as a failure.
    if (text.empty() || Json::Read(text, path) || path.points.empty()) return std::nullopt;
    return path;
}

std::vector<std::filesystem::path> FilesFor(int point) {
    // The underscore keeps 4 from finding 40_7.
    const std::string prefix = std::to_string(point) + "_";
    std::vector<std::filesystem::path> files;
    std::error_code ignored;
    // With the error code a folder that can't be opened gives an empty list instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(Files::ContentFolder() / "resources" / kFolder, ignored))
        if (file.path().filename().string().starts_with(prefix)) files.push_back(file.path());
    // A directory has no fixed order. Names sort as text, so 40_10 comes before 40_2.
    std::sort(files.begin(), files.end());
    return files;
}

// One decimal loses nothing from FlyBall, which already rounds to tenths.
std::string Pack(const PathData& path) { return JsonCompress::Compress(Json::Write(path, {.floatDecimals = 1})); }

int CalculateTotalPoints(const PathData& path, const TableShape& table) {
    int pins = 0, value = PINS_VALUE[0], hits = 0;
    for (const PB_Point& point : path.points) {
        if (!point.point) continue;
        pins += value;
        if (pins >= MAX_VALUE_CAN_GET) break;
        // The tenth hit still brings 1 and the eleventh brings 10. So ten hits make 10, eleven
        // make 20 and end the count, and 20 in a slot of 2 is 40.
        if (++hits == PINS_TRIGGER) value = PINS_VALUE[1];
    }
    if (path.points.empty() || table.slots.empty()) return 0;
    const Vec2 end = path.points.back().Place();
    return pins * std::min_element(table.slots.begin(), table.slots.end(), [&](const auto& a, const auto& b) {
                      return glm::distance(a.area.Center(), end) < glm::distance(b.area.Center(), end);
                  })->point;
}

// Gives back the first fault it finds. The early checks also make sure that there is a point and a
// slot, which the loop needs.
std::string FindFault(const PathData& path, const TableShape& table) {
    const auto& points = path.points;
    if (points.empty()) return "it has no points";
    if (points.size() > kLongest) return "it takes too long";
    if (glm::distance(points.front().Place(), table.start) > 1) return "it doesn't begin at the plunger";
    if (std::none_of(table.slots.begin(), table.slots.end(), [&](auto& slot) { return slot.area.Contains(points.back().Place()); }))
        return "it ends in no slot";

    std::vector<bool> touched(table.pins.size());
    int still = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vec2 ball = points[i].Place(), before = points[i ? i - 1 : 0].Place();
        const auto fault = [&](const char* what) { return std::string(what) + " at step " + std::to_string(i); };
        if (IsInWall(ball, table)) return fault("it is in a wall");
        if (glm::distance(ball, before) > kFastest) return fault("it jumps");
        // The first point is compared with itself and so counts as slow. The ninth slow step in a
        // row is a fault, unless the ball is already down at the slots.
        still = glm::distance(ball, before) < kSlow ? still + 1 : 0;
        if (still > kStill && ball.y > table.slots.front().area.Top()) return fault("it stands still");
        bool meets = false;
        for (std::size_t pin = 0; pin < touched.size(); ++pin) {
            const float gap = table.ToPin(ball, pin);
            // The nearest that the ball came to the pin on the straight line from the last point,
            // which shows a touch that neither end shows.
            const float onTheWay = DistanceToLine(table.pins[pin], before, ball) - table.pinRadius - table.ballRadius;
            if (std::min(gap, onTheWay) < -kOverlap) return fault("it passes through a pin");
            if (!touched[pin] && gap > kTouch && onTheWay <= kTouch) return fault("it touches a pin between two steps");
            meets = meets || (!touched[pin] && gap <= kTouch);
            // A touch begins within kTouch and ends only beyond kApart, so a ball that stays near
            // isn't expected to hit again.
            touched[pin] = touched[pin] ? gap <= kApart : gap <= kTouch;
        }
        // Two pins newly met in one step need only one marked point, and a marked point needs at
        // least one newly met pin.
        if (meets && !points[i].point) return fault("it meets a pin without a hit");
        if (!meets && points[i].point) return fault("it hits no pin");
    }
    return {};
}

}  // namespace talmo::PinBallPath
