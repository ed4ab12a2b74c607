#pragma once
// How the hole grows: caught items give points, the total of points decides its level, and the level its size and
// speed. The tables come from the remote configuration and hold for the whole run of the app.
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

// Points per hole level: step i takes the hole from level i to level i + 1.
namespace LevelConfig {

using Steps = std::vector<int>;

const Steps& LevelExp();
Steps ReadSteps(std::string_view text);  // what LevelExp does with the configured text

int GetLevel(int exp, const Steps& steps = LevelExp());
int GetExpLeft(int exp, const Steps& steps = LevelExp());                 // gathered inside the present level
int GetExpRequired(int level, const Steps& steps = LevelExp());           // from this level to the next
int GetTotalExpRequire(int level, const Steps& steps = LevelExp());       // the total at which level + 1 begins

}  // namespace LevelConfig

namespace ZaduConfig {

float GetScaleByLevel(int level);  // also the width of the opening in the world
float GetSpeedFactorByLevel(int level);

}  // namespace ZaduConfig

// A total of points, taken apart.
struct ExpHandler {
    RECORD(ExpHandler)
    FIELD(int, Exp) = 0;
    FIELD(int, Level) = 0;
    FIELD(int, ExpLeft) = 0;
    FIELD(int, ExpRequired) = 0;

    ExpHandler() = default;
    explicit ExpHandler(int exp);
    std::string ToString() const;
};

namespace LevelService {
inline ExpHandler CreateExpHandler(int exp) { return ExpHandler(exp); }
}  // namespace LevelService

}  // namespace talmo
