#pragma once
// A number of seconds as a clock that runs down.
#include "engine/ui/text.h"

namespace talmo {

class CountDownTimeTMPController : public Component {
    COMPONENT(CountDownTimeTMPController, Component);
    FIELD(Ref<Text>, timeTMP);
    FIELD(bool, timeScale) = false;           // runs on real time
    FIELD(std::string, prefixString);
    FIELD(std::string, suffixString);
    FIELD(bool, shortest) = false;            // leaves out the parts that are 00
    FIELD(bool, newFormat) = false;           // from an hour on: 1d5h, 3h7m
    FIELD(bool, playSoundCountdown) = false;  // a warning in the last seconds

    static constexpr int timeStartWarning = 10;

    void InitTimeAndAutoCountdown(std::int64_t seconds);
    void InitTime(std::int64_t seconds);  // shows it and stands still
    void SetTimeTMP(std::int64_t seconds);
    void ForcePause() { countdown_.Stop(); }
    void ForceStop() { countdown_.Stop(); }
    void ContinueCount();
    std::int64_t& TimeSecondNow() { return timeSecondNow_; }

    std::function<void()> onCompleteAction;      // at zero, once
    std::function<void()> onAutoCompleteAction;  // at every zero

    static std::string ClockText(std::int64_t seconds, bool shortest, bool newFormat);

private:
    Task Count();
    void Warn();

    std::int64_t timeSecondNow_ = 0;
    TaskHandle countdown_;
};

}  // namespace talmo
