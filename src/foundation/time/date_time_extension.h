#pragma once
#include "foundation/time/date_time.h"

namespace talmo::DateTimeExtension {

// Milliseconds since 1970 UTC.
DateTime UtcDateTimeFromMilSecond(std::int64_t fileTimeInMilliseconds);
DateTime LocalDateTimeFromMilSecond(std::int64_t fileTimeInMilliseconds);
std::int64_t DateTimeToMilSecond(DateTime time);  // an unspecified kind counts as local
inline std::int64_t ToEpochMilSec(DateTime time) { return DateTimeToMilSecond(time); }
std::int64_t UtcDateTimeToMilSecond(DateTime time);  // an unspecified kind counts as UTC

DateTime StartOfDay(DateTime time);
DateTime EndOfDay(DateTime time);     // 23:59:59.999
DateTime LastOfMonth(DateTime time);  // its last tick

bool IsValidDateTime(DateTime time);  // from 1601 on
std::int64_t LocalFileTime(DateTime time);  // local seconds since 1601; 0 when invalid
std::int64_t TotalDay(DateTime time);       // a local day number
std::int64_t TotalWeek(DateTime time);      // a local week number; weeks begin on Monday

inline DayOfWeek GetDayOfWeek(DateTime time) { return time.GetDayOfWeek(); }
int GetDayOfWeekIndex(DayOfWeek day);  // Monday 0 to Sunday 6
bool InRange(DateTime time, DateTime lowerBound, DateTime upperBound, bool includeLowerBound, bool includeUpperBound);

// Moments of a player's record are texts of UTC, which mean the same wherever the device goes. What has no zone of its
// own counts as UTC here.
std::string WriteMoment(DateTime time);
std::optional<DateTime> ReadMoment(std::string_view text);
DateTime InUtc(DateTime time);

// Timed possessions are saved as the moment of their end; an empty text is one that does not run.
int SecondsLeft(std::string_view endTime, DateTime now);  // a started second counts
std::string Prolonged(std::string_view endTime, DateTime now, double seconds);  // the new end

std::string ToMinuteSecondString(int seconds);  // 75 gives 01:15

}  // namespace talmo::DateTimeExtension
