// Where a level's text comes from, what becomes of damaged ones, and which templates and pools the board gets.
#include "level_fixture.h"

#include <fstream>

#include "level/board/level_map_data_handler.h"
#include "level/board/map_tile.h"
#include "level/download/server_levels.h"
#include "level/items/item_transform_data.h"
#include "level/loading/coin_maps.h"
#include "level/neighbours.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// Sets up level 3 with its shipped texts empty and a generator as the last resort. Tests fill the
// sources step by step, and since LevelJson writes the given number as the timer, the timer of the
// loaded level tells which source it came from; 99 is the generator's.
class LevelSources : public LevelTest {
protected:
    LevelSources() {
        loader->localLevelList = {TextAsset("scene/Lvl_3"), TextAsset("scene/1Lvl_3")};
        for (const char* path : {"scene/Lvl_3", "scene/1Lvl_3", "Lvl_3", "1Lvl_3"}) Ship(path, "");
    }
    static void Download(const std::string& text, const std::string& variant = "") {
        Files::Replace(Files::DataFolder() / ("LevelData" + variant) / "Level 3.txt", text);
    }
    int TimerOfLevel3() {
        loader->OriginLevelMapData = nullptr;
        Load(3);
        return loader->OriginLevelMapData ? int(loader->OriginLevelMapData->timer) : 0;
    }
    StandIn<decltype(LevelNeighbours::generateLevel)> generator_{
        LevelNeighbours::generateLevel, [](std::shared_ptr<LevelMapDataBase>& made) -> Task {
            co_await NextFrame();
            auto level = std::make_shared<LevelMapData>();
            if (Json::Read(LevelJson(99, R"("version":0)"), *level)) co_return;
            made = level;
        }};
};

// Each step adds a source that outranks those before it, while the earlier ones stay in place:
// generated, Lvl_3, 1Lvl_3, scene/Lvl_3, scene/1Lvl_3, downloaded. In another order of steps a new
// source could stay hidden behind a better one.
TEST_F(LevelSources, AreTriedInOrder) {
    EXPECT_EQ(TimerOfLevel3(), 99);
    EXPECT_TRUE(InGameAssetsData::IsGenerateLevel);
    Ship("Lvl_3", Packed(LevelJson(10, R"("version":0)")));
    EXPECT_EQ(TimerOfLevel3(), 10);
    EXPECT_FALSE(InGameAssetsData::IsGenerateLevel);
    Ship("1Lvl_3", Packed(LevelJson(11)));
    EXPECT_EQ(TimerOfLevel3(), 11);
    // The filler x displaces the version field that LevelJson would write, so the version has to
    // come from the source.
    Ship("scene/Lvl_3", Packed(LevelJson(20, R"("x":0)")));
    EXPECT_EQ(TimerOfLevel3(), 20);
    EXPECT_EQ(loader->OriginLevelMapData->version, 0) << "a shipped text has the version of its name";
    Ship("scene/1Lvl_3", Packed(LevelJson(21, R"("x":0)")));
    EXPECT_EQ(TimerOfLevel3(), 21);
    EXPECT_EQ(loader->OriginLevelMapData->version, 1);
    Download(Packed(LevelJson(30, R"("x":0)")));
    EXPECT_EQ(TimerOfLevel3(), 30);
    EXPECT_EQ(loader->OriginLevelMapData->version, 0) << "and a downloaded one the oldest";

    Configure(Keys({{"AB_LEVELS_VALUE", "B"}}));
    Download(Packed(LevelJson(40)), "B");
    EXPECT_EQ(TimerOfLevel3(), 40);
    // Appended to LevelData this would lead to the folder that holds 40, so 30 shows that a name
    // with path parts is refused and the plain folder used.
    Configure(Keys({{"AB_LEVELS_VALUE", "/../LevelDataB"}}));
    EXPECT_EQ(TimerOfLevel3(), 30) << "no way out of the folder";
    Configure(Keys({{"AB_LEVELS_VALUE", std::string(5000, 'B')}}));
    EXPECT_EQ(TimerOfLevel3(), 30) << "a name too long for any folder";

    StandIn local(LevelNeighbours::isLocalLevel, [] { return true; });
    // The editor's level goes before the downloaded one, which is still there with 30. It is
    // offered for version 0 alone, so the loader must ask for that version to get it.
    StandIn editors(LevelNeighbours::loadEditorsLevel, [](int, int version) {
        auto level = std::make_shared<LevelMapDataVer1>();
        EXPECT_FALSE(Json::Read(LevelJson(50), *level));
        return version == 0 ? level : nullptr;
    });
    EXPECT_EQ(TimerOfLevel3(), 50);
}

