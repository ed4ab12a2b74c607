// What a generated level is made of: its difficulty, its ground, its presets.
#include <gtest/gtest.h>

#include "data/config/game_config.h"
#include "data/save/progress_records.h"
#include "engine/core/json.h"
#include "generator/generator_config.h"
#include "generator/presets/preset_library.h"

namespace talmo {
namespace {

// Wins and boosters are lists side by side, one entry for each try. Two wins with two boosters are
// still medium, a third booster makes them low, and a single win is low even without boosters.
TEST(GeneratedDifficulty, FollowsTheLastThreeTries) {
    struct Case {
        std::vector<int> wins, boosters;
        SkillType skill;
    };
    using enum SkillType;
    for (const Case& c : std::vector<Case>{{{1, 1, 1}, {0, 0, 0}, HighSkill}, {{1, 1, 1}, {0, 1, 1}, MediumSkkill},
                                           {{1, 1, 1}, {0, 0, 3}, LowSkill}, {{1, 1, 0}, {1, 1, 0}, MediumSkkill},
                                           {{1, 1, 0}, {1, 1, 1}, LowSkill}, {{0, 0, 1}, {0, 0, 0}, LowSkill}})
        EXPECT_EQ(GenerateLevel::GetSkill({0, c.wins, c.boosters}), c.skill);

    using enum MapType;
    EXPECT_EQ(GenerateLevel::GetNewMapType(12, HighSkill, 0), Medium);
    EXPECT_EQ(GenerateLevel::GetNewMapType(12, LowSkill, 2), Easy);
    EXPECT_EQ(GenerateLevel::GetNewMapType(12, HighSkill, 2), VeryHard);
    // On level 15 the level itself decides: even a weak player gets VeryHard. With the last
    // argument set it is Hard there, while level 20 stays VeryHard.
    EXPECT_EQ(GenerateLevel::GetNewMapType(15, LowSkill, 0), VeryHard);
    EXPECT_EQ(GenerateLevel::GetNewMapType(15, LowSkill, 0, true), Hard);
    EXPECT_EQ(GenerateLevel::GetNewMapType(20, LowSkill, 0, true), VeryHard);
    EXPECT_EQ(GenerateLevel::GetNewMapType(12, LowSkill, 77), Easy) << "a damaged record";
}

TEST(GeneratedDifficulty, JudgesFinishedTriesAlone) {
    PlayerSkillForRenerateLevel record;
    record.BeginTry();
    EXPECT_EQ(GenerateLevel::GetSkill(record.Finished()), SkillType::HighSkill) << "the try that begins isn't lost yet";

    // The app ends in the middle of it: it is lost, before the next try begins and after.
    PlayerSkillForRenerateLevel loaded;
    // Writing and reading loses the knowledge that a try was under way, so the loaded record
    // counts it as lost: 1, 1, 0.
    ASSERT_FALSE(Json::Read(Json::Write(record), loaded));
    EXPECT_EQ(loaded.Finished().lastThreeTrys, (std::vector{1, 1, 0}));
    loaded.BeginTry();
    EXPECT_EQ(loaded.Finished().lastThreeTrys, (std::vector{1, 1, 0}));
    // The last entry is the running try, here turned into a win. When the next one begins, the
    // three finished before it are 1, 0, 1, and the oldest win has dropped out.
    loaded.lastThreeTrys.back() = 1;
    loaded.BeginTry();
    EXPECT_EQ(loaded.Finished().lastThreeTrys, (std::vector{1, 0, 1}));
}

TEST(GeneratorConfig, ReadsItsTexts) {
    GameConfig remote;
    remote.GENERATE_LEVEL_MAP_POOL_CONFIG = "100-300_2|30x30|20x20|0,1";
    // The first three numbers after the bar become the quantities 2, 0, 1 and the last one the
    // fill percentage. The row serves level 20 but not 60, which falls back to the built-in rows.
    remote.GENERATE_LEVEL_MAP_OBJECTIVE_CONFIG = "0-50_1|2,0,1,150";
    remote.TYPE_OF_POSITION = "3-9";
    remote.PRESET_MAX_SIZE = "5x5";
    remote.FOOD_SIZE_CONVERT = "1,2,3";
    remote.GENERATE_LEVEL_MAP_ZADU = "0_3|1x1_2x2";
    const GeneratorConfig config(remote);
    // The upper end of a range belongs to it, so 300 still gets this row.
    EXPECT_EQ(config.GetMapConfig(300, MapType::Hard).tileMapSize, (GridSize{30, 30}));
    EXPECT_EQ(config.GetMapConfig(100, MapType::Hard).tileMapSize, (GridSize{26, 18})) << "the lower end is not in";
    EXPECT_EQ(config.GetPresetConfigs(20, MapType::Medium).at(0).presetQuantity, (std::vector{2, 0, 1}));
    EXPECT_EQ(config.GetPresetConfigs(20, MapType::Medium).at(0).fillPercent, 150);
    EXPECT_EQ(config.GetPresetConfigs(60, MapType::Medium).size(), 4u) << "the built-in rows";
    EXPECT_EQ(config.GetPostionRange(PositionType::Far).outer, 9);
    EXPECT_EQ(config.GetMaxSizeOfPreset(FoodSize::Huge), (GridSize{5, 5}));
    // Three numbers were given for eight places; the other five keep their built-in values.
    EXPECT_EQ(config.zaduSizeWithType, (std::array{1, 2, 3, 8, 10, 11, 12, 13}));
    EXPECT_EQ(config.gaps.most, 3);
    EXPECT_EQ(config.GetTimer(MapType::Medium), 210);

    // Braces are needed: with round brackets this would declare a function.
    const GeneratorConfig builtIn{GameConfig()};
    EXPECT_EQ(builtIn.GetMapConfig(200, MapType::Easy).itemSize, (GridSize{23, 15}));
    EXPECT_EQ(builtIn.GetMapConfig(201, MapType::Easy).itemSize, (GridSize{28, 20}));
    EXPECT_EQ(builtIn.GetMapConfig(9999, MapType::VeryHard).itemSize, (GridSize{43, 35}));
    EXPECT_EQ(builtIn.GetObjectiveTarget(MapType::Easy), 250);
}

// Tiles by their type and direction, far side first.
std::string Drawn(const TileMap& tiles) {
    // The key is the negated depth and then x, so the map's own order puts the far row first and
    // goes from left to right.
    std::map<std::pair<int, int>, std::string> cells;
    for (const auto& [id, places] : tiles.DicTilesToData())
        for (const TilePosData& tile : places)
            cells[{-int(tile.pos[2]), int(tile.pos[0])}] = id[2] == '0' ? " . " : " " + id.substr(2, 1) + std::to_string(tile.dir);
    std::string text;
    // Each cell takes three characters, blank where no tile lies. Columns outside -3 to 2 are not
    // drawn, and there must be at least one tile, since the first and last keys are read.
    for (int row = cells.begin()->first.first; row <= cells.rbegin()->first.first; ++row, text += "\n")
        for (int x = -3; x <= 2; ++x) text += cells.contains({row, x}) ? cells[{row, x}] : "   ";
    return text;
}

TEST(TileMap, EdgesFaceOutwardAndLooseEndsGo) {
    TileMap tiles(2);
    Grid grid({6, 6});
    for (int x : {2, 3})
        for (int y : {2, 3}) grid.At(x, y) = Grid::Gap;
    tiles.GenerateMapFromMatrix(grid);
    for (int x = -9; x < -3; ++x) tiles.Put(x, 0);  // a line that leads away
    tiles.NormalizeTiles();
    // The first digit is the type, the second the direction: 0 far, 1 right, 2 near, 3 left for
    // the edges of type 5. Type 4 makes the outer corners and type 6 fills the gap's four cells.
    // The row where the line was attached must start with a plain left edge like its neighbours.
    EXPECT_EQ(Drawn(tiles), " 40 50 50 50 50 41\n"
                            " 53 .  52 52 .  51\n"
                            " 53 51 62 63 53 51\n"
                            " 53 51 61 60 53 51\n"
                            " 53 .  50 50 .  51\n"
                            " 43 52 52 52 52 42\n");
}

TEST(TileMap, GapsKeepTheirDistance) {
    // One dice for all rounds: the fifty grids differ, yet are the same in each run.
    Dice dice(3);
    for (int i = 0; i < 50; ++i) {
        const Grid grid = TileMap::GetMapTilesMatrix({26, 18}, {5, {2, 2}, {3, 3}}, dice);
        for (int x = 0; x < 26; ++x) {
            for (int y = 0; y < 18; ++y) {
                if (grid.At(x, y) != Grid::Gap) continue;
                // Two cells from every side stay free of gaps, which also keeps the neighbours
                // read below inside the grid.
                EXPECT_TRUE(x >= 2 && y >= 2 && x < 24 && y < 16);
                EXPECT_FALSE(std::abs(x - 13) <= 1 && std::abs(y - 9) <= 1) << "the hole starts there";
                // Beside a gap lies more gap or a cell marked as taken, never a free one, so
                // nothing can be placed right at the edge.
                for (auto [right, up] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) EXPECT_NE(grid.At(x + right, y + up), Grid::Free);
            }
        }
    }
}

TEST(Preset, IsChosenByItsName) {
    // Puts class, width and set into one text. The class comes out in capitals however it was
    // written, and a number at the end is not part of the set.
    const auto read = [](const char* name) {
        const auto entry = PresetMenu::ReadName(name);
        return entry ? entry->sizeClass + " " + std::to_string(entry->size.width) + " " + entry->set : "none";
    };
    EXPECT_EQ(read("large_7x2_2"), "LARGE 7 ");
    EXPECT_EQ(read("Small_2x2"), "SMALL 2 ");
    EXPECT_EQ(read("Huge_3x3_sea_1"), "HUGE 3 sea");
    for (const char* odd : {"Small_2by2_1", "Small", "", "Small_2x2x2", "Small_x2"}) EXPECT_EQ(read(odd), "none") << odd;
}

TEST(Preset, CountsWhatItHolds) {
    PD preset;
    // One item of f.1.0 lies in the preset, while f.2.0 is described without being placed. Each
    // description holds experience, size class and needed level.
    ASSERT_FALSE(Json::Read(R"({"name":"a","w":2,"h":2,"t":{"f.1.0":["[[0.25,1.0,0.5],[0.0,90.0,0.0],[1.0,1.0,1.0]]"]},
                               "d":{"f.1.0":[3,0,2],"f.2.0":[25,1,4]}})", preset));
    EXPECT_EQ(preset.FindFault(), "");
    EXPECT_EQ(preset.GetPresetExp()[FoodSize::Small], 3);
    EXPECT_EQ(preset.GetPresetExp()[FoodSize::Medium], 0) << "described but not there";
    // Keyed by the needed level: the one item needs level 2 and gives 3.
    EXPECT_EQ(preset.GetItemsScore()[2], 3);
    // This goes by the descriptions, so f.2.0 counts here although none is placed.
    EXPECT_EQ(preset.GetMaxFoodSizeAndLevelRequireOfZadu(), std::pair(FoodSize::Medium, 4));
    // The shift is added to the position alone: 0.25 + 1.5 = 1.75 and 0.5 - 2 = -1.5. Rotation and
    // scale stay, and whole numbers lose their decimals.
    EXPECT_EQ(preset.GetItemsTransform(1.5f, 0, -2).Find("f.1.0")->at(0), "[[1.75,1,-1.5],[0,90,0],[1,1,1]]");
    // An item that has no description and no usable transform must be reported.
    preset.t["f.9.0"] = {"[]"};
    EXPECT_NE(preset.FindFault(), "");
}

}  // namespace
}  // namespace talmo
