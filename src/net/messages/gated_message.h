#pragma once
// Requests that make sense only for a player who is logged in. They leave at once when nothing stands in the way,
// and otherwise wait in the send queue, in the order in which they were given.
#include "net/messages/message.h"

// One without fields: PLAIN_REQUEST(CSJoinRace, "cs_join_race")
#define PLAIN_REQUEST(Self, event)                               \
    struct Self : ::talmo::CSMessageWaitLoginSuccess {           \
        MESSAGE(Self, ::talmo::CSMessageWaitLoginSuccess, event) \
    };

namespace talmo {

struct CSMessageWaitLoginSuccess : CSMessage {
    RECORD_FROM(CSMessageWaitLoginSuccess, CSMessage)

    using OnReply = std::function<void(const CSSCResponse&)>;

    void Send();     // hides the direct ways on purpose
    void SendNow();  // past the gate
    // Refuses at once without a connection or a login: the handler then gets a reply made here, which has no `_id`.
    // `onSilence` is called when the time is over; an answer that comes later still reaches the handler.
    void SendIfHasSessionAndLoginSuccess(const FFuture& marker, int timeoutSeconds, OnReply onReply,
                                         std::function<void()> onSilence = {});

private:
    friend class SendMessageWorker;
    void SendWithReply();
    void Release();  // out of the queue

    bool csscResponse_ = false;  // waits for a reply
    const FFuture* cacheFFuture_ = nullptr;
    int cacheTimeout_ = 0;
    OnReply cacheActionOnResponse_;
};

}  // namespace talmo
