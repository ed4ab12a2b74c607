#pragma once
// The door to the WebSocket library, and the network's own thread.
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace talmo {

namespace Network {

void Post(std::function<void()> work);  // to the network's thread, in order

// Runs once on the network's thread unless it is stopped or destroyed before.
class Timer {
public:
    Timer();
    ~Timer();
    void Start(int milliseconds, std::function<void()> due);  // replaces what it waited for
    void Stop();

private:
    struct Inner;
    std::shared_ptr<Inner> inner_;
};

}  // namespace Network

// To be used on the network's thread only; calls back there too, never from inside a call to it.
class WebSocket {
public:
    struct Address {
        std::string host;  // dotted text
        int port = 0;
        std::string target;  // path and query
    };
    struct Events {
        std::function<void(std::string_view text)> received;
        std::function<void(std::string reason)> closed;  // once, also when it never opened
    };

    // Messages above the size are logged and skipped.
    static std::shared_ptr<WebSocket> Open(const Address& address, std::size_t maxMessageSize, Events events);
    virtual ~WebSocket() = default;
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;  // no event follows
};

}  // namespace talmo
