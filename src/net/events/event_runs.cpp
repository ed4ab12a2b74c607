#include "net/events/event_runs.h"

#include "data/save/data_manager.h"
#include "foundation/time/system_real_time.h"

namespace talmo::EventRuns {
namespace {

constexpr double kSameEdition = 10;  // minutes: its end is told anew each time

std::vector<NotedRun>& Noted() { return DataManager::Instance().Events().runs; }
bool IsOver(const NotedRun& run) { return DateTime(run.end) <= SystemRealTime::DateTimeUtcNow(); }

// It opens by itself, and shows how the edition ended.
bool HasOwnPopup(const LiveEvent& event) {
    return std::ranges::any_of(event.popups, [](const HomePopup& popup) {
        return popup.turn == HomeTurn::EventRewardCanClaim && (!popup.isDue || popup.isDue());
    });
}

// True when something has changed.
bool NoteRun(const LiveEvent& event) {
    const DateTime end = event.run.end();
    if (end == DateTime()) return false;
    std::vector<NotedRun>& runs = Noted();
    const auto isOf = [&](const NotedRun& run) { return run.event == event.name; };
    const std::optional<int> reached = event.run.reached();
    const auto running = std::ranges::find_if(runs, [&](const NotedRun& run) { return isOf(run) && !IsOver(run); });
    if (running == runs.end()) {
        if (reached && end > SystemRealTime::DateTimeUtcNow()) return runs.push_back({event.name, end.Ticks(), *reached}), true;
        return HasOwnPopup(event) && std::erase_if(runs, isOf) > 0;
    }
    if (!reached) return runs.erase(running), true;  // he has left it, or is through
    const bool isSame = std::abs((end - DateTime(running->end)).TotalMinutes()) < kSameEdition;
    if (isSame && running->reached == *reached) return false;
    if (!isSame) running->end = end.Ticks();
    running->reached = *reached;
    return true;
}

// Whatever the events learn from the server comes by here.
const SignalToken changes = LiveEvents::changed.Add([] {
    if (!DataManager::IsNull() && DataManager::Instance().IsGameDataValid() && Note()) DataManager::Instance().SaveData_Local(false);
});

}  // namespace

bool Note() {
    bool isChanged = false;
    for (const LiveEvent* event : LiveEvents::InOrder())
        if (event->run.end && NoteRun(*event)) isChanged = true;
    return isChanged;
}

std::vector<Ended> Untold() {
    std::vector<Ended> ended;
    if (!SystemRealTime::GetServerTimeSuccess()) return ended;
    Note();
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        if (!event->run.end || event->run.end() == DateTime()) continue;
        for (const NotedRun& run : Noted())
            if (run.event == event->name && IsOver(run)) ended.push_back({event, run.reached});
    }
    return ended;
}

void Forget(const std::vector<Ended>& told) {
    std::erase_if(Noted(), [&](const NotedRun& run) {
        return IsOver(run) && std::ranges::any_of(told, [&](const Ended& one) { return one.event->name == run.event; });
    });
    DataManager::Instance().SaveData_Local(true);
}

}  // namespace talmo::EventRuns
