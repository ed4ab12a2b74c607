/*
 * Converts between calendar dates, text and a count of ticks from 1 January of year 1, leaving
 * leap years and month lengths to chrono. A DateTime holds ticks and a kind; its calendar parts
 * are worked out from the ticks on request. Parse sends one Reader through ReadDate and then
 * ReadTime, which consume the text in order, and handles a zone last. ToString goes the other way,
 * and DescribeType uses both to write and read values as text.
 */
#include "foundation/time/date_time.h"

#include <algorithm>
#include <chrono>

#include "engine/core/time.h"
#include "engine/core/value.h"
#include "foundation/text/characters.h"

namespace talmo {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr sys_days kFirstDay = std::chrono::year(1) / 1 / 1;
constexpr const char* kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                   "July",    "August",   "September", "October", "November", "December"};
constexpr const char* kDays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// Ticks must not be negative: the division rounds toward zero, which is the start of the day only
// from 0 up.
year_month_day Calendar(std::int64_t ticks) { return kFirstDay + days(ticks / TimeSpan::kDay); }

std::int64_t TicksOf(year_month_day date) { return (sys_days(date) - kFirstDay).count() * TimeSpan::kDay; }

// Pads but does not cut: 5 at width 2 gives 05, and 123 stays 123.
std::string Digits(std::int64_t number, std::size_t width) {
    std::string text = std::to_string(number);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

std::string ZoneText(std::int64_t offset) {
    // The sign is written separately, so the split uses the absolute value: 330 minutes below zero
    // give -05:30.
    const std::int64_t minutes = std::abs(offset) / TimeSpan::kMinute;
    return (offset < 0 ? "-" : "+") + Digits(minutes / 60, 2) + ":" + Digits(minutes % 60, 2);
}

// Reads a date text piece by piece.
class Reader {
public:
    explicit Reader(std::string_view text) : text_(Trim(text)) {}
    bool AtEnd() const { return text_.empty(); }
    bool Take(char c) {
        if (!text_.starts_with(c)) return false;
        text_.remove_prefix(1);
        return true;
    }
    bool TakeWord(std::string_view word) {  // in any case
        // The word must be given in lower case, since 0x20 folds the letters of the text and not
        // those of the word.
        if (text_.size() < word.size() || !std::equal(word.begin(), word.end(), text_.begin(), [](char a, char b) {
                return a == (b | 0x20);
            }))
            return false;
        text_.remove_prefix(word.size());
        return true;
    }
    // A number of up to so many digits; -1 when there is none.
    int Number(std::size_t most, std::size_t* length = nullptr) {
        std::size_t size = 0;
        int value = 0;
        for (; size < text_.size() && text_[size] >= '0' && text_[size] <= '9'; ++size) {
            // A digit too many fails without consuming anything: Number(2) on 123 gives -1, not
            // 12. The limit also keeps value within an int, as callers ask for nine digits at
            // most.
            if (size == most) return -1;
            value = value * 10 + (text_[size] - '0');
        }
        text_.remove_prefix(size);
        if (length) *length = size;
        return size > 0 ? value : -1;
    }
    char TakeOne(std::string_view choices) {
        for (char c : choices)
            if (Take(c)) return c;
        return 0;
    }
    void SkipSpaces() { text_ = SkipBlanks(text_); }

private:
    std::string_view text_;
};

bool ReadDate(Reader& reader, std::int64_t& ticks) {
    std::size_t firstLength = 0;
    int first = reader.Number(4, &firstLength);
    const char separator = reader.TakeOne("-/.");
    int second = reader.Number(2);
    if (!separator || !reader.Take(separator)) return false;
    std::size_t lastLength = 0;
    int last = reader.Number(4, &lastLength);
    if (first < 0 || second < 0 || last < 0) return false;
    if (firstLength > 2) {  // year first
        // 2024-03-05 comes in as 2024, 3, 5 and leaves as month 3, day 5, year 2024.
        std::swap(second, last);
        std::swap(first, last);  // month, day, year
    } else if (lastLength <= 2) {
        // Short years fall between 1950 and 2049: 49 gives 2049 and 50 gives 1950.
        last += last < 50 ? 2000 : 1900;
    }
    const year_month_day date = std::chrono::year(last) / first / second;
    // A day the month lacks, such as 30 February, is turned down before ticks is written.
    if (last < 1 || !date.ok()) return false;
    ticks = TicksOf(date);
    return true;
}

bool ReadTime(Reader& reader, std::int64_t& ticks) {
    int hour = reader.Number(2);
    // Minutes are required, as a missing colon gives -1, while missing seconds count as 0.
    int minute = reader.Take(':') ? reader.Number(2) : -1;
    int second = reader.Take(':') ? reader.Number(2) : 0;
    if (hour < 0 || minute < 0 || second < 0) return false;
    std::int64_t fraction = 0;
    if (reader.Take('.')) {
        std::size_t length = 0;
        fraction = reader.Number(9, &length);
        if (fraction < 0) return false;
        // Scales the fraction to seven digits, so that it counts ticks: .5 becomes 5000000, and
        // .123456789 loses its last two digits.
        for (; length < 7; ++length) fraction *= 10;
        for (; length > 7; --length) fraction /= 10;
    }
    reader.SkipSpaces();
    const bool afternoon = reader.TakeWord("pm");
    if (afternoon || reader.TakeWord("am")) {
        if (hour < 1 || hour > 12) return false;
        // The remainder turns 12 into 0 first, so 12 am is hour 0, 12 pm is 12 and 1 pm is 13.
        hour = hour % 12 + (afternoon ? 12 : 0);
    }
    if (hour > 23 || minute > 59 || second > 59) return false;
    // Adds to what ReadDate stored, so the date has to be read first.
    ticks += hour * TimeSpan::kHour + minute * TimeSpan::kMinute + second * TimeSpan::kSecond + fraction;
    return true;
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : ticks_(TicksOf(std::chrono::year(year) / month / day) + hour * TimeSpan::kHour + minute * TimeSpan::kMinute +
             second * TimeSpan::kSecond),
      kind_(kind) {}

DateTime DateTime::UtcNow() { return DateTime(Time::UtcTicks(), DateTimeKind::Utc); }
DateTime DateTime::Now() { return DateTime(Time::LocalTicks(), DateTimeKind::Local); }

int DateTime::Year() const { return int(Calendar(ticks_).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(ticks_).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(ticks_).day())); }
int DateTime::DayOfYear() const {
    // 1 February lies 31 whole days after 1 January, and the added 1 makes it day 32.
    return int((ticks_ - TicksOf(Calendar(ticks_).year() / 1 / 1)) / TimeSpan::kDay) + 1;
}

DateTime DateTime::operator+(TimeSpan span) const {
    std::int64_t sum;
    // After an overflow the sum is no guide, so the sign of the span picks the end of the range.
    if (__builtin_add_overflow(ticks_, span.ticks, &sum)) sum = span.ticks < 0 ? 0 : kMaxTicks;
    return DateTime(std::clamp<std::int64_t>(sum, 0, kMaxTicks), kind_);
}

DateTime DateTime::AddMonths(int months) const {
    year_month_day date = Calendar(ticks_) + std::chrono::months(months);
    // 31 January plus one month gives 31 February, which does not exist, so the last day of
    // February is taken.
    if (!date.ok()) date = date.year() / date.month() / std::chrono::last;
    if (int(date.year()) < 1) return DateTime(0, kind_);
    if (int(date.year()) > 9999) return DateTime(kMaxTicks, kind_);
    return DateTime(TicksOf(date), kind_) + TimeOfDay();
}

DateTime DateTime::ToUniversalTime() const {
    // Any kind but Utc is taken as local time.
    if (kind_ == DateTimeKind::Utc) return *this;
    // The zone's offset depends on the moment, which depends on the offset.
    const std::int64_t guess = ticks_ - Time::ZoneOffset(ticks_);
    return (WithKind(DateTimeKind::Utc)) - TimeSpan{Time::ZoneOffset(guess)};
}

DateTime DateTime::ToLocalTime() const {
    // Any kind but Local is taken as UTC.
    if (kind_ == DateTimeKind::Local) return *this;
    return WithKind(DateTimeKind::Local) + TimeSpan{Time::ZoneOffset(ticks_)};
}

std::string DateTime::ToString(std::string_view format) const {
    // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
    const int hour12 = (Hour() + 11) % 12 + 1;
    std::string text;
    while (!format.empty()) {
        const char c = format[0];
        if (c == '\'') {
            // Quoted text is copied as it stands, so format letters can appear literally. Without
            // a closing quote the rest of the format is taken.
            const std::size_t end = std::min(format.find('\'', 1), format.size());
            text += format.substr(1, end - 1);
            format.remove_prefix(std::min(end + 1, format.size()));
            continue;
        }
        // A run of one letter is one field, and its length picks the form: in March, M gives 3, MM
        // 03, MMM Mar and MMMM March.
        const std::size_t width = std::min(format.find_first_not_of(c), format.size());
        format.remove_prefix(width);
        switch (c) {
            case 'y': text += Digits(width > 2 ? Year() : Year() % 100, width); break;
            case 'M':
                if (width > 2) text += std::string(kMonths[Month() - 1]).substr(0, width > 3 ? 20 : 3);
                else text += Digits(Month(), width);
                break;
            case 'd':
                if (width > 2) text += std::string(kDays[int(GetDayOfWeek())]).substr(0, width > 3 ? 20 : 3);
                else text += Digits(Day(), width);
                break;
            case 'H': text += Digits(Hour(), width); break;
            case 'h': text += Digits(hour12, width); break;
            case 'm': text += Digits(Minute(), width); break;
            case 's': text += Digits(Second(), width); break;
            // Padding comes before the cut, so half a second gives 5 for f and 500 for fff.
            case 'f': text += Digits(ticks_ % TimeSpan::kSecond, 7).substr(0, width); break;
            case 't': text += std::string(Hour() < 12 ? "AM" : "PM").substr(0, width); break;
            case 'z':
                // The offset is the local ticks less those of the same moment in UTC; the width
                // does not change its form.
                text += ZoneText(kind_ == DateTimeKind::Utc ? 0 : ticks_ - ToUniversalTime().ticks_);
                break;
            default: text.append(width, c);
        }
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Reader reader(text);
    std::int64_t ticks = 0;
    if (!ReadDate(reader, ticks)) return std::nullopt;
    if (!reader.Take('T')) reader.SkipSpaces();
    if (!reader.AtEnd() && !ReadTime(reader, ticks)) return std::nullopt;
    reader.SkipSpaces();
    // Without a zone the time is kept as written and not converted.
    if (reader.AtEnd()) return DateTime(ticks);

    if (!reader.TakeWord("z")) {
        const char sign = reader.TakeOne("+-");
        const int hours = reader.Number(2);
        const int minutes = reader.Take(':') ? reader.Number(2) : 0;
        if (!sign || hours < 0 || hours > 14 || minutes < 0 || minutes > 59) return std::nullopt;
        const std::int64_t offset = hours * TimeSpan::kHour + minutes * TimeSpan::kMinute;
        // A zone ahead of UTC is taken off: 10:00+02:00 is 08:00 UTC.
        ticks -= sign == '-' ? -offset : offset;
    }
    if (!reader.AtEnd()) return std::nullopt;
    // Taking off the offset can leave the range at either end, hence the clamp before the
    // conversion.
    return DateTime(std::clamp<std::int64_t>(ticks, 0, kMaxTicks), DateTimeKind::Utc).ToLocalTime();
}

Type DescribeType(DateTime*) {
    Type type = detail::Basic<DateTime>(Kind::Custom, "date");
    type.write = [](const void* value) {
        // The offset keeps the moment, but fractions of a second are dropped, and a Utc value is
        // read back as Local.
        return Value(static_cast<const DateTime*>(value)->ToString("yyyy-MM-dd HH:mm:sszzz"));
    };
    type.read = [](void* value, const Value& from) {
        auto date = from.IsText() ? DateTime::Parse(from.Text()) : std::nullopt;
        // Anything but a readable date text leaves the value as it was.
        if (date) *static_cast<DateTime*>(value) = *date;
        return date.has_value();
    };
    return type;
}

}  // namespace talmo
