// What level files hold: both versions and the editor's form.
#include <gtest/gtest.h>

#include "data/save/progress_records.h"
#include "engine/core/files.h"
#include "foundation/codec/json_extension.h"
#include "level/items/item_transform_data.h"
#include "level/map/create_map_service.h"
#include "level_fixture.h"

namespace talmo {
namespace {

template <class Record>
Record ReadRecord(const std::string& json) {
    Record record;
    JsonError error = Json::Read(json, record, JsonExtension::JsonSettingsDefault);
    EXPECT_FALSE(error) << error.Text();
    return record;
}

TEST(LevelFiles, ReadWriteAndReadBack) {
    const std::string tiles = R"("mapTiles":{"m.0.2":[{"d":1,"p":[1,0,2]}],"m.4.2":[{"d":0,"p":[0.5,0,0]}]},"itemRequire":{"f.1.0":3})";
    // Reads the text, writes the record with rounded floats, reads that again and compares both
    // records by value. The record type can't be deduced from a string, which is why callers spell
    // out check.operator(). The first reading is returned for closer checks.
    auto check = [&]<class Record>(const std::string& json) {
        const auto record = ReadRecord<Record>(json);
        const std::string written = Json::Write(record, JsonExtension::JsonWriteRoundFloatSettings);
        EXPECT_TRUE(EqualValues(TypeOf<Record>(), &record, std::make_unique<Record>(ReadRecord<Record>(written)).get()))
            << written;
        return record;
    };
    const auto old = check.operator()<LevelMapData>(
        "{" + tiles + R"(,"items":{"b.0.0":[["[[1,2,3],[0,90,0],[2,2,2]]","0"],["[[0,0,0],[0,0,0],[1,1,1]]"]]},"coinTiles":null,
           "dynamicItems":{"s.0.0":["{}"]},"timer":12.5,"coinDataProps":{"aMin":1},"mapType":1})");
    EXPECT_EQ(old.version, 0);
    EXPECT_EQ(old.startLevel, 1);
    EXPECT_FLOAT_EQ(old.tileSize, 1);
    EXPECT_EQ(old.coinDataProps->amountMin, 1);
    EXPECT_EQ(old.coinDataProps->amountMax, 5) << "what a text leaves out keeps its value";
    EXPECT_EQ(old.mapType, LevelMapDataBase::MapType::BonusCoin);
    EXPECT_TRUE(old.HasBomb());
    auto items = old.GetItems();
    ASSERT_EQ(items.size(), 2u);
    // An entry is a list of strings: first position, rotation and scale as nested JSON, then the
    // uid. The first entry gives position (1,2,3) and scale 2 on each axis; the second has no uid
    // string and must yield an empty uid.
    EXPECT_EQ(items[0]->GetPos(), Vec3(1, 2, 3));
    EXPECT_EQ(items[0]->GetScale(), Vec3(2));
    EXPECT_EQ(items[1]->uid, "");

    const std::string groups = R"({"mono":[{"b":0,"id":"f.2.0"}],"circle":[{"b":4,"id":"f.1.0","a":5}],
        "polygon":[{"b":32,"id":"f.2.0","v":3}],"rectPyramid":[{"b":8,"id":"f.1.0","size":[3,3],"fill":true}],
        "circlePyramid":[{"b":16,"id":"f.3.0"}],"rect":[{"b":2,"id":"f.1.0","size":[3,2]}])";
    const auto ver1 = check.operator()<LevelMapDataVer1>("{" + tiles + R"(,"groupsDataNormBasic":)" + groups + "}}");
    EXPECT_EQ(ver1.version, 1);
    EXPECT_EQ(ver1.GetItemIdList(), (std::vector<std::string>{"f.2.0", "f.1.0", "f.3.0"}));
    // The rect of 3 x 2 gives 6, the circle's a gives 5 and the filled pyramid on a base of 3 x 3
    // gives 10, so 21 in all.
    EXPECT_EQ(*ver1.GetItemAmountDic().Find("f.1.0"), 6 + 5 + 10);
    EXPECT_EQ(ver1.GetItems().back()->uid, std::to_string(ver1.GetItems().size() - 1));
    EXPECT_FALSE(ver1.HasBomb());

