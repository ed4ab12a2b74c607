#pragma once
// How long the player has been with the game, and how long he plays.
#include "foundation/time/date_time.h"

namespace talmo {

// One record on each day on which the game is started.
namespace RetentionCheckService {
void Init();
DateTime FirstLoginDate();  // local
int Retention();            // whole days since then
bool RetentionChanged();    // the first start of a new day
}  // namespace RetentionCheckService

// One record each time the game stops.
namespace PlayTimeCheckService {
void Init();
std::int64_t SessionStartTime();  // epoch s
}  // namespace PlayTimeCheckService

}  // namespace talmo
