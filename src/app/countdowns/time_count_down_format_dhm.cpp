/*
 * Counts seconds down in real time and writes them to a main text and its companions.
 * StartCountDown stores the number, the callback and the prefix, picks the tag and starts the
 * task, which ends in Finish. The task stands still while the app is paused, so OnAppPause notes
 * the moment and takes the seconds missed off at the return.
 */
#include "app/countdowns/time_count_down_format_dhm.h"

#include "app/localization/texts.h"
#include "engine/core/time.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/time_units.h"

namespace talmo {

DESCRIBE(TimeCountDownFormatDHM)

namespace {
constexpr std::int64_t kHour = 3600, kDay = 86400;
}  // namespace

std::string TimeCountDownFormatDHM::ConvertSecondsToTime(std::int64_t seconds) {
    // Parts are cut, not rounded: 7199 seconds are 1h 59m.
    const std::int64_t days = seconds / kDay, hours = seconds % kDay / kHour, minutes = seconds % kHour / 60;
    if (days > 0) return std::to_string(days) + "d " + std::to_string(hours) + 'h';
    if (hours > 0) return std::to_string(hours) + "h " + std::to_string(minutes) + 'm';
    return DateTimeExtension::ToMinuteSecondString(int(seconds));
}

void TimeCountDownFormatDHM::StartCountDown(std::int64_t totalSeconds, std::function<void()> onComplete,
                                            std::string prefixText) {
    timeCountDown_ = totalSeconds;
    onCompleteAction_ = std::move(onComplete);
    prefix_ = std::move(prefixText);
    // Otherwise an absence noted for the last count would be taken off this one.
    pausedAt_.reset();
    ShowTag();
    if (!Owner().IsActive()) return;
    counting_.Stop();
    // With nothing left the callback runs within this call, before it returns.
    if (totalSeconds <= 0) Finish();
    else counting_ = StartTask(Count());
}

void TimeCountDownFormatDHM::CountDownWhileLeft(std::int64_t totalSeconds, std::function<void()> onComplete) {
    StartCountDown(totalSeconds, totalSeconds > 0 ? std::move(onComplete) : nullptr);
}

void TimeCountDownFormatDHM::ShowTag() {
    if (!imgTag) return;
    // A missing picture gives way to the next smaller one: 12 days without sp10Days show spDay,
    // and without that spHour.
    const Sprite& tag = timeCountDown_ >= 10 * kDay && sp10Days ? sp10Days
                        : timeCountDown_ >= kDay && spDay        ? spDay
                                                                 : spHour;
    if (tag) imgTag->sprite = tag;
}

void TimeCountDownFormatDHM::Continue() {
    counting_.Stop();
    counting_ = StartTask(Count());
}

void TimeCountDownFormatDHM::SetText(const Words& words) {
    if (txtTime) txtTime->text = words;
    for (Text* other : txtTimeOther)
        if (other) other->text = words;
}

Task TimeCountDownFormatDHM::Count() {
    // Towards a fixed end: waiting always takes a little longer than asked for.
    double next = Time::UnscaledNow();
    // Runs at least once, so a number used up during a pause shows as zero for a second before
    // Finish.
    do {
        SetText(InUnits(prefix_ + ConvertSecondsToTime(std::max<std::int64_t>(timeCountDown_, 0))));
        // Hours and minutes change rarely.
        const int step = timeCountDown_ >= kHour ? 5 : 1;
        // From 3602 the next number is 3597. Below an hour the steps are single seconds, so the
        // end isn't overshot.
        next += step;
        co_await RealSeconds(std::max(0., next - Time::UnscaledNow()));
        timeCountDown_ -= step;
    } while (timeCountDown_ > 0);
    Finish();
}

void TimeCountDownFormatDHM::Finish() {
    SetText(ZeroZuzirizo_Shared::UpString("Finished"));
    // Emptied before the call, so the callback may start a new countdown with its own.
    if (const auto complete = std::exchange(onCompleteAction_, {})) complete();
}

void TimeCountDownFormatDHM::OnAppPause(bool paused) {
    const std::int64_t now = Time::LocalTicks();
    if (paused) {
        // A count that was stopped or has ended leaves pausedAt_ empty and is not woken at the
        // return.
        if (!counting_.IsRunning()) return;
        counting_.Stop();
        pausedAt_ = now;
    } else if (const auto since = std::exchange(pausedAt_, {})) {
        // Whole seconds: after 90.7 s away, 90 are taken off.
        timeCountDown_ -= (now - *since) / Time::kTicksPerSecond;
        counting_ = StartTask(Count());
    }
}

}  // namespace talmo