    auto editors = check.operator()<Editor_LevelMapData>(
        "{" + tiles + R"(,"estimatedTime":40,"coinTiles":[{"x":1,"y":2,"z":3}],"groupsDataNorm":)" + groups +
        R"(,"shape":[{"b":32768,"id":"f.9.1002"}]}})");
    EXPECT_EQ(editors.coinTiles[0].y, 2);
    // Saving reduces the last number of an id: 1003 becomes 3 and 1000 becomes 0. The key f.1.1000
    // thus meets the f.1.0 that the text already requires 3 times, and 3 + 4 gives 7, where
    // overwriting would lose one of them.
    editors.groupsDataNorm.mono[0]->id = "f.2.1003";
    editors.itemRequire["f.1.1000"] = 4;
    editors.NormalizeItemIdOnSave();
    EXPECT_EQ(editors.groupsDataNorm.mono[0]->id, "f.2.3");
    EXPECT_EQ(*editors.itemRequire.Find("f.1.0"), 7) << "ids that become one add up";

    EXPECT_EQ(LevelMapDataVer1::FromText(Packed(Json::Write(ver1)))->itemRequire.Count(), 1u);
    EXPECT_FALSE(LevelMapDataVer1::FromText("no level"));
}

TEST(LevelFiles, ALevelTellsWhyItCannotBeWon) {
    // Builds a level from the given tiles, objectives and extra fields. The first call below gets
    // an empty answer, meaning no fault, and each later call changes one thing from it, so the
    // message can be traced to that change.
    const auto told = [](const std::string& tiles, const std::string& wanted, const std::string& rest = "") {
        return ReadRecord<LevelMapDataVer1>(R"({"timer":60,"groupsDataNormBasic":{"mono":[{"id":"f.1.0"}]},"mapTiles":{)" + tiles + R"(},"itemRequire":{)" + wanted + "}" + rest + "}").FindFault();
    };
    const std::string here = R"("m.0.4":[{"d":0,"p":[0,0,0]}])", wanted = R"("f.1.0":1)";
    EXPECT_EQ(told(here, wanted), "");
    EXPECT_EQ(told("", wanted), "it has no tiles");
    EXPECT_EQ(told(here, ""), "it has no objectives");
    EXPECT_EQ(told(here, R"("f.2.0":1)"), "none of its objectives is there");
    EXPECT_EQ(told(R"("m.0.4":[{"d":0,"p":[14,0,0]}],"m.6.4":[{"d":0,"p":[0,0,0]}])", wanted), "its hole starts beside the board") << "an inner corner is no floor";
    EXPECT_EQ(told(here, wanted, R"(,"startLevel":101)"), "its hole can't start above level 100");
}

TEST(LevelFiles, NamesAndVersions) {
    using namespace CreateMapService;
    using namespace std::literals;
    EXPECT_EQ(NormalizeLevelTextName(12, 0, false) + " " + NormalizeLevelTextName(12, 1, true), "Lvl_12 1Lvl_12.txt");
    EXPECT_EQ(NormalizeELevelTextName(12, 1, false) + " " + NormalizeServerLevelTextName(12, 1, true), "1ELvl_12 Level 12.txt");
    // The first version with a whole number counts, in the order of the text and at any depth: the
    // nested 0 wins over the later 1, while 1.0 and the string "2" are passed over, so the list
    // inside b yields 3. An empty text has no version.
    for (const auto& [json, version] : std::initializer_list<std::pair<std::string_view, std::optional<int>>>{
             {R"({"mapType":0,"version":1})", 1}, {R"({"version":1.0})", {}}, {R"({"a":{"version":0},"version":1})", 0},
             {R"({"version":"2","b":[{"version":3}]})", 3}, {"", {}}})
        EXPECT_EQ(GetMapVersion(json), version) << json;
    EXPECT_ANY_THROW(GetMapVersion("{"sv));
    EXPECT_ANY_THROW(GetMapVersion(R"({"version":5000000000})"sv));
}

