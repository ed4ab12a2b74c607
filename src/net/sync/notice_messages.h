#pragma once
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct PopupAction {
    RECORD(PopupAction)
    FIELD(std::string, actionType);
    FIELD(std::string, data);
};

// A notice that the server puts before the player.
struct SCNotifyFromServer : SCMessage {
    SERVER_MESSAGE(SCNotifyFromServer, "sc_popup_data")
    FIELD(std::string, type);
    FIELD(std::string, title);
    FIELD(std::string, content);
    FIELD(PopupAction, action);
    void OnData() override { OnNotice(*this); }

    static inline Signal<const SCNotifyFromServer&> OnNotice;
};

// Rooms to talk in. The server may use them; this game sends none of these.
PLAIN_REQUEST(CSJoinRoom, "cs_join_room")
PLAIN_REQUEST(CSLeftRoom, "left_room")
struct CSChat : CSMessageWaitLoginSuccess {
    MESSAGE(CSChat, CSMessageWaitLoginSuccess, "c0.3")
    FIELD(std::optional<std::string>, t);
};
struct SCChat : SCMessage {
    SERVER_MESSAGE(SCChat, "s0.3")
    FIELD(std::int64_t, id) = 0;
    FIELD(std::string, t);
    FIELD(std::uint8_t, p) = 0;
    void OnData() override {}
};

}  // namespace talmo
