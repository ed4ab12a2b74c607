// The rules of sessions, requests and the gate, on a channel that only writes down what is sent.
#include <gmock/gmock.h>

#include "data/save/data_manager.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/link/send_message_worker.h"
#include "net/link/session.h"
#include "net/link/udp.h"
#include "net/session/future.h"
#include "net/sync/record_messages.h"
#include "net_fixture.h"
#include "notebook.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

// Plain Send() puts this request in the queue that waits for session and login. Tests that need it
// on the channel at once call CSMessage::Send by its qualified name, which goes past the queue.
struct CsAsk : CSMessageWaitLoginSuccess {
    MESSAGE(CsAsk, CSMessageWaitLoginSuccess, "cs_ask")
    FIELD(int, n) = 0;
    CsAsk() = default;
    explicit CsAsk(int n) : n(n) {}
};

// Adds n to a sum that outlives the message object, so a test can see whether OnData ran to its
// end. A body without n adds the default 7. A negative n plays a handler that fails: it throws
// before the addition, so the sum stays as it was.
struct ScTold : SCMessage {
    SERVER_MESSAGE(ScTold, "sc_told")
    FIELD(int, n) = 7;
    void OnData() override {
        if (n < 0) throw std::runtime_error("negative");
        sum += n;
    }
    static inline int sum = 0;
};

class SessionTest : public testing::Test {
protected:
    // The flag connectsByItself is cleared before the component is added. The session is then
    // built on the Notebook and put in both static places, NetMonobehavior::session and
    // SocketClient.
    SessionTest() {
        Time::SetWallClock(639'031'896'000'000'000, 0);  // moves with the frames
        UseNewDataFolder();
        Device::SetOnline(true);
        NetMonobehavior::connectsByItself = false;
        GameObject::Create("Data")->AddComponent<DataManager>();
        GameObject::Create("Net")->AddComponent<NetMonobehavior>();
        session_ = FSession::Create(channel_);
        NetMonobehavior::session = session_;
        SocketClient::SetActiveSession(session_);
        ScTold::sum = 0;
    }
    // Shuts the frame loop down while channel_ and session_ still exist, since members go after
    // this body, and takes back the static settings, which would otherwise reach the next test.
    ~SessionTest() override {
        FrameLoop::Shutdown();
        SocketClient::SetActiveSession(nullptr);
        NetMonobehavior::connectsByItself = true;
        Device::SetOnline(std::nullopt);
        Time::ResetWallClock();
    }
    void LogIn() {
        NetMonobehavior::ActiveSession(true);
        DataManager::Instance().SetLoginSuccess(true);
    }
    std::vector<Value> Asked() const {  // the store pushes its record beside them
        std::vector<Value> asked;
        for (const Value& body : channel_->bodies)
            if (!body["n"].IsNull()) asked.push_back(body);
        return asked;
    }
    // Parse returns an error, hence ASSERT_FALSE. Read builds the message by its event name and
    // gives null for an unknown one, so the event has to be a registered one here.
    void Receive(const std::string& event, const std::string& json) {
        Value body;
        ASSERT_FALSE(Json::Parse(json, body));
        channel_->OnMessage(*FClientManager::Read(event, body));
    }
    // Simulated time: 1 s is about 50 frames and takes no real second.
    void RunFixedSeconds(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) FrameLoop::Run(0.02);
    }

    std::shared_ptr<Notebook> channel_ = std::make_shared<Notebook>();
    std::shared_ptr<FSession> session_;
};

