#pragma once
// A Socket.IO 5 client on the default namespace, over WebSocket alone. It reconnects by itself.
#include <functional>
#include <memory>
#include <string>

#include "engine/core/value.h"

namespace talmo {

struct SocketIoOptions {
    double reconnectionDelay = 1;  // seconds; doubles with each attempt
    double reconnectionDelayMax = 5;
    double randomization = 0.5;    // the part of the delay that is left to chance
    double timeout = 20;           // for one attempt to connect
    std::size_t maxMessageSize = 32u << 20;
};

class SocketIo {
public:
    using Options = SocketIoOptions;

    // "http://127.0.0.1:11102/path/", where the path is the transport's, not a namespace.
    explicit SocketIo(std::string uri, Options options = {});
    ~SocketIo();
    SocketIo(const SocketIo&) = delete;

    // On the main thread, once a frame, in the order in which things happened.
    std::function<void()> onConnect;
    std::function<void(const std::string& reason)> onDisconnect;
    std::function<void(const std::string& message)> onError;  // the connection may still be open
    std::function<void(const std::string& event, const Value& body)> onEvent;

    void Open();  // ignored while it is open or trying
    void Emit(std::string_view event, std::string_view bodyJson);  // lost when there is no connection
    // For good. Calls onDisconnect at once when it was connected, and nothing afterwards.
    void Close();
    bool IsOpen() const;  // the server has answered on it, be it with a refusal

    // Frames of a fast run take no time, so game and server go in step: each event carries the game's time, and the server
    // confirms it when it has sent all that follows from it.
    static inline bool inStep = false;
    bool IsServerBusy() const;

private:
    class Wire;
    std::shared_ptr<Wire> wire_;
    // Shared, because a callback may destroy this object.
    struct Ears;
    std::shared_ptr<Ears> ears_;
};

}  // namespace talmo
