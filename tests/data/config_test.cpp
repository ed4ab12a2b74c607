/*
 * Checks how fetched settings become the typed record that GameConfig::Now() returns, and how the
 * helpers turn that record's texts and numbers into answers for the game. Several tests pass a map
 * to Configure, which hands it to OrlekConfig directly. Two go through the real request path
 * instead: one asks a gateway process over HTTP, the other starts the SDK against a host that
 * doesn't answer. The host, the listeners and the start state outlive a test body, so the tests
 * set or give them back themselves.
 */
#include "data/ids/build_constant.h"
#include "data/config/config_request.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/config/orlek_main.h"
#include "engine/core/http.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/sdk/f_thread_service.h"
#include "foundation/text/split.h"
#include "player_fixture.h"

namespace talmo {
namespace {

struct ConfigTest : PlayerTest {};

// Pins the number of keys, so whoever adds or drops a field of GameConfig has to change this
// number too.
TEST_F(ConfigTest, HasEveryKey) { EXPECT_EQ(TypeOf<GameConfig>().fields.size(), 257u); }

TEST_F(ConfigTest, FetchedValuesReplaceDefaultsKeyByKey) {
    Value::Map values;
    // Texts are converted to the field's type: "22" becomes the integer 22 and "false" a bool. A
    // key that GameConfig lacks is skipped, even with a list as its value, and doesn't spoil the
    // others.
    values["RACE_LEVEL_UNLOCK"] = "22";
    values["SHOW_BANNER"] = "false";
    values["GENERATE_FILL_PERCENT"] = 0.25;
    values["NO_SUCH_KEY"] = Value::List{1, 2};
    Configure(values);
    EXPECT_EQ(GameConfig::Now().RACE_LEVEL_UNLOCK, 22);
    EXPECT_FALSE(GameConfig::Now().SHOW_BANNER);
    EXPECT_EQ(GameConfig::Now().GENERATE_FILL_PERCENT, 0.25f);
    EXPECT_EQ(GameConfig::Now().DUEL_LEVEL_UNLOCK, 35);

    values["DUEL_LEVEL_UNLOCK"] = "abc";  // one value that does not fit gives back every default
    Configure(values);
    EXPECT_EQ(GameConfig::Now().RACE_LEVEL_UNLOCK, 15);
    EXPECT_EQ(GameConfig::Now().DUEL_LEVEL_UNLOCK, 35);
}

// The gateway of server/, as a program of its own.
class Gateway {
public:
    // Port 0 lets the system pick a free port, which the program prints first; fscanf blocks until
    // that number arrives. With exec the shell becomes node, so pclose later waits for the gateway
    // itself.
    Gateway() : output_(popen("exec node server/gateway.js --port 0 --set COIN_MAP_GAP=33", "r")) {
        int port = 0;
        if (std::fscanf(output_, "%d", &port) != 1) ADD_FAILURE() << "The gateway does not start";
        address = "http://127.0.0.1:" + std::to_string(port);
    }
    // The DELETE has to go first, because pclose blocks until the process has ended.
    ~Gateway() {
        Send("DELETE", "");
        pclose(output_);
    }
    std::string Send(std::string method, std::string body) const {
        HttpRequest request;
        request.method = std::move(method);
        request.url = address + "/kapigateway/abtestingservice/sdk-request/get-config";
        request.body = std::move(body);
        return Http::SendAndWait(request).body;
    }
    std::string address;

private:
    FILE* output_;
};

TEST_F(ConfigTest, TheGatewayAnswersAndTheNextStartRemembers) {
    Gateway gateway;
    ConfigRequest::SetHost(gateway.address);
    // MISSING is listed as a test field but has no value. The test string therefore holds two
    // entries, in the order of abTestingFields and not of configs, and COIN_MAP_GAP is the one
    // setting left outside the test.
    gateway.Send("PUT", R"({"runningAbTesting":"blue","abTestingFields":["PLAY_ON_PRICE","MISSING","EXP_BAR"],
        "campaignMeta":{"a":true},"configs":{"EXP_BAR":false,"PLAY_ON_PRICE":"700","COIN_MAP_GAP":9}})");
    const GameConfig& before = GameConfig::Now();
    Player().Game().level = 12;
    Player().SaveData_Local(true);
    Restart();
    Run(0.1);  // what earlier changes had to say
    int heard = 0, rebuilt = 0;
    const auto onMain = OrlekConfig::OnUpdateFromNet().Add([&] { ++heard; });
    // Reading 9 here shows that the new record is in place before this listener is called. The
    // exception must neither fail the update nor keep the other listener from hearing.
    const auto onWorker = OrlekConfig::OnGetDataSuccess().Add([&] {
        rebuilt = GameConfig::Now().COIN_MAP_GAP;
        throw std::runtime_error("a listener's own trouble");
    });
    ASSERT_TRUE(OrlekConfig::UpdateFromWeb());
    Run(0.1);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(rebuilt, 9);
    EXPECT_EQ(before.COIN_MAP_GAP, 20);  // a reader that still holds the old record is safe
    EXPECT_EQ(GameConfig::Now().PLAY_ON_PRICE, 700);
    EXPECT_EQ(OrlekConfig::AbTestingString(), "PLAY_ON_PRICE:700_EXP_BAR:false");
    EXPECT_EQ(FConfigRepo::NonTestConfigs().Count(), 1u);
    EXPECT_EQ(FDataPool::Instance().GetOrDefault("ORLEK_CONFIG_VER_2_", ConfigResponse()).configs.Count(), 3u);

