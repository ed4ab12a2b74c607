// What the script needs beside the event itself.
#include "app/scenes/play_scene_manager.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/text.h"
#include "home/buttons/home_button.h"
#include "net/events/live_event.h"
#include "screens/hud/ui_objective.h"

namespace talmo {
namespace {

const ScriptStep play("play", [](ScriptWords) -> Task {
    PlaySceneManager::Instance().PlayCurrentLevel(true);
    co_return;
});

const StateValue fireflies("fireflies", [] {
    const LiveEvent& event = *LiveEvents::Find("fireflies");
    Value value;
    const auto* home = FindFirst<HomeButtons>();
    // Without home buttons in the scene, "button" is simply false.
    const HomeButton* button = home ? home->Find(event.name) : nullptr;
    value["button"] = button && button->Owner().IsActive();
    value["caught"] = event.itemsCaught;
    // The left side comes from the server's status, the right one is counted here. A lost report
    // would leave the total too small, one counted twice would make it too large.
    value["areCounted"] = StateValue::Read("firefliesTotal").AsInt() == event.itemsCaught;  // once, by the server
    // Stays when no counter shows the event's item; otherwise the text of the last match replaces
    // it.
    value["counter"] = "none";  // on the HUD
    for (Component* counter : FindAll(UIObjective::StaticType(), false))
        if (auto* one = static_cast<UIObjective*>(counter); one->ItemId() == event.item.id()) value["counter"] = one->amountTmp->text;
    return value;
});

}  // namespace
}  // namespace talmo
