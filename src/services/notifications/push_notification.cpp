/*
 * Keeps a list of reminders in the data pool and shows each when its time comes, one a frame at
 * most. CreateNotification adds to the list, and OnUpdate looks for one that is due, shows it and
 * removes it. Reminders groups the numbers of one matter under a key of its own, so that a later
 * run can find and replace them. ClearAllPush empties the whole list and raises OnCleared.
 */
#include "services/notifications/push_notification.h"

#include "data/config/game_config.h"
#include "engine/core/http.h"
#include "engine/core/language.h"
#include "engine/core/listening.h"
#include "engine/script/state.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"

namespace talmo {

DESCRIBE(PushNotification)
namespace {

// Stands in for the service of a phone, which keeps them while the game is closed. Here they come only while it runs;
// one that was due in the meantime is gone.
struct Scheduled {
    RECORD(Scheduled)
    FIELD(int, id) = 0;
    FIELD(DateTime, time);
    FIELD(std::string, title);
    FIELD(std::string, text);
};

constexpr const char* kStored = "scheduled_notifications";

std::vector<Scheduled>& All() {
    // Read from the pool once, at first use. From then on this list is what counts, and Store
    // writes it out whole after a change.
    static std::vector<Scheduled> all = FDataPool::Instance().GetOrDefault(kStored, std::vector<Scheduled>());
    return all;
}
void Store() { FDataPool::Instance().Save(kStored, All()); }

// The numbers of what ScheduleOwn created, kept apart from those of the server and of other
// matters.
Reminders own("own_notifications");

const StateValue notifications("notifications", [] {
    Value::List list;
    for (const Scheduled& one : All())
        list.push_back(one.time.ToString("yyyy-MM-dd HH:mm:ss ") + one.title + ": " + one.text);
    return Value(list);
});

}  // namespace

int PushNotification::CreateNotification(const std::string& title, const std::string& content, DateTime fireTime) {
    if (content.empty()) return -1;
    // The last number has a key of its own in the pool, so emptying the list doesn't start the
    // count again. A Reminders that still holds an old number can't hit a newer entry with it.
    const int id = FDataPool::Instance().Compute<int>("last_notification", [](bool, int last) { return last + 1; });
    Scheduled& one = All().emplace_back();
    one.id = id;
    one.time = fireTime;
    one.title = title;
    one.text = content;
    Store();
    return id;
}

bool PushNotification::IsScheduled(int id) const { return std::ranges::count(All(), id, &Scheduled::id) > 0; }

void PushNotification::RemoveScheduledNotification(int id) {
    // Nothing erased means an unknown number: that is logged, and the list needn't be stored.
    if (!std::erase_if(All(), [id](const Scheduled& one) { return one.id == id; }))
        return Log::Error("There is no notification " + std::to_string(id));
    Store();
}

void PushNotification::ClearAllPush() {
    All().clear();
    Store();
    OnCleared.RaiseGuarded();
}

void PushNotification::PushFromServer(const std::vector<PushSchedule>& schedules) {
    for (const PushSchedule& one : schedules)
        CreateNotification(one.title, one.body, DateTime::Now().AddSeconds(one.push_seconds_from_now));
}

void PushNotification::OnStart() {
    // Runs before the first OnUpdate, which would otherwise show everything that fell due while
    // the game was closed.
    std::erase_if(All(), [now = DateTime::Now()](const Scheduled& one) { return one.time < now; });
    if (!GameConfig::Now().auto_push_notification) return;
    // This also drops what the server asked for in an earlier run. It comes before ScheduleOwn, or
    // it would take the new ones along.
    ClearAllPush();
    ScheduleOwn();
}

// They are stored as the player reads them: another language makes them anew.
void PushNotification::OnEnable() {
    ListenWhileEnabled(Language::OnChange(), this, &PushNotification::ScheduleOwn);
}

void PushNotification::ScheduleOwn() {
    if (!GameConfig::Now().auto_push_notification) return;
    // Takes back only the game's own reminders, so a change of language leaves the others in
    // place.
    own.Clear();
    for (PushNotificationLocal& one : pushLocals) {
        one.title.Follow();
        one.content.Follow();
        // Counted from today's midnight: day 1, hour 19, minute 30 means tomorrow at 19:30,
        // whenever the game was started.
        own.Add(one.title, one.content, DateTime::Now().Date().AddDays(one.day).AddHours(one.hour).AddMinutes(one.minute));
    }
}

void PushNotification::OnUpdate() {
    if (All().empty()) return;
    const DateTime now = DateTime::Now();
    // Takes the first due one in the order of the list, not the earliest; others that are due
    // follow on the next frames.
    const auto due = std::find_if(All().begin(), All().end(), [&](const Scheduled& one) { return one.time <= now; });
    if (due == All().end()) return;
    // Must come before the removal, which makes `due` invalid.
    Device::Notify(due->title, due->text);
    RemoveScheduledNotification(due->id);
}

// --- Of one matter

std::vector<int> Reminders::Ids() const { return FDataPool::Instance().GetOrDefault(key_, std::vector<int>()); }

// True while at least one of the matter's reminders is still to come; those already shown or
// cleared don't count.
bool Reminders::Wait() const {
    return std::ranges::any_of(Ids(), [](int id) { return PushNotification::Instance().IsScheduled(id); });
}

void Reminders::Clear() {
    // Numbers stay under the key after their reminder was shown or cleared, so each is checked
    // first; removing a missing one would log an error.
    for (int id : Ids())
        if (PushNotification::Instance().IsScheduled(id)) PushNotification::Instance().RemoveScheduledNotification(id);
    FDataPool::Instance().Delete(key_);
}

void Reminders::Add(const std::string& title, const std::string& content, DateTime time) {
    std::vector<int> ids = Ids();
    // Without content this is -1. It is kept like the others, and Wait and Clear pass over it
    // because nothing was scheduled under it.
    ids.push_back(PushNotification::Instance().CreateNotification(title, content, time));
    FDataPool::Instance().Save(key_, ids);
}

// Only the configured names are put in lower case, so `eventName` has to come in lower case. With
// "Race, Season" configured, "race" may remind and "Race" may not.
bool ScDeleteAllPush::CanPushEvent(std::string_view eventName) {
    std::string events = GameConfig::Now().PUSH_NOTI_EVENTS;
    // tolower is undefined for negative values, which a plain char can have; hence the unsigned
    // letter.
    std::transform(events.begin(), events.end(), events.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const auto allowed = Split(events, ',');
    return !eventName.empty() && std::any_of(allowed.begin(), allowed.end(),
                                             [=](std::string_view one) { return Trim(one) == eventName; });
}

}  // namespace talmo
