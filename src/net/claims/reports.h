#pragma once
// Points that a won level brought to a live event. What was sent counts once, however late the answer comes:
//
//     report.score = party->itemsCaught;
//     Reports::Send(*party, report, report.score, kAnswerSeconds, [](int score) { PartyData->progress += score; });
//
// The event calls Claims::Settle with each of its statuses. One that overtakes the answer may hold the points already:
// then nothing is added here, and the server is asked again.
#include <functional>

#include "net/messages/gated_message.h"

namespace talmo {
struct LiveEvent;
}

namespace talmo::Reports {

// `credit` adds the points to what the game knows of the event. They fly to its button when the player comes home.
void Send(LiveEvent& event, CSMessageWaitLoginSuccess& report, int points, int seconds, std::function<void(int points)> credit);

}  // namespace talmo::Reports
