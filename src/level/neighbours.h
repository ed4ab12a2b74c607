#pragma once
// What this room asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/task.h"

namespace talmo {

struct LevelMapDataBase;

namespace LevelNeighbours {
// Makes a level on the device; the result is null while there is no generator.
inline std::function<Task(std::shared_ptr<LevelMapDataBase>& made)> generateLevel;
// A developer plays the level as the editor stored it.
inline std::function<bool()> isLocalLevel = [] { return false; };
inline std::function<std::shared_ptr<LevelMapDataBase>(int level, int version)> loadEditorsLevel;
inline std::function<void(int theme)> setHoleGlow = [](int) {};
inline std::function<std::string(std::int64_t bytes)> sizeText = [](std::int64_t bytes) {
    return std::to_string(bytes) + " B";
};
}  // namespace LevelNeighbours

}  // namespace talmo