TEST(LevelFiles, IdsFallBackWithoutChangingTheOrigin) {
    const auto origin = ReadRecord<LevelMapDataVer1>(
        R"({"mapTiles":{"m.0.3":[{"d":0,"p":[0,0,0]}],"m.0.4":[{"d":0,"p":[1,0,0]}]},"itemRequire":{"f.1.3":2,"f.1.2":3},
            "groupsDataNormBasic":{"mono":[{"id":"f.1.3"},{"id":"f.7.0"}]}})");
    Dict<std::string> items, tiles;
    // Both old ids lead to one new id, so their entries must be merged: the amounts 2 + 3 become
    // 5, and two lists with one place each become one list of two. f.7.0 has no entry in the table
    // and keeps its id.
    for (auto from : {"f.1.3", "f.1.2"}) items[from] = "f.1.0";
    for (auto from : {"m.0.3", "m.0.4"}) tiles[from] = "m.0.0";
    const auto final = origin.Fallback(items, tiles);
    EXPECT_EQ(*final->itemRequire.Find("f.1.0"), 5);
    EXPECT_EQ(final->mapTiles.Find("m.0.0")->size(), 2u);
    EXPECT_EQ(final->GetItemIdList(), (std::vector<std::string>{"f.1.0", "f.7.0"}));
    // A copy that shared its groups or lists with the origin would show the new ids here.
    EXPECT_EQ(origin.GetItemIdList()[0], "f.1.3");
    EXPECT_EQ(origin.mapTiles.Find("m.0.3")->size(), 1u);

    EXPECT_EQ(origin.GetTileTheme(), 3);
    final->ReplaceTileMapTheme(4);
    EXPECT_TRUE(final->mapTiles.Has("m.0.4"));
    EXPECT_EQ(final->GetTileTheme(), 4);
}

TEST(LevelFiles, TilesAndCoins) {
    const TileData tile("m.0.0", 1, 2, 0, 3);
    // The tile at x 2, z 3 covers half a unit to each side with the border included: 2.5 lies
    // within both 1.5 to 2.5 and 2.5 to 3.5, and 2.51 is out. The height 9 plays no part.
    EXPECT_TRUE(tile.posData.IsItemInRangeXZ({2.5f, 9, 2.5f}));
    EXPECT_FALSE(tile.posData.IsItemInRangeXZ({2.51f, 0, 3}));
    EXPECT_TRUE(tile.IsEqual({"m.0.0", 1, 2.0009f, 0, 3}));
    EXPECT_FALSE(tile.IsEqual({"m.0.0", 2, 2, 0, 3}));
    EXPECT_EQ((Editor_TilePosData{3, -2}).ToString(), "(3,-2)");

    std::string error;
    Log::Sink sink([&](const LogLine& line) { error = line.text; });
    EXPECT_EQ(CoinDataProps(4, 4, 1, 3).GetRandomAmount(), 4);
    EXPECT_EQ(error, "");
    // A minimum above the maximum is logged and the minimum, 5, is returned, so a reversed range
    // still yields an amount.
    EXPECT_EQ(CoinDataProps(5, 3, 1, 3).GetRandomAmount(), 5);
    EXPECT_TRUE(error.find("Min > Max?? 5 > 3") != error.npos) << error;
}

// --- Dynamic items ----------------------------------------------------------------------------------

