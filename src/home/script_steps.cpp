// A player who only wants to get on: he plays, goes home, closes what comes up there and plays again.
#include "app/popups/way_on.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/finger.h"
#include "engine/ui/group.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "home/menu/menu_ui.h"
#include "home/queue/flow_menu_action_controller.h"
#include "screens/tutorial/booster_tut.h"

namespace talmo {
namespace {

// Gathered over all travel steps of a run, since no step clears it, and read by scripts through
// the state values below.
struct Journey {
    std::map<std::string, std::string> seen;  // popup to the levels that were next when it came
    double longestWait = 0;                   // for a touch to be taken, in seconds since something came up or went
    std::string waitedFor;
} journey;

const StateValue seen("seen", [] {
    Value::Map seen;
    for (const auto& [popup, levels] : journey.seen) seen[popup] = levels;
    return Value(std::move(seen));
});
const StateValue longestWait("longestWait", [] { return Value(journey.longestWait); });
const StateValue waitedFor("waitedFor", [] { return Value(journey.waitedFor); });

bool IsAtHome() { return PlaySceneManager::Instance().currentScene == PlayScene::Home && MenuUI::Instance().Owner().IsActive(); }

// The order matters, as one thing can cover another: first the close button of a full-screen ad,
// then the last popup in the open list, then the spot that a booster lesson leaves free, and only
// then Play on the home screen. Null means that nothing can be pressed yet.
GameObject* WayOn() {
    if (GameObject* ad = FindByPath("full_screen/Head/Close")) return ad;
    if (const auto open = Popups::Open(); !open.empty()) return Popups::WayOn(*open.back());
    if (auto* lesson = FindFirst<BoosterTUT>()) return &lesson->shade->hole->Owner();
    return IsAtHome() ? FindByPath("Pages/Home/Play") : nullptr;
}

bool IsPlaying() {
    const auto& run = InGameManager::Instance();
    return run.Owner().IsActive() && run.CanUpdateGame() && !run.joystickController->IsBlocked() && !PauseController::Pausing() &&
           Popups::Open().empty();
}

void NoteWait(double seconds, const std::string& end) {
    // Only a longer wait replaces the record, so among equal ones the first stays.
    if (seconds <= journey.longestWait) return;
    journey.longestWait = seconds;
    journey.waitedFor = end + " before level " + std::to_string(DataManager::Instance().CurrentLevel());
}

// True when a popup came or went.
bool LookAround(std::vector<PopupBase*>& open) {
    std::vector<PopupBase*> now = Popups::Open();
    for (PopupBase* popup : now) {
        if (std::ranges::find(open, popup) != open.end()) continue;
        const std::string& name = popup->Owner().name;
        // "Rate Popup(Clone)" is noted as "Rate Popup"; a name without the suffix stays whole,
        // since substr then runs to its end. A popup that comes before levels 3 and 7 ends up with
        // "3 7".
        std::string& levels = journey.seen[name.substr(0, name.find("(Clone)"))];
        levels += (levels.empty() ? "" : " ") + std::to_string(DataManager::Instance().CurrentLevel());
    }
    // Stores the new list and compares it with the old one, so a closed popup counts as a change
    // too, although only new ones are noted.
    return std::exchange(open, now) != now;
}

const ScriptStep travel("travel to level #level", [](ScriptWords words) -> Task {
    constexpr double kStuck = 60;
    const int goal = int(words.Number(0));
    std::vector<PopupBase*> open;
    // The moment of the last touch, popup change or finished level. Both the noted waits and the
    // limit for being stuck are measured from here.
    double touched = Time::UnscaledNow();
    for (;; co_await NextFrame()) {
        // Everything below uses these two instances, so the step idles until both exist.
        if (PlaySceneManager::IsNullUnchecked() || MenuUI::IsNullUnchecked()) continue;
        if (LookAround(open)) {
            NoteWait(Time::UnscaledNow() - touched, StateValue::Read("popups").AsText());
            touched = Time::UnscaledNow();
        }
        if (IsPlaying()) {
            // Lessons come in the first moments of a level.
            if (Time::UnscaledNow() < touched + 2) continue;
            // Wins the level, then waits until play has really stopped; otherwise the next round
            // would take the same level for a new one.
            InGameManager::Instance().AutoWin();
            while (IsPlaying()) co_await NextFrame();
            touched = Time::UnscaledNow();
            continue;
        }
        GameObject* way = WayOn();
        std::string why = "nothing leads on";
        const auto point = way ? Finger::PointOn(*way, why) : std::nullopt;
        const double waited = Time::UnscaledNow() - touched;
        if (!point) {
            // Having nowhere to press is normal during animations and loading, so it becomes a
            // failure only after 60 seconds, with the open popups and the reason in its text.
            if (waited > kStuck) throw ScriptFailure(StateValue::Read("popups").AsText() + ": " + why);
            continue;
        }
        NoteWait(waited, way->Path());
        // Checked only once a touch would be possible, and before it is made: at the goal the step
        // ends on a quiet home screen, with Play ready but not pressed. A level beyond the goal
        // ends it as well.
        if (DataManager::Instance().CurrentLevel() >= goal && IsAtHome() && open.empty() && !FlowMenuActionController::InFlow) co_return;
        co_await Finger::Press(*point);
        touched = Time::UnscaledNow();
    }
});

}  // namespace
}  // namespace talmo
