// The balloon streak among the live events.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "events/balloon_streak/independence_streak_controller.h"
#include "events/balloon_streak/independence_streak_popup.h"
#include "gameplay/run/run_neighbours.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Streak = IndependenceStreakController;

// A reference into the save data: writing through it changes the record itself, while storing it
// takes a separate call.
IndependenceStreakData& Saved() { return DataManager::Instance().Events().independenceStreakData; }

// The time is checked first because IsInEvent is false after the end too, and a finished event
// would then offer to be joined.
void Open() {
    if (!Streak::InEventTime()) return Notify::Instance().ShowText("End of event!");
    if (!Streak::IsInEvent()) return Popups::Get<FlowerRiseJoinPopup>().OnShow();
    Popups::Get<IndependenceStreakPopup>().OnShow();
}

// `next` has to run on both ways, or what follows the level would wait: the popup gets it along
// with the change, and without a change it is called at once.
void ShowInLevel(const std::optional<StreakChange>& change, std::function<void()> next) {
    if (change) Popups::Get<IndependenceStreakPopup>().EndGameShow(*change, std::move(next));
    else next();
}

// Ties the controller to the course of a level. The old stake is cleared before the level and a
// new one taken when play opens; then either atWin settles it and afterWinShown shows the chest,
// or afterLoss shows what was lost.
const LiveEvents::Entry streak{{
    .name = std::string(Streak::Name),
    .unlockLevel = &Streak::LevelUnlock,
    .status = {"checkIndependenceStreakData", &EventStatus::AsMessage<SCMountainStreakData>},
    .turn = {"i", {}},
    .run = {.end = &Streak::End,
            .reached = [] { return EventRun::Some(Streak::IsInEvent() && !Streak::IsMaxStreak() ? Saved().currentPos : 0); },
            .told = [](int place) { return Words::Of("9_Popups/ENDED.BALLOONS", "You rose to place {N}.").With("{N}", place); }},
    .beforeLevel = &Streak::ResetBalloonAndPosInCache,
    .atWin = [] {
        // The place stays the same for who hasn't joined or is at the top, and then the button has
        // nothing to animate. After a fall from 3 to 2 at the start, a win leads from 2 to 4.
        const int before = Saved().currentPos;
        Streak::DoSomethingAfterCompleteLevel_PlayerWin();
        if (Saved().currentPos != before) IndependenceStreakBtn::streakTMPAnim = true;
    },
    .afterWinShown = [](auto next) { ShowInLevel(Streak::TakeReward(), next); },
    .afterLoss = [](auto next) { ShowInLevel(Streak::Loss(), next); },
    .atStake = [] { return Streak::CanLostBalloon() ? std::optional(0) : std::nullopt; },
    .forget = &Streak::Forget,
    .title = "Balloon Streak",
    .icon = "balloon",
    .button = {.place = HomePlace::Left,
               .isShown = &Streak::InEventTime,
               .secondsLeft = [] { return std::int64_t(Streak::GetTimeLeftTotalSecond()); },
               .open = &Open,
               .count = [] { return Words(std::to_string(Streak::IsInEvent() ? Saved().currentPos : 1)); },
               .lockedGround = UnlockGround::Yellow,
               .view = "events/balloon_streak/button"},
    .popups = {{HomeTurn::EventCanJoin, "Flower_Raise_Streak", [] { return Streak::InEventTime() && !Streak::IsInEvent(); },
                [](auto onClosed) { Popups::Get<FlowerRiseJoinPopup>().ShowThen(onClosed); }}},
}};

// Not before: a level that never begins, for want of its files or because the app ends while they load, costs nothing.
const SignalToken begun = LevelReports::playOpened.Add(&Streak::DoSomethingAfterPlay);
// A level that is called off counts neither as won nor as lost, so what its start took is
// returned.
const SignalToken calledOff = LevelReports::calledOff.Add(&Streak::GiveBackStake);

// "paid" is the highest place whose chest was handed out, which can lie below "place".
const StateValue state("balloons", [] {
    Value::Map values;
    values["place"] = Value(Saved().currentPos);
    values["count"] = Value(Saved().currentBalloon);
    values["paid"] = Value(Saved().maxStreakGetBefore);
    values["joined"] = Value(Streak::IsInEvent());
    return Value(std::move(values));
});

// Joining comes first because it empties the saved record and would wipe the place and count set
// below. For who is already in the event it does nothing, and just the two numbers change.
const ScriptStep stand("fly at place #place on #count balloons", [](ScriptWords words) -> Task {
    Streak::JoinEventSuccess();
    Saved().currentPos = int(words.Number(0));
    Saved().currentBalloon = int(words.Number(1));
    DataManager::Instance().SaveData_Local(true);
    LiveEvents::changed.RaiseGuarded();
    co_return;
});

}  // namespace
}  // namespace talmo