// With r 1 the acknowledgement goes out before the handler, with r 2 after it. So b is
// acknowledged although its handler throws, c is not, and the log holds three entries for a, b and
// d.
TEST_F(SessionTest, AcknowledgesOnReceiptOrAfterProcessing) {
    LogIn();
    Receive("sc_told", R"({"_id":"a","r":1,"n":2,"unknown":[1]})");
    EXPECT_THROW(Receive("sc_told", R"({"_id":"b","r":1,"n":-1})"), std::runtime_error);
    EXPECT_THROW(Receive("sc_told", R"({"_id":"c","r":2,"n":-1})"), std::runtime_error);
    // There is no n here, so the sum grows by the default: 2 from a and 7 from d.
    Receive("sc_told", R"({"_id":"d","r":2,"seq":40})");
    EXPECT_THAT(channel_->log, ElementsAre("cs_sc_response", "cs_sc_response", "cs_sc_response"));
    EXPECT_EQ(channel_->bodies[0]["_id"], Value("a"));
    EXPECT_EQ(channel_->bodies[0]["success"], Value(true));
    EXPECT_EQ(channel_->bodies[1]["_id"], Value("b"));
    EXPECT_EQ(channel_->bodies[2]["_id"], Value("d"));
    EXPECT_EQ(channel_->bodies[2]["seq"], Value(41)) << "goes on above the highest number that the server has used";
    EXPECT_EQ(ScTold::sum, 2 + 7);

    NetMonobehavior::ActiveSession(false);
    Receive("sc_told", R"({"_id":"e","r":1})");
    EXPECT_EQ(ScTold::sum, 2 + 7 + 7) << "handled without a session, but not acknowledged";
    EXPECT_EQ(channel_->log.size(), 3u);
}

// Wrong shapes throw: an array or a number as the body, text or an object for n, 99999999999 which
// is beyond a 32-bit int, an array for r. An unknown event is no error at this level and gives
// null.
TEST_F(SessionTest, RefusesABodyThatDoesNotFit) {
    for (const char* body : {"[]", "7", R"({"n":"x"})", R"({"n":99999999999})", R"({"n":{}})", R"({"r":[]})"}) {
        Value value;
        ASSERT_FALSE(Json::Parse(body, value));
        EXPECT_THROW(FClientManager::Read("sc_told", value), std::runtime_error) << body;
    }
    EXPECT_EQ(FClientManager::Read("sc_nobody", Value()), nullptr);
    EXPECT_NE(FClientManager::Read("sc_told", Value()), nullptr) << "a message without a body";
}

TEST_F(SessionTest, ShakesHandsOnEachConnectAndLosesTheLoginWithTheLink) {
    session_->OnChannelConnected();
    EXPECT_EQ(channel_->bodies[0]["seq"], Value(1));
    EXPECT_EQ(channel_->bodies[0]["sessionId"], Value(session_->GetSessionId()));
    Receive("f_sc_init_session", R"({"state":1,"r":1,"_id":"x"})");
    EXPECT_TRUE(NetMonobehavior::sessionActive);
    // The handshake carried seq 1, yet the counter reads 0 once the session has begun.
    EXPECT_EQ(session_->MaxCSSequence, 0);

    DataManager::Instance().SetLoginSuccess(true);
    // The handshake is still in the log and has to go, or the empty log below would prove nothing
    // about the second connect.
    channel_->log.clear();
    session_->OnChannelConnected();  // while active: no handshake, and the link counts as lost
    EXPECT_FALSE(NetMonobehavior::sessionActive);
    EXPECT_FALSE(DataManager::Instance().LoginSuccess());
    EXPECT_TRUE(channel_->log.empty());

    session_->OnChannelDisconnected();
    EXPECT_THAT(channel_->log, ElementsAre("reconnect"));
}

// The message has r 1 and a lost link follows, yet the log has one entry: no acknowledgement and
// no "reconnect".
TEST_F(SessionTest, StaysClosedWhenTheServerEndsTheSession) {
    LogIn();
    Receive("f_sc_close_session", R"({"reason":2,"r":1,"_id":"x"})");
    session_->OnChannelDisconnected();
    EXPECT_THAT(channel_->log, ElementsAre("disconnect"));
}

