#pragma once
// What the player has in the editions that run: a place, points, dice. It lies in his record, since the server forgets an edition
// that is over. So the home screen can tell him, once, how each one ended that he has left behind, also after a month.
// The events say how far he is (LiveEvent::run).
#include <vector>

#include "net/events/live_event.h"

namespace talmo::EventRuns {

struct Ended {
    const LiveEvent* event;
    int reached;
};

bool Note();                  // how it is now; true when that is something to save
std::vector<Ended> Untold();  // the player has yet to learn of their end
void Tell(const LiveEvent& event);
// Which tells it: true when there is something to tell. That counts as a save only once the player taps: it also opens by itself,
// on a device that is merely opened.
bool OpenOwnPopup(const LiveEvent& event, bool isTapped = false);

}  // namespace talmo::EventRuns
