#pragma once
// What the game server learns of each run of the app: when it began, how long it lasts, levels won and lost.
#include "net/messages/gated_message.h"

namespace talmo {

struct SessionData {
    RECORD(SessionData)
    FIELD(std::int64_t, timeStart) = 0;  // epoch ms
    FIELD(std::int64_t, timePlay) = 0;   // seconds
    FIELD(int, levelWin) = 0;
    FIELD(int, levelLose) = 0;
};

struct CSSessionLog : CSMessageWaitLoginSuccess {
    MESSAGE(CSSessionLog, CSMessageWaitLoginSuccess, "cs_send_session_log")
    FIELD(std::string, data);  // a SessionData, packed
    FIELD(int, session) = 0;   // the player's how many-th
};

}  // namespace talmo