TEST_F(SessionTest, GivesRepliesToTheirRequestsHoweverLate) {
    LogIn();
    int replies = 0;
    // The manager is a singleton that may already hold entries, so later counts are compared with
    // this one.
    const std::size_t others = FFutureManager::Instance().ExpiryCount();
    auto future = CsAsk(1).CSMessage::Send(FFuture::PROCESSED, 2);
    // A good reply adds 1 and a failed one 100, so a final 1 means one good reply and no other.
    future->onResponse = [&](const CSSCResponse& reply) { replies += reply.success ? 1 : 100; };
    EXPECT_EQ(channel_->bodies[0]["r"], Value(2));
    const std::string id = channel_->bodies[0]["_id"].AsText();
    EXPECT_EQ(id, future->GetMessageId());

    EXPECT_EQ(FFutureManager::Instance().ExpiryCount(), others + 1);
    // Long enough for this request's expiry entry to go, with 2 s more for each entry that was
    // there before. The reply that comes later still has to reach the handler.
    RunFixedSeconds(8 + 2.0 * others);
    EXPECT_EQ(FFutureManager::Instance().ExpiryCount(), others);
    const std::string reply = R"({"success":true,"_id":")" + id + "\"}";
    Receive("cs_sc_response", reply);
    Receive("cs_sc_response", reply);
    Receive("cs_sc_response", R"({"success":false,"_id":null})");
    EXPECT_EQ(replies, 1);
}

TEST_F(SessionTest, KeepsAFutureWhoseHandlerFails) {
    LogIn();
    int calls = 0;
    auto future = CsAsk(1).CSMessage::Send(FFuture::RECEIVED);
    // The first call throws. Receive isn't wrapped here, so the exception must not come out of it,
    // and the id must go on waiting until a call of the handler returns normally.
    future->onResponse = [&](const CSSCResponse&) {
        if (++calls == 1) throw std::runtime_error("not yet");
    };
    const std::string reply = R"({"_id":")" + future->GetMessageId() + "\"}";
    Receive("cs_sc_response", reply);
    EXPECT_TRUE(FFutureManager::Instance().IsWaiting(future->GetMessageId()));
    Receive("cs_sc_response", reply);
    EXPECT_FALSE(FFutureManager::Instance().IsWaiting(future->GetMessageId()));
}

TEST_F(SessionTest, QueuesRequestsInOrderUntilTheLogin) {
    std::string answer;
    for (int n = 1; n <= 3; ++n) CsAsk(n).Send();
    RunFixedSeconds(1);
    EXPECT_TRUE(channel_->log.empty());

    LogIn();
    // Joins the queue behind the three that wait, so it is sent fourth and its answer is matched
    // with Asked()[3] below.
    CsAsk(4).SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 2,
        [&](const CSSCResponse& reply) { answer = reply.message; });
    CsAsk(5).Send();
    std::vector<std::size_t> sent;
    for (int i = 0; i < 8; ++i) {
        RunFixedSeconds(0.1);
        sent.push_back(Asked().size());
    }
    EXPECT_LE(sent[0], 1u) << "one request each 0.1 s";
    EXPECT_LE(sent[2], 3u);
    ASSERT_EQ(Asked().size(), 5u);
    for (int n = 1; n <= 5; ++n) EXPECT_EQ(Asked()[n - 1]["n"], Value(n));
    Receive("cs_sc_response", R"({"message":"well","_id":")" + Asked()[3]["_id"].AsText() + "\"}");
    EXPECT_EQ(answer, "well");

    CsAsk(6).Send();
    EXPECT_EQ(Asked().back()["n"], Value(6)) << "nothing ahead: at once";
    EXPECT_EQ(Asked().back()["_id"], Value());
}

