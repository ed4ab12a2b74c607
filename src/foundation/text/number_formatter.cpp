/*
 * Writes whole numbers with a mark between groups of three digits; the overloads for text parse
 * first and then use those for numbers.
 */
#include "foundation/text/number_formatter.h"

#include "engine/core/language.h"
#include "foundation/text/any_text.h"

namespace talmo::NumberFormatter {
namespace {

std::string Grouped(std::int64_t number, std::string_view between) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    // Going from the right keeps the positions still to come valid, whatever the mark's length.
    // For -1234567 the marks go in at 5 and 2; for -123 the start is 1, not past the sign, so none
    // goes in.
    for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(std::size_t(at), between);
    return text;
}

constexpr const char* kInvalid = "Invalid Number";
constexpr std::string_view kNoBreakSpace = "\u00A0";

}  // namespace

std::string FormatWithSpace(std::int64_t number) { return Grouped(number, kNoBreakSpace); }
Words FormatWithComma(std::int64_t number) {
    // The mark is looked up when the callback runs, not when it is made.
    return Words::Made([number] { return Grouped(number, Language::ThousandsMark()); });
}
std::string FormatWithSpace(std::string_view numberStr) {
    const auto number = ParseInt(numberStr);
    return number ? FormatWithSpace(*number) : kInvalid;
}
Words FormatWithComma(std::string_view numberStr) {
    const auto number = ParseInt(numberStr);
    return number ? FormatWithComma(*number) : kInvalid;
}

}  // namespace talmo::NumberFormatter
