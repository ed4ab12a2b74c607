#pragma once
// What the game tells its server about the levels that it would play.
#include <optional>
#include <string>

namespace talmo::LevelAnswers {

std::optional<std::string> GetLevelData(int level);   // the downloaded text before the shipped one
std::optional<std::string> GetLevelParam(int level);  // {"timer":90.5}
int GetLevelDifficulty(int level);

}  // namespace talmo::LevelAnswers
