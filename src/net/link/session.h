#pragma once
// The game's conversation with its server: a session on a channel, which owns the connection.
#include <memory>
#include <string>
#include <vector>

#include "engine/core/signal.h"
#include "net/messages/message.h"

namespace talmo {

class FChannel;
class FFuture;

class ISessionListener {
public:
    virtual ~ISessionListener() = default;
    virtual void OnChannelConnected(FSession&) {}
    virtual void OnChannelDisconnected(FSession&) {}
    virtual void OnTimeout(FSession&) {}
    virtual void OnNewSession(FSession&) {}
    virtual void OnContinueCurrentSession(FSession&) {}
    virtual void onFirstSession(FSession&) {}
};

class FSession : public std::enable_shared_from_this<FSession> {
public:
    static inline Signal<> OnConnectedEvent;
    static inline Signal<> OnDisconnectEvent;
    static inline Signal<> OnBeginEvent;  // the server knows none that it could continue: the player logs in

    static std::shared_ptr<FSession> Create(std::shared_ptr<FChannel> channel);

    void Start();  // keeps the connection alive for as long as this is the game's session
    void Close();

    // All are dropped while the link is inactive.
    void Send(FMessage& message);
    void Send(FMessage& message, bool important);
    std::shared_ptr<FFuture> Send(FMessage& message, const FFuture& marker, int timeoutSeconds = 5);

    bool IsActive() const;
    bool IsClosedByServer() const { return forceDisconnected_; }
    bool IsHandshakePending() const;

    void OnChannelConnected();
    void OnChannelDisconnected();
    void OnMessage(SCMessage& message);
    void NewSession();
    void ContinueCurrentSession();

    void AddListener(std::shared_ptr<ISessionListener> listener) { listeners_.push_back(std::move(listener)); }
    void RemoveListener(const ISessionListener& listener);
    void RemoveAllListeners() { listeners_.clear(); }
    const std::vector<std::shared_ptr<ISessionListener>>& getListeners() const { return listeners_; }

    FChannel& GetChannel() const { return *channel_; }
    const std::string& GetSessionId() const { return sessionId_; }

    std::int64_t MaxCSSequence = 0;  // last number used or seen
    std::int64_t MaxSCSequence = 0;

private:
    explicit FSession(std::shared_ptr<FChannel> channel);

    std::shared_ptr<FChannel> channel_;
    std::vector<std::shared_ptr<ISessionListener>> listeners_;
    std::vector<std::string> importantQueue_;
    std::string sessionId_;
    bool forceDisconnected_ = false;
    double handshakeSentAt_ = -1;
};

class FChannel {
public:
    virtual ~FChannel() = default;
    virtual void Start() = 0;
    virtual void Reconnect() = 0;
    virtual void Disconnect() = 0;
    virtual void SendMessage(const FMessage& message) = 0;
    virtual bool IsOpen() const = 0;

    void Send(FMessage& message);  // stamped with the session's next number
    void OnMessage(SCMessage& message);

    std::shared_ptr<FSession> GetSession() const { return session_.lock(); }
    void SetSession(const std::shared_ptr<FSession>& session) { session_ = session; }
    const std::string& GetJWTToken() const { return jwtToken_; }
    void SetJWTToken(std::string token) { jwtToken_ = std::move(token); }

private:
    std::weak_ptr<FSession> session_;
    std::string jwtToken_;
};

class SocketIo;

class FSocketIOChannel : public FChannel {
public:
    explicit FSocketIOChannel(std::string uri);
    ~FSocketIOChannel() override;
    void Start() override;
    void Reconnect() override;
    void Disconnect() override;
    void SendMessage(const FMessage& message) override;
    bool IsOpen() const override;
    bool IsServerBusy() const;  // in a fast run: it has yet to answer

private:
    // A callback may drop the session and with it this channel; both live until it has returned.
    template <class Act> void WithSession(Act act);

    std::shared_ptr<SocketIo> socket_;
};

// The session through which ordinary messages leave.
class SocketClient {
public:
    static void SetActiveSession(std::shared_ptr<FSession> session);
    static std::shared_ptr<FSession> ActiveSession();
    static std::string GetSessionId();  // empty without a session

    static void Send(FMessage& message, bool important);
    static std::shared_ptr<FFuture> Send(FMessage& message, const FFuture& marker, int timeoutSeconds);
};

// Makes its session the one through which messages leave.
class NetListener : public ISessionListener {
public:
    void onFirstSession(FSession& session) override;
};

struct CSInitSession : CSMessage {
    MESSAGE(CSInitSession, CSMessage, "f_cs_init_session")
    FIELD(std::string, sessionId);
};

struct SCInitSession : SCMessage {
    SERVER_MESSAGE(SCInitSession, "f_sc_init_session")
    static constexpr int STATE_NEW_SESSION = 0;
    static constexpr int STATE_OLD_SESSION = 1;
    FIELD(int, state) = STATE_NEW_SESSION;
    void OnData() override {}  // the channel acts on it
};

struct SCCloseSession : SCMessage {
    SERVER_MESSAGE(SCCloseSession, "f_sc_close_session")
    FIELD(int, reason) = 0;
    void OnData() override {}  // the session acts on it
};

struct FPing : CSMessage {
    MESSAGE(FPing, CSMessage, "f_ping")
};

struct FPong : SCMessage {
    SERVER_MESSAGE(FPong, "f_pong")
    void OnData() override {}
};

}  // namespace talmo
