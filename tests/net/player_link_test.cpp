// The whole link against the real server: accounts, the clock, sync and what comes back after a disturbance.
#include <gmock/gmock.h>

#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/json.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "foundation/codec/json_compress.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"
#include "net/link/after_saving.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"
#include "net/sync/all_event_data.h"
#include "net/sync/level_messages.h"
#include "net_fixture.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

// Each test plays a whole game of its own against the one shared server, which outlives it. So
// whatever a test changes on the server has to be undone, and counts are taken from the last
// "forget" on.
class PlayerLinkTest : public testing::Test {
protected:
    // Asking for the port starts the server if need be. Ports and data folder must be in place
    // before `StartGame`, whose components connect by themselves and read the record from the
    // folder.
    PlayerLinkTest() {
        NetworkConstant::PORT = TestServer().Port();
        NetworkConstant::PORT_UDP = TestServer().UdpPort();
        Tell("forget");
        UseNewDataFolder();
        StartGame();
    }
    ~PlayerLinkTest() override {
        Tell("delay 0");
        EndGame();
    }
    void StartGame() {
        GameObject* link = GameObject::Create("Link");
        link->AddComponent<DataManager>();
        GameObject::Create("Net")->AddComponent<NetMonobehavior>();
        GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    }
    // A test may also call this halfway, to start a second game on the same folder. The wait keeps
    // the first game's workers from writing while the second one reads.
    void EndGame() {
        FrameLoop::Shutdown();
        Workers::WaitUntilIdle();
    }
    // Sends nothing: the link connects by itself and this lets frames pass until the login has
    // succeeded. It returns false when time runs out, so callers have to check it.
    bool LogIn() {
        return RunUntil([] { return !DataManager::IsNull() && Player().LoginSuccess(); });
    }
    static DataManager& Player() { return DataManager::Instance(); }
    static int CountHeard(const std::string& event) {
        Value heard;
        EXPECT_FALSE(Json::Parse(Heard(event), heard));
        return int(heard["received"].Items().size());
    }
    // If nothing was heard this gives a null value, so a comparison with one of its fields fails
    // plainly instead of reading the end of an empty list.
    static Value LastHeard(const std::string& event) {
        Value heard;
        EXPECT_FALSE(Json::Parse(Heard(event), heard));
        return heard["received"].Items().empty() ? Value() : heard["received"].Items().back()["body"];
    }
};

TEST_F(PlayerLinkTest, GivesANewPlayerAnAccountAndKnowsThemAtTheNextStart) {
    // Sent before there is a connection. The levels are out of order on purpose: with 3, 1, 2 the
    // last one heard must be 2, whereas sorting would end with 3.
    for (int level : {3, 1, 2}) {
        CsLevelReady early;
        early.level = level;
        early.Send();
    }
    ASSERT_TRUE(LogIn());
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_level_ready") == 3; })) << "they waited for the login";
    EXPECT_EQ(LastHeard("cs_level_ready")["level"], Value(2)) << "in order";
    EXPECT_TRUE(LastHeard("cs_level_ready")["md5LevelData"].IsNull()) << "a text that was never set";
    const int code = Player().User().code;
    EXPECT_GT(code, 0);
    // A new player has no number yet and logs in with 0. The second start below must send the
    // number given here, which shows that it was kept on the device.
    EXPECT_EQ(LastHeard("cs_login")["code"], Value(0));
    EXPECT_EQ(LastHeard("cs_login")["seq"], Value(1));
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_update_data_compress") > 0; })) << "the record goes to the server";

    EndGame();
    // The second game has to live on what was written to the folder, not on what the first one
    // left in memory.
    Preferences::Reload();
    StartGame();
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Player().User().code, code);
    EXPECT_EQ(LastHeard("cs_login")["code"], Value(code));
}

TEST_F(PlayerLinkTest, TellsTheServerOfAWinOnceItIsSaved) {
    ASSERT_TRUE(LogIn());
    {
        // While this lives, messages are held back. Leaving the block lets them go, in the order
        // in which they were sent.
        const AfterSaving news;
        for (int level : {1, 2}) {
            CsLevelReady win;
            win.level = level;
            // The qualified name calls the base class's `Send` directly, past any override in a
            // class between.
            win.CSMessage::Send();
        }
        // That nothing comes can't be awaited, so frames run for a fixed time before the count is
        // taken.
        RunFor(0.3);
        EXPECT_EQ(CountHeard("cs_level_ready"), 0);
    }
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_level_ready") == 2; }));
    EXPECT_EQ(LastHeard("cs_level_ready")["level"], Value(2));
}

