/*
 * Counts seconds of play and converts them into shown time by a factor fixed at the start.
 */
#include "gameplay/run/level_clock.h"

#include <algorithm>
#include <cmath>

namespace talmo {

void LevelClock::Start(float levelTimer, float bonusSeconds) {
    *this = {};
    levelTimer_ = shownTimer_ = levelTimer;
    hasRunOut_ = levelTimer <= 0;  // a level without a time is never up
    // For 100 seconds, a bonus of 20 gives 1.2; a bonus of -80 stops at 0.5.
    if (levelTimer > 0) dilation_ = std::max(levelTimer + bonusSeconds, levelTimer / 2) / levelTimer;
}

LevelClock::Step LevelClock::Advance(float seconds) {
    float before = TimeLeftDisplay();
    timeLapse_ += seconds;
    float after = TimeLeftDisplay();
    bool isTimeUp = after <= 0 && !hasRunOut_;
    hasRunOut_ |= isTimeUp;
    return {std::ceil(after) != std::ceil(before), isTimeUp};
}

}  // namespace talmo
