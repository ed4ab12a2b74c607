/*
 * Puts short durations and English dates into the player's language. Both functions hand back
 * Words built from a function that looks up the translated parts, so the input is captured by
 * value or index instead of by reference.
 */
#include "foundation/time/time_units.h"

#include <algorithm>
#include <cctype>

#include "foundation/text/split.h"

namespace talmo {
namespace {
constexpr const char* kMonths = "January,February,March,April,May,June,July,August,September,October,November,December";
}

Words InUnits(std::string time) {
    return Words::Made([time = std::move(time)] {
        constexpr std::string_view kUnits = "dhms";
        std::string text;
        bool afterDigit = false;
        for (std::size_t at = 0; at < time.size(); ++at) {
            const char letter = time[at];
            // A tag in angle brackets is copied whole, so its letters are not taken for units. A
            // '<' that is never closed counts as a plain character.
            if (const std::size_t end = letter == '<' ? time.find('>', at) : time.npos; end != time.npos) {
                text += time.substr(at, end + 1 - at);
                at = end;
                continue;
            }
            // A letter is a unit when it directly follows a digit: in "1h30m" both h and m are
            // replaced, while the d in "and" stays.
            if (afterDigit && kUnits.find(letter) != kUnits.npos)
                text += Words::Of(std::string("0_Shared/UNIT_") + char(std::toupper(letter)), std::string(1, letter));
            else text += letter;
            afterDigit = std::isdigit(static_cast<unsigned char>(letter));
        }
        return text;
    });
}

Words DayInWords(std::string day) {
    const auto parts = Split(day, ' ');
    const auto months = Split(kMonths, ',');
    const auto month = parts.size() == 3 ? std::ranges::find(months, parts[1]) : months.end();
    if (month == months.end()) return day;
    // The index is captured, 8 for September, because the list the iterator points into ends with
    // this call.
    const Words name = Words::Made([place = month - months.begin()] {
        const Words names = Words::Of("0_Shared/MONTHS", kMonths);
        const auto all = Split(names, ',');
        // A translated list with too few names gives its last one instead of reading past the end.
        return std::string(all[std::min(std::size_t(place), all.size() - 1)]);
    });
    return Words::Of("0_Shared/DATE", "{DAY} {MONTH} {YEAR}").With("{DAY}", parts[0]).With("{MONTH}", name).With("{YEAR}", parts[2]);
}

}  // namespace talmo
