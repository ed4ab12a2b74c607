/*
 * Gives scripts the value "looks", with the local player's name, avatar, frame and name style, and
 * a step that opens a player's profile by his code.
 */
#include "app/players/profile_popup.h"
#include "app/popups/popups_loader.h"
#include "data/save/data_manager.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

// Whom the player has made of himself.
const StateValue looks("looks", [] {
    // An empty value while there is no DataManager to ask.
    if (DataManager::IsNull()) return Value();
    DataManager& player = DataManager::Instance();
    Value looks;
    looks["name"] = player.User().displayName;
    looks["avatar"] = player.User().avatar_id;
    looks["frame"] = player.FrameUsingIndex();
    looks["nameStyle"] = player.Game().nameStyleOwned.UsingNameStyle().form;
    return looks;
});

const ScriptStep lookAt("look at player #code", [](ScriptWords words) -> Task {
    // Without a camera the popup takes the one tagged UICamera. The step ends without waiting for
    // the server's answer.
    Popups::Get<ProfilePopup>().ShowPlayerProfile(int(words.Number(0)), true, nullptr);
    co_return;
});

}  // namespace
}  // namespace talmo
