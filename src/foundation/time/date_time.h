#pragma once
// Moments and spans of 100 ns ticks since the start of year 1.
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace talmo {

enum class DateTimeKind : std::uint8_t { Unspecified, Utc, Local };
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

struct TimeSpan {
    std::int64_t ticks = 0;

    static constexpr std::int64_t kMillisecond = 10'000;
    static constexpr std::int64_t kSecond = 1000 * kMillisecond;
    static constexpr std::int64_t kMinute = 60 * kSecond;
    static constexpr std::int64_t kHour = 60 * kMinute;
    static constexpr std::int64_t kDay = 24 * kHour;

    static TimeSpan FromMilliseconds(double value) { return {std::int64_t(value * kMillisecond)}; }
    static TimeSpan FromSeconds(double value) { return {std::int64_t(value * kSecond)}; }
    static TimeSpan FromMinutes(double value) { return {std::int64_t(value * kMinute)}; }
    static TimeSpan FromHours(double value) { return {std::int64_t(value * kHour)}; }
    static TimeSpan FromDays(double value) { return {std::int64_t(value * kDay)}; }

    int Days() const { return int(ticks / kDay); }  // the parts of "2 days 03:04:05"
    int Hours() const { return int(ticks / kHour % 24); }
    int Minutes() const { return int(ticks / kMinute % 60); }
    int Seconds() const { return int(ticks / kSecond % 60); }
    int Milliseconds() const { return int(ticks / kMillisecond % 1000); }
    double TotalDays() const { return double(ticks) / kDay; }
    double TotalHours() const { return double(ticks) / kHour; }
    double TotalMinutes() const { return double(ticks) / kMinute; }
    double TotalSeconds() const { return double(ticks) / kSecond; }
    double TotalMilliseconds() const { return double(ticks) / kMillisecond; }

    TimeSpan operator-() const { return {-ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    auto operator<=>(const TimeSpan&) const = default;
};

class DateTime {
public:
    static constexpr std::int64_t kMaxTicks = 3'155'378'975'999'999'999;  // the last tick of year 9999

    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
        : ticks_(ticks), kind_(kind) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);

    // The device's clock. Timed rules of the game ask SystemRealTime instead.
    static DateTime UtcNow();
    static DateTime Now();
    static constexpr DateTime MinValue() { return DateTime(0); }
    static constexpr DateTime MaxValue() { return DateTime(kMaxTicks); }

    std::int64_t Ticks() const { return ticks_; }
    DateTimeKind Kind() const { return kind_; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int DayOfYear() const;
    talmo::DayOfWeek GetDayOfWeek() const { return talmo::DayOfWeek((ticks_ / TimeSpan::kDay + 1) % 7); }
    TimeSpan TimeOfDay() const { return {ticks_ % TimeSpan::kDay}; }
    DateTime Date() const { return DateTime(ticks_ - TimeOfDay().ticks, kind_); }

    // Results stay between MinValue and MaxValue.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    DateTime AddMilliseconds(double value) const { return *this + TimeSpan::FromMilliseconds(value); }
    DateTime AddSeconds(double value) const { return *this + TimeSpan::FromSeconds(value); }
    DateTime AddMinutes(double value) const { return *this + TimeSpan::FromMinutes(value); }
    DateTime AddHours(double value) const { return *this + TimeSpan::FromHours(value); }
    DateTime AddDays(double value) const { return *this + TimeSpan::FromDays(value); }
    DateTime AddMonths(int months) const;  // the day is cut to the month's last

    DateTime ToUniversalTime() const;  // an unspecified kind counts as local
    DateTime ToLocalTime() const;      // an unspecified kind counts as UTC
    DateTime WithKind(DateTimeKind kind) const { return DateTime(ticks_, kind); }

    // "03/07/2025 14:05:09", the form of stored moments.
    std::string ToString() const { return ToString("MM/dd/yyyy HH:mm:ss"); }
    // yyyy yy MMMM MMM MM M dddd ddd dd d HH H hh h mm m ss s f.. tt zzz; other characters stand for themselves,
    // 'quoted' ones too.
    std::string ToString(std::string_view format) const;

    // Takes the usual forms: 03/07/2025 14:05:09, 2025-03-07, 2025-03-07T14:05:09.5Z, ... +07:00, 2:05 PM.
    // A text with a zone gives local time, one without an unspecified kind.
    static std::optional<DateTime> Parse(std::string_view text);

    // The kind plays no part.
    friend bool operator==(DateTime a, DateTime b) { return a.ticks_ == b.ticks_; }
    friend auto operator<=>(DateTime a, DateTime b) { return a.ticks_ <=> b.ticks_; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks_ - b.ticks_}; }

private:
    std::int64_t ticks_ = 0;
    DateTimeKind kind_ = DateTimeKind::Unspecified;
};

Type DescribeType(DateTime*);  // in JSON "2025-03-07 14:05:09+07:00"

}  // namespace talmo
