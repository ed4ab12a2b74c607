// The endless treasure's place in the game.
#include "app/popups/popups_loader.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "events/endless_treasure/endless_treasure_controller.h"
#include "events/endless_treasure/endless_treasure_popup.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

namespace Treasure = EndlessTreasureController;

// Used by the home button and by the popup's turn at home alike. Joining comes first, so the popup
// opens on the event that runs now.
void Show(std::function<void()> onClosed) {
    Treasure::CheckAndJoinNewEvent();
    Popups::Get<EndlessTreasurePopup>().ShowThen(std::move(onClosed));
}

// Built at namespace scope, so the entry exists without anybody calling for it. The index serves
// as the progress reached: at 12 the player is told he got as far as box 12. The notice shows
// during the whole event, and after it as long as a reward is unclaimed.
const LiveEvents::Entry endlessTreasure{{
    .name = Treasure::Name,
    .unlockLevel = &Treasure::GetLevelUnlock,
    .run = {.end = &Treasure::EndDateTime,
            .reached = [] { return EventRun::Some(Treasure::CurrentIndex()); },
            .told = [](int box) { return Words::Of("9_Popups/ENDED.ENDLESS", "You got as far as box {N}.").With("{N}", box); }},
    .atHome = &Treasure::CheckAndJoinNewEvent,
    .title = "Endless Treasure",
    .icon = "money_bag",
    .button = {.place = HomePlace::Left,
               .isShown = &Treasure::IsShowButton,
               .hasNotice = [] { return Treasure::InEventTime() || Treasure::HasRewardUnClaim(); },
               .secondsLeft = &Treasure::GetTimeLeft,
               .open = [] { Show({}); },
               .needsServer = true},
    .popups = {{HomeTurn::IAP, Treasure::Name, &Treasure::IsShowButton, &Show}},
}};

// Reads the index through a function, so the value isn't fixed when this is built.
const StateValue state("endless", [] { return Value(Treasure::CurrentIndex()); });

}  // namespace
}  // namespace talmo
