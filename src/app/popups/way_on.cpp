/*
 * Picks the object that a play script should press in a popup: that of the first guide inside it,
 * or else a button chosen by how its name begins.
 */
#include "app/popups/way_on.h"

#include "app/guides/event_guide.h"
#include "engine/ui/controls.h"

namespace talmo {

GameObject* Popups::WayOn(PopupBase& popup) {
    for (EventGuide* guide : popup.Owner().GetComponentsInChildren<EventGuide>()) return &guide->Owner();
    // The order of the names outranks that of the buttons: "PlayButton" wins over a "Close" that
    // stands before it.
    for (const char* name : {"Start", "Play", "Continue", "Ok", "ClaimAll", "Close", "Skip"})
        for (Button* button : popup.Owner().GetComponentsInChildren<Button>())
            if (button->Owner().name.starts_with(name)) return &button->Owner();
    return nullptr;
}

}  // namespace talmo
