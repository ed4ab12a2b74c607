/*
 * Keeps one list of all registered events and calls on them as the game goes on. Entry objects put
 * their event in and take it out; InOrder copies the list, leaves out what the run options exclude
 * and sorts it by the order file. Status, level start and win run their steps through a guarded
 * signal, so one that fails doesn't stop the rest. itemsCaught and gain last until the next
 * BeginLevel or a restart of the game.
 */
#include "net/events/live_event.h"

#include "data/save/data_manager.h"
#include "engine/core/content.h"
#include "engine/core/run_options.h"
#include "engine/core/time.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/system_real_time.h"
#include "net/events/event_runs.h"
#include "net/link/net_monobehavior.h"

namespace talmo {

int EventItem::Draw(std::pair<int, int> range) { return Random::Range(range.first, range.second + 1); }

Words EventRun::Score(int reached) {
    return Words::Of("9_Popups/ENDED.SCORE", "You ended with a score of {N}.").With("{N}", NumberFormatter::FormatWithComma(reached));
}

bool LiveEvent::IsUnlocked() const { return DataManager::Instance().CurrentLevel() >= UnlockLevel(); }

std::optional<int> LiveEvent::AtStake() const {
    // The event's own word is final, even when it is none. The fallback gives none for zero items,
    // since a 0 would mean that something without an amount is at stake.
    if (atStake) return atStake();
    return itemsCaught > 0 && TakesPart() ? std::optional(itemsCaught) : std::nullopt;
}

std::optional<int> LiveEvent::Reached() const {
    if (run.reached) return run.reached();
    // Points not told yet and a sum of 0 both count as nothing reached. Without run.reached the
    // event has to fill in points, for calling an empty std::function throws.
    const auto told = points();
    return told && told->sum ? EventRun::Some(*told->sum) : std::nullopt;
}

namespace LiveEvents {
namespace {

constexpr const char* kOrderFile = "events.yaml";

// Made at the first call, since entries are static objects of other files and C++ doesn't fix the
// order in which those are initialised.
std::vector<LiveEvent*>& All() {
    static std::vector<LiveEvent*> events;
    return events;
}

const EventOrder& Order() {
    static const EventOrder order = Content::Read<EventOrder>(kOrderFile);
    return order;
}

bool Runs(const LiveEvent* event) {
    const auto& chosen = Run::Options().events;
    const auto holds = [event](const std::vector<std::string>& names) { return std::ranges::find(names, event->name) != names.end(); };
    return !chosen || holds(*chosen) || holds(Order().always);
}

auto PlaceIn(const std::vector<std::string>& order, const LiveEvent* event) {
    return std::find(order.begin(), order.end(), event->name) - order.begin();
}

const ContentKind orderFile(kOrderFile, [](const std::string&) {
    const std::vector<std::string>& order = Order().events;
    for (const LiveEvent* event : All())
        if (PlaceIn(order, event) == std::ssize(order))
            throw ContentError(std::string("content/") + kOrderFile + ": the event '" + event->name + "' has no place");
});

bool Has(EventItem::Link link) {
    if (link == EventItem::Link::Session) return NetMonobehavior::sessionActive;
    return link == EventItem::Link::None || SystemRealTime::IsConnected();
}

void StartAnew() {
    for (LiveEvent* event : All()) event->itemsCaught = event->gain = 0;
}

[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] {
    StartAnew();
    Tell(&LiveEvent::forget);
});

}  // namespace

Entry::Entry(LiveEvent event) : event_(std::make_unique<LiveEvent>(std::move(event))) { All().push_back(event_.get()); }
Entry::~Entry() { std::erase(All(), event_.get()); }

std::vector<LiveEvent*> InOrder(Moment moment) {
    const auto place = [&](const LiveEvent* event) {
        // With events [a, b, c] and home [c], c gets (0, 2), a (1, 0) and b (1, 1): c comes first,
        // the rest as in events.
        return std::pair(PlaceIn(Order().*moment, event), PlaceIn(Order().events, event));
    };
    std::vector<LiveEvent*> events = All();
    std::erase_if(events, [](const LiveEvent* event) { return !Runs(event); });
    std::stable_sort(events.begin(), events.end(), [&](auto* a, auto* b) { return place(a) < place(b); });
    return events;
}

LiveEvent* Find(std::string_view name) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const LiveEvent* event) { return event->name == name; });
    return found == All().end() ? nullptr : *found;
}

// The list is turned round so that pop_back takes the first event. The closure holds itself only
// weakly, or it would never be freed; what keeps it alive is the `next` given to the step. A step
// that drops it unused ends the chain, and `done` isn't called.
void TellInTurn(std::function<void(LiveEvent::Step next)> LiveEvent::*step, LiveEvent::Step done) {
    auto waiting = std::make_shared<std::vector<LiveEvent*>>(InOrder());
    std::erase_if(*waiting, [step](LiveEvent* event) { return !(event->*step); });
    std::reverse(waiting->begin(), waiting->end());
    auto next = std::make_shared<LiveEvent::Step>();
    *next = [waiting, step, done, weak = std::weak_ptr(next)] {
        if (waiting->empty()) return done();
        LiveEvent* event = waiting->back();
        waiting->pop_back();
        (event->*step)([next = weak.lock()] { (*next)(); });
    };
    (*next)();
}

void TakeStatus(const Value& all) {
    Signal<> steps;  // one that can't be read holds up no other
    for (const LiveEvent* event : InOrder(&EventOrder::status))
        if (const Value& status = all[event->status.part]; event->status.take && !status.IsNull())
            steps.Add([event, &status] { event->status.take(status); });
    steps.RaiseGuarded();
    changed.RaiseGuarded();
}

void BeginLevel() {
    StartAnew();
    Tell(&LiveEvent::beforeLevel);
}

void WinLevel(int stars) {
    // With an unlock level of 20, winning 19 makes CurrentLevel 20, so TakesPart can be true
    // already; but `won` is 19 and afterWin is skipped. The win of level 20 is the first that
    // counts.
    const int won = DataManager::Instance().CurrentLevel() - 1;
    Signal<int> steps;
    for (const LiveEvent* event : InOrder())
        if (event->afterWin)
            steps.Add([=](int stars) {
                if (won >= event->UnlockLevel() && event->TakesPart()) event->afterWin(stars);
            });
    steps.RaiseGuarded(stars);
    EventRuns::Note();  // it is saved with the level
}

// The pointers lead into the registered events and hold only as long as their entries.
std::vector<const EventItem*> ItemsToSpawn() {
    std::vector<const EventItem*> items;
    for (const LiveEvent* event : InOrder(&EventOrder::board))
        if (event->item.id && Has(event->item.needs) && event->TakesPart()) items.push_back(&event->item);
    return items;
}

void CatchItem(std::string_view name) {
    LiveEvent* event = Find(name);
    if (event && event->TakesPart()) ++event->itemsCaught;
}

}  // namespace LiveEvents
}  // namespace talmo
