#include "gameplay/run/level_clock.h"

#include <cmath>

namespace talmo {

void LevelClock::Start(float levelTimer, float bonusSeconds) {
    *this = {};
    levelTimer_ = shownTimer_ = levelTimer;
    if (levelTimer > 0) dilation_ = (levelTimer + bonusSeconds) / levelTimer;
}

LevelClock::Step LevelClock::Advance(float seconds) {
    float before = TimeLeftDisplay();
    timeLapse_ += seconds;
    float after = TimeLeftDisplay();
    return {std::ceil(after) != std::ceil(before), before > 0 && after <= 0};
}

}  // namespace talmo
