#pragma once
// Points that a won level brought to a live event. They count once, whatever happens to link and app:
//
//     .afterWin = [](int) { Reports::SendCaught("party", &CSClaimPartyScore::score); }    // saved with the won level
//     Reports::Settle("party");                          // each time the server has told the player's points
//
// A report lies in the record until the server has answered it. If no answer comes, the player's points tell after the next
// login whether it was counted; if not, it goes out again. Within one login that can't be told from a slow server. So one goes
// out after another, and each knows the points that were there before it.
#include "net/messages/gated_message.h"

namespace talmo::Reports {

// Counted points fly to the event's button when the player comes home.
void Send(std::string_view event, const CSMessageWaitLoginSuccess& report, int points);
void Settle(std::string_view event);  // drops what belongs to another race, phase or edition than the present one
void Forget(std::string_view event);  // the player joins anew
bool IsOpen(std::string_view event);

// As many points as the player has caught of the event's items; without any there is nothing to tell.
int Caught(std::string_view event);
template <class Report>
void SendCaught(std::string_view event, int Report::*points) {
    Report report;
    report.*points = Caught(event);
    if (report.*points > 0) Send(event, report, report.*points);
}

}  // namespace talmo::Reports