// Without a session the handler is told at once why. With a session but no login the message is
// empty and the notice is shown. Either way nothing is left in the queue.
TEST_F(SessionTest, RefusesWaitingRequestsAtOnceWithoutConnectionOrLogin) {
    std::vector<std::string> answers;
    int notices = 0;
    const StandIn notice(Login::showNetworkNotice, [&] { ++notices; });
    auto note = [&](const CSSCResponse& reply) { answers.push_back(reply.success ? "yes" : "no:" + reply.message); };
    CsAsk(1).SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 2, note);
    CsAsk(1).SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 2, nullptr);
    EXPECT_EQ(notices, 0);
    NetMonobehavior::ActiveSession(true);
    CsAsk(1).SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 2, note);
    EXPECT_THAT(answers, ElementsAre("no:Unconnect to server!", "no:"));
    EXPECT_EQ(notices, 1);
    EXPECT_TRUE(SendMessageWorker::Instance().IsEmpty());
}

TEST_F(SessionTest, ForgetsWhatWaitedForAnotherRecord) {
    auto& queue = SendMessageWorker::Instance();
    CsAsk(1).Send();
    CsUpdateDataCompress oldCopy;
    oldCopy.data = "old";
    oldCopy.Send();
    queue.ForgetRecordOf(0, 12);  // the first account of a new player: only the old copy goes
    LogIn();
    RunFixedSeconds(0.5);
    EXPECT_EQ(Asked().size(), 1u);
    // The store may push a record of its own after the login, so the bodies are searched for the
    // old text instead of being counted.
    for (const Value& body : channel_->bodies) EXPECT_NE(body["data"], Value("old"));

    NetMonobehavior::ActiveSession(false);
    oldCopy.Send();
    ClientData nobody;
    nobody.userData = std::make_shared<UserData>();
    nobody.gameData = std::make_shared<GameData>();
    TakeOverRecord(nobody);
    EXPECT_FALSE(queue.IsEmpty()) << "the record stayed, and so does what it asked for";
    CsAsk(2).Send();
    // From one account to another both go, the old copy and the plain request.
    queue.ForgetRecordOf(12, 13);
    EXPECT_TRUE(queue.IsEmpty());
}

// Has no fixture, so it sets the sum itself. The colon in "a:b" must stay in the body. Among the
// odd ones are a missing colon, an empty or broken body, an unknown event and an empty name.
TEST(Datagrams, ArePartedAtTheFirstColonAndAnythingOddIsRefused) {
    ScTold::sum = 0;
    UDPNetworkManager::Handle(R"(sc_told:{"n":5,"r":1,"text":"a:b"})");
    EXPECT_EQ(ScTold::sum, 5);
    for (const char* odd : {"", "sc_told", "sc_told:", "sc_told:{", "sc_nobody:{}", ":{}"})
        EXPECT_THROW(UDPNetworkManager::Handle(odd), std::exception) << odd;
    UDPNetworkManager::Handle("sc_told:{\"n\":-1}");  // its handler's trouble ends there
    EXPECT_EQ(ScTold::sum, 5);
}

class PauseTest : public SessionTest {
protected:
    // Whether the link was replaced after so many seconds in the background.
    bool IsReplacedAfter(double seconds) {
        NetMonobehavior::channel = std::make_shared<FSocketIOChannel>("http://127.0.0.1:1/none/");
        NetMonobehavior::session = session_;
        NetMonobehavior::ActiveSession(true);
        constexpr std::int64_t start = 639'031'896'000'000'000;
        Time::SetWallClock(start, 0);
        FrameLoop::SetAppPaused(true);
        // The wall clock is moved while the app is paused and no frame runs, so the time away
        // can't come from counting frames.
        Time::SetWallClock(start + std::int64_t(seconds * Time::kTicksPerSecond), 0);
        FrameLoop::SetAppPaused(false);
        return NetMonobehavior::session == nullptr;
    }
};

// The limit lies above 118.9 s and not above 119 s.
TEST_F(PauseTest, ReplacesTheLinkAfterTwoMinutesAway) {
    FrameLoop::Run(0.02);
    EXPECT_FALSE(IsReplacedAfter(1));
    EXPECT_FALSE(IsReplacedAfter(118.9));
    EXPECT_TRUE(IsReplacedAfter(119));
    EXPECT_TRUE(IsReplacedAfter(130));
}

}  // namespace
