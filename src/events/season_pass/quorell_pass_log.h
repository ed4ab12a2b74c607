#pragma once
// What a pass tells analytics.

namespace talmo::QuorellPassLog {

void LogStartEvents();         // a pass was joined
void LogFinishEvents();        // it is being left
void LogActivateGoldenEvents();

}  // namespace talmo::QuorellPassLog
