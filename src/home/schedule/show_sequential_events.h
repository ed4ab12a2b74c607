#pragma once
// Keeps a player from seeing every live event at once: a few buttons show at first, and one more for every few won
// levels. Events that the player takes part in always show, and one that got its place keeps it as long as it runs.
#include <vector>

#include "engine/core/signal.h"
#include "net/events/live_event.h"
#include "net/messages/message.h"

namespace talmo::ShowSequentialEvents {

// SSE_CONFIG_NEW: "on|events at first|won levels for each further one". Read anew with each new configuration.
class SeqEventConfig {
public:
    struct Values {
        bool enabled = false;
        int initialEventCount = 0;
        int gamesPerUnlock = 0;
    };
    static Values Get();
    static bool Enabled() { return Get().enabled; }
    static int InitialEventCount() { return Get().initialEventCount; }
    static int GamePerUnlock() { return Get().gamesPerUnlock; }
};

namespace ShowSeqEventsController {
void IncreaseGamePlayed();
int MaxEventsDisplay();
}  // namespace ShowSeqEventsController

struct SeqEventInfo {
    RECORD(SeqEventInfo)
    FIELD(int, ie) = 0;  // 1: runs for the player
    FIELD(int, j) = 0;   // 1: joined
    FIELD(int, hr) = 0;  // 1: a reward waits, which counts as joined
};

struct ScGetSeqEventInfo : SCMessage {
    SERVER_MESSAGE(ScGetSeqEventInfo, "sc_get_seq_event_info")
    Dict<SeqEventInfo> events;  // by the part that each event names
    void ReadBody(const Value& body) override;
    void OnData() override;
};

class ShowSeqEventsManager {
public:
    static ShowSeqEventsManager& Instance();

    bool IsEventReady(std::string_view event) const;  // may its button show?
    void CheckAndRefreshEvents();                     // each time the home screen shows
    void SetAllSuccess(const ScGetSeqEventInfo& info);
    bool AreAllEventsReady() const { return allReady_; }
    void Reset();
    std::string GetDebugStr() const;

    Signal<> OnAllEventsReady;

private:
    SeqEventInfo InfoOf(const LiveEvent& event) const;
    bool InEvent(const LiveEvent& event) const { return InfoOf(event).ie == 1; }
    bool Joined(const LiveEvent& event) const;
    bool IsDisplayed(std::string_view event) const;
    void SetDisplayFlags();
    void AllEventsReady();

    Dict<SeqEventInfo> info_;
    std::vector<std::string> displayed_;
    bool allReady_ = false;
};

}  // namespace talmo::ShowSequentialEvents
