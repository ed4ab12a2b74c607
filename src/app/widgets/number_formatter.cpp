#include "app/widgets/number_formatter.h"

#include <charconv>
#include <optional>

#include "foundation/text/characters.h"

namespace talmo::NumberFormatter {
namespace {

std::string Grouped(std::int64_t number, std::string_view between) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(std::size_t(at), between);
    return text;
}

std::string GroupedText(std::string_view text, std::string_view between) {
    text = Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? Grouped(number, between) : "Invalid Number";
}

constexpr std::string_view kNoBreakSpace = "\u00A0";

}  // namespace

std::string FormatWithSpace(std::int64_t number) { return Grouped(number, kNoBreakSpace); }
std::string FormatWithComma(std::int64_t number) { return Grouped(number, ","); }
std::string FormatWithSpace(std::string_view numberStr) { return GroupedText(numberStr, kNoBreakSpace); }
std::string FormatWithComma(std::string_view numberStr) { return GroupedText(numberStr, ","); }

}  // namespace talmo::NumberFormatter
