#pragma once
// Texts are UTF-8; these count and cut whole characters.
#include <string>
#include <string_view>

namespace talmo {

int CharacterCount(std::string_view text);
std::string_view FirstCharacters(std::string_view text, int count);
// The first character of what is left, or nothing at the end.
std::string_view NextCharacter(std::string_view text);
bool IsBlank(std::string_view character);  // Unicode's white space
std::string_view SkipBlanks(std::string_view text);
std::string_view Trim(std::string_view text);
std::string UpperCase(std::string text);  // Latin letters without accents; others stay

}  // namespace talmo