TEST_F(LevelSources, PassOverDamagedTexts) {
    const std::string good = LevelJson(5), packed = Packed(good);
    std::string flipped = packed;
    flipped[flipped.size() / 2] ^= 1;
    // Replaces the first occurrence in the sound level and packs the result. The searched text has
    // to be there: otherwise find gives npos and replace throws.
    auto with = [&](std::string from, std::string to) {
        std::string json = good;
        json.replace(json.find(from), from.size(), to);
        return Packed(json);
    };
    // These range from texts that can't be unpacked or parsed to valid JSON that no board can be
    // built from. The endless ones ask for billions of items in a few characters, 2000000000 x
    // 2000000000 being 4 x 10^18, so they must be refused before their items are made.
    const std::pair<const char*, std::string> damaged[] = {
        {"cut", packed.substr(0, packed.size() / 2)},
        {"flipped", flipped},
        {"not packed", good},
        {"broken JSON", Packed(good.substr(0, good.size() - 3))},
        {"a list", Packed("[]")},
        {"nothing", Packed("null")},
        {"no level", Packed(R"({"version":0})")},
        {"a version to come", with(R"("version":1)", R"("version":2)")},
        {"a version beyond all", with(R"("version":1)", R"("version":99999999999)")},
        {"a tile without a place", with("[1,0,0]", "[1]")},
        {"a tile out of this world", with("[1,0,0]", "[1e30,0,0]")},
        {"tiles too small to count", with(R"("timer":5)", R"("timer":5,"tileSize":0.0001)")},
        {"an objective that is not there", with(R"("f.1.0":9)", R"("f.2.0":9)")},
        {"no objective", with(R"("f.1.0":9)", R"("f.1.0":0)")},
        {"no items", with(R"("rect":)", R"("nothing":)")},
        {"a group without an item", with(R"({"b":2,"id":"f.1.0")", R"({"b":2,"id":"")")},
        {"an endless group", with(R"("fill":true)", R"("size":[2000000000,2000000000])")},
        {"an endless ring", with(R"("rect":[{"b":2)", R"("circle":[{"a":2000000000,"b":4)")},
        {"an endless pyramid", with(R"("rect":[{"b":2)", R"("rectPyramid":[{"l":2000000000,"b":8)")},
        {"a wrong kind", with(R"("timer":5)", R"("timer":[5])")},
        {"an item without a transform",
         Packed(R"({"mapTiles":{"m.0.0":[{"p":[0,0,0]}]},"itemRequire":{"f.1.0":1},"items":{"f.1.0":[["[[1,x","0"]]},"version":0})")},
    };
    // In the first round the download and two shipped sources are damaged and Lvl_3 is sound, so
    // the loader must go on to 10. Then Lvl_3 is damaged as well, which leaves the generator's 99.
    for (const auto& [what, text] : damaged) {
        SCOPED_TRACE(what);
        Download(text);
        for (const char* key : {"scene/1Lvl_3", "1Lvl_3"}) Ship(key, text);
        Ship("Lvl_3", Packed(LevelJson(10)));
        EXPECT_EQ(TimerOfLevel3(), 10);
        Ship("Lvl_3", text);
        EXPECT_EQ(TimerOfLevel3(), 99);
    }
}

TEST_F(LevelSources, ALevelIsFittedToThePlayer) {
    Ship("1Lvl_3", Packed(LevelJson(11)));
    // The level is written with theme 0, and no configuration gives 4. 2_1_3 means theme 2 for
    // levels 1 to 3, so it holds for level 3, while 2_4_9 doesn't. In the random range empty parts
    // are skipped, so _6__6 draws from 6 to 6; a range that is reversed or has a stray letter is
    // ignored and leaves 4.
    for (const auto& [config, theme] : std::initializer_list<std::pair<Value::Map, int>>{
             {Keys({}), 4},
             {Keys({{"TILE_THEME_REPLACE_DEFAULT", 0}}), 0},
             {Keys({{"TILE_OVERRIDE_CONFIG", "2_1_3"}}), 2},
             {Keys({{"TILE_OVERRIDE_CONFIG", "2_4_9"}}), 4},
             {Keys({{"RANDOM_TILE_EX_DEFAULT", true}, {"RANDOM_TILE_RANGE", "_6__6"}}), 6},
             {Keys({{"RANDOM_TILE_EX_DEFAULT", true}, {"RANDOM_TILE_RANGE", "6_5"}}), 4},
             {Keys({{"RANDOM_TILE_EX_DEFAULT", true}, {"RANDOM_TILE_RANGE", "6_6x"}}), 4}}) {
        Configure(config);
        TimerOfLevel3();
        EXPECT_EQ(loader->OriginLevelMapData->GetTileTheme(), theme);
    }
}

TEST_F(LevelSources, CoinMapsStayUntilTheyAreWon) {
    for (const char* map : {"coins/A", "coins/B", "MapCoin/Lvl1_20"}) Ship(map, Packed(LevelJson(7, R"("mapType":1,"version":1)")));
    auto* maps = GameObject::Create("Maps")->AddComponent<CoinMapLoaderMono>();
    maps->coinMapList = {TextAsset("coins/A"), TextAsset("coins/B")};
    // The configured time replaces the map's own timer of 7, but the tile override, though it
    // covers level 20, leaves a coin map at theme 4.
    Configure(Keys({{"COIN_MAP_TIME_SECONDS", 33}, {"TILE_OVERRIDE_CONFIG", "2_1_99"}}));
    Load(20);
    const std::string first = InGameAssetsData::CurrentCoinMapName();
    EXPECT_TRUE(first == "A" || first == "B") << first;
    EXPECT_FLOAT_EQ(loader->OriginLevelMapData->timer, 33);
    EXPECT_EQ(loader->OriginLevelMapData->GetTileTheme(), 4);
    for (int i = 0; i < 5; ++i) Load(20);
    EXPECT_EQ(InGameAssetsData::CurrentCoinMapName(), first);
    // Until this reset, loads return the same map; after it, the draw passes over the map just
    // used, which with two maps leaves the other one.
    InGameAssetsData::ResetCacheCoinMapLevel();
    Load(40);
    EXPECT_EQ(InGameAssetsData::CurrentCoinMapName(), first == "A" ? "B" : "A");
    // No text was shipped for coins/C, so the draw finds nothing. That is logged once, and the
    // remembered name is not overwritten.
    maps->coinMapList = {TextAsset("coins/C")};
    log.clear();
    Load(40);
    EXPECT_TRUE(std::ranges::count(log, "Cannot get random coin map! Fallback default coin map...") == 1);
    EXPECT_EQ(InGameAssetsData::CurrentCoinMapName(), first == "A" ? "B" : "A") << "kept until the level is won";
}

// --- Templates ------------------------------------------------------------------------------------------

TEST_F(LevelSources, TemplatesFallBackToOtherThemes) {
    // Tiles exist in the themes 1, 2, 4, 5 and 6, food in theme 0.
    auto load = [&](const std::string& tiles) {
        Ship("1Lvl_3", Packed(R"({"mapTiles":{)" + tiles +
                              R"(},"itemRequire":{"f.1.2":2,"f.99.0":1},"groupsDataNormBasic":{"mono":[{"id":"f.1.2"},{"id":"f.99.0"}]},"timer":9,"version":1})"));
        TimerOfLevel3();
        std::string ids;
        for (const auto& [id, places] : loader->FinalLevelMapData()->mapTiles) ids += id + " ";
        return ids;
    };
    const std::string place = R"(:[{"p":[0,0,0]}])";
    EXPECT_EQ(load(R"("m.0.2")" + place + R"(,"m.4.2")" + place), "m.0.2 m.4.2 ");
    EXPECT_EQ(load(R"("m.0.3")" + place + R"(,"m.4.3")" + place), "m.0.5 m.4.5 ") << "by the table of replacements";
    EXPECT_EQ(load(R"("m.0.8")" + place + R"(,"m.4.8")" + place), "m.0.6 m.4.6 ");
    EXPECT_EQ(load(R"("m.0.2000000000")" + place), "m.0.6 ") << "without a try at each theme between";
    EXPECT_FALSE(loader->FinalLevelMapData()->itemRequire.Has("f.99.0")) << "nobody could catch it";
    EXPECT_FALSE(loader->GetProps<ItemInGameProps>("f.99.0"));
    EXPECT_EQ(log.back(), "Cannot get props of f.99.0 cause assets dictionary does not contain.");
}

// The table of replacements holds for a whole run, so this one has a process of its own.
TEST_F(LevelSources, ACircleOfReplacementsEnds) {
    // The threadsafe style runs the test program anew for the child, so loadWithCircle finds a
    // table that no earlier test has filled.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Following 4 to 5 and 5 back to 4 would never end. The child exits with 0 only if the load
    // came to an end and found tile templates; _Exit leaves at once, without destructors or exit
    // handlers.
    auto loadWithCircle = [&] {
        Configure(Keys({{"AB_TEST_REPLACE_TILE", "4>5,5>4"}}));
        Ship("1Lvl_3", Packed(LevelJson(11)));
        TimerOfLevel3();
        std::_Exit(loader->Templates().tiles.IsEmpty() ? 1 : 0);
    };
    EXPECT_EXIT(loadWithCircle(), testing::ExitedWithCode(0), "");
}

// --- Pools ----------------------------------------------------------------------------------------------

TEST_F(LevelSources, PoolsGiveObjectsBack) {
    Ship("1Lvl_3", Packed(LevelJson(11)));
    TimerOfLevel3();
    BoardPools pools;
    pools.SetTemplates(loader->Templates());
    GameObject *board = GameObject::Create("Board"), *other = GameObject::Create("Other");
    Ref<MapTile> a = pools.SpawnTile("m.0.4", board), b = pools.SpawnTile("m.0.4", board);
    ASSERT_TRUE(a && b);
    EXPECT_FALSE(pools.SpawnTile("m.9.4", board));
    // The tile a goes back on its own and b with the rest, so the pool holds a, then b. Had
    // DeSpawnAllPools added a again, the third spawn below would return it a second time while it
    // is in use.
    pools.DeSpawnTile(a);
    EXPECT_FALSE(a->Owner().IsActive());
    pools.DeSpawnAllPools();
    EXPECT_EQ(pools.SpawnTile("m.0.4", other), a.Get()) << "first in, first out";
    EXPECT_EQ(a->Owner().Parent(), other);
    EXPECT_EQ(pools.SpawnTile("m.0.4", board), b.Get()) << "each is pooled once";
    EXPECT_NE(pools.SpawnTile("m.0.4", board), a.Get());
    pools.DestroyTile(a);
    EXPECT_FALSE(a);
    // The tile b is on the board at this moment, so releasing reaches objects that were given out.
    pools.ReleaseAllPools();
    EXPECT_FALSE(b);
}

// --- The board's draws ------------------------------------------------------------------------------------

TEST_F(LevelTest, TheBoardDrawsCoinsAndCounts) {
    LevelMapDataVer1 level;
    ASSERT_FALSE(Json::Read(LevelJson(60), level));
    // The key with _5 counts for f.1.0 as well: 9 + 1 = 10, cut down to the 4 items of the 2 x 2
    // group. A bonus coin map, further down, skips that limit and keeps 10.
    level.itemRequire["f.1.0_5"] = 1;
    LevelMapDataHandler board(level);
    EXPECT_EQ(*board.itemRequire.Find("f.1.0"), 4) << "never more than there is";
    EXPECT_EQ(board.coinTransformsData.size(), 1u) << "the middle tile stays free, and each tile takes one";
    level.mapTiles["m.0.0"].erase(level.mapTiles["m.0.0"].begin() + 1);
    EXPECT_FALSE(LevelMapDataHandler(level).HasCoin());
    level.mapType = LevelMapDataBase::MapType::BonusCoin;
    EXPECT_EQ(*LevelMapDataHandler(level).itemRequire.Find("f.1.0"), 10);

    for (int x = -10; x < 10; ++x) level.mapTiles["m.0.0"].push_back(TileData("", 0, float(x), 0, 5).posData);
    const LiveEvents::Entry party{{.item = {.id = [] { return "e.300.0"; },
                                            .drawAmount = [] { return 3; },
                                            .needs = EventItem::Link::None}}};
    // Amounts are random, so a hundred boards are drawn to see the whole range from 3 to 5; a
    // missing amount would be highly unlikely.
    std::set<std::size_t> amounts;
    for (int i = 0; i < 100; ++i) {
        const LevelMapDataHandler drawn(level);
        amounts.insert(drawn.coinTransformsData.size());
        std::set<int> cells;
        for (const auto& coin : drawn.coinTransformsData) {
            EXPECT_TRUE(coin->GetScale().x == 1 || coin->GetScale().x == 2);
            EXPECT_TRUE(coin->GetPos().y >= 1 && coin->GetPos().y <= 1.5f);
            EXPECT_NEAR(coin->GetPos().z, 5, 0.5f);
            cells.insert(int(std::floor(coin->GetPos().x + 0.5f)));
        }
        ASSERT_EQ(drawn.eventItemTransformsData.size(), 3u);
        EXPECT_EQ(drawn.eventItemTransformsData[0]->id, "e.300.0");
        EXPECT_TRUE(drawn.eventItemTransformsData[0]->GetPos().y >= 2.75f);
    }
    EXPECT_EQ(amounts, (std::set<std::size_t>{3, 4, 5}));

    bool timer, type, require, tile, item;
    int percent;
    // Coins are drawn anew for each board, so the props are removed before two boards of one level
    // are compared.
    level.coinDataProps.reset();
    LevelMapDataHandler one(level), two(level);
    EXPECT_TRUE(one.Match(two, timer, type, require, tile, item, percent));
    EXPECT_EQ(percent, 100);
    two.itemTransformsData.pop_back();
    EXPECT_FALSE(one.Match(two, timer, type, require, tile, item, percent));
    EXPECT_EQ(percent, 25);
}

}  // namespace
}  // namespace talmo
