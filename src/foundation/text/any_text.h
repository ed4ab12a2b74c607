#pragma once
// Values as text, always with "." as the decimal mark.
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace talmo {

std::string ToText(double value);  // the shortest text that reads back as the same number
std::string ToText(float value);
std::string GeneralText(float value);  // at most seven significant digits

// The whole text must be a number; blanks around it are allowed.
std::optional<double> ParseDouble(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<int> ParseInt(std::string_view text);

// An argument that takes anything with a text form; nothing gives the empty text.
struct AnyText {
    std::string text;

    AnyText(std::nullptr_t) {}
    AnyText(const char* value) : text(value ? value : "") {}
    AnyText(std::string value) : text(std::move(value)) {}
    AnyText(std::string_view value) : text(value) {}
    AnyText(char value) : text(1, value) {}
    AnyText(bool value) : text(value ? "True" : "False") {}
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>)
    AnyText(T value) : text(std::to_string(value)) {}
    template <class T>
        requires std::is_floating_point_v<T>
    AnyText(T value) : text(ToText(value)) {}
};

}  // namespace talmo
