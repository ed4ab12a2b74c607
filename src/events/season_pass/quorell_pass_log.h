#pragma once
// What a pass tells analytics, and the player while the game is closed.
#include "engine/core/words.h"

namespace talmo::QuorellPassLog {

void LogStartEvents();         // a pass was joined
void LogFinishEvents();        // it is being left
void LogActivateGoldenEvents();

Words GetPassName(int theme);

}  // namespace talmo::QuorellPassLog
