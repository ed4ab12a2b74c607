/*
 * Counts wins and losses from the first login on and sends them as one packed log when the game
 * stops. The counters live in memory only, so a run that ends without OnGameStop leaves no log.
 */
#include "services/levels/session_log.h"

#include "data/save/data_manager.h"
#include "foundation/codec/json_compress.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {
namespace {

SessionData session;

void SendLog() {
    // A start of 0 means that nobody has logged in during this run.
    if (!session.timeStart || DataManager::IsNull()) return;
    // Whole seconds, the rest is cut off: 65900 ms give 65.
    session.timePlay = (SystemRealTime::EpochMilliseconds() - session.timeStart) / 1000;
    CSSessionLog log;
    log.data = JsonCompress::Compress(Json::Write(session, kEngineJson));
    log.session = DataManager::Instance().Game().loginAndSessionData.sessions;
    log.Send();
}

// The session counts from the first login of this run.
const SignalToken heard[] = {
    DataManager::OnLoginSuccessEvent.Add([] {
        // A later login in the same run must not move the start.
        if (!session.timeStart) session.timeStart = SystemRealTime::EpochMilliseconds();
    }),
    LevelReports::ended.Add([](bool isWon) { ++(isWon ? session.levelWin : session.levelLose); }),
    FGameObj::OnGameStop.Add(&SendLog),
};

}  // namespace
}  // namespace talmo
