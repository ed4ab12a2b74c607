/*
 * Turns a total of points into the hole's level, and a level into its size and speed. One walk
 * over the step table gives both the level and the points left over, so the two agree. Each table
 * is read from the configuration on first use and then kept.
 */
#include "gameplay/hole/growth.h"

#include "data/config/game_config.h"
#include "foundation/text/c_log.h"
#include "gameplay/hole/level_table.h"

namespace talmo {
namespace LevelConfig {
namespace {

// The first step costs nothing, so a hole without points is already at level 1.
const Steps kDefault = {0, 10, 20, 100, 200, 300, 400, 500, 600, 700, 800, 900, 1000};

// The level of a total, and the points that came before it. The last step repeats for ever.
std::pair<int, int> Walk(int exp, const Steps& steps) {
    int level = 0;
    std::int64_t sum = 0;
    // With the default steps 35 points pass 0, 10 and 20: level 3, with 30 points behind it and 5
    // left. A negative total counts as 0, and the 64-bit sum keeps the comparison from
    // overflowing.
    for (std::size_t i = 0; std::max(exp, 0) >= sum + steps[i]; i = std::min(i + 1, steps.size() - 1)) {
        sum += steps[i];
        ++level;
    }
    return {level, int(sum)};
}

}  // namespace

Steps ReadSteps(std::string_view text) {
    Steps steps = LevelTable::ReadInts(text, kDefault, "hole level exp");
    // With nothing to gather past the table, the hole would grow without end.
    return steps.back() > 0 ? steps : kDefault;
}

const Steps& LevelExp() {
    static const Steps steps = ReadSteps(GameConfig::Now().ZADU_LEVEL_EXP);
    return steps;
}

int GetLevel(int exp, const Steps& steps) { return Walk(exp, steps).first; }
int GetExpLeft(int exp, const Steps& steps) { return std::max(exp, 0) - Walk(exp, steps).second; }

int GetExpRequired(int level, const Steps& steps) {
    const int count = int(steps.size());
    if (level < 0) {
        CLog::LogWarning("Level " + std::to_string(level) + " not in the Exp list! Clamp in range [0," +
                         std::to_string(count - 1) + "]");
        return steps.front();
    }
    if (level < count) return steps[std::size_t(level)];
    const int last = steps.back();
    return last + (count > 1 ? last - steps[std::size_t(count - 2)] : 0) * (level - count + 1);
}

int GetTotalExpRequire(int level, const Steps& steps) {
    int total = 0;
    // By the default steps level 2 gives 20 + 10 = 30, the total at which level 3 begins.
    for (int l = level; l >= 1; --l) total += GetExpRequired(l, steps);
    return total;
}

}  // namespace LevelConfig

namespace ZaduConfig {

float GetScaleByLevel(int level) {
    static const std::vector<float> scales =
        LevelTable::ReadFloats(GameConfig::Now().ZADU_SCALE,
                               {0.85f, 0.85f, 1.25f, 1.55f, 1.9f, 2.35f, 2.7f, 3, 3.3f, 3.6f, 4}, "hole scale");
    return LevelTable::AtOrBeyond(scales, level);
}

float GetSpeedFactorByLevel(int level) {
    static const std::vector<float> factors =
        LevelTable::ReadFloats(GameConfig::Now().ZADU_SPEED,
                               {1, 1, 1.1f, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.8f, 1.9f, 2}, "hole speed");
    // Levels past the table keep the last factor, and negative ones take the first.
    return factors[std::size_t(std::clamp(level, 0, int(factors.size()) - 1))];
}

}  // namespace ZaduConfig

// Level is declared before ExpRequired and so is set by the time it is used there; keep that
// order. 35 points give level 3, 5 left and 100 required by the default steps.
ExpHandler::ExpHandler(int exp)
    : Exp(exp), Level(LevelConfig::GetLevel(exp)), ExpLeft(LevelConfig::GetExpLeft(exp)),
      ExpRequired(LevelConfig::GetExpRequired(Level)) {}

std::string ExpHandler::ToString() const {
    return "Exp: " + std::to_string(Exp) + " - Level: " + std::to_string(Level) + " - Exp Left: " +
           std::to_string(ExpLeft) + " - Exp Required: " + std::to_string(ExpRequired);
}

}  // namespace talmo
