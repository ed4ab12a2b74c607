// Popups in play scripts.
#include <filesystem>

#include "app/popups/popups_loader.h"
#include "app/scenes/scene_controller.h"
#include "app/widgets/lock_action_manager.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

// Sorted because directory_iterator promises no order; with the names in a fixed order, the same
// random draws pick the same popups.
std::vector<std::string> AllPopups() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(Files::ContentFolder() / "templates/Popups"))
        if (file.path().extension() == ".yaml") names.push_back(file.path().stem());
    std::ranges::sort(names);
    return names;
}

// Needs a filled vector. Range has to leave its upper bound out, as size() itself is no valid
// index.
template <class T> T& OneOf(std::vector<T>& all) { return all[std::size_t(Random::Range(0, int(all.size())))]; }

// Of the draws 0 to 99, the first 50 show a popup, 50 to 97 close one of the open ones, 98
// releases them and 99 restarts the game. A closing draw does nothing when none is open.
void DoOneThing(std::vector<std::string>& names) {
    const int chance = Random::Range(0, 100);
    std::vector<PopupBase*> open = Popups::Open();
    if (chance < 50) Popups::Get<PopupBase>(OneOf(names)).ShowSample();
    else if (chance < 98) { if (!open.empty()) OneOf(open)->OnClose(); }
    else if (chance < 99) PopupsLoader::Instance().ReleaseAllPopups();
    else if (!SceneController::IsNull()) SceneController::Instance().RestartGame();
}

// Gives the first thing that is left, or an empty text when nothing is. The popup count is
// compared with 0 only once no popup is open, so the order of the checks matters.
std::string LeftBehind() {
    if (!Popups::Open().empty()) return "open still: " + StateValue::Read("popups").AsText();
    if (!SceneController::IsNull() && SceneController::Instance().PopupShowing != 0) return "popups are counted wrongly";
    if (LockActionManager* lock = LockActionManager::Instance(); lock && lock->LockCount() != 0) return "the screen is locked still";
    if (PauseController::Pausing() || Time::Scale() == 0) return "the level is paused still";
    return "";
}

// Also while they come and go, and while the game starts anew. Nothing may stay behind.
const ScriptStep openAndClose("open and close popups for #seconds", [](ScriptWords words) -> Task {
    std::vector<std::string> names = AllPopups();
    // Unscaled, since a paused level may hold Time::Scale() at 0 and scaled time would then never
    // reach the end.
    const double end = Time::UnscaledNow() + words.Number(0);
    while (Time::UnscaledNow() < end) {
        DoOneThing(names);
        // Waits 1 to 24 frames, so that the next action often falls into the middle of an earlier
        // one.
        for (int frames = Random::Range(1, 25); frames > 0; --frames) co_await NextFrame();
    }
    constexpr double kLongest = 60;  // a reward popup may have many requests waiting
    while (!LeftBehind().empty()) {
        // Asked anew in each frame, which also reaches popups that opened after the last round.
        for (PopupBase* popup : Popups::Open()) popup->OnClose();
        if (Time::UnscaledNow() > end + kLongest) throw ScriptFailure(LeftBehind());
        co_await NextFrame();
    }
});

}  // namespace
}  // namespace talmo
