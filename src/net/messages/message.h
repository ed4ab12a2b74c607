#pragma once
// Every exchange with the game server is a message: a record whose class names its event and whose fields are
// its body. What the game sends:
//
//     struct CsGetLevelInfo : public CSMessageWaitLoginSuccess {     (net/messages/gated_message.h)
//         MESSAGE(CsGetLevelInfo, CSMessageWaitLoginSuccess, "cs_get_level_info")
//         FIELD(int, level) = 0;
//     };
//     CsGetLevelInfo ask;
//     ask.level = 3;
//     ask.Send();
//
// and what the server sends, known from the moment its class exists:
//
//     struct ScLevelInfo : SCMessage {
//         SERVER_MESSAGE(ScLevelInfo, "sc_level_info")
//         FIELD(std::string, info);
//         void OnData() override;
//     };
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

class FFuture;
class FSession;

struct FMessage {
    RECORD(FMessage)
    FIELD(std::optional<std::string>, _id);  // of a request that waits for its reply
    FIELD(std::int64_t, seq) = 0;
    FIELD(int, r) = 0;  // the other side acknowledges: 0 not, 1 on receipt, 2 after processing

    virtual ~FMessage() = default;
    virtual std::string_view GetEvent() const = 0;
    virtual const Type& GetType() const = 0;
    virtual std::string Body() const;  // as JSON
};

struct CSMessage : FMessage {
    RECORD_FROM(CSMessage, FMessage)
    enum class TransportType { TCP, UDP };

    // Nothing happens without a session.
    void Send(bool important = false);
    void Send(TransportType transport);
    void Broadcast(std::string_view roomId, TransportType transport = TransportType::TCP);
    // The handler goes into the returned future, which is null without a session.
    std::shared_ptr<FFuture> Send(const FFuture& marker, int timeoutSeconds = 5);

    virtual std::shared_ptr<CSMessage> Clone() const = 0;
};

struct SCMessage : FMessage {
    RECORD_FROM(SCMessage, FMessage)
    virtual void OnData() = 0;
    virtual void ReadBody(const Value&) {}  // beyond the fields: members that are named elsewhere
};

// The server messages that this game knows.
class FClientManager {
public:
    using Make = std::unique_ptr<SCMessage> (*)();

    static bool Add(std::string_view event, Make make);
    // Null when nobody registered the event. Throws when the body does not fit the record.
    static std::unique_ptr<SCMessage> Read(std::string_view event, const Value& body);
};

}  // namespace talmo

#define TALMO_MESSAGE_(Self, event)                               \
    std::string_view GetEvent() const override { return event; } \
    const ::talmo::Type& GetType() const override { return StaticType(); }

#define MESSAGE(Self, Base, event) \
    RECORD_FROM(Self, Base)        \
    TALMO_MESSAGE_(Self, event)    \
    std::shared_ptr<::talmo::CSMessage> Clone() const override { return std::make_shared<Self>(*this); }

#define SERVER_MESSAGE(Self, event)                                                             \
    RECORD_FROM(Self, ::talmo::SCMessage)                                                       \
    TALMO_MESSAGE_(Self, event)                                                                 \
    static std::unique_ptr<::talmo::SCMessage> Make_() { return std::make_unique<Self>(); }     \
    static inline const bool registered_ = ::talmo::FClientManager::Add(event, &Self::Make_);

namespace talmo {

// The reply to a request, the acknowledgement of a server message, and the refusal that the gate makes itself.
struct CSSCResponse : SCMessage {
    SERVER_MESSAGE(CSSCResponse, "cs_sc_response")
    FIELD(bool, success) = false;
    FIELD(std::string, code);
    FIELD(std::string, message);

    CSSCResponse() = default;
    CSSCResponse(std::optional<std::string> id, bool success, std::string message, std::string code);
    void OnData() override;
};

}  // namespace talmo
