#include "app/popups/popups_loader.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "events/endless_treasure/endless_treasure_popup.h"

namespace talmo {
namespace {

// Presses the current box at each frame in which a finger would reach it.
const ScriptStep press("press the endless treasure for #seconds", [](ScriptWords words) -> Task {
    auto& popup = Popups::Get<EndlessTreasurePopup>();
    for (const double end = Time::UnscaledNow() + words.Number(0); Time::UnscaledNow() < end; co_await NextFrame()) {
        const auto open = Popups::Open();
        if (!open.empty() && open.back() == &popup) popup.PressCurrentBox();
    }
});

}  // namespace
}  // namespace talmo