TEST(DynamicItems, FollowHowTheLastLevelsWent) {
    struct Case {
        std::vector<int> tries, boosters;
        DynamicLevelType type;
    };
    // Three boosters in total lead to Easy even with three ones in tries, whether they stand in
    // one slot or two, while a single one turns Hard into Normal. With a lone one in tries it is
    // Easy without boosters.
    for (const Case& test : {Case{{1, 1, 0}, {0, 2, 0}, DynamicLevelType::Normal},
                             {{1, 1, 0}, {1, 2, 0}, DynamicLevelType::Easy},
                             {{0, 1, 0}, {0, 0, 0}, DynamicLevelType::Easy},
                             {{1, 1, 1}, {0, 0, 0}, DynamicLevelType::Hard},
                             {{1, 1, 1}, {0, 1, 0}, DynamicLevelType::Normal},
                             {{1, 1, 1}, {3, 0, 0}, DynamicLevelType::Easy}}) {
        PlayerSkillForRenerateLevel skill;
        skill.lastThreeTrys = test.tries;
        skill.boosterUsed = test.boosters;
        EXPECT_EQ(DynamicConfigService::GetDynamicLevelType(&skill), test.type);
    }
    EXPECT_EQ(DynamicConfigService::GetDynamicLevelType(nullptr), DynamicLevelType::Easy);
}

TEST(DynamicItems, BecomeItemsByTheLevelsType) {
    const std::string json = R"({"items":{"f.9.0":[["target","7"]]},"dynamicItems":{
        "s.0.0":["{\"id\":\"f.1.0\",\"uid\":\"1\",\"tf\":\"[[1,0,0],[0,0,0],[1,1,1]]\"}","", "null", "{broken"],
        "s.1.0":["{\"id\":\"f.2.0\",\"uid\":\"2\",\"tf\":\"[[2,0,0],[0,0,0],[1,1,1]]\"}"],
        "s.2.0":["{\"id\":\"f.3.0\",\"uid\":\"3\",\"tuid\":\"7\",\"tf\":\"[[3,0,0],[0,0,0],[1,1,1]]\"}",
                 "{\"id\":\"f.4.0\",\"uid\":\"4\",\"tuid\":\"no\",\"tf\":\"[[3,0,0],[0,0,0],[1,1,1]]\"}"],
        "s.3.0":["{\"id\":\"f.5.0\",\"uid\":\"5\",\"tuid\":\"f.6.0\",\"ftuid\":\"f.7.0\",\"tf\":\"[[5,0,0],[0,0,0],[1,1,1]]\"}"],
        "s.8.0":["{\"id\":\"f.8.0\"}"], "s.x.0":["{\"id\":\"f.8.0\"}"]}})";
    for (const auto& [type, expected] : {std::pair(DynamicLevelType::Easy, "f.9.0 f.1.0 f.2.0 f.6.0 "),
                                         {DynamicLevelType::Normal, "f.9.0 f.2.0 f.5.0 "},
                                         {DynamicLevelType::Hard, "f.9.0 f.3.0 f.7.0 "}}) {
        auto level = ReadRecord<LevelMapData>(json);
        level.HandleDynamicItem(type);
        std::string ids;
        for (const auto& [id, entries] : level.items) {
            ids += id + " ";
            EXPECT_EQ(entries.size(), 1u);
        }
        EXPECT_EQ(ids, expected);
        const auto& target = (*level.items.Find("f.9.0"))[0];
        // For Hard, the item with tuid 7 trades places with the item of uid 7: f.9.0 takes the
        // transform meant for f.3.0, and f.3.0 goes where the target was, with its own uid 3.
        const bool isSwapped = type == DynamicLevelType::Hard;
        EXPECT_EQ(target[0], isSwapped ? "[[3,0,0],[0,0,0],[1,1,1]]" : "target");
        if (isSwapped) {
            EXPECT_EQ((*level.items.Find("f.3.0"))[0], (std::vector<std::string>{"target", "3"}));
        }
    }
}

}  // namespace
}  // namespace talmo
