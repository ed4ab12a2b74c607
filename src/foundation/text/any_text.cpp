/*
 * Prints and reads numbers through to_chars and from_chars, which ignore the locale, so the
 * decimal mark stays a point. The typed functions just choose the type for Print and Parse.
 */
#include "foundation/text/any_text.h"

#include <charconv>

#include "foundation/text/characters.h"

namespace talmo {
namespace {

template <class T, class... Form>
std::string Print(T value, Form... form) {
    // The longest shortest-form double takes 24 characters, so the buffer suffices and the error
    // code is not checked.
    char buffer[64];
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof(buffer), value, form...).ptr);
}

template <class T>
std::optional<T> Parse(std::string_view text) {
    text = Trim(text);
    // from_chars accepts no plus sign, so "+5" loses it; "+-5" keeps it and is refused.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
    if (text.find_first_of("nN") != text.npos) return std::nullopt;  // "nan" and "inf" are no numbers
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (end != text.data() + text.size()) return std::nullopt;
    if (error == std::errc()) return value;
    // Overflow and underflow give the same error code. "1e-400" has a minus after its first
    // character and becomes 0, while "1e400" and a too large integer have none and give nothing.
    const bool tiny = text.find('-', 1) != text.npos;  // by its exponent; such a number is as good as 0
    return tiny ? std::optional(T{}) : std::nullopt;
}

}  // namespace

std::string ToText(double value) { return Print(value); }
std::string ToText(float value) { return Print(value); }
std::string GeneralText(float value) {
    std::string text = Print(value, std::chars_format::general, 7);
    // 1e10 prints as "1e+10" and leaves here as "1E+10".
    if (auto exponent = text.find('e'); exponent != text.npos) text[exponent] = 'E';
    return text == "-0" ? "0" : text;
}

std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }
std::optional<std::int64_t> ParseLong(std::string_view text) { return Parse<std::int64_t>(text); }
std::optional<int> ParseInt(std::string_view text) { return Parse<int>(text); }

}  // namespace talmo
