/*
 * Shows how long it is until a moment and calls back when it has come. SetData keeps the length
 * and the stopwatch's reading, and TimeLeft works out the rest from these two, so the task merely
 * refreshes the text and decides nothing about the time. OnEnable starts the task again as long as
 * hasData_ is set, which Count clears at the end.
 */
#include "app/countdowns/simple_countdown.h"

#include "app/localization/texts.h"
#include "engine/core/time.h"
#include "foundation/text/characters.h"
#include "foundation/time/time_units.h"

namespace talmo {

DESCRIBE(SimpleCountdown)
DESCRIBE(SimpleCountdownLocalizeFinished)

std::string FormatTimeSpan(TimeSpan span, std::string_view format) {
    std::string text;
    for (std::size_t at = 0; at < format.size();) {
        const char c = format[at];
        // A backslash as the last character has nothing to protect and is written itself.
        if (c == '\\' && at + 1 < format.size()) {
            text += format[at + 1];
            at += 2;
            continue;
        }
        // A run of one letter is one part, and its length the least number of digits: 5 hours are
        // 05 by hh and 5 by %h, where the % is dropped. Longer numbers are not cut.
        std::size_t end = at;
        while (end < format.size() && format[end] == c) ++end;
        const int part = c == 'd' ? span.Days() : c == 'h' ? span.Hours() : c == 'm' ? span.Minutes() : c == 's' ? span.Seconds() : -1;
        if (part >= 0) {
            const std::string digits = std::to_string(part);
            text += std::string(end - at > digits.size() ? end - at - digits.size() : 0, '0') + digits;
        } else if (c != '%') {
            text += format.substr(at, end - at);
        }
        at = end;
    }
    return text;
}

void SimpleCountdown::SetData(DateTime start, DateTime end, std::function<void()> onCompleteCounting) {
    // Only the difference counts: the time runs from this call, whatever start is.
    durationLeft_ = end - start;
    onCompleteCountingAction_ = std::move(onCompleteCounting);
    startedAt_ = Time::SinceBoot();
    hasData_ = true;
    if (Owner().IsActive()) StartCountdown();
}

// What was hidden meanwhile goes on: the stopwatch never stood still.
void SimpleCountdown::OnEnable() {
    if (hasData_) StartCountdown();
}

void SimpleCountdown::StartCountdown() {
    counting_.Stop();
    counting_ = StartTask(Count());
}

TimeSpan SimpleCountdown::TimeLeft() const {
    return durationLeft_ - TimeSpan::FromSeconds(Time::SinceBoot() - startedAt_);
}

Task SimpleCountdown::Count() {
    // The end is noticed when the task next wakes, with the default interval up to about half a
    // second late.
    while (TimeLeft().ticks > 0) {
        if (timeLeftTmp) timeLeftTmp->text = TimeLeftString();
        co_await Seconds(intervalUpdate);
    }
    if (timeLeftTmp) timeLeftTmp->text = EndedStringCustom();
    // Cleared before the callback, which may call SetData and so set it again.
    hasData_ = false;
    if (const auto complete = onCompleteCountingAction_) complete();
}

Words SimpleCountdown::TimeLeftString() const {
    const TimeSpan left = TimeLeft();
    const std::string* format = left.ticks >= TimeSpan::kDay      ? &daysFormat
                                : left.ticks >= TimeSpan::kHour   ? &hoursFormat
                                : left.ticks >= TimeSpan::kMinute ? &minutesFormat
                                : left.ticks >= TimeSpan::kSecond ? &secondsFormat
                                                                  : nullptr;
    // In the last second no format fits, so the closing text shows shortly before the callback
    // comes.
    return format ? InUnits(FormatTimeSpan(left, *format)) : EndedStringCustom();
}

Words SimpleCountdown::EndedStringCustom() const {
    return UpperCase(endedString) == "FINISHED" ? ZeroZuzirizo_Shared::Finished() : Words(endedString);
}
Words SimpleCountdownLocalizeFinished::EndedStringCustom() const { return ZeroZuzirizo_Shared::Finished(); }

void SimpleCountdown::SetEndedString(const std::string& text) {
    if (timeLeftTmp && timeLeftTmp->text == endedString) timeLeftTmp->text = text;
    endedString = text;
}

}  // namespace talmo