TEST_F(PlayerLinkTest, ReadsTheClockAndGreetsOnTheSideChannel) {
    ASSERT_TRUE(RunUntil([] { return SystemRealTime::GetServerTimeSuccess(); }));
    Value server;
    // A shift by nothing: it is asked for its answer, which holds the server's time in
    // milliseconds. The game may differ from it by up to five seconds.
    Json::Parse(Tell("clock +0s"), server);
    EXPECT_NEAR(double(SystemRealTime::EpochMilliseconds()), double(server["now"].AsInt()), 5000);
    EXPECT_LT(std::abs((SystemRealTime::DateTimeUtcNow() - DateTime::UtcNow()).TotalMinutes()), 5) << "both were given one day";
    ASSERT_TRUE(RunUntil([] { return CountHeard("f_cs_udp_init") > 0; }));

    EXPECT_EQ(LastHeard("f_cs_udp_init")["_id"], Value(""));

    // The filter id occurs nowhere else, so finding it in the game shows that the datagram was
    // read. It carries an `_id`, but a message from the side channel is not answered.
    Tell(R"(datagram sc_levels:{"filterId":"by:datagram","abVariant":"B","r":1,"_id":"u"})");
    ASSERT_TRUE(RunUntil([] { return ScLevelsHelper::GetFilterId() == "by:datagram"; }));
    EXPECT_EQ(CountHeard("cs_sc_response"), 0);
}

TEST_F(PlayerLinkTest, GetsTheTimeThoughTheFirstAnswerIsLostAndTheNextComesTwice) {
    // The two orders work one after the other: the first answer is lost, which forces a second
    // request, and the answer to that one arrives twice. The time must be taken once all the same.
    Tell("drop 1 cs_sc_response");
    Tell("repeat 1 cs_sc_response");
    int taken = 0;
    auto token = SystemRealTime::OnGetSystemTimeEvent.Add([&] { ++taken; });
    ASSERT_TRUE(RunUntil([&] {
        // Each pass adds 0.3 s of game time to the 1/60 s of the loop around it, so the game's
        // clock runs about twenty times as fast as the real one.
        FrameLoop::Run(0.3);  // the wait for a lost answer passes sooner
        return taken > 0;
    }));
    EXPECT_GE(CountHeard("cs_system_time"), 2);
    // Gives the repeated answer time to arrive, or the count below would prove nothing.
    RunFor(0.3);
    EXPECT_EQ(taken, 1);
    // The listener holds a reference to a local variable, and the event outlives this test.
    SystemRealTime::OnGetSystemTimeEvent.Remove(token);
}

TEST_F(PlayerLinkTest, ComesBackByItselfAfterEveryKindOfLoss) {
    ASSERT_TRUE(LogIn());
    // A cut is seen at once; the others leave the connection open, and only the watch over it helps.
    for (const char* loss : {"cut", "refuse", "leave"}) {
        // The push must have arrived before "forget" sets the counts back to zero. In the second
        // and third round this also checks that the record was pushed again after the return.
        ASSERT_TRUE(RunUntil([] { return CountHeard("cs_update_data_compress") > 0; })) << loss;
        Tell("forget");
        Player().SaveData_Server();  // so soon after the last push it stays on the device
        Tell(loss);
        // The game has to notice the loss first. Otherwise the wait below would find the old login
        // still valid and end at once.
        ASSERT_TRUE(RunUntil([] { return !Player().LoginSuccess(); })) << loss;
        EXPECT_FALSE(NetMonobehavior::sessionActive) << loss;
        auto isBack = [] {
            FrameLoop::Run(0.1);  // the watch's patience passes sooner
            return Player().LoginSuccess();
        };
        ASSERT_TRUE(RunUntil(isBack)) << loss;
    }
    EXPECT_TRUE(RunUntil([] { return CountHeard("cs_update_data_compress") > 0; })) << "the server asked for it";
}

TEST_F(PlayerLinkTest, WaitsForAServerThatIsSlowToLetItIn) {
    ASSERT_TRUE(LogIn());
    Tell("hesitate 2000");
    // Without this the `cs_login` of the first connection would count. `LoginSuccess` alone isn't
    // enough either, as it may still be that of the old session.
    Tell("forget");
    NetMonobehavior::Instance().ForceReconnect();
    EXPECT_TRUE(RunUntil([] {
        FrameLoop::Run(0.1);  // the watch's patience is long over by then
        return Player().LoginSuccess() && CountHeard("cs_login") > 0;
    }));
    // The server is shared, so the next test would have to wait as well.
    Tell("hesitate 0");
}

