// The hidden treasure's place in the game.
#include "app/popups/popups_loader.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "events/hidden_treasure/hidden_treasure_controller.h"
#include "events/hidden_treasure/hidden_treasure_popup.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

namespace Treasure = HiddenTreasureController;

// The event's conditions differ on purpose from place to place. Levels offer rakes only while the
// time runs and the player isn't through, but the button also stays afterwards for leftover rakes
// and unclaimed chests. In the same way run.end moves to the far future while something is left,
// whereas secondsLeft keeps counting to the announced end. The popup comes up by itself only with
// a chest waiting and a connection, because claiming needs one.
const LiveEvents::Entry hiddenTreasure{{
    .name = Treasure::Name,
    .unlockLevel = &Treasure::GetLevelUnlock,
    .takesPart = [] { return Treasure::InEventTime() && !Treasure::IsEventFinished(); },
    .item = {.id = [] { return std::string(Treasure::ItemId); },
             .drawAmount = &Treasure::GetItemsCanSpawn,
             .needs = EventItem::Link::Clock},
    .run = {.end = &Treasure::End,
            .reached = &Treasure::BoardsCleared,
            .told = [](int gardens) {
                // The number comes from BoardsCleared: after two boards the text reads "You
                // cleared 2 of 5 gardens."
                return Words::Of("9_Popups/ENDED.GARDEN", "You cleared {N} of {MAX} gardens.").With("{N}", gardens).With("{MAX}", Treasure::kPhases);
            }},
    .atHome = &Treasure::GetEvent,
    .afterWin = [](int) { Treasure::DoSomethingAfterCompleteLevel(); },
    .forget = &Treasure::Forget,
    .title = "Garden Treasure",
    .icon = "rake",
    .button = {.place = HomePlace::Left,
               .isShown = &Treasure::IsShowButton,
               .hasNotice = &Treasure::IsShowNotice,
               .secondsLeft = &Treasure::GetTimeLeft,
               .open = [] { Popups::Get<HiddenTreasurePopup>().OnShow(); },
               .popup = std::string(HiddenTreasurePopup::File),
               .lockedGround = UnlockGround::Green},
    .popups = {{HomeTurn::EventRewardCanClaim, "Garden_Treasure", [] { return Treasure::HasRewardToClaim() && SystemRealTime::IsConnected(); },
                [](auto onClosed) { Popups::Get<HiddenTreasurePopup>().ShowThen(onClosed); }}},
}};

// The value "runs" looks at the time alone, so it can be true for a player who has finished.
const StateValue digging("hiddenTreasure", [] {
    const HiddenTreasureData& saved = DataManager::Instance().Events().hiddenTreasureData;
    Value value;
    value["rakes"] = saved.pickAxe;
    value["phase"] = saved.phase;
    value["claimed"] = int(std::count(saved.phaseClaimed.begin(), saved.phaseClaimed.end(), true));
    value["runs"] = Treasure::InEventTime();
    return value;
});

}  // namespace
}  // namespace talmo
