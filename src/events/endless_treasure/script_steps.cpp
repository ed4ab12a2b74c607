/*
 * Gives play scripts a step that takes a number of boxes through the real popup. It presses
 * whenever the popup is on top, clears other popups by their own way on, and counts progress by
 * changes of the controller's index.
 */
#include "app/popups/way_on.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/ui/finger.h"
#include "events/endless_treasure/endless_treasure_controller.h"
#include "events/endless_treasure/endless_treasure_popup.h"
#include "shop/store/stand_in_store.h"

namespace talmo {
namespace {

// Presses the current box at each frame, whatever it costs, and closes what comes up over it.
const ScriptStep take("take #count treasure boxes", [](ScriptWords words) -> Task {
    constexpr double kStuck = 60;
    // Answers yes to the store's question while the step runs, so paid boxes need no player.
    const StandIn agrees(StandInStore::confirmWithPlayer, [](const StoreProduct&, auto onAnswer) { onAnswer(true); });
    auto& treasure = Popups::Get<EndlessTreasurePopup>();
    double moved = Time::UnscaledNow();
    int index = EndlessTreasureController::CurrentIndex();
    // The wait stands in the loop header, so each continue lets a frame pass too.
    for (int left = int(words.Number(0)); left > 0; co_await NextFrame()) {
        // Compares the last seen index with the present one and stores the latter. A wrap from 41
        // to 36 counts as well.
        if (std::exchange(index, EndlessTreasureController::CurrentIndex()) != EndlessTreasureController::CurrentIndex()) {
            moved = Time::UnscaledNow();
            if (--left == 0) break;
        }
        if (Time::UnscaledNow() > moved + kStuck) throw ScriptFailure("box " + std::to_string(index) + " can't be taken");
        const auto open = Popups::Open();
        if (open.empty()) continue;
        if (open.back() == &treasure) {
            treasure.PressCurrentBox();
            continue;
        }
        GameObject* way = Popups::WayOn(*open.back());
        std::string why;
        const auto point = way ? Finger::PointOn(*way, why) : std::nullopt;
        if (point) co_await Finger::Press(*point);
    }
});

}  // namespace
}  // namespace talmo
