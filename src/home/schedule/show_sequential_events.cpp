/*
 * Decides which scheduled live events may show their buttons. The server's message is read into
 * one record per event and handed to the manager, which works out the list of displayed events and
 * then tells its listeners. The limit comes from the configuration text and from the levels won,
 * which a hook after each win counts. IsEventReady only looks into the finished list, so a change
 * in wins or records shows after the next refresh.
 */
#include "home/schedule/show_sequential_events.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/text/split.h"
#include "level/manager/level_manager.h"

namespace talmo::ShowSequentialEvents {
namespace {

// An event that names no part of the server's message is not scheduled: it takes no place here,
// and IsEventReady lets it through.
std::vector<LiveEvent*> Scheduled() {
    std::vector<LiveEvent*> events = LiveEvents::InOrder(&EventOrder::schedule);
    std::erase_if(events, [](const LiveEvent* event) { return event->turn.part.empty(); });
    return events;
}

// Kept in memory only, so the count begins at zero with each start of the program. Reset doesn't
// touch it.
int gamePlayed = 0;
const Fill levelWon(AfterWin::eventSchedule, &ShowSeqEventsController::IncreaseGamePlayed);

[[maybe_unused]] const SignalToken restarted =
    DataManager::OnRestartGameEvent.Add([] { ShowSeqEventsManager::Instance().Reset(); });

}  // namespace

// --- Configuration --------------------------------------------------------------------------------

SeqEventConfig::Values SeqEventConfig::Get() {
    // The text is parsed only when it differs from the last one read, so this can be called for
    // every button.
    static std::string read;
    static Values values;
    const std::string& text = GameConfig::Now().SSE_CONFIG_NEW;
    if (text == read) return values;
    read = text;
    const auto parts = Split(text, '|');
    if (parts.size() < 3) {
        Log::Error("SSE_CONFIG không hợp lệ: " + text + "\nTắt sse!");
        return values = {false, 2, 2};
    }
    const auto on = ParseInt(parts[0]), initial = ParseInt(parts[1]), perUnlock = ParseInt(parts[2]);
    // "1|2|3" means on, two events at first and one more for every three wins. If one of the three
    // is no number, the values read before stay in force.
    if (on && initial && perUnlock) values = {*on == 1, *initial, *perUnlock};
    return values;
}

void ShowSeqEventsController::IncreaseGamePlayed() { ++gamePlayed; }

int ShowSeqEventsController::MaxEventsDisplay() {
    const SeqEventConfig::Values config = SeqEventConfig::Get();
    // Whole-number division: with 2 at first and 3 wins for each further one, 7 wins give 2 + 7 /
    // 3 = 4. A step below 1 would divide by zero or shrink the limit, so it yields 1.
    return config.gamesPerUnlock < 1 ? 1 : config.initialEventCount + gamePlayed / config.gamesPerUnlock;
}

// --- Server ---------------------------------------------------------------------------------------

void ScGetSeqEventInfo::ReadBody(const Value& body) {
    if (!body.IsMap()) return;
    for (const LiveEvent* event : Scheduled()) {
        const Value& part = body[event->turn.part];
        // A part that the server leaves out gets no record, and InfoOf then answers with zeros:
        // not running, not joined.
        if (part.IsNull()) continue;
        if (JsonError error = Json::Read(part, events[event->turn.part])) throw std::runtime_error(error.Text());
    }
}

void ScGetSeqEventInfo::OnData() { ShowSeqEventsManager::Instance().SetAllSuccess(*this); }

// --- Schedule -------------------------------------------------------------------------------------

ShowSeqEventsManager& ShowSeqEventsManager::Instance() {
    static ShowSeqEventsManager manager;
    return manager;
}

// With the schedule off everything may show, and so may a name that no live event has. With it on,
// a scheduled event stays hidden until the server's first answer has filled the list.
bool ShowSeqEventsManager::IsEventReady(std::string_view name) const {
    if (!SeqEventConfig::Enabled()) return true;
    const LiveEvent* event = LiveEvents::Find(name);
    return !event || event->turn.part.empty() || IsDisplayed(name);
}

void ShowSeqEventsManager::CheckAndRefreshEvents() {
    // Before the server has answered there are no records to judge by, so the refresh does
    // nothing.
    if (allReady_) AllEventsReady();
}

void ShowSeqEventsManager::SetAllSuccess(const ScGetSeqEventInfo& info) {
    info_ = info.events;
    allReady_ = true;
    AllEventsReady();
}

void ShowSeqEventsManager::Reset() { displayed_.clear(); }

void ShowSeqEventsManager::AllEventsReady() {
    // The flags come first, because listeners may ask IsEventReady as soon as they are called.
    SetDisplayFlags();
    LiveEvents::changed.RaiseGuarded();
    OnAllEventsReady.RaiseGuarded();
}

SeqEventInfo ShowSeqEventsManager::InfoOf(const LiveEvent& event) const {
    const SeqEventInfo* info = info_.Find(event.turn.part);
    return info ? *info : SeqEventInfo();
}

bool ShowSeqEventsManager::Joined(const LiveEvent& event) const {
    const SeqEventInfo info = InfoOf(event);
    // A waiting reward counts like having joined, but an event's own check, where it has one, can
    // still refuse both.
    return (info.j == 1 || info.hr == 1) && (!event.turn.countsAsJoined || event.turn.countsAsJoined());
}

bool ShowSeqEventsManager::IsDisplayed(std::string_view event) const {
    return std::find(displayed_.begin(), displayed_.end(), event) != displayed_.end();
}

// Builds a new list while the old one is still being asked: a running event that already had a
// place keeps it. Joined events show even beyond the limit; the remaining running ones compete for
// what is left.
void ShowSeqEventsManager::SetDisplayFlags() {
    std::vector<std::string> displayed;
    std::vector<const LiveEvent*> candidates;
    for (const LiveEvent* event : Scheduled()) {
        if (Joined(*event) || (InEvent(*event) && IsDisplayed(event->name))) displayed.push_back(event->name);
        else if (InEvent(*event)) candidates.push_back(event);
    }
    // The lowest unlock level goes first; being stable, the sort leaves equal levels in schedule
    // order.
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](auto* a, auto* b) { return a->UnlockLevel() < b->UnlockLevel(); });
    // With a limit of 3 and two events already in, one candidate gets a place. When joined events
    // exceed the limit this is negative, and the loop adds none.
    const int places = ShowSeqEventsController::MaxEventsDisplay() - int(displayed.size());
    for (int i = 0; i < std::min(places, int(candidates.size())); ++i) displayed.push_back(candidates[i]->name);
    displayed_ = std::move(displayed);
}

std::string ShowSeqEventsManager::GetDebugStr() const {
    std::vector<LiveEvent*> events = Scheduled();
    std::stable_sort(events.begin(), events.end(), [](auto* a, auto* b) { return a->UnlockLevel() < b->UnlockLevel(); });
    std::string text = "[Success] [Joined] [InEvent] [Flag]\t (Unlock level) - Name\n\n";
    for (const LiveEvent* event : events) {
        if (event != events.front()) text += "\n";
        for (bool mark : {allReady_, Joined(*event), InEvent(*event)}) text += mark ? "[x] " : "[_] ";
        text += IsDisplayed(event->name) ? "[x]" : "[_]";
        std::string name = event->name;
        std::replace(name.begin(), name.end(), '_', ' ');
        text += "\t (" + std::to_string(event->UnlockLevel()) + ") - " + name;
    }
    return text + "\n_____________\nIs Ready: " + (allReady_ ? "True" : "False");
}

}  // namespace talmo::ShowSequentialEvents
