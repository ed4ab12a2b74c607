#include "net/events/event_runs.h"

#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "engine/script/state.h"
#include "foundation/time/system_real_time.h"

namespace talmo::EventRuns {
namespace {

constexpr double kSameEdition = 10;  // minutes: its end is told anew each time

std::vector<NotedRun>& Noted() { return DataManager::Instance().Events().runs; }
DateTime Now() { return SystemRealTime::DateTimeUtcNow().AddSeconds(1); }  // in its last second an event has none left
bool IsOver(const NotedRun& run) { return DateTime(run.end) <= Now(); }

// It opens at home by itself, and shows how the edition ended. A reward of one that runs says nothing about the last one.
bool HasOwnPopup(const LiveEvent& event) {
    if (!event.run.end || event.run.end() > Now()) return false;
    return std::ranges::any_of(event.popups, [](const HomePopup& popup) {
        return popup.turn == HomeTurn::EventRewardCanClaim && (!popup.isDue || popup.isDue());
    });
}

// True when something has changed.
bool NoteRun(const LiveEvent& event) {
    const DateTime end = event.run.end();
    if (end == DateTime()) return false;
    std::vector<NotedRun>& runs = Noted();
    const std::optional<int> reached = event.Reached();
    const auto running = std::ranges::find_if(runs, [&](const NotedRun& run) { return run.event == event.name && !IsOver(run); });
    if (running == runs.end()) {
        if (reached && end > Now()) runs.push_back({event.name, end.Ticks(), *reached});
        return reached && end > Now();
    }
    const double later = (end - DateTime(running->end)).TotalMinutes(), left = (DateTime(running->end) - Now()).TotalMinutes();
    // When the next one runs already this one is over. The server's clock may be a little ahead.
    if (!reached && (later > kSameEdition || left < 1)) running->end = Now().Ticks();
    else if (!reached) runs.erase(running);  // he has left it, or is through
    else if (running->reached == *reached && std::abs(later) < kSameEdition) return false;
    else *running = {event.name, end.Ticks(), *reached};
    return true;
}

bool Forget(const LiveEvent& event) {
    return std::erase_if(Noted(), [&](const NotedRun& run) { return run.event == event.name && IsOver(run); }) > 0;
}

// Whatever the events learn from the server comes by here.
void Follow() {
    if (!DataManager::IsNull() && DataManager::Instance().IsGameDataValid() && Note()) DataManager::Instance().SaveData_Local(false);
}
const SignalToken changes[] = {LiveEvents::changed.Add(&Follow), SystemRealTime::OnGetSystemTimeEvent.Add(&Follow)};

// By name: "party race". In `running` he has something, of the end of `untold` he has yet to hear.
const StateValue state("runs", [] {
    std::string running, untold;
    const auto add = [](std::string& list, const std::string& event) { list += (list.empty() ? "" : " ") + event; };
    for (const LiveEvent* event : LiveEvents::InOrder())
        for (const NotedRun& run : Noted())
            if (run.event == event->name && !IsOver(run)) add(running, run.event);
    for (const Ended& one : Untold()) add(untold, one.event->name);
    Value::Map values;
    values["running"] = Value(running.empty() ? "none" : running);
    values["untold"] = Value(untold.empty() ? "none" : untold);
    return Value(std::move(values));
});

}  // namespace

bool Note() {
    bool isChanged = false;
    if (!SystemRealTime::GetServerTimeSuccess()) return isChanged;
    for (const LiveEvent* event : LiveEvents::InOrder())
        if (event->run.end) Guarded(event->name, [&] { isChanged |= NoteRun(*event); });  // a won level is about to be saved
    return isChanged;
}

std::vector<Ended> Untold() {
    std::vector<Ended> ended;
    if (!SystemRealTime::GetServerTimeSuccess()) return ended;
    Note();
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        if (!event->run.end || event->run.end() == DateTime() || HasOwnPopup(*event)) continue;
        for (const NotedRun& run : Noted())
            if (run.event == event->name && IsOver(run)) ended.push_back({event, run.reached});
    }
    return ended;
}

void Tell(const LiveEvent& event) {
    if (Forget(event)) DataManager::Instance().SaveData_Local(true);
}

bool OpenOwnPopup(const LiveEvent& event, bool isTapped) {
    const bool tells = HasOwnPopup(event) && Forget(event);
    if (tells) DataManager::Instance().SaveData_Local(isTapped);
    return tells;
}

}  // namespace talmo::EventRuns
