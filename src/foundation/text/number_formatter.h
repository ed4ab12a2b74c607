#pragma once
#include <string_view>

#include "engine/core/words.h"

namespace talmo::NumberFormatter {

// Thousands apart: 1 234 567 or 1,234,567, the latter with the mark of the player's language. A text that holds no whole number gives "Invalid Number".
std::string FormatWithSpace(std::int64_t number);
Words FormatWithComma(std::int64_t number);
std::string FormatWithSpace(std::string_view numberStr);
Words FormatWithComma(std::string_view numberStr);

}  // namespace talmo::NumberFormatter
