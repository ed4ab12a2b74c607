/*
 * Splits the client between two threads. SocketIo lives on the main thread and posts its calls to
 * Wire, which owns the socket, the timer and the reconnecting on the network's thread. Wire reads
 * the packets and posts callbacks back to the main thread, where the shared Ears tell whether
 * there is still an owner to call. An attempt goes from the transport's greeting to joining the
 * namespace, and only then are events sent. Close is final, while a lost link leads to a new
 * attempt after a growing delay.
 */
#include "net/transport/socket_io.h"

#include <atomic>
#include <random>

#include "engine/core/log.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "net/transport/packets.h"
#include "net/transport/web_socket.h"

namespace talmo {
namespace {

std::optional<WebSocket::Address> ParseUri(std::string_view uri) {
    constexpr std::string_view kScheme = "http://";
    if (!uri.starts_with(kScheme)) return std::nullopt;
    uri.remove_prefix(kScheme.size());
    std::size_t colon = uri.find(':'), slash = uri.find('/');
    if (colon == uri.npos || slash == uri.npos || colon > slash) return std::nullopt;
    WebSocket::Address address;
    address.host = uri.substr(0, colon);
    address.port = std::atoi(std::string(uri.substr(colon + 1, slash - colon - 1)).c_str());
    address.target = std::string(uri.substr(slash)) + "?EIO=4&transport=websocket";
    return address;
}

}  // namespace

// The main thread's side.
struct SocketIo::Ears {
    // Both fields are touched on the main thread only, so they need no lock; Wire merely carries
    // the pointer into its posted work.
    SocketIo* owner = nullptr;  // null once closed
    bool connected = false;
};

// The network thread's side.
class SocketIo::Wire : public std::enable_shared_from_this<Wire> {
public:
    Wire(std::string uri, Options options, std::shared_ptr<Ears> ears)
        : uri_(std::move(uri)), options_(options), ears_(std::move(ears)) {}

    // These two are atomic because the main thread reads them while the network's thread changes
    // them. The main thread also raises unconfirmed.
    std::atomic<bool> isOpen = false;
    std::atomic<int> unconfirmed = 0;

    void Open() {
        if (!started_ && !closed_) Connect();
    }

    void Emit(std::string packet) {
        // Outside the namespace the packet is dropped, not queued. In step, the count that
        // SocketIo::Emit has already raised is then taken back, or the server would seem busy for
        // good.
        if (joined_) socket_->Send(std::move(packet));
        if (!SocketIo::inStep) return;
        if (joined_) ++sent_;
        else --unconfirmed;
    }

    void Close() {
        closed_ = true;
        isOpen = false;
        ForgetSent();
        // Ends a reconnection that is waiting as well as a running timeout.
        timer_.Stop();
        if (!socket_) return;
        // Has to come before the socket's Close, after which Send does nothing.
        if (joined_) socket_->Send(std::string(kDisconnectPacket));
        socket_->Close();
        socket_ = nullptr;
        joined_ = false;
    }

private:
    // Everything that may hold this object ends with Close, which its owner always calls.
    void Connect() {
        started_ = true;
        auto address = ParseUri(uri_);
        // A wrong address will not get better by waiting, so no further attempt is planned.
        if (!address) return Log::Error("Not an address of a game server: " + uri_);
        // The socket holds only a weak pointer, so it does not keep this object alive, and an
        // event that comes too late finds nothing to call.
        std::weak_ptr<Wire> weak = weak_from_this();
        auto guarded = [weak](auto method) {
            return [weak, method](auto&&... arguments) {
                if (auto self = weak.lock()) ((*self).*method)(arguments...);
            };
        };
        socket_ = WebSocket::Open(*address, options_.maxMessageSize,
            {guarded(&Wire::Receive), guarded(&Wire::Lose)});
        // Covers the whole attempt up to the server's answer about the namespace, not just the
        // opening of the socket.
        Wait(options_.timeout, [this] { GiveUp("timeout"); });
    }

    // The one timer serves in turn for the attempt's timeout, the ping watch and the reconnection
    // delay; each start replaces the one before. The work may use a bare this, because self is
    // held while it runs.
    void Wait(double seconds, std::function<void()> due) {
        timer_.Start(int(seconds * 1000), [weak = weak_from_this(), due = std::move(due)] {
            if (auto self = weak.lock()) due();
        });
    }

    void ExpectPing() {
        if (!isOpen) return;  // still greeting, which has a time of its own
        // With the default greeting, 25000 + 20000 ms give 45 seconds of silence before the link
        // is given up.
        Wait((greeting_.pingIntervalMs + greeting_.pingTimeoutMs) / 1000.0, [this] { GiveUp("ping timeout"); });
    }

    // Whether it takes the game or refuses: from now on the link is watched by its pings.
    void Answered() {
        isOpen = true;
        ExpectPing();
    }

    void GiveUp(std::string reason) {
        // The socket reports nothing after its Close, so Lose has to be called by hand.
        socket_->Close();
        Lose(std::move(reason));
    }

    // They will never be confirmed.
    void ForgetSent() { unconfirmed -= std::exchange(sent_, 0); }

