#include "gameplay/run/level_clock.h"

namespace talmo {

void LevelClock::Start(float levelTimer, float bonusSeconds) {
    *this = {};
    levelTimer_ = levelTimer;
    bonusTime_ = bonusSeconds;
    if (levelTimer > 0) dilation_ = (levelTimer + bonusSeconds) / levelTimer;
}

LevelClock::Step LevelClock::Advance(float seconds) {
    float before = TimeLeftDisplay();
    timeLapse_ += seconds;
    sinceShown_ += seconds;
    float after = TimeLeftDisplay();
    Step step{sinceShown_ >= dilation_ || after < 0, before > 0 && after <= 0};
    step.showsNewSecond = step.showsNewSecond || step.isTimeUp;
    if (sinceShown_ >= dilation_) sinceShown_ -= dilation_;
    return step;
}

void LevelClock::SetDilationTimeScale(float dilation) {
    sinceShown_ *= dilation / dilation_;
    dilation_ = dilation;
}

}  // namespace talmo
