#pragma once
#include "engine/core/task.h"

namespace talmo {

class MapController;

namespace WinStreakBurst {

// What a win streak brings leaps out of the hole before play opens, lightnings and chronos by turns.
Task IESpawnWinStreakItems(MapController& board, int lightnings, int chronos);

}  // namespace WinStreakBurst
}  // namespace talmo
