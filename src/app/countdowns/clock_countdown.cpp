/*
 * Takes a second at a time off the time left, writes it, and starts the hand's turn and, near the
 * end, a beat. InitData merely stores the time and the callback. StartCounting then resets the
 * hand and the scale and counts, while ContinueCounting goes on from what is left, as after Pause.
 */
#include "app/countdowns/clock_countdown.h"

#include "app/countdowns/simple_countdown.h"
#include "engine/core/time.h"

namespace talmo {

DESCRIBE(ClockCountdown)
DESCRIBE(ClockCountdownCustomFormat)

void ClockCountdown::InitData(TimeSpan newTimeLeft, std::function<void()> onCompleteCountdown) {
    timeLeft = newTimeLeft;
    onCompleteCountdownEvent.clear();
    if (onCompleteCountdown) onCompleteCountdownEvent.push_back(std::move(onCompleteCountdown));
}

void ClockCountdown::StartCounting() {
    // Comes first because ContinueCounting does nothing on an inactive object.
    Owner().SetActive(true);
    stickSeq_.Kill();
    if (secondStick) secondStick->SetLocalEuler(Vec3(0));
    warningSeq_.Kill();
    if (warningScaleTransform) warningScaleTransform->SetLocalScale(1);
    ContinueCounting();
}

void ClockCountdown::ContinueCounting() {
    if (!Owner().IsActive()) return;
    counting_.Stop();
    counting_ = StartTask(Count());
}

void ClockCountdown::Pause() { counting_.Stop(); }

Task ClockCountdown::Count() {
    stickSeq_.Complete();
    warningSeq_.Complete();
    double next = Time::Now();  // towards a fixed end: waiting always takes a little longer than asked for
    while (timeLeft.ticks > 0) {
        // Taken off before it is shown: from 3 seconds the clock shows 2, 1 and 0, and the
        // callbacks come when the 0 has stood for its second.
        timeLeft = timeLeft - TimeSpan::FromSeconds(1);
        if (timeLeftTmp) timeLeftTmp->text = FormatTimeSpan(timeLeft, displayFormat);
        RefreshDisplayFormat();
        if (warningScaleTransform && timeLeft <= TimeSpan::FromSeconds(secondLeftWarning)) {
            warningSeq_.Kill();
            warningScaleTransform->SetLocalScale(1);
            warningSeq_ = Tween::Scale(warningScaleTransform, scaleValue, 0.25f).SetEase(scaleWarningAnimCurve).SetRealTime();
        }
        stickSeq_.Kill();
        if (secondStick)
            stickSeq_ = Tween::Rotate(secondStick, {0, 0, -90}, 1, Turn::Full)
                            .SetRelative().SetEase(rotateStickAnimCurve).SetRealTime();
        next += 1;
        // If the last step ran 0.02 s over, this one waits 0.98 s.
        co_await Seconds(std::max(0., next - Time::Now()));
    }
    // The list is emptied before the calls, so a callback may call InitData for the next countdown
    // without disturbing this loop.
    for (const auto& complete : std::exchange(onCompleteCountdownEvent, {})) complete();
}

void ClockCountdownCustomFormat::RefreshDisplayFormat() {
    displayFormat = timeLeft.ticks >= TimeSpan::kDay    ? daysFormat
                    : timeLeft.ticks >= TimeSpan::kHour ? hoursFormat
                                                        : minutesFormat;
}

}  // namespace talmo
