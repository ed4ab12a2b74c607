/*
 * Reads the clock as epoch milliseconds or whole seconds, 1999 ms giving 1, and prints dates as
 * year-month-day.
 */
#pragma once
#include "engine/core/time.h"
#include "foundation/time/date_time.h"

namespace talmo::FTime {

inline std::int64_t CurrentTimeMillis() { return Time::EpochMilliseconds(); }
inline std::int64_t CurrentTimeSec() { return CurrentTimeMillis() / 1000; }
inline std::string DateToString(DateTime date) { return date.ToString("yyyy-MM-dd"); }

}  // namespace talmo::FTime
