// The developer's tools on a folder with one sound level and one that is wrong on purpose.
#include <gtest/gtest.h>

#include "editor/checks/level_tool.h"
#include "editor/document/shape_data.h"
#include "engine/core/files.h"
#include "engine/picture/pixels.h"
#include "foundation/codec/json_compress.h"
#include "generator/presets/preset.h"
#include "level/map/create_map_service.h"
#include "level/map/level_forms.h"

namespace talmo {
namespace {

// Lies within the data folder and is shared by the tests here, so a test removes it at its end and
// the next one starts without its files.
const std::filesystem::path& Folder() {
    static const auto folder = Files::DataFolder() / "tools";
    return folder;
}

template <class Record>
void Save(const std::string& file, const Record& record) { Files::Replace(Folder() / file, JsonCompress::Compress(Json::Write(record)), false); }

// A filled rectangle of amount by 1 holds that many items: Row("f.1.0", 12) gives 12. With another
// brush, such as Shape, the amount has no effect.
std::shared_ptr<ItemGroupDataNorm> Row(const std::string& id, int amount, BrushType brush = BrushType::Rect) {
    const auto data = ItemGroupDataBase::CreateByBrushType(brush, id);
    if (auto* rect = dynamic_cast<ItemGroupDataRect*>(data.get())) rect->size = {float(amount), 1}, rect->fill = true;
    return data->Normalize();
}

// Twelve items where ten are asked for, with time and a floor, so the level passes until a case
// spoils it. The texts expected below count on these numbers, as in 12 / 13.
Editor_LevelMapData SoundLevel() {
    Editor_LevelMapData level;
    level.tileSize = 1, level.startLevel = 1, level.timer = 60;
    for (int x = 0; x < 3; ++x) level.mapTiles["m.0.4"].emplace_back().pos = {float(x), 0, 0};
    level.groupsDataNorm.Add(Row("f.1.0", 12));
    level.itemRequire["f.1.0"] = 10;
    return level;
}

// The tools differ in the form they read, so one level is written in three: 1Lvl_ and Lvl_ for the
// game's newer and older form, ELvl_ for the editor's.
void SaveLevel(int number, const Editor_LevelMapData& level) {
    Save(CreateMapService::NormalizeLevelTextName(number, 1, true), LevelForms::ToVersion1(level));
    Save(CreateMapService::NormalizeLevelTextName(number, 0, true), LevelForms::ToVersion0(level));
    Save(CreateMapService::NormalizeELevelTextName(number, 0, true), level);
}

PD Preset(const std::string& id) {
    PD preset;
    preset.t[id] = {"[[0,0,0],[0,0,0],[1,1,1]]"};
    return preset;
}

// The counterpart of shape.box, which some tests place: SynchronizeShape looks for shape2.box to
// take its groups.
ShapeDataV2 Box() {
    ShapeDataV2 shape;
    shape.id = "shape2.box";
    shape.groupsDataNorm.Add(Row("f.2.0", 3));
    return shape;
}

// It asks for food that only a hole of level 6 catches, and has too little to grow on.
void AskForLargeFood(Editor_LevelMapData& level) {
    level.groupsDataNorm.Add(Row("f.35.0", 1));
    level.itemRequire["f.35.0"] = 1;
}

// One row of the table below. The tool gets items as its argument, and spoil changes the second
// level before it is saved, or writes a further file into the folder. isSound is the verdict
// expected from the tool, which may be true although it has something to report, as in IsCrowded.
struct Case {
    const char* name;  // of the fault
    const char* tool;
    const char* items;
    void (*spoil)(Editor_LevelMapData& level);
    std::vector<const char*> told;  // in this order
    bool isSound = false;
};
// The test framework calls it to show a parameter, which would otherwise be printed as bytes.
void PrintTo(const Case& one, std::ostream* out) { *out << one.name; }

using Level = Editor_LevelMapData;
const Case kCases[] = {
    {"AsksForTooMuch", "CheckMapVer1Valid", "", [](Level& l) { l.itemRequire["f.1.0"] = 13; }, {"Có 1 level cần check\n 1Lvl_2\tf.1.0 12 / 13"}},
    {"AsksForWhatIsNotThere", "CheckMapVer1Valid", "", [](Level& l) { l.itemRequire["f.2.0"] = 1; }, {"1Lvl_2\tf.2.0 0 / 1"}},
    {"AsksForNothing", "CheckMapVer1Valid", "", [](Level& l) { l.itemRequire = {}; }, {"1Lvl_2\tasks for nothing"}},
    {"HasNoTime", "CheckMapVer1Valid", "", [](Level& l) { l.timer = 0; }, {"1Lvl_2\tit has no time"}},
    {"AsksForWhatIsTooLarge", "CheckMapVer1Valid", "", AskForLargeFood, {"1Lvl_2\tf.35.0 is too large for the hole"}},
    {"StartsTooSmallForIt", "CheckMapVer1Valid", "", [](Level& l) { AskForLargeFood(l), l.startLevel = 5; }, {"which grows to level 5"}},
    {"StartsLargeEnoughForIt", "CheckMapVer1Valid", "", [](Level& l) { AskForLargeFood(l), l.startLevel = 6; }, {"Có 0 level"}, true},
    {"IsDamaged", "CheckMapVer1Valid", "", [](Level&) { Files::Replace(Folder() / "1Lvl_3.txt", "damaged", false); }, {"1Lvl_3\tdoes not read"}},
    {"DoesNotRead", "CheckLevel1Valid", "", [](Level&) { Files::Replace(Folder() / "1Lvl_3.txt", "damaged", false); }, {"1Lvl_3\tNull"}},
    {"HoldsNoGroups", "CheckLevel1Valid", "", [](Level& l) { l.groupsDataNorm = {}; }, {"1Lvl_2\t\tGroupData null"}},
    {"IsCrowded", "CheckLevelData", "f.7.0", [](Level& l) { l.groupsDataNorm.Add(Row("f.2.0", 489)); },
     {"Lvl_1 - Items: 12", "Levels have a lot of item (1)\nLvl_2: 501", "Toàn bộ map đều hợp lệ"}, true},
    {"HoldsWhatIsForbidden", "CheckLevelData", "f.7.0, f.2.0", [](Level& l) { l.groupsDataNorm.Add(Row("f.2.0", 488)); },
     {"Lvl_2 - Items: 500\nError map (1)\nLvl_2 : f.2.0"}},
    {"HoldsItWithoutAskingForIt", "CheckLevelData_Objectives", "f.2.0", [](Level& l) { l.groupsDataNorm.Add(Row("f.2.0", 1)); },
     {"Toàn bộ map đều hợp lệ"}, true},
    {"LetsTheHoleGrowTooLittle", "DebugMapFoodLevels", "", AskForLargeFood, {"5 → 6\t", "\tLvl_2", "⚠ Có (1) mốc bị thiếu exp"}},
    {"LetsTheHoleGrowEnoughByOtherSteps", "DebugMapFoodLevels", "0, 1, x, 1,1,1,1", AskForLargeFood, {"5 → 6\t", "\tLvl_2", "✅"}, true},
    {"NeedsNoGrowth", "DebugMapFoodLevels", "", [](Level& l) { AskForLargeFood(l), l.startLevel = 6; }, {"5 → 6\t654\tLvl_2", "✅"}, true},
    {"NeedsNoGrowthByOtherSteps", "DebugMapFoodLevels", "0,1000,1000", [](Level& l) { AskForLargeFood(l), l.startLevel = 6; },
     {"5 → 6\t5024\tLvl_2", "✅"}, true},
    {"LeavesNumbersOut", "CheckMissingIndex", "9001-9004,9002", [](Level&) {}, {"Missing Indices: 9001, 9003, 9004"}},
    {"HasAShape", "CheckShape", "", [](Level& l) { l.groupsDataNorm.Add(Row("shape.box", 1, BrushType::Shape)); },
     {"Shape đã dùng (1): \nshape.box\nLevel có dùng shape (1): \nELvl_2: shape.box"}, true},
    {"HasAShapeWithoutGroups", "SynchronizeShape", "", [](Level& l) { l.groupsDataNorm.Add(Row("shape.box", 1, BrushType::Shape)); },
     {"ELvl_2: shape2.box is missing"}},
    {"HasAnotherTheme", "GetThemeInLevelInfo", "", [](Level& l) { l.groupsDataNorm.Add(Row("f.1.1002", 1)); },
     {"1Lvl_1\t0\t\n1Lvl_2\t0\t\t2\t\n\nJson\n{\"1Lvl_1\":[0],\"1Lvl_2\":[0,2]}"}, true},
    {"HoldsTheItem", "CheckMapIncludeItem", "f.5.0,f.2.0,f.1.0", [](Level& l) { l.groupsDataNorm.Add(Row("f.2.0", 3)); },
     {"Danh sách levels chứa item:\nLevel\tf.5.0\tf.2.0\tf.1.0\n1Lvl_1\t0\t0\t12\n1Lvl_2\t0\t3\t12", "f.1.0\t24\nf.2.0\t3\nf.5.0\t0\n"}, true},
    {"IsACopy", "CheckMatchingAndCopy", "", [](Level&) {}, {"ELvl_1\tELvl_2\t100.0%\nELvl_2\tELvl_1\t100.0%"}, true},
    {"HasAPresetOfNoTheme", "CheckPresetsValid", "", [](Level&) { Save("presets/odd.txt", Preset("f.1.1003")), Save("presets/fine.txt", Preset("f.1")); },
     {"(1)</color>\n<color=yellow>odd</color> <color=orange>(1)</color>: f.1.1003 [item type invalid (f.1.1003)]"}},
    {"HasAPresetWithTheItem", "CheckPresetsContainItem", "f.2.0", [](Level&) { Save("presets/one.txt", Preset("f.2.0")); },
     {"<color=yellow>f.2.0</color> - one (1)"}, true},
    {"LiesWhereNoPresetIs", "CheckPresetsContainItem", "f.1.0", [](Level&) {}, {"baked: ", "<color=yellow>f.1.0</color> - "}, true},
    {"WouldMixItsTiles", "StartConvertPlayTileId", "m.0.4=m.0.5", [](Level& l) { l.mapTiles["m.0.5"] = l.mapTiles["m.0.4"]; },
     {"Save level 1Lvl_1 data to", "1Lvl_2 stays"}},
};

TEST(LevelTools, PhotographAnItemOnNothing) {
    const LevelTool* tool = LevelTool::Find("GenTextures");
    EXPECT_TRUE(tool->run({Folder(), "f.1.0"}).isSound);
    const auto strawberry = Pixels::Load(Folder() / "Screenshots/0/f.1.0.png");
    ASSERT_TRUE(strawberry);
    // The middle must be opaque and red, and the corner clear. The point at 1345 lies 385 pixels
    // right of the middle, where a shadow would show as alpha above 0.
    const auto middle = strawberry->At(960, 540);
    EXPECT_EQ(middle[3], 255);
    EXPECT_GT(middle[0], 2 * middle[1]) << "red";
    EXPECT_EQ(strawberry->At(10, 10)[3], 0);
    EXPECT_EQ(strawberry->At(1345, 540)[3], 0) << "its shadow stays on the board";
    EXPECT_THROW(tool->run({Folder(), "f.9999.0"}), std::invalid_argument);
    std::filesystem::remove_all(Folder());
}

class DeveloperTools : public testing::TestWithParam<Case> {
protected:
    // A destructor runs even when a failed ASSERT ends the test early, so the next case doesn't
    // find these levels.
    ~DeveloperTools() override { std::filesystem::remove_all(Folder()); }
};

// Level 2 is spoiled before it is saved in its three forms, so a fault shows whichever form the
// tool reads.
TEST_P(DeveloperTools, NameALevelThat) {
    SaveLevel(1, SoundLevel());
    Editor_LevelMapData level = SoundLevel();
    GetParam().spoil(level);
    SaveLevel(2, level);
    const LevelTool* tool = LevelTool::Find(GetParam().tool);
    ASSERT_TRUE(tool);
    const ToolReport report = tool->run({Folder(), GetParam().items});
    EXPECT_EQ(report.isSound, GetParam().isSound);
    std::size_t at = 0;
    for (const char* told : GetParam().told) {
        // The search goes on from the start of the last match, not from its end. Texts may
        // overlap, but one that comes earlier in the report isn't found.
        at = report.text.find(told, at);
        ASSERT_NE(at, report.text.npos) << "'" << told << "' is missing in\n" << report.text;
    }
}

// Words among the ids choose what is copied, wherever they stand. Without one there is no value,
// which means the whole report; None gives an empty text, so nothing is copied.
TEST(LevelTools, CopyWhatIsAskedFor) {
    SaveLevel(1, SoundLevel());
    const LevelTool* tool = LevelTool::Find("CheckMapIncludeItem");
    EXPECT_EQ(tool->run({Folder(), "f.1.0"}).copied, std::nullopt) << "all of it";
    EXPECT_EQ(tool->run({Folder(), "f.1.0,UsedItem"}).copied, "Số lượng item đã sử dụng:\nf.1.0\t12\n");
    EXPECT_EQ(tool->run({Folder(), "f.1.0,LevelContain"}).copied, "Danh sách levels chứa item:\nLevel\tf.1.0\n1Lvl_1\t12");
    EXPECT_EQ(tool->run({Folder(), "None,f.1.0"}).copied, "");
    std::filesystem::remove_all(Folder());
}

// Files of other forms lie beside the levels, and one is an editor level under another name. A
// converter may change a file only if its form and its name both fit.
TEST(LevelTools, GiveNewTileIdsToLevelsOfTheirFormAlone) {
    SaveLevel(1, SoundLevel());
    Save("shape2.box.txt", Box());
    Save("row.txt", Preset("f.1.0"));
    Save("older.txt", LevelForms::ToVersion0(SoundLevel()));
    Save("copy of ELvl_1.txt", SoundLevel());
    // Compares the folder before and after a run and joins the names of changed files, so a second
    // changed file would show in the result too.
    const auto changedBy = [](const char* tool) {
        std::map<std::filesystem::path, std::optional<std::string>> before;
        for (const auto& entry : std::filesystem::directory_iterator(Folder())) before[entry.path()] = Files::Read(entry.path());
        EXPECT_TRUE(LevelTool::Find(tool)->run({Folder(), "m.0.4=m.0.5"}).isSound);
        std::string changed;
        for (const auto& [file, text] : before)
            if (Files::Read(file) != text) changed += file.filename().string();
        return changed;
    };
    EXPECT_EQ(changedBy("StartConvertPlayTileId"), "1Lvl_1.txt");
    EXPECT_EQ(changedBy("StartConvertEditorTileId"), "ELvl_1.txt");
    const auto converted = LevelMapDataVer1::FromText(*Files::Read(Folder() / "1Lvl_1.txt"));
    EXPECT_TRUE(converted->mapTiles.Has("m.0.5"));
    // The conversion changes tiles alone; the 12 items are still there.
    EXPECT_EQ(converted->GetItems().size(), 12u);
    std::filesystem::remove_all(Folder());
}

TEST(LevelTools, FindTheShapesBesideTheEditorsLevels) {
    Editor_LevelMapData level = SoundLevel();
    const auto placed = Row("shape.box", 1, BrushType::Shape);
    placed->TranslateOffset({7, 0, 9});
    level.groupsDataNorm.Add(placed);
    Save("Data/Brio/EditorLevels/ELvl_1.txt", level);
    const ShapeDataV2 there = Box();
    Save("Data/ShapeV2/ShapeData/shape2.box.txt", there);
    // The box is shifted after it was saved, so the file keeps it where it was. The tool has to
    // add the group's own (7, 0, 9) to get the same text.
    there.groupsDataNorm.rect[0]->TranslateOffset({7, 0, 9});
    // The tool is started from four depths and has to find levels and shapes, which lie in
    // different branches, from each of them.
    for (const char* folder : {"", "Data", "Data/Brio", "Data/Brio/EditorLevels"})
        EXPECT_EQ(LevelTool::Find("SynchronizeShape")->run({Folder() / folder, ""}).text,
                  "ELvl_1: shape.box\n" + Json::Write(there.groupsDataNorm) + "\n") << folder;
    std::filesystem::remove_all(Folder());
}

TEST(LevelTools, ReportWhatATemplateIsMadeOf) {
    const auto line = [](const std::string& left, const std::string& right) {
        return "<color=#83eb34>" + left + "</color> -- <color=#ffd21f>" + right + "</color>\n";
    };
    // leftOut is what must not be told, such as the skeleton among the images or the picture among
    // the skeletons.
    const struct {
        std::string tool, filter, told, leftOut;
    } reports[] = {{"LogImages", "", line("fox", "Picture"), "mascot"},
                   {"LogSkeletons", "", "[mascot] " + std::string(194, '-') + "</color></b>\n" + line("mascot", "Mascot"), "fox"},
                   {"LogText", ",fell", line("Title", "You fell!"), "Showdown"},
                   {"LogLocalize", "", line("Label", "9_Popups/SPACE_JUMP_POPUP.START_NEW"), "Detail"},
                   {"LogObjectsTree", "", "\n        Others\n            Ground\n", "color"}};
    for (const auto& [tool, filter, told, leftOut] : reports) {
        const std::string text = LevelTool::Find(tool)->run({Folder(), "Popups/SpaceJump Lose Popup" + filter}).text;
        EXPECT_NE(text.find(told), text.npos) << tool << " tells\n" << text;
        EXPECT_EQ(text.find(leftOut), text.npos) << tool << " tells\n" << text;
    }
}

// The case's name becomes part of the test's name, so it must be unique and made of letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Faults, DeveloperTools, testing::ValuesIn(kCases), [](const auto& one) { return std::string(one.param.name); });

}  // namespace
}  // namespace talmo
