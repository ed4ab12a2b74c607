/*
 * Writes whole numbers with a separator between thousands, from an integer or from text that is
 * parsed first.
 */
#include "app/widgets/number_formatter.h"

#include "foundation/text/any_text.h"

namespace talmo::NumberFormatter {
namespace {

std::string Grouped(std::int64_t number, std::string_view between) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    // Going from the right keeps the places still to come valid: "-1234567" is cut at 5, then at
    // 2, giving "-1,234,567". Stopping at `first` keeps a separator from following the minus sign
    // in "-123".
    for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(std::size_t(at), between);
    return text;
}

std::string GroupedText(std::string_view text, std::string_view between) {
    const auto number = ParseInt(text);
    return number ? Grouped(*number, between) : "Invalid Number";
}

constexpr std::string_view kNoBreakSpace = "\u00A0";

}  // namespace

std::string FormatWithSpace(std::int64_t number) { return Grouped(number, kNoBreakSpace); }
std::string FormatWithComma(std::int64_t number) { return Grouped(number, ","); }
std::string FormatWithSpace(std::string_view numberStr) { return GroupedText(numberStr, kNoBreakSpace); }
std::string FormatWithComma(std::string_view numberStr) { return GroupedText(numberStr, ","); }

}  // namespace talmo::NumberFormatter
