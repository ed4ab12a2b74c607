#pragma once

namespace talmo {

// The time of one level. A level made easier shows its designed time but lets it run slower: `dilation` is how
// many seconds pass while the clock shows one.
class LevelClock {
public:
    void Start(float levelTimer, float bonusSeconds);  // a negative bonus takes half at most

    // One step of play. Tells whether the shown second changed and whether time has just run out.
    struct Step {
        bool showsNewSecond = false;  // seconds are shown rounded up
        bool isTimeUp = false;
    };
    Step Advance(float seconds);

    void AddShownSeconds(float seconds) { shownTimer_ += seconds, hasRunOut_ = false; }

    float FinalTimer() const { return shownTimer_ * dilation_; }
    float TimeLapse() const { return timeLapse_; }
    float TimeLeft() const { return FinalTimer() - timeLapse_; }
    float TimeLeftDisplay() const { return shownTimer_ - timeLapse_ / dilation_; }
    float PrimitiveTime() const { return levelTimer_; }
    float TimeLeftPercent01() const { return levelTimer_ > 0 ? TimeLeftDisplay() / levelTimer_ : 0; }
    float DilationTimeScale() const { return dilation_; }

private:
    float levelTimer_ = 0;
    float shownTimer_ = 0;  // with what was added since
    float timeLapse_ = 0;
    float dilation_ = 1;
    bool hasRunOut_ = false;
};

}  // namespace talmo
