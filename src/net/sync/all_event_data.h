#pragma once
// What the server tells about every live event when the home screen shows.
#include <string>

#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSGetAllEventData : CSMessageWaitLoginSuccess {
    MESSAGE(CSGetAllEventData, CSMessageWaitLoginSuccess, "cs_get_all_event_data_compress")
    FIELD(std::string, date);  // "2026-12-31" the local day by the server's clock

    static CSGetAllEventData Today();
};

PLAIN_REQUEST(CsGetSeqEventInfo, "cs_get_seq_event_info")

struct SCGetAllEventData : SCMessage {
    SERVER_MESSAGE(SCGetAllEventData, "sc_get_all_event_data_compress")
    FIELD(std::string, data);  // compressed JSON, one member for each event
    void OnData() override;

    static inline Signal<> OnHandled;  // every event knows its state; the home screen shows its buttons
};

}  // namespace talmo
