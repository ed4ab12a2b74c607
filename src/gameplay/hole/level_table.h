#pragma once
// Numbers per hole level from the remote configuration: comma-separated, the place in the list is the level.
#include <string>
#include <string_view>
#include <vector>

namespace talmo::LevelTable {

// Broken entries are left out; a text with fewer than two numbers gives the fallback. `what` names it in the log.
std::vector<float> ReadFloats(std::string_view text, std::vector<float> fallback, std::string_view what);
std::vector<int> ReadInts(std::string_view text, std::vector<int> fallback, std::string_view what);

// Past the end the last difference keeps being added; negative levels count as 0.
float AtOrBeyond(const std::vector<float>& table, int level);

}  // namespace talmo::LevelTable
