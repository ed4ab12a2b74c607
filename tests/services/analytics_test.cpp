// What the records say, and what waits to be sent.
#include "../data/player_fixture.h"

#include "data/wallet/constant.h"
#include "foundation/sdk/f_data_pool.h"
#include "services/analytics/f_data.h"
#include "services/analytics/log_send_service.h"

namespace talmo {
namespace {

// The constructor drains the queue through Records, so a test finds in its own first call only
// what it sent itself.
struct Analytics : PlayerTest {
    // What came into the queue since the last call, as it is kept when the game stops.
    static std::vector<Value> Records() {
        // Static, so it outlives the single test: a record that is still in the kept queue in a
        // later call is recognised by its uuid and left out. Two records with the same uuid would
        // count as one.
        static std::set<std::string> known;
        LogSendService::Instance();
        FGameObj::OnGameStop();
        std::vector<Value> records;
        // The kept list is read between the stop and the continue below. Without a kept list the
        // default is empty and no record comes back.
        for (const DataWrapper& kept : FDataPool::Instance().GetOrDefault("Request_Queue", std::vector<DataWrapper>())) {
            Value record;
            // Parse gives back something that counts as true when it fails, hence the
            // EXPECT_FALSE.
            EXPECT_FALSE(Json::Parse(kept.data, record));
            // The event's name is kept beside the JSON text, not in it. Put in here, it can be
            // checked like any other key.
            record["event"] = kept.event;
            if (known.insert(record["uuid"].Text()).second) records.push_back(record);
        }
        FGameObj::OnGameContinue();
        return records;
    }
    Analytics() { Records(); }
};

TEST_F(Analytics, ARecordNamesItsKeysAndLeavesOutWhatNobodyKnows) {
    FPropertyLog("Colour", "green", -2, 0).Send();
    FPropertyLog("Colour", "blue", 1, 0).Send();
    const auto records = Records();
    ASSERT_EQ(records.size(), 2u);
    const Value& first = records[0];
    EXPECT_EQ(first["event"].Text(), "f_sdk_property_data");
    EXPECT_EQ(first["pName$"].Text(), "Colour");
    // The fallback of -1 tells a missing key from a priority that really is 0.
    EXPECT_EQ(first["priority"].AsInt(-1), 0);
    EXPECT_EQ(first["uuid"].Text().size(), 36u);
    EXPECT_FALSE(first.Members().Has("appsflyerMediaSource"));
    // Only the difference is compared, because the number at which the count stands depends on
    // what was sent before.
    EXPECT_EQ(records[1]["apiId"].AsInt() - first["apiId"].AsInt(), 1);
}

TEST_F(Analytics, ALevelThatWasPassedIsReplayedFromThenOn) {
    using enum LevelStatus;
    // Each pair is the result that is reported and the status that the record must hold. The
    // second play passes, so the third, a Fail, is written as ReplayFail.
    const std::pair<LevelStatus, LevelStatus> played[] = {
        {Fail, Fail}, {Pass, Pass}, {Fail, ReplayFail}, {Pass, ReplayPass}};
    for (const auto& [result, _] : played) DWHLog::LevelLog(7001, 60, 0, "Hard", result);
    const auto records = Records();
    ASSERT_EQ(records.size(), 4u);
    // Plays one and three fail, so the count goes 1, 1, 2, 2, while playCount simply goes from 1
    // to 4.
    const int fails[] = {1, 1, 2, 2};
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(records[i]["status$"].AsInt(-1), int(played[i].second));
        EXPECT_EQ(records[i]["playCount"].AsInt(), i + 1);
        EXPECT_EQ(records[i]["failCount"].AsInt(), fails[i]);
    }
    EXPECT_EQ(records[1]["level"].AsInt(), 7001) << "a first pass counts itself";
}

TEST_F(Analytics, EachStepOfAFunnelIsToldOnce) {
    // Four calls, but only the first for each level makes a record.
    for (int level : {1, 1, 2, 2}) FData::LevelFunnelLog(level);
    const auto records = Records();
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(records[1]["action"].Text(), "start_level_2");
    EXPECT_EQ(records[0]["funnelDay$"], records[1]["funnelDay$"]);
}

TEST_F(Analytics, CoinsTellWhereTheyWent) {
    Player().Game();
    const int before = Player().Coin();
    Constant::CurrencyManager::AddCurrency(100, SourceSinkTypeEnum::DailyLogin, {"Home", "Day 1"}, false);
    Constant::CurrencyManager::AddCurrency(-30, SourceSinkTypeEnum::BuyBooster, {"Level", "Magnet"}, false);
    const auto records = Records();
    ASSERT_EQ(records.size(), 2u);
    const Value& spent = records[1];
    EXPECT_EQ(spent["flowType$"].AsInt(), int(FlowType::Sink));
    // The amount has no sign: -30 is written as 30, and flowType alone tells that it went out. The
    // balance before it already holds the 100 of the first record.
    EXPECT_EQ(spent["amount"].AsInt(), 30);
    EXPECT_EQ(spent["value_before"].AsInt(), before + 100);
    EXPECT_EQ(spent["value_after"].AsInt(), before + 70);
    EXPECT_EQ(spent["itemType$"].Text(), "BuyBooster");
    EXPECT_EQ(spent["currency$"].Text(), "Coin");
    EXPECT_EQ(spent["detail"].Text(), R"({"where":"Level","detail":"Magnet"})");
}

TEST_F(Analytics, AFullQueueKeepsTheNewest) {
    for (int i = 0; i < 150; ++i) FPropertyLog("Number", std::to_string(i), 0, 0).Send();
    const auto records = Records();
    // Of the numbers 0 to 149 the first 49 are dropped, which leaves 49 to 149, and that is 101
    // records with the oldest in front.
    ASSERT_EQ(records.size(), 101u);
    EXPECT_EQ(records[0]["pValue$"].Text(), "49");
    EXPECT_EQ(records[100]["pValue$"].Text(), "149");
}

TEST_F(Analytics, APurchaseWithoutACurrencyCountsInDollars) {
    Sale sale;
    sale.productId = "coins_1";
    sale.price = 2.5;
    FData::InAppLog(sale, "order");
    const auto records = Records();
    // The price is written as text with two decimals, while maxInApp stays a number.
    ASSERT_EQ(records.size(), 1u);
    EXPECT_EQ(records[0]["price"].Text(), "2.50");
    EXPECT_EQ(records[0]["isoCurrencyCode"].Text(), "USD");
    EXPECT_EQ(records[0]["inAppCount"].AsInt(), 1);
    EXPECT_EQ(records[0]["maxInApp"].AsFloat(), 2.5);
}

}  // namespace
}  // namespace talmo
