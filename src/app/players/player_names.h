#pragma once
// Which names players may give themselves.
#include <optional>
#include <string>
#include <string_view>

namespace talmo::PlayerNames {

std::string Tidy(std::string_view written);  // blanks at the ends and double ones are no part of a name
bool IsMadeUp(std::string_view name);        // as new players get them
// Tidy, or nothing when it can't be: then a toast says why.
std::optional<std::string> Accept(std::string_view written);

}  // namespace talmo::PlayerNames