TEST_F(PlayerLinkTest, KeepsWhatWasEarnedWhenTheServerGaveItsNumberToAnother) {
    ASSERT_TRUE(LogIn());
    const int code = Player().User().code;
    Player().Game().level = 30;
    // The number is right but the token no longer fits it, so the server treats the player as a
    // stranger and hands out a new number. What was earned under the old one, here level 30, must
    // move along.
    Player().User().token = "of an account in data that was deleted";
    NetMonobehavior::Instance().ForceReconnect();
    // Waits for the new number too, because right after the call the old login may still stand.
    ASSERT_TRUE(RunUntil([&] { return Player().LoginSuccess() && Player().User().code != code; }));
    EXPECT_EQ(Player().CurrentLevel(), 30);
}

TEST(LocalServerTest, ASecondGameKeepsAServerWhenTheFirstOneEnds) {
    const auto data = std::filesystem::path(testing::TempDir()) / ("talmo_shared_" + std::to_string(getpid()));
    auto first = std::make_unique<LocalServer>(LocalServer::Options{0, 0, data});
    first->AwaitReady();
    // Takes the ports and the folder of the first one instead of 0 for free ports, so both games
    // mean the same server.
    LocalServer second({first->Port(), first->UdpPort(), data});
    second.AwaitReady();
    LocalServer::Command(first->Port(), "share mark {\"n\":1}");
    first = nullptr;
    EXPECT_TRUE(RunUntil([&] {
        // While the server changes hands a connection may fail. That counts as "not yet", and the
        // next pass tries again until the time is up.
        try {
            return !LocalServer::Received(second.Port(), "x").empty();
        } catch (const std::runtime_error&) {
            return false;
        }
    }));
    std::filesystem::remove_all(data);
}

TEST_F(PlayerLinkTest, StaysAwayWhenTheServerClosesTheSessionUntilTheGameConnectsAnew) {
    ASSERT_TRUE(LogIn());
    Tell("close 3");
    ASSERT_TRUE(RunUntil([] { return !NetMonobehavior::sessionActive; }));
    // After a mere loss the game comes back by itself. A session closed by the server must stay
    // closed, so two seconds pass without a new one.
    RunFor(2);
    EXPECT_FALSE(NetMonobehavior::sessionActive);
    // In spite of its name this is the way back: it clears the closed session, after which the
    // game connects again.
    NetMonobehavior::Instance().DisconnectServer();
    EXPECT_TRUE(LogIn());
}

TEST_F(PlayerLinkTest, TakesOverAnotherRecordAndStartsAgain) {
    ASSERT_TRUE(LogIn());
    // The game's own first push is over before the other record comes, so the two don't cross.
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_update_data_compress") > 0; }));
    int restarts = 0;
    auto token = DataManager::OnRestartGameEvent.Add([&] { ++restarts; });
    // The takeover drops the connection and so calls this listener. Its exception must not keep
    // the restart from happening.
    auto broken = FSession::OnDisconnectEvent.Add([] { throw std::runtime_error("a listener's fault"); });
    Tell(R"(takeover {"gameData":{"level":77},"currency":{"coin":1234}})");
    ASSERT_TRUE(RunUntil([&] { return restarts == 1; }));
    EXPECT_EQ(Player().CurrentLevel(), 77);
    EXPECT_EQ(Player().Coin(), 1234);
    EXPECT_TRUE(LogIn()) << "on a new connection";
    // Asked again after the new login, which must not set off a second restart.
    EXPECT_EQ(restarts, 1);
    DataManager::OnRestartGameEvent.Remove(token);
    FSession::OnDisconnectEvent.Remove(broken);
}

