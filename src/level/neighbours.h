#pragma once
// What this room asks of the rooms above it.
#include <memory>
#include <string>
#include <vector>

#include "engine/core/hook.h"
#include "engine/core/task.h"

namespace talmo {

struct LevelMapDataBase;

namespace LevelNeighbours {
// Makes a level on the device.
inline Hook<Task(std::shared_ptr<LevelMapDataBase>& made)> generateLevel{"LevelNeighbours::generateLevel"};
// A developer plays the level as the editor stored it.
inline Hook<bool()> isLocalLevel{"LevelNeighbours::isLocalLevel"};
inline Hook<std::shared_ptr<LevelMapDataBase>(int level, int version)> loadEditorsLevel{"LevelNeighbours::loadEditorsLevel"};
inline Hook<void(int theme)> setHoleGlow{"LevelNeighbours::setHoleGlow"};
}  // namespace LevelNeighbours

}  // namespace talmo