    void Lose(std::string reason) {
        isOpen = false;
        ForgetSent();
        socket_ = nullptr;
        // Only a player of the game who was told of a connection is told of its end; failed
        // attempts stay silent.
        if (std::exchange(joined_, false)) TellDisconnected(std::move(reason));

        // With the defaults the delays grow as 1, 2, 4 seconds, each changed by up to half: the
        // first wait is 0.5 to 1.5 seconds, the third 2 to 6, cut to 5. The exponent stops at 16,
        // so the power stays finite however many attempts fail.
        double delay = options_.reconnectionDelay * std::pow(2.0, std::min(attempts_++, 16));
        double chance = std::uniform_real_distribution(-1.0, 1.0)(random_) * options_.randomization;
        Wait(std::min(delay * (1 + chance), options_.reconnectionDelayMax), [this] { Connect(); });
    }

    void Receive(std::string_view text) {
        std::string error;
        auto packet = ReadEnginePacket(text, error);
        if (!packet) return Log::Warning("Dropped what the server sent: " + error);
        switch (packet->type) {
            case EnginePacket::Type::Open:
                greeting_ = ReadGreeting(packet->content);
                // Reset at the greeting, so the delays start small again even if the namespace
                // then refuses.
                attempts_ = 0;
                return socket_->Send(std::string(kConnectPacket));
            case EnginePacket::Type::Ping:
                ExpectPing();
                // The pong carries back whatever came with the ping.
                return socket_->Send(std::string(kPongPacket) += packet->content);
            case EnginePacket::Type::Close: return GiveUp("closed by the server");
            case EnginePacket::Type::Message: return ReceiveMessage(packet->content);
            default: return;
        }
    }

    void ReceiveMessage(std::string_view text) {
        std::string error;
        auto packet = ReadSocketPacket(text, error);
        if (!packet) return Log::Warning("Dropped a message of the server: " + error);
        switch (packet->type) {
            case SocketPacket::Type::Connect:
                Answered();
                // A repeated confirmation does not call onConnect again.
                if (std::exchange(joined_, true)) return;
                return Tell([](Ears& ears) {
                    ears.connected = true;
                    return ears.owner->onConnect;
                });
            case SocketPacket::Type::Disconnect:
                // Ends the membership but not the link, whose pings go on being watched.
                if (std::exchange(joined_, false)) TellDisconnected("left by the server");
                return;
            case SocketPacket::Type::ConnectError:
                Answered();
                return Tell([](Ears& ears) { return ears.owner->onError; }, packet->data["message"].AsText());
            case SocketPacket::Type::Event:
                return Tell([](Ears& ears) { return ears.owner->onEvent; }, std::move(packet->event),
                    std::move(packet->data));
            case SocketPacket::Type::Acknowledge:
                // Confirmations are counted, not matched by number. The check keeps one that comes
                // without an outstanding event from pushing the count below zero.
                if (sent_ > 0) --sent_, --unconfirmed;
                return;
        }
    }

    void TellDisconnected(std::string reason) {
        Tell([](Ears& ears) {
            ears.connected = false;
            return ears.owner->onDisconnect;
        }, std::move(reason));
    }

    // The callback is copied before it runs, since it may destroy its owner.
    template <class Choose, class... Args>
    void Tell(Choose choose, Args... args) {
        // The callback is chosen when the main thread gets to it, so a Close in the meantime
        // silences it, and one that was replaced is called in its new form.
        MainThread::Post([ears = ears_, choose, ... args = std::move(args)] {
            if (!ears->owner) return;
            if (auto callback = choose(*ears)) callback(args...);
        });
    }

    std::string uri_;
    Options options_;
    std::shared_ptr<Ears> ears_;
    std::shared_ptr<WebSocket> socket_;
    Network::Timer timer_;
    ServerGreeting greeting_;
    std::minstd_rand random_{std::random_device{}()};
    int attempts_ = 0;
    int sent_ = 0;  // of the unconfirmed events
    bool started_ = false;  // from then on it connects again by itself
    bool joined_ = false;  // in the namespace
    bool closed_ = false;
};

SocketIo::SocketIo(std::string uri, Options options) : ears_(std::make_shared<Ears>()) {
    ears_->owner = this;
    wire_ = std::make_shared<Wire>(std::move(uri), options, ears_);
}

SocketIo::~SocketIo() {
    // Cleared first, so that Close does not call out of a dying object.
    onDisconnect = nullptr;
    Close();
    // Queued behind the posted Close, so the wire is shut before this reference to it goes.
    Network::Post([wire = std::move(wire_)] {});  // its timers belong to that thread
}

void SocketIo::Open() {
    Network::Post([wire = wire_] { wire->Open(); });
}

void SocketIo::Emit(std::string_view event, std::string_view bodyJson) {
    if (!ears_->owner) return;
    std::string packet = inStep ? WriteTimedEvent(event, bodyJson, Time::EpochMilliseconds()) : WriteEvent(event, bodyJson);
    // Raised before posting, so IsServerBusy is true as soon as this returns and the wire cannot
    // lower the count first.
    if (inStep) ++wire_->unconfirmed;
    Network::Post([wire = wire_, packet = std::move(packet)]() mutable { wire->Emit(std::move(packet)); });
}

void SocketIo::Close() {
    // Without an owner all callbacks still queued do nothing, and a second Close ends here.
    if (!std::exchange(ears_->owner, nullptr)) return;
    Network::Post([wire = wire_] { wire->Close(); });
    // Copied, and called last, because it may destroy this object.
    auto callback = onDisconnect;
    if (std::exchange(ears_->connected, false) && callback) callback("closed by the game");
}

bool SocketIo::IsServerBusy() const { return ears_->owner && wire_->unconfirmed > 0; }
bool SocketIo::IsOpen() const { return ears_->owner && wire_->isOpen; }

}  // namespace talmo
