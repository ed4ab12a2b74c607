/*
 * Declares the gated requests for the list of offered lives and for one of them, and the server's
 * list itself.
 */
#pragma once
// Lives that teammates offer.
#include "net/messages/gated_message.h"

namespace talmo {

PLAIN_REQUEST(CSGetFreeLivesData, "cs_free_lives_data")

struct CSGetFreeLive : CSMessageWaitLoginSuccess {
    MESSAGE(CSGetFreeLive, CSMessageWaitLoginSuccess, "cs_free_live")
    FIELD(int, player_code) = 0;  // who offered it
};

struct FreeLiveRowData {
    RECORD(FreeLiveRowData)
    FIELD(int, player_code) = 0;
    FIELD(std::string, player_name);
};

// Also filled directly from the all-event data, so OnData can run without a message of this event.
struct SCGetFreeLivesData : SCMessage {
    SERVER_MESSAGE(SCGetFreeLivesData, "sc_free_lives_data")
    FIELD(std::vector<FreeLiveRowData>, data);
    void OnData() override;
};

}  // namespace talmo
