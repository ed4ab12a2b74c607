#pragma once
// The time between two moments, measured by a stopwatch: it stays right however late it is refreshed.
#include "engine/ui/text.h"
#include "foundation/time/date_time.h"

namespace talmo {

// d, h, m and s (dd, hh, ... with two digits) stand for parts of the span, %d for one alone; \x is x itself.
std::string FormatTimeSpan(TimeSpan span, std::string_view format);

class SimpleCountdown : public Component {
    COMPONENT(SimpleCountdown, Component);
    FIELD(float, intervalUpdate) = 0.5f;
    FIELD(Ref<Text>, timeLeftTmp);
    FIELD(std::string, daysFormat) = "%d\\d\\ %h\\h";
    FIELD(std::string, hoursFormat) = "%h\\h\\ %m\\m";
    FIELD(std::string, minutesFormat) = "%m\\m\\ %s\\s";
    FIELD(std::string, secondsFormat) = "%m\\m\\ %s\\s";
    FIELD(std::string, endedString) = "Ended";

    void SetData(DateTime start, DateTime end, std::function<void()> onCompleteCounting = {});
    void StartCountdown();
    void SetEndedString(const std::string& text);
    TimeSpan TimeLeft() const;
    Words TimeLeftString() const;

protected:
    virtual Words EndedStringCustom() const;
    void OnEnable() override;

private:
    Task Count();

    bool hasData_ = false;
    double startedAt_ = 0;
    TimeSpan durationLeft_;
    std::function<void()> onCompleteCountingAction_;
    TaskHandle counting_;
};

// Ends with "Finished" in the player's language, whatever its template says.
class SimpleCountdownLocalizeFinished : public SimpleCountdown {
    COMPONENT(SimpleCountdownLocalizeFinished, SimpleCountdown);

protected:
    Words EndedStringCustom() const override;
};

}  // namespace talmo
