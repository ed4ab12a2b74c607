/*
 * Checks first how packets are read from text and written to it, then how a SocketIo behaves on a
 * link to the local test server. The fixture's callbacks write what happens into heard_, while
 * Tell orders the server to send, cut, stop or return. A test gives an order, runs frames with
 * RunUntil until something has been heard, and compares heard_ with what it expects. The server is
 * shared, the socket is new for each test.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/core/frame_loop.h"
#include "net/transport/packets.h"
#include "net/transport/socket_io.h"
#include "net_fixture.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

TEST(Packets, AreReadAsTheServerWritesThem) {
    struct Case {
        const char* text;
        SocketPacket::Type type;
        const char* event;
        Value data;
    };
    Value::Map body;
    body["a"] = 1;
    // An id after the type, as in 217, and arguments after the first are passed over. "/," names
    // the root namespace, and a packet without a body gives a null value.
    for (const Case& expected : std::initializer_list<Case>{
             {"2[\"sc_login\",{\"a\":1}]", SocketPacket::Type::Event, "sc_login", Value(body)},
             {"217[\"sc_login\",{\"a\":1},2]", SocketPacket::Type::Event, "sc_login", Value(body)},
             {"2/,[\"x\"]", SocketPacket::Type::Event, "x", Value()},
             {"0{\"a\":1}", SocketPacket::Type::Connect, "", Value(body)},
             {"1", SocketPacket::Type::Disconnect, "", Value()},
             {"4{\"a\":1}", SocketPacket::Type::ConnectError, "", Value(body)},
         }) {
        std::string error;
        auto packet = ReadSocketPacket(expected.text, error);
        ASSERT_TRUE(packet) << expected.text << ": " << error;
        EXPECT_EQ(packet->type, expected.type) << expected.text;
        EXPECT_EQ(packet->event, expected.event) << expected.text;
        EXPECT_EQ(packet->data, expected.data) << expected.text;
    }
    // Another namespace and binary events (type 5) are refused like broken text, and each refusal
    // has to say why.
    for (const char* broken : {"", "x", "2", "2{}", "2[]", "2[7]", "2[\"a\",", "2/other,[\"a\"]", "2/other",
                               "51-[\"a\",{\"_placeholder\":true,\"num\":0}]", "9"}) {
        std::string error;
        EXPECT_FALSE(ReadSocketPacket(broken, error)) << broken;
        EXPECT_NE(error, "") << broken;
    }
}

// 4 is the Engine.IO message type and 2 the Socket.IO event. A quote in the name must be escaped.
TEST(Packets, QuoteTheNameOfAnEvent) { EXPECT_EQ(WriteEvent("a\"b", "{}"), "42[\"a\\\"b\",{}]"); }

class SocketIoTest : public testing::Test {
protected:
    SocketIoTest() : socket_(std::make_unique<SocketIo>(Uri(), SocketIo::Options{.reconnectionDelay = 0.05})) {
        socket_->onConnect = [this] { heard_.push_back("connect"); };
        socket_->onDisconnect = [this](auto&) { heard_.push_back("disconnect"); };
        socket_->onError = [this](auto& text) { heard_.push_back("error " + text); };
        socket_->onEvent = [this](auto& event, const Value& body) {
            heard_.push_back(event + " " + body["n"].AsText());
        };
    }
    std::string Uri() { return "http://127.0.0.1:" + std::to_string(TestServer().Port()) + "/talmo_puzzle/"; }
    void Connect() {
        socket_->Open();
        ASSERT_TRUE(RunUntil([&] { return !heard_.empty(); }));
        ASSERT_THAT(heard_, ElementsAre("connect"));
        heard_.clear();
    }

    // Declared before socket_ and so destroyed after it: a callback during the socket's end still
    // finds the list.
    std::vector<std::string> heard_;
    std::unique_ptr<SocketIo> socket_;
};

TEST_F(SocketIoTest, ExchangesMessagesWithTheRealServer) {
    Connect();
    Tell("forget");
    socket_->Emit("cs_unknown", R"({"text":"ä \" 中"})");
    ASSERT_TRUE(RunUntil([] { return Heard("cs_unknown").find("中") != std::string::npos; }));
    Tell("send sc_x {\"n\":1}");
    Tell("send sc_x {\"n\":2}");
    ASSERT_TRUE(RunUntil([&] { return heard_.size() == 2; }));
    EXPECT_THAT(heard_, ElementsAre("sc_x 1", "sc_x 2"));
}

TEST_F(SocketIoTest, ComesBackAfterACutAndAfterAnOutage) {
    Connect();
    Tell("cut");
    ASSERT_TRUE(RunUntil([&] { return heard_.size() == 2; }));
    EXPECT_THAT(heard_, ElementsAre("disconnect", "connect"));
    heard_.clear();
    Tell("down");
    ASSERT_TRUE(RunUntil([&] { return !heard_.empty(); }));
    // Ten times the reconnection delay passes with the server down, and failed tries report
    // nothing.
    RunFor(0.5);
    EXPECT_THAT(heard_, ElementsAre("disconnect"));
    EXPECT_FALSE(socket_->IsOpen());
    Tell("up");
    ASSERT_TRUE(RunUntil([&] { return heard_.size() == 2; }));
    EXPECT_EQ(heard_[1], "connect");
}

TEST_F(SocketIoTest, StaysOpenThroughErrorsAndNonsense) {
    Connect();
    Tell("refuse");
    ASSERT_TRUE(RunUntil([&] { return !heard_.empty(); }));
    EXPECT_THAT(heard_, ElementsAre("error refused"));
    Tell("raw 2[\"broken\",{");
    Tell("raw 51-[\"a\",{\"_placeholder\":true,\"num\":0}]");
    Tell("send sc_x {\"n\":3}");
    ASSERT_TRUE(RunUntil([&] { return heard_.size() == 2; }));
    // Second in the list, so the two raw packets before it, one broken and one binary, called
    // nothing.
    EXPECT_EQ(heard_[1], "sc_x 3");
    EXPECT_TRUE(socket_->IsOpen());
}

TEST_F(SocketIoTest, SkipsAMessageAboveTheAllowedSizeAndGoesOn) {
    socket_ = std::make_unique<SocketIo>(Uri(), SocketIo::Options{.maxMessageSize = 100'000});
    // Callbacks belong to the socket object, so the new one needs them set again.
    socket_->onEvent = [this](auto& event, auto&) { heard_.push_back(event); };
    socket_->onDisconnect = [this](auto&) { heard_.push_back("disconnect"); };
    socket_->onConnect = [this] { heard_.push_back("connect"); };
    Connect();
    Tell("send sc_large {\"text\":\"" + std::string(300'000, 'x') + "\"}");
    Tell("send sc_small {\"text\":\"" + std::string(90'000, 'x') + "\"}");
    // The small text stays under the limit with its envelope. Arriving alone, it shows that the
    // large one was dropped without losing the link.
    ASSERT_TRUE(RunUntil([&] { return !heard_.empty(); }));
    EXPECT_THAT(heard_, ElementsAre("sc_small"));
}

TEST_F(SocketIoTest, MayBeDestroyedByItsOwnCallbackAndIsSilentAfterwards) {
    Connect();
    // Close reports the disconnect before it returns, hence its place between "event" and "end".
    // The last line still uses the captured this, so SocketIo has to keep a running callback alive
    // beyond its own destruction. The second sc_x is not delivered.
    socket_->onEvent = [this](auto&, auto&) {
        heard_.push_back("event");
        socket_->Close();
        socket_ = nullptr;
        heard_.push_back("end");
    };
    Tell("send sc_x");
    Tell("send sc_x");
    ASSERT_TRUE(RunUntil([&] { return !heard_.empty(); }));
    RunFor(0.1);
    EXPECT_THAT(heard_, ElementsAre("event", "disconnect", "end"));
}

}  // namespace
