/*
 * Runs all network work on one thread around a single io_context, so the sockets and timers need
 * no locks. A BeastSocket connects, shakes hands and then reads in a loop, while outgoing texts
 * wait in a queue and are written one at a time. Each pending operation holds a shared pointer to
 * its socket, which therefore lives until its last handler has run. Every failure ends in Fail,
 * which reports the end once unless the user has closed the socket himself.
 */
#include "net/transport/web_socket.h"

#include <deque>
#include <thread>

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "engine/core/log.h"

namespace talmo {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using boost::system::error_code;

class NetworkThread {
public:
    asio::io_context context;

    ~NetworkThread() {
        // Stopping makes run return, without which the join would wait forever.
        context.stop();
        thread_.join();
    }

private:
    void Run() {
        // An exception from a handler leaves run but does not stop the context, so it is logged
        // and the loop goes on with the remaining work.
        while (!context.stopped()) {
            try {
                context.run();
            } catch (const std::exception& error) {
                Log::Error(std::string("Exception on the network's thread: ") + error.what());
            }
        }
    }

    // Keeps run from returning while there is nothing to do. The thread is declared last, so that
    // the context and this guard exist before it starts.
    asio::executor_work_guard<asio::io_context::executor_type> work_{context.get_executor()};
    std::thread thread_{[this] { Run(); }};
};

asio::io_context& Context() {
    static NetworkThread thread;
    return thread.context;
}

class BeastSocket : public WebSocket, public std::enable_shared_from_this<BeastSocket> {
public:
    BeastSocket(std::size_t maxMessageSize, Events events)
        : stream_(Context()), maxMessageSize_(maxMessageSize), events_(std::move(events)) {}

    void Connect(const Address& address) {
        error_code error;
        // Takes a numeric address only; names are not looked up.
        auto host = asio::ip::make_address(address.host, error);
        if (error)
            return asio::post(Context(), [self = shared_from_this(), error] { self->Fail(error); });
        asio::ip::tcp::endpoint end(host, static_cast<unsigned short>(address.port));
        stream_.next_layer().async_connect(end, [self = shared_from_this(), address](error_code error) {
            if (error) return self->Fail(error);
            self->Greet(address);
        });
    }

    void Send(std::string text) override {
        if (closed_) return;
        outgoing_.push_back(std::move(text));
        // A size of 1 means that no write was under way. Otherwise the running write takes this
        // text when its turn comes, since only one write may be pending on a stream.
        if (outgoing_.size() == 1) WriteNext();
    }

    void Close() override {
        if (std::exchange(closed_, true)) return;
        // Dropping the callbacks here is what keeps any event from following.
        events_ = {};
        // The goodbye waits for what is still being written; a peer that does not answer it is cut off.
        patience_.Start(1000, [self = shared_from_this()] { self->Cut(); });
        // With texts still queued, the last write says goodbye instead.
        if (outgoing_.empty()) SayGoodbye();
    }

private:
    void Greet(const Address& address) {
        error_code ignored;
        stream_.next_layer().set_option(asio::ip::tcp::no_delay(true), ignored);
        stream_.read_message_max(0);  // the size is watched while reading, so that one message is lost, not the link
        stream_.async_handshake(address.host + ":" + std::to_string(address.port), address.target,
            [self = shared_from_this()](error_code error) {
                if (error) return self->Fail(error);
                // Close came while the handshake was finishing; open_ is still false, so the link
                // is simply cut.
                if (self->closed_) return self->SayGoodbye();
                self->open_ = true;
                self->ReadNext();
            });
    }

    void ReadNext() {
        // At most 64 KB at a time, so a message that is too large is noticed before much more of
        // it is stored.
        stream_.async_read_some(incoming_, 64 << 10, [self = shared_from_this()](error_code error, std::size_t) {
            if (error) return self->Fail(error);
            self->TakePiece();
            self->ReadNext();
        });
    }