    // The next question tells which test is running.
    ASSERT_TRUE(OrlekConfig::UpdateFromWeb());
    Value asked;
    // Parse returns an error, so false means that the text was read.
    ASSERT_FALSE(Json::Parse(gateway.Send("GET", ""), asked));
    EXPECT_EQ(asked["runningAbTesting"].AsText(), "blue");
    EXPECT_EQ(asked["abTestingConfigs"]["PLAY_ON_PRICE"].AsText(), "700");
    EXPECT_EQ(asked["properties"]["platform"].AsText(), "android");
    // The fallback of -1 tells a missing retentionDay from a real 0.
    EXPECT_EQ(asked["properties"]["retentionDay"].AsInt(-1), 0);
    EXPECT_EQ(asked["properties"]["level"].AsInt(), 11) << "the last one that was won";

    gateway.Send("PUT", R"({"configs":[1]})");  // what can't be read changes nothing
    EXPECT_FALSE(OrlekConfig::UpdateFromWeb());
    EXPECT_EQ(GameConfig::Now().PLAY_ON_PRICE, 700);
    // Both listeners capture locals of this test by reference, so they have to go before it
    // returns.
    OrlekConfig::OnUpdateFromNet().Remove(onMain);
    OrlekConfig::OnGetDataSuccess().Remove(onWorker);
    ConfigRequest::SetHost("");
}

TEST_F(ConfigTest, AFailedStartOfTheSdkMayBeTriedAgain) {
    FThreadService::Init();
    FAction::InitFAction();
    ExecStates::sdkStart = ExecState::NotStarted;
    ConfigRequest::SetHost("http://127.0.0.1:1");
    OrlekMain::Init();
    EXPECT_EQ(OrlekMain::InitState(), ExecState::Processing);
    // A round is one frame of 0.1 seconds plus the work it handed to the workers. The bound of 500
    // rounds, 50 seconds of game time, turns a start that hangs into a failed check.
    for (int i = 0; i < 500 && OrlekMain::InitState() == ExecState::Processing; ++i) {
        Run(0.1);
        Workers::WaitUntilIdle();
    }
    EXPECT_EQ(OrlekMain::InitState(), ExecState::Failed);
    ConfigRequest::SetHost("");  // nobody to ask: the game goes on with what it has
    OrlekMain::Init();
    Run(0.2);
    EXPECT_TRUE(OrlekMain::InitComplete());
}

TEST_F(ConfigTest, LevelTypes) {
    using enum LevelType;
    const auto types = [](std::initializer_list<int> levels) {
        std::vector<LevelType> found;
        for (int level : levels) found.push_back(GameConfigService::GetLevelType(level));
        return found;
    };
    EXPECT_EQ(types({10, 15, 16, 20, 25, 30, 100}), (std::vector{Normal, Hard, Normal, Normal, Hard, SuperHard, Normal}));
    Value::Map values;
    values["HARD_LEVEL_GAP"] = 0;
    // The unreadable "x" is skipped and 18 after it still counts. With a gap of 0, level 15 is no
    // longer Hard, and level 30 turns from SuperHard to Normal once the coin map list names it.
    values["HARD_LEVEL_LIST"] = "17,x,18";
    values["COIN_MAP_GAP"] = 0;
    values["COIN_MAP_LEVEL_LIST"] = "30";
    Configure(values);
    EXPECT_EQ(types({15, 17, 18, 30, 50, 60}), (std::vector{Normal, Hard, Hard, Normal, SuperHard, Normal}));
    EXPECT_EQ(GameConfigService::GetCoinBonusByLevel(17), 15);
}

TEST_F(ConfigTest, ReadersOfLists) {
    EXPECT_EQ(GameConfigService::GetStarPair(76).star, 3);
    // Fractions aren't rounded up: 75.9 still earns 2 stars, where 76 earns 3.
    EXPECT_EQ(GameConfigService::GetStarPair(75.9f).star, 2);
    EXPECT_EQ(GameConfigService::GetStarPair(25.9f).star, 0);
    EXPECT_EQ(GameConfigService::GetDownloadNextTheme(10), 3);
    EXPECT_EQ(GameConfigService::GetDownloadNextTheme(58), 0);
    EXPECT_EQ(GameConfigService::GetItemThemeAbReplace("f.12.3_5"), "f.12.1003_5");
    EXPECT_EQ(GameConfigService::GetItemThemeAbReplace("f.12.x"), "f.12.x");
    EXPECT_EQ(GameConfigService::GetTileThemeAbReplace(3), 5);
    EXPECT_EQ(GameConfigService::GetBoosterSellNum(), 3);
    EXPECT_EQ(GameConfigService::GetBoosterCoinPriceXn(), 2000);

    Value::Map values;
    values["BOOSTER_NUM_PRICE"] = "5_x";
    // A blank before the number is accepted and the nameless ":7" does no harm. Magnet's 0 gives
    // 10 instead, and Lightning has no duration even though the text lists one.
    values["BOOSTER_DURATION_CONFIG"] = "SizeUp: 20,Lightning:5,Magnet:0,:7";
    Configure(values);
    EXPECT_EQ(GameConfigService::GetBoosterSellNum(), 5);
    EXPECT_EQ(GameConfigService::GetBoosterCoinPriceXn(), 2000);
    EXPECT_EQ(GameConfigService::BoosterDuration(Booster_PowerUp_Type::SizeUp), 20);
    EXPECT_EQ(GameConfigService::BoosterDuration(Booster_PowerUp_Type::Magnet), 10);
    EXPECT_EQ(GameConfigService::BoosterDuration(Booster_PowerUp_Type::Lightning), std::nullopt);

    struct Override {
        const char* text;
        bool holds;
        int theme, first, last;
    };
    for (const Override& c : {Override{" NULL ", false, 0, 0, 0}, Override{"7_100", false, 0, 0, 0},
                              Override{"7_a_200", false, 7, 0, 200}, Override{"7_100_200", true, 7, 100, 200}}) {
        values["TILE_OVERRIDE_CONFIG"] = c.text;
        Configure(values);
        // Made anew for each text, because the call can fill fields even when it returns false:
        // "7_a_200" leaves theme 7 and end 200 behind.
        GameConfigService::TileThemeOverride info;
        EXPECT_EQ(GameConfigService::GetTileMapThemeOverrideInfo(info), c.holds) << c.text;
        EXPECT_EQ((std::vector{info.theme, info.levelStart, info.levelEnd}), (std::vector{c.theme, c.first, c.last}));
    }
    const TreasureHuntConfigHandler hunt(5, "3,5|1,2|72", "a,4,,9");
    // An unreadable entry repeats the one before it, or is 0 at the start: "a,4,,9" becomes 0, 4,
    // 4, 9. Past the end, the last entry holds.
    EXPECT_EQ(hunt.ExpList, (std::vector{0, 4, 4, 9}));
    EXPECT_EQ(hunt.GetExp(100), 9);
    EXPECT_EQ(hunt.DurationHours, 72);
}

TEST_F(ConfigTest, Versions) {
    // Three digits for each of the second and third parts: 2.3.45 is 2 * 1,000,000 + 3 * 1,000 +
    // 45. A fourth part is dropped, and an unreadable or absent one counts as 0.
    EXPECT_EQ(BuildConstant::GetVerInt("1.10"), 1'010'000);
    EXPECT_EQ(BuildConstant::GetVerInt("2.3.45.6"), 2'003'045);
    EXPECT_EQ(BuildConstant::GetVerInt("1.a.2"), 1'000'002);
    Value::Map values;
    values["LEVEL_MAP_DATA_VERSION_OVERRIDE"] = 0;
    Configure(values);
    EXPECT_EQ(BuildConstant::MapDataVersionFinal(), 0);
    Replaced testing(ChangeMapVersionTesting::testingMapVersion, 1);
    EXPECT_EQ(BuildConstant::MapDataVersionFinal(), 1);
}

}  // namespace
}  // namespace talmo
