#pragma once
// What the game tells its server about the levels that it would play.
#include <optional>
#include <string>

namespace talmo::LevelAnswers {

std::optional<std::string> Data(int level);   // the downloaded text before the shipped one
std::optional<std::string> Param(int level);  // {"timer":90.5}
int Difficulty(int level);

}  // namespace talmo::LevelAnswers
