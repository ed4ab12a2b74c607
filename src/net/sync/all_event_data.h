#pragma once
// What the server tells about every live event when the home screen shows. Each event takes its own part:
//
//     static const EventStatusReceiver race("raceStatus", &EventStatusReceiver::AsMessage<SCGetRaceStatus>);
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/json.h"
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSGetAllEventData : CSMessageWaitLoginSuccess {
    MESSAGE(CSGetAllEventData, CSMessageWaitLoginSuccess, "cs_get_all_event_data_compress")
    FIELD(std::string, date);  // "2026-12-31" the local day by the server's clock

    static CSGetAllEventData Today();
};

struct CsGetSeqEventInfo : CSMessageWaitLoginSuccess {
    MESSAGE(CsGetSeqEventInfo, CSMessageWaitLoginSuccess, "cs_get_seq_event_info")
};

struct SCGetAllEventData : SCMessage {
    SERVER_MESSAGE(SCGetAllEventData, "sc_get_all_event_data_compress")
    FIELD(std::string, data);  // compressed JSON, one member for each event
    void OnData() override;

    static inline Signal<> OnHandled;  // every event knows its state; the home screen shows its buttons
};

class EventStatusReceiver {
public:
    using Take = std::function<void(const Value& part)>;

    // One of: checkGoldenTreasureData, checkIndependenceStreakData, pinballData, quorellpassInfo, partyData,
    // collectionEventTime, stStatus, duelStatus, raceStatus, jumpStatus, tcInfo, towerClimbStatus, etInfo.
    // They are served in this order, and only when the server sent them.
    EventStatusReceiver(std::string_view part, Take take);

    // For parts that look like the event's own message: it is handled as if it had come by itself.
    template <class Message>
    static void AsMessage(const Value& part) {
        Message message;
        if (JsonError error = Json::Read(part, message)) throw std::runtime_error(error.Text());
        message._id.reset();
        message.r = 0;
        message.OnData();
    }
};

}  // namespace talmo
