/*
 * Game helpers for chance, number and colour text, and calendar checks. Nothing is kept between
 * calls: the random ones draw from Random, and those that need the present time ask
 * SystemRealTime, some in UTC and some in local time. Malformed configuration text gives no draw
 * or false instead of an exception.
 */
#include "foundation/common/some_common_function.h"

#include <cmath>

#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"

namespace talmo::SomeCommonFunction {

// The draw runs from 1 to 100, so a rate of 0 never succeeds and 100 always does.
bool GetBooleanByRate(int rate) { return rate >= Random::Range(1, 101); }

std::optional<int> DrawByWeight(std::string_view chances) {
    std::vector<std::pair<int, int>> weights;
    int total = 0;
    for (std::string_view text : Split(chances, ',')) {
        const auto chance = ReadPair(text, '_');
        // Entries that are not a pair are skipped and add no weight.
        if (!chance) continue;
        total += chance->second;
        const auto known = std::ranges::find(weights, chance->first, &std::pair<int, int>::first);
        if (known == weights.end()) weights.push_back(*chance);
        else known->second = chance->second;
    }
    // For "5_11,6_8" the draw is 0 to 19: 0 to 10 gives 5, 11 to 18 gives 6, and 19 is left for
    // nothing.
    int drawn = Random::Range(0, total + 1);
    for (const auto& [value, weight] : weights)
        if ((drawn -= weight) < 0) return value;
    return std::nullopt;
}

std::string NumberFormat(int number) {
    std::string digits = std::to_string(number);
    // Only one comma is set, before the last three digits, and negative numbers get none.
    if (number >= 1000) digits.insert(digits.size() - 3, 1, ',');
    return digits;
}

std::string NumberFormatShort(int number) {
    if (number < 10'000) return std::to_string(number);
    static constexpr const char* kSuffixes[] = {"", "K", "M", "B"};
    int lead = number, rest = 0, divisions = 0;
    do {
        rest = lead % 1000;
        lead /= 1000;
        ++divisions;
    } while (lead > 999);
    std::string text = std::to_string(lead);
    // The tenth is cut, not rounded, so 19999 gives 19,9K. A tenth of 0 is left out: 12000 gives
    // 12K.
    if (int tenth = rest / 100) text += "," + std::to_string(tenth);
    return text + kSuffixes[divisions];
}

std::string GetTimeValueTMPFromMinutes(int minutes) {
    if (minutes < 60) return std::to_string(minutes) + "m";
    const std::string hours = std::to_string(minutes / 60) + "h";
    return minutes % 60 == 0 ? hours : hours + std::to_string(minutes % 60) + "m";
}

std::string ColorToHex(Color color) {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text = "#";
    for (float channel : {color.r, color.g, color.b}) {
        // Clamping keeps the value within 0 to 255, so both hex digits stay inside the table. 0.5
        // becomes 127.5, then 128, which is 80.
        const int value = int(std::nearbyint(Clamp01(channel) * 255));
        text += kDigits[value / 16];
        text += kDigits[value % 16];
    }
    return text;
}

void GetTimeNowFromServerAndDoSomething(const std::function<void(DateTime)>& getTimeSuccessAction,
                                        const std::function<void()>& completeCsAction,
                                        const std::function<void()>& getTimeFailAction) {
    if (SystemRealTime::GetServerTimeSuccess()) {
        if (getTimeSuccessAction) getTimeSuccessAction(SystemRealTime::DateTimeNow());
    } else if (getTimeFailAction) {
        getTimeFailAction();
    }
    // Runs after either outcome, and before this function returns.
    if (completeCsAction) completeCsAction();
}

bool IsSameDay(DateTime day1, DateTime day2) { return day1.Date() == day2.Date(); }
// Only a later date counts; a clock set back gives false.
bool IsNewDay(DateTime dayBefore, DateTime dayNew) { return dayBefore.Date() < dayNew.Date(); }
bool IsNextDay(DateTime previousDate, DateTime currentDate) { return IsSameDay(previousDate.AddDays(1), currentDate); }
// The newer date comes first here, the other way round from IsNewDay.
bool IsNewWeek(DateTime newDate, DateTime beforeDate) {
    return DateTimeExtension::TotalWeek(beforeDate) < DateTimeExtension::TotalWeek(newDate);
}

DateTime GetNextDateUTCOfDayInWeek(DayOfWeek dayInWeek) {
    const DateTime today = SystemRealTime::DateTimeUtcNow().Date();
    // Adding 7 keeps the difference from going negative: from a Friday to a Monday, -4 becomes 3.
    return today.AddDays((int(dayInWeek) - int(today.GetDayOfWeek()) + 7) % 7);
}

TimeSpan GetUTCTimeRemainingUntilEndOfDay() {
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    // The day is taken to end at 23:59:59, not at midnight.
    return now.Date().AddSeconds(24 * 3600 - 1) - now;
}

bool InConfigTime(std::string_view text) {
    const auto parts = Split(text, '|');
    if (parts.size() < 2) return false;
    const auto from = DateTime::Parse(parts[0]), to = DateTime::Parse(parts[1]);
    if (!from || !to) return false;
    const DateTime now = SystemRealTime::DateTimeNow();
    // Both ends belong to the period.
    return *from <= now && now <= *to;
}

}  // namespace talmo::SomeCommonFunction