TEST_F(PlayerLinkTest, LosesNothingToASenselessServer) {
    ASSERT_TRUE(LogIn());
    Player().Game().level = 5;
    Player().SaveData_Local(true);
    const int account = Player().User().code;
    // One record has a high sequence but nothing of a player in it, the other has values of the
    // wrong type. Neither may replace the level and account noted above.
    const std::string nobody = JsonCompressing::Compressing(R"({"sequence":99})");
    const std::string wrong = JsonCompressing::Compressing(R"({"gameData":{"level":"x"},"userData":[3]})");
    // Among them are JSON that breaks off, an event nobody knows, fields of the wrong type, an
    // empty account and a number too large for an int, whose limit is 2,147,483,647.
    for (const std::string& line : {
             std::string("raw 2[\"sc_login\",{"), std::string("send sc_nobody {\"a\":1}"),
             std::string(R"(send sc_login {"login_status":"x"})"), std::string(R"(send sc_login {"login_status":9})"),
             std::string(R"(send sc_new_account [])"), std::string(R"(send sc_new_account {"code":99999999999})"),
             std::string("send sc_new_account {}"),
             std::string(R"(send sc_update_all_data_compress {"data":"AAAA"})"),
             std::string(R"(send sc_update_all_data_compress {"data":")") + nobody + "\"}",
             std::string(R"(send sc_update_all_data_compress {"data":")") + wrong + "\"}",
             std::string(R"(send sc_update_game_data_compress {"data":")") + wrong + "\"}",
             std::string(R"(send sc_bind_data_update {"clientData":{}})"),
             std::string(R"(send sc_levels {"level2Data":{"../../x":"a","1e3":"b","7":"c"},"filterId":"f"})"),
             std::string(R"(send sc_get_all_event_data_compress {"data":")") + nobody + "\"}"}) {
        Tell(line);
    }
    std::map<int, std::string> levels;
    const StandIn save(LevelTexts::save, [&](auto texts) { levels = std::move(texts); });
    // The connection keeps the order, so an answer to this last question means that the lines
    // before it have been read.
    Tell(R"(ask f_pong {})");
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_sc_response") > 0; })) << "the link has outlived all of it";
    // Of the three keys sent, "7" alone is taken as a level. The path is refused, and "1e3"
    // becomes neither 1 nor 1000.
    EXPECT_THAT(levels, ElementsAre(std::pair(7, "c")));
    EXPECT_EQ(Player().CurrentLevel(), 5);
    EXPECT_EQ(Player().User().code, account);
    EXPECT_TRUE(Player().LoginSuccess());
}

TEST_F(PlayerLinkTest, HandsTheStateOfEachEventInOrder) {
    ASSERT_TRUE(LogIn());
    std::vector<std::string> heard;
    // Race comes first here and in the message, yet pinball is expected first: the order follows
    // neither of the two. "buttons" comes last because `OnHandled` waits for the parts.
    const LiveEvents::Entry race{{.name = "race", .status = {"raceStatus", [&](const Value& part) {
        heard.push_back("race " + part["status"].AsText());
    }}}};
    const LiveEvents::Entry ball{{.name = "pinball", .status = {"pinballData", [&](const Value&) { heard.push_back("ball"); }}}};
    auto token = SCGetAllEventData::OnHandled.Add([&] { heard.push_back("buttons"); });
    SCGetAllEventData message;
    message.data = JsonCompressing::Compressing(
        R"({"raceStatus":{"status":2},"pinballData":{},"duelStatus":null,"country_code":"VN"})");
    Player().User().country_code = "Unknown";
    message.OnData();
    EXPECT_THAT(heard, ElementsAre("ball", "race 2", "buttons"));
    EXPECT_EQ(Player().User().country_code, "VN");
    // The country is filled in while it is "Unknown". Once it is "VN", a later "US" doesn't change
    // it.
    message.data = JsonCompressing::Compressing(R"({"country_code":"US"})");
    message.OnData();
    EXPECT_EQ(Player().User().country_code, "VN");
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_get_seq_event_info") == 2; }));
    SCGetAllEventData::OnHandled.Remove(token);
}

TEST_F(PlayerLinkTest, AnswersWhichLevelsItHas) {
    ASSERT_TRUE(LogIn());
    // Level 5 has a text with a Windows line end and level 3 has none. The digest expected below
    // is that of "a\nb", so line ends are made equal before hashing.
    const StandIn data(LevelTexts::data, [](int level) { return level == 5 ? std::optional<std::string>("a\r\nb") : std::nullopt; });
    const StandIn param(LevelTexts::param, [](int level) {
        return level == 5 ? std::optional(LevelTexts::ParamOf(90.5f)) : std::nullopt;
    });
    Tell(R"(send sc_level_md5_data_req {"levels":[5,3,5]})");
    ASSERT_TRUE(RunUntil([] { return CountHeard("cs_level_md5_data_rsp") > 0; }));
    const Value answer = LastHeard("cs_level_md5_data_rsp");
    // The second 5 is dropped and the order of first mention stays. Level 3 still gets an entry in
    // each list, a null among the parameters, so that the lists match by position.
    EXPECT_EQ(answer["levels"], Value(Value::List{5, 3}));
    EXPECT_EQ(answer["level2Param"], Value(Value::List{R"({"timer":90.5})", nullptr}));
    EXPECT_EQ(answer["level2Md5Data"], Value(Value::List{Md5Utils::GetMd5First5Char("a\nb"), "1B2M2"}));
    EXPECT_EQ(answer["ab_levels_value"], Value("None"));
}

}  // namespace
