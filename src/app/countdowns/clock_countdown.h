#pragma once
// A clock whose hand turns a quarter a second; in the last seconds it beats.
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "foundation/time/date_time.h"

namespace talmo {

class ClockCountdown : public Component {
    COMPONENT(ClockCountdown, Component);
    FIELD(Ref<GameObject>, secondStick);
    FIELD(Curve, rotateStickAnimCurve) = Ease::OutBack;
    FIELD(Ref<Text>, timeLeftTmp);
    FIELD(std::string, displayFormat) = "hh\\:mm\\:ss";  // see FormatTimeSpan
    FIELD(Ref<GameObject>, warningScaleTransform);        // what beats
    FIELD(float, scaleValue) = 1.3f;
    FIELD(Curve, scaleWarningAnimCurve){{{0, 0}, {0.4f, 1}, {1, 0}}};  // up and back
    FIELD(int, secondLeftWarning) = 5;

    std::vector<std::function<void()>> onCompleteCountdownEvent;  // for one countdown

    void InitData(TimeSpan newTimeLeft, std::function<void()> onCompleteCountdown);
    void StartCounting();
    void ContinueCounting();
    void Pause();

protected:
    virtual void RefreshDisplayFormat() {}
    TimeSpan timeLeft;

private:
    Task Count();

    Tween warningSeq_, stickSeq_;
    TaskHandle counting_;
};

// Shows the two largest parts of what is left.
class ClockCountdownCustomFormat : public ClockCountdown {
    COMPONENT(ClockCountdownCustomFormat, ClockCountdown);
    FIELD(std::string, daysFormat) = "dd\\d\\ hh\\h";
    FIELD(std::string, hoursFormat) = "hh\\h\\ mm\\m";
    FIELD(std::string, minutesFormat) = "mm\\m\\ ss\\s";

protected:
    void RefreshDisplayFormat() override;
};

}  // namespace talmo