    void TakePiece() {
        // The flag stays set until the message ends, while its further pieces are read and thrown
        // away. The next message starts afresh.
        if (incoming_.size() > maxMessageSize_) {
            tooLarge_ = true;
            incoming_.clear();
        }
        if (!stream_.is_message_done()) return;
        if (tooLarge_ || !stream_.got_text()) {
            Log::Warning(tooLarge_ ? "Dropped a message above the allowed size" : "Dropped a binary message");
        } else if (auto received = events_.received) {
            // A copy is called, because the receiver may close this socket and so empty events_.
            // The text points into the buffer and is valid only during the call.
            received({static_cast<const char*>(incoming_.data().data()), incoming_.size()});
        }
        tooLarge_ = false;
        incoming_.clear();
    }

    void WriteNext() {
        stream_.text(true);
        // The buffer only refers to the text, so the string stays at the front of the queue until
        // the write is done. Adding to the back of a deque does not move it.
        stream_.async_write(asio::buffer(outgoing_.front()), [self = shared_from_this()](error_code error, std::size_t) {
            self->outgoing_.pop_front();
            if (error) return self->Fail(error);
            if (!self->outgoing_.empty()) self->WriteNext();
            else if (self->closed_) self->SayGoodbye();
        });
    }

    void SayGoodbye() {
        // Without a finished handshake there is no WebSocket to close politely.
        if (!open_) return Cut();
        stream_.async_close(beast::websocket::close_code::normal, [self = shared_from_this()](error_code) {
            self->Cut();
        });
    }

    void Cut() {
        error_code ignored;
        // Operations still pending end with an error and reach Fail, which finds closed_ set after
        // a Close and stays silent.
        stream_.next_layer().close(ignored);
        patience_.Stop();
    }

    void Fail(error_code error) {
        open_ = false;
        Cut();
        // A read and a write may both fail on the same link; only the first one gets past here.
        if (std::exchange(closed_, true)) return;
        // Moved out before the call, so the callback stays alive whatever it does to this socket.
        Events events = std::move(events_);
        events_ = {};
        if (events.closed) events.closed(error.message());
    }

    beast::websocket::stream<asio::ip::tcp::socket> stream_;
    beast::flat_buffer incoming_;
    std::deque<std::string> outgoing_;
    std::size_t maxMessageSize_;
    Events events_;
    Network::Timer patience_;
    bool tooLarge_ = false;
    bool open_ = false;
    bool closed_ = false;
};

}  // namespace

void Network::Post(std::function<void()> work) { asio::post(Context(), std::move(work)); }

struct Network::Timer::Inner {
    asio::steady_timer timer{Context()};
    std::uint64_t round = 0;  // a wait that was due already when it was stopped finds another number
};

Network::Timer::Timer() : inner_(std::make_shared<Inner>()) {}
Network::Timer::~Timer() { Stop(); }

void Network::Timer::Start(int milliseconds, std::function<void()> due) {
    // Each start and stop takes a new number. If a wait of round 1 is already queued when Stop
    // makes it 2, its handler sees the difference and does nothing. The handler shares Inner, so
    // it can check this even after the Timer is gone.
    std::uint64_t round = ++inner_->round;
    inner_->timer.expires_after(std::chrono::milliseconds(milliseconds));
    inner_->timer.async_wait([inner = inner_, round, due = std::move(due)](error_code error) {
        if (!error && inner->round == round) due();
    });
}

void Network::Timer::Stop() {
    ++inner_->round;
    inner_->timer.cancel();
}

std::shared_ptr<WebSocket> WebSocket::Open(const Address& address, std::size_t maxMessageSize, Events events) {
    auto socket = std::make_shared<BeastSocket>(maxMessageSize, std::move(events));
    // Not done in the constructor, because shared_from_this needs a shared pointer that already
    // owns the socket.
    socket->Connect(address);
    return socket;
}

}  // namespace talmo
