#pragma once
// Reminders outside the game: a few that come with it, those that the server asks for, and those of live events.
#include "engine/core/words.h"
#include "foundation/singletons/singleton.h"
#include "foundation/time/date_time.h"
#include "net/messages/message.h"

namespace talmo {

struct PushNotificationLocal {
    RECORD(PushNotificationLocal)
    FIELD(int, day) = 0;  // from today
    FIELD(int, hour) = 0;
    FIELD(int, minute) = 0;
    FIELD(Words, title);
    FIELD(Words, content);
};

struct PushSchedule {
    RECORD(PushSchedule)
    FIELD(int, push_seconds_from_now) = 0;
    FIELD(std::string, title);
    FIELD(std::string, body);
    FIELD(std::string, data);
    FIELD(bool, need_translate) = false;
};

class PushNotification : public SingletonDontDestroy<PushNotification> {
    COMPONENT(PushNotification, SingletonDontDestroy<PushNotification>);
    FIELD(std::vector<PushNotificationLocal>, pushLocals);

    // Its number, or -1: one without content is never scheduled. The time is local.
    int CreateNotification(const std::string& title, const std::string& content, DateTime fireTime);
    bool IsScheduled(int id) const;  // it still waits for its time
    void RemoveScheduledNotification(int id);
    void ClearAllPush();
    static inline Signal<> OnCleared;  // time to schedule one's own again
    void PushFromServer(const std::vector<PushSchedule>& schedules);

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void ScheduleOwn();
};

// Those of one matter: they are scheduled anew together, also by a later run of the game.
class Reminders {
public:
    explicit Reminders(const char* key) : key_(key) {}

    bool Wait() const;
    void Clear();
    void Add(const std::string& title, const std::string& content, DateTime time);

private:
    std::vector<int> Ids() const;
    const char* key_;
};

struct SCPushSchedule : SCMessage {
    SERVER_MESSAGE(SCPushSchedule, "sc_push_schedule")
    FIELD(std::vector<PushSchedule>, push_schedules);
    void OnData() override { PushNotification::Instance().PushFromServer(push_schedules); }
};

struct ScDeleteAllPush : SCMessage {
    SERVER_MESSAGE(ScDeleteAllPush, "sc_deleve_all_push_schedule")
    void OnData() override { PushNotification::Instance().ClearAllPush(); }

    static bool CanPushEvent(std::string_view eventName);  // whether the configuration lets it remind
};

}  // namespace talmo
