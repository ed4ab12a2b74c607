/*
 * Converts moments to and from epoch milliseconds, finds the edges and numbers of days, weeks and
 * months, and reads and writes the ends of timed possessions. The numbers go through
 * ToUniversalTime, the texts through InUtc, so a moment of unspecified kind can mean two different
 * instants depending on the path it takes. Nothing is kept between calls.
 */
#include "foundation/time/date_time_extension.h"

#include <algorithm>
#include <climits>

#include "engine/core/time.h"

namespace talmo::DateTimeExtension {
namespace {

constexpr std::int64_t k1601 = 504'911'232'000'000'000;

std::string TwoDigits(int number) {
    return number >= 0 && number < 10 ? "0" + std::to_string(number) : std::to_string(number);
}

}  // namespace

DateTime UtcDateTimeFromMilSecond(std::int64_t fileTimeInMilliseconds) {
    const std::int64_t most = DateTime::kMaxTicks / TimeSpan::kMillisecond;
    // The bound keeps the product with 10,000 inside 64 bits for whatever number comes in; the
    // addition then holds the sum between the years 1 and 9999.
    const std::int64_t bounded = std::clamp(fileTimeInMilliseconds, -most, most);
    return DateTime(Time::kEpochTicks, DateTimeKind::Utc) + TimeSpan{bounded * TimeSpan::kMillisecond};
}
DateTime LocalDateTimeFromMilSecond(std::int64_t fileTimeInMilliseconds) {
    return UtcDateTimeFromMilSecond(fileTimeInMilliseconds).ToLocalTime();
}
std::int64_t DateTimeToMilSecond(DateTime time) {
    return (time.ToUniversalTime().Ticks() - Time::kEpochTicks) / TimeSpan::kMillisecond;
}
std::int64_t UtcDateTimeToMilSecond(DateTime time) {
    if (time.Kind() == DateTimeKind::Unspecified) time = time.WithKind(DateTimeKind::Utc);
    return DateTimeToMilSecond(time);
}

DateTime StartOfDay(DateTime time) { return time.Date(); }
DateTime EndOfDay(DateTime time) { return time.Date() + TimeSpan{TimeSpan::kDay - TimeSpan::kMillisecond}; }
DateTime LastOfMonth(DateTime time) {
    const DateTime first(time.Year(), time.Month(), 1);
    // Stepping back one tick from the next month's first spares a table of month lengths, but
    // December 9999 has no next month.
    return first.Year() == 9999 && first.Month() == 12 ? DateTime::MaxValue() : first.AddMonths(1) - TimeSpan{1};
}

bool IsValidDateTime(DateTime time) { return time.Ticks() >= k1601; }
std::int64_t LocalFileTime(DateTime time) {
    if (!IsValidDateTime(time)) return 0;
    // The zone offset added is the one in force now, not the one at the given moment.
    return (time.ToUniversalTime().Ticks() - k1601) / TimeSpan::kSecond +
           Time::ZoneOffset(Time::UtcTicks()) / TimeSpan::kSecond;
}
std::int64_t TotalDay(DateTime time) { return LocalFileTime(time) / 86'400; }
// 1 January 1601 was a Monday, so blocks of 604,800 seconds counted from it change at Monday's
// midnight.
std::int64_t TotalWeek(DateTime time) { return LocalFileTime(time) / 604'800; }

// Sunday goes from 0 to 6 and Monday from 1 to 0; adding 6 instead of taking 1 avoids a negative
// remainder.
int GetDayOfWeekIndex(DayOfWeek day) { return (int(day) + 6) % 7; }

bool InRange(DateTime time, DateTime lowerBound, DateTime upperBound, bool includeLowerBound, bool includeUpperBound) {
    return (includeLowerBound ? time >= lowerBound : time > lowerBound) &&
           (includeUpperBound ? time <= upperBound : time < upperBound);
}

DateTime InUtc(DateTime time) {
    return time.Kind() == DateTimeKind::Local ? time.ToUniversalTime() : time.WithKind(DateTimeKind::Utc);
}
std::string WriteMoment(DateTime time) { return InUtc(time).ToString(); }
std::optional<DateTime> ReadMoment(std::string_view text) {
    const auto time = DateTime::Parse(text);
    return time ? std::optional(InUtc(*time)) : std::nullopt;
}

int SecondsLeft(std::string_view endTime, DateTime now) {
    const auto end = ReadMoment(endTime);
    const TimeSpan left = end ? *end - InUtc(now) : TimeSpan{-1};
    // With 4.2 s left this gives 5, and at the exact end still 1. A passed end or an unreadable
    // text has negative ticks and gives 0.
    return left.ticks < 0 ? 0 : int(std::min<std::int64_t>(left.ticks / TimeSpan::kSecond + 1, INT_MAX));
}
std::string Prolonged(std::string_view endTime, DateTime now, double seconds) {
    const auto end = ReadMoment(endTime);
    // An end that has passed or can't be read gives way to now, because the default DateTime is
    // the earliest moment; a running one is extended from its end.
    return std::max(end.value_or(DateTime()), InUtc(now)).AddSeconds(seconds).ToString();
}

std::string ToMinuteSecondString(int seconds) { return TwoDigits(seconds / 60) + ":" + TwoDigits(seconds % 60); }

}  // namespace talmo::DateTimeExtension
