// What happens beside the main thread, and the asset-delivery service.
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/core/assets.h"
#include "engine/core/http.h"
#include "engine/core/threads.h"
#include "core_test.h"

namespace talmo {
namespace {

class Services : public CoreTest {
protected:
    // Takes back what a test forced on Device, which outlives the fixture.
    ~Services() override { Device::SetOnline(std::nullopt); }
};

// Answers one request with `answer` and gives what was asked.
class OneAnswer {
public:
    // The socket listens before the thread starts, so a client may connect as soon as this
    // returns. Port 0 leaves the choice to the system, and getsockname then tells which one it
    // took.
    explicit OneAnswer(std::string answer) {
        socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(socket_, 1);
        ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread_ = std::thread([this, answer = std::move(answer)] {
            const int client = ::accept(socket_, nullptr, nullptr);
            char buffer[4096];
            // A request counts as complete once END has been read, so a body has to contain it;
            // without it the loop waits until the client closes.
            while (asked.find("END") == std::string::npos) {
                const ssize_t got = ::read(client, buffer, sizeof buffer);
                if (got <= 0) break;
                asked.append(buffer, got);
            }
            if (::write(client, answer.data(), answer.size()) < 0) asked.clear();
            ::close(client);
        });
    }
    ~OneAnswer() {
        // The thread itself waits in accept, so a server that gets no request would block here.
        thread_.join();
        ::close(socket_);
    }
    int port;
    // Filled before the answer is sent, so a test may read it once the response has come.
    std::string asked;

private:
    int socket_;
    std::thread thread_;
};

TEST_F(Services, WorkersReportToTheMainThread) {
    std::string order;
    Workers::Run([&] {
        EXPECT_FALSE(MainThread::IsCurrent());
        MainThread::Post([&] {
            EXPECT_TRUE(MainThread::IsCurrent());
            order += "a";
            // Posted from inside a running call, so it waits for the next frame: ab first, c after
            // it.
            MainThread::Post([&] { order += "c"; });
        });
        MainThread::Post([&] { order += "b"; });
        throw std::runtime_error("tired worker");
    });
    Workers::WaitUntilIdle();
    // The worker is done, but its posted calls wait for a frame, so order is still empty.
    EXPECT_EQ(order, "");
    EXPECT_TRUE(Logged("tired worker"));
    Frames(1);
    EXPECT_EQ(order, "ab");
    Frames(1);
    EXPECT_EQ(order, "abc");
}

TEST_F(Services, HttpSendsAndReceives) {
    {
        OneAnswer server("HTTP/1.1 201 Created\r\nContent-Length: 5\r\n\r\nhello");
        const std::string url = "http://127.0.0.1:" + std::to_string(server.port) + "/x?y=1";
        std::optional<HttpResponse> response;
        // Sent as it stands, the line break in X-Bad would start a header of its own; X-Two must
        // not reach the server.
        Http::Send({.method = "POST", .url = url, .headers = {{"X-One", "1"}, {"X-Bad", "a\r\nX-Two: 2"}}, .body = "body END"},
                   [&](HttpResponse got) { response = std::move(got); });
        Workers::WaitUntilIdle();
        Frames(1);
        ASSERT_TRUE(response);
        EXPECT_TRUE(response->IsSuccess()) << response->error;
        EXPECT_EQ(response->status, 201);
        EXPECT_EQ(response->body, "hello");
        EXPECT_TRUE(server.asked.starts_with("POST /x?y=1 HTTP/1.1"));
        EXPECT_NE(server.asked.find("X-One: 1"), std::string::npos);
        EXPECT_EQ(server.asked.find("X-Two"), std::string::npos);
    }
    {
        // No length is announced, so the size shows only as the 2000 bytes arrive against a limit
        // of 1000.
        OneAnswer server("HTTP/1.1 200 OK\r\n\r\n" + std::string(2000, 'x'));
        const auto response = Http::SendAndWait(
            {.method = "PUT", .url = "http://127.0.0.1:" + std::to_string(server.port), .body = "END", .maxSize = 1000});
        EXPECT_EQ(response.error, "The answer is too large");
    }
    EXPECT_FALSE(Http::SendAndWait({.url = "file:///etc/passwd"}).IsSuccess());
    EXPECT_FALSE(Http::SendAndWait({.url = "http://127.0.0.1:1/"}).IsSuccess());
    // The address below is the one tried just before, so the error now comes from the device being
    // offline.
    Device::SetOnline(false);
    EXPECT_EQ(Http::SendAndWait({.url = "http://127.0.0.1:1/"}).error, "No network");
}

TEST_F(Services, OnlyWebAndMarketLinksOpen) {
    for (const char* link : {"https://example.org/a?b=c&d", "HTTP://example.org", "market://details?id=a.b"})
        EXPECT_TRUE(Device::OpenLink(link)) << link;
    // A right scheme is not enough: a link with nothing after it, or with a space or line break,
    // is refused too.
    for (const char* link : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "https://a b", "-https://a", "http://a\n"})
        EXPECT_FALSE(Device::OpenLink(link)) << link;
}

}  // namespace
}  // namespace talmo
