/*
 * Carries messages between the game and the socket, and decides when the link counts as active. On
 * connecting, the session sends its id in CSInitSession; the answer reaches FChannel::OnMessage,
 * which calls NewSession, and from then on FSession::Send lets messages through. Incoming events
 * pass from the socket callback through FClientManager::Read to the channel, then to the session
 * and the message's own OnData. Outgoing ones get their number in FChannel::Send and are emitted,
 * or held back while an AfterSaving lives. The session owns its channel, which refers back weakly,
 * so the two do not keep each other alive.
 */
#include "net/link/session.h"

#include "engine/core/codec.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "foundation/singletons/event_manager.h"
#include "net/link/after_saving.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/transport/socket_io.h"

namespace talmo {
namespace {

constexpr double kPingSeconds = 5;
constexpr double kHandshakeSeconds = 20;  // after which nobody waits for its answer any more

// Ends with the session that it keeps alive.
Task KeepAlive(std::weak_ptr<FSession> session) {
    while (auto alive = session.lock()) {
        if (alive != NetMonobehavior::session) break;
        FPing ping;
        alive->Send(ping);
        // Let go before the wait, or this task would itself keep a dropped session alive until it
        // resumes.
        alive = nullptr;
        co_await RealSeconds(kPingSeconds);
    }
}

}  // namespace

std::shared_ptr<FSession> FSession::Create(std::shared_ptr<FChannel> channel) {
    std::shared_ptr<FSession> session(new FSession(std::move(channel)));
    // The link back needs a finished shared_ptr, so it cannot be made in the constructor.
    session->channel_->SetSession(session);
    return session;
}

FSession::FSession(std::shared_ptr<FChannel> channel) : channel_(std::move(channel)), sessionId_(Codec::NewGuid()) {}

void FSession::Start() { NetMonobehavior::Instance().StartTask(KeepAlive(weak_from_this())); }
void FSession::Close() { channel_->Disconnect(); }

bool FSession::IsActive() const { return NetMonobehavior::session && NetMonobehavior::sessionActive; }
bool FSession::IsHandshakePending() const {
    // A negative time means that no answer is awaited. A hello sent at 100 s is pending until just
    // before 120 s.
    return handshakeSentAt_ >= 0 && Time::UnscaledNow() - handshakeSentAt_ < kHandshakeSeconds;
}

void FSession::Send(FMessage& message) {
    if (NetMonobehavior::sessionActive) channel_->Send(message);
}

void FSession::Send(FMessage& message, bool important) {
    if (!NetMonobehavior::sessionActive || forceDisconnected_) return;
    channel_->Send(message);
    if (important) importantQueue_.push_back(message.Body());
}

std::shared_ptr<FFuture> FSession::Send(FMessage& message, const FFuture& marker, int timeoutSeconds) {
    // The marker is recognised by its address, so callers must pass FFuture::RECEIVED or
    // FFuture::PROCESSED itself; a copy would leave r untouched.
    if (&marker == &FFuture::RECEIVED) message.r = 1;
    if (&marker == &FFuture::PROCESSED) message.r = 2;
    message._id = Codec::NewGuid();
    Send(message);
    auto future = std::make_shared<FFuture>(*message._id, timeoutSeconds);
    // Registered even when Send dropped the message for want of an active link, so the caller gets
    // a future in either case.
    FFutureManager::Instance().Put(*message._id, future);
    return future;
}

void FSession::OnChannelConnected() {
    Log::Info("Channel connected!");
    try {
        handshakeSentAt_ = -1;
        if (!Device::IsOnline() || NetMonobehavior::sessionActive) {
            NetMonobehavior::ActiveSession(false);
            NetMonobehavior::Instance().ReConect();
        } else {
            CSInitSession hello;
            hello.sessionId = sessionId_;
            handshakeSentAt_ = Time::UnscaledNow();
            // Goes straight to the channel, because FSession::Send drops everything until the
            // answer to this very message has come.
            channel_->Send(hello);
        }
        OnConnectedEvent.RaiseGuarded();
    } catch (const std::exception& error) {
        Log::Warning(std::string("Channel not ready! ") + error.what());
    }
}

void FSession::OnChannelDisconnected() {
    Log::Info("Channel disconnected!");
    // Otherwise a hello lost with the old connection would still count as pending and hold back
    // ReplaceDeadLink.
    handshakeSentAt_ = -1;
    if (!NetMonobehavior::IsNull()) {
        NetMonobehavior::ActiveSession(false);
        if (!Device::IsOnline()) NetMonobehavior::Instance().ReConect();
    }
    // The same socket opens again and OnChannelConnected repeats the same session id. After
    // SCCloseSession the link stays down.
    if (!forceDisconnected_) channel_->Reconnect();
    // Whoever closes the channel has more to do afterwards, such as connecting anew.
    OnDisconnectEvent.RaiseGuarded();
    if (!EventManager::IsNull()) EventManager::Instance().OnDisconnect.RaiseGuarded();
}

void FSession::OnMessage(SCMessage& message) {
    if (dynamic_cast<SCCloseSession*>(&message)) {
        // Must precede Disconnect, since OnChannelDisconnected reads it to decide whether to open
        // the socket again.
        forceDisconnected_ = true;
        channel_->Disconnect();
        return;
    }
    auto acknowledge = [&] {
        CSSCResponse response(message._id, true, "", "");
        Send(response);
    };
    // With r at 1 the server learns that the message arrived, with 2 that it was handled; if
    // OnData throws, the second answer is not sent. Both go through Send and are lost if the link
    // has become inactive by then.
    if (message.r == 1) acknowledge();
    message.OnData();
    if (message.r == 2) acknowledge();
}

void FSession::NewSession() {
    Log::Info("new session");
    // The hello has used number 1 already; after this reset the first ordinary message is number 1
    // again.
    MaxCSSequence = MaxSCSequence = 0;
    importantQueue_.clear();
    forceDisconnected_ = false;
    handshakeSentAt_ = -1;
    // Iterates over a copy, so that a listener may add or remove listeners meanwhile.
    for (auto& listener : std::vector(listeners_)) {
        Log::Info("session id: " + sessionId_);
        listener->onFirstSession(*this);
        listener->OnNewSession(*this);
        OnBeginEvent.RaiseGuarded();
    }
    if (!NetMonobehavior::IsNull()) {
        // Comes after the listeners, so SocketClient already points to this session when sending
        // is allowed. What a listener sends through a session that is not yet active is dropped.
        NetMonobehavior::ActiveSession(true);
        NetMonobehavior::Instance().InitUDP();
    }
}

void FSession::ContinueCurrentSession() {
    for (auto& listener : std::vector(listeners_)) listener->OnContinueCurrentSession(*this);
}

void FSession::RemoveListener(const ISessionListener& listener) {
    auto found = std::find_if(listeners_.begin(), listeners_.end(), [&](auto& one) { return one.get() == &listener; });
    if (found != listeners_.end()) listeners_.erase(found);
}

// ---------------------------------------------------------------------------------------------

void FChannel::Send(FMessage& message) {
    // Without a session the message keeps the number it has and is still sent.
    if (auto session = GetSession()) message.seq = ++session->MaxCSSequence;
    SendMessage(message);
}

void FChannel::OnMessage(SCMessage& message) {
    auto session = GetSession();
    if (!session) return;
    if (dynamic_cast<SCInitSession*>(&message)) return session->NewSession();
    // With the counter at 4, a message numbered 9 makes the next outgoing one 10; a lower number
    // never turns it back.
    session->MaxCSSequence = std::max(session->MaxCSSequence, message.seq);
    session->OnMessage(message);
}

namespace {
// Number of AfterSaving objects alive; they may nest.
int savings = 0;
std::vector<std::function<void()>> heldBack;
}  // namespace

AfterSaving::AfterSaving() { ++savings; }
AfterSaving::~AfterSaving() {
    if (--savings > 0) return;
    // Of two nested objects the first to go leaves 1 and returns, the last sends everything in the
    // order it was held back. The list is emptied beforehand, so a new saving begun by one of the
    // calls does not alter the vector being walked.
    for (const auto& say : std::exchange(heldBack, {})) say();
}

FSocketIOChannel::FSocketIOChannel(std::string uri) : socket_(std::make_shared<SocketIo>(std::move(uri))) {}
FSocketIOChannel::~FSocketIOChannel() = default;

template <class Act>
void FSocketIOChannel::WithSession(Act act) {
    if (auto session = GetSession()) act(*session);
}

void FSocketIOChannel::Start() {
    socket_->onConnect = [this] { WithSession([](FSession& session) { session.OnChannelConnected(); }); };
    socket_->onDisconnect = [this](const std::string&) {
        WithSession([](FSession& session) { session.OnChannelDisconnected(); });
    };
    // An error takes the same path as a lost connection. The copy has to follow the assignment
    // above.
    socket_->onError = socket_->onDisconnect;
    socket_->onEvent = [this](const std::string& event, const Value& body) {
        WithSession([&](FSession&) {
            std::unique_ptr<SCMessage> message;
            try {
                message = FClientManager::Read(event, body);
            } catch (const std::exception& error) {
                Log::Error("Message " + event + " does not read: " + error.what());
            }
            // A body that does not read has been logged and is dropped; an event for which Read
            // gives null is passed over silently.
            if (message) Guarded("Message " + event, [&] { OnMessage(*message); });
        });
    };
    // Last, so that no event can come before its handler is set.
    socket_->Open();
}

void FSocketIOChannel::Reconnect() { socket_->Open(); }
void FSocketIOChannel::Disconnect() { socket_->Close(); }
void FSocketIOChannel::SendMessage(const FMessage& message) {
    if (savings == 0) return socket_->Emit(message.GetEvent(), message.Body());
    // Event and body are copied now, so later changes to the message do not show, and the shared
    // socket outlives a channel dropped in the meantime.
    heldBack.push_back([socket = socket_, event = std::string(message.GetEvent()), body = message.Body()] { socket->Emit(event, body); });
}
bool FSocketIOChannel::IsOpen() const { return socket_->IsOpen(); }
bool FSocketIOChannel::IsServerBusy() const { return socket_->IsServerBusy(); }

// ---------------------------------------------------------------------------------------------

namespace {
// Set by NetListener when a session begins, so during a reconnect it still names the previous one;
// sessionActive is what stops messages then.
std::shared_ptr<FSession> activeSession;
}

void SocketClient::SetActiveSession(std::shared_ptr<FSession> session) { activeSession = std::move(session); }
std::shared_ptr<FSession> SocketClient::ActiveSession() { return activeSession; }
std::string SocketClient::GetSessionId() { return activeSession ? activeSession->GetSessionId() : ""; }

void SocketClient::Send(FMessage& message, bool important) {
    if (activeSession) activeSession->Send(message, important);
}
std::shared_ptr<FFuture> SocketClient::Send(FMessage& message, const FFuture& marker, int timeoutSeconds) {
    return activeSession ? activeSession->Send(message, marker, timeoutSeconds) : nullptr;
}

void NetListener::onFirstSession(FSession& session) { SocketClient::SetActiveSession(session.shared_from_this()); }

}  // namespace talmo
