#pragma once
#include <string>
#include <string_view>

namespace talmo::NumberFormatter {

// Thousands apart: 1 234 567, 1,234,567. A text that holds no whole number gives "Invalid Number".
std::string FormatWithSpace(std::int64_t number);
std::string FormatWithComma(std::int64_t number);
std::string FormatWithSpace(std::string_view numberStr);
std::string FormatWithComma(std::string_view numberStr);

}  // namespace talmo::NumberFormatter
