// One designed level in the editor's form, the game's two and as a text.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "level/map/level_forms.h"
#include "level/map/level_text.h"
#include "level/map/tile_outline.h"

namespace talmo {
namespace {

// Where each item lies, whatever the order of the file.
std::vector<std::string> Placed(const LevelMapDataBase& level) {
    std::vector<std::string> items;
    for (const auto& item : level.GetItems()) {
        const Vec3 p = item->GetPos(), r = item->GetRotationEuler(), s = item->GetScale();
        std::vector<float> numbers{p.x, p.y, p.z, r.x, r.y, r.z, s.x, s.y, s.z};
        // Adding 0.0f turns a negative zero from rounding into plain zero; otherwise -0 and 0
        // could be written differently and equal places would not match.
        for (float& number : numbers) number = std::round(number * 100) / 100 + 0.0f;
        items.push_back(item->id + Json::Write(numbers, {.floatDecimals = 2}));
    }
    std::ranges::sort(items);
    return items;
}

TEST(LevelForms, AllHoldTheSameBoard) {
    // Counted so that an empty folder can't pass for success: the loop alone would check nothing
    // and fail nothing.
    int levels = 0;
    for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / "levels")) {
        if (!entry.is_regular_file()) continue;
        const std::string file = "levels/" + entry.path().filename().string();
        const LevelMapDataVer1 level = LevelText::Read(Content::Load(file), file);
        const Editor_LevelMapData editors = LevelForms::ToEditor(level);
        const LevelMapData version0 = LevelForms::ToVersion0(editors);
        EXPECT_EQ(Placed(version0), Placed(level)) << file;
        EXPECT_EQ(version0.itemRequire, level.itemRequire);
        EXPECT_EQ(Placed(LevelForms::ToVersion1(editors)), Placed(level)) << file;

        const std::string text = LevelText::Write(editors);
        const LevelMapDataVer1 again = LevelText::Read(Content::Parse(text, file), file);
        EXPECT_EQ(Placed(again), Placed(level)) << text;
        EXPECT_EQ(Json::Write(again.mapTiles), Json::Write(level.mapTiles)) << text;
        EXPECT_EQ(Json::Write(again.itemRequire), Json::Write(level.itemRequire));
        ++levels;
    }
    EXPECT_GE(levels, 12);
}

TEST(LevelForms, PlaceholdersNameTheItemsThatTheyStandFor) {
    Editor_LevelMapData level;
    const auto error = Json::Read(std::string_view(R"({"tileSize":1,"itemRequire":{"f.1.1002":2,"f.2.0":0},
        "coinTiles":[{"x":3,"y":0,"z":4}],"groupsDataNorm":{"mono":[
            {"uid":"one","id":"f.2.0","p":[1,0,0]},
            {"id":"s.0.0","dy":"{\"id\":\"f.7.0\"}"}, {"id":"s.1.0"},
            {"id":"s.3.0","dy":"{\"id\":\"f.4.0\",\"tid\":\"f.5.0\",\"ftid\":\"f.6.0\"}"}],
            "rect":[{"b":2,"uid":"four","id":"f.1.1002"},{"b":2,"id":"s.2.0","size":[3,1],"dy":"{\"id\":\"f.9.0\",\"tguid\":\"one\"}"}],
            "shape":[{"b":32768,"id":"shape.x"}]}})"), level);
    ASSERT_FALSE(error) << error.Text();
    // The second argument turns a group into items. shape.x becomes a single f.2.0 at (9,9,9), and
    // the other groups use their own list.
    const LevelMapData version0 = LevelForms::ToVersion0(level, [](const ItemGroupDataNorm& group) {
        if (group.id == "shape.x") return std::vector<ItemTransformData>{{"f.2.0", Vec3(9), Vec3(0), Vec3(1)}};
        return group.GetItemTransformDataList();
    });
    EXPECT_EQ(Json::Write(version0.itemRequire), R"({"f.1.2":2})");
    EXPECT_EQ(Json::Write(version0.coinTiles), "[[3,4]]");
    std::string uids;
    for (const auto& [id, items] : version0.items)
        for (const auto& item : items) uids += id + "=" + item[1] + " ";
    // Uids are counted over the written items: 0 is the group called one, 1 the item from shape.x,
    // 2 to 5 the 2 x 2 rect. Placeholders take no number. References by the editor's own uid must
    // follow, so the tguid one is written as tuid 0 below.
    EXPECT_EQ(uids, "f.2.0=0 f.2.0=1 f.1.2=2 f.1.2=3 f.1.2=4 f.1.2=5 ");
    EXPECT_EQ(version0.dynamicItems.Count(), 4u);
    EXPECT_TRUE(version0.dynamicItems.Find("s.1.0")->empty()) << "nobody has said yet what it becomes";
    const std::vector<std::string>& swapped = *version0.dynamicItems.Find("s.2.0");
    ASSERT_EQ(swapped.size(), 1u) << "no more than the target has";
    EXPECT_NE(swapped[0].find(R"("tuid":"0")"), std::string::npos) << swapped[0];
    EXPECT_NE(version0.dynamicItems.Find("s.3.0")->at(0).find(R"("ftuid":"f.6.0")"), std::string::npos);

    const LevelMapDataVer1 version1 = LevelForms::ToVersion1(level);
    EXPECT_EQ(version1.GetItemIdList(), (std::vector<std::string>{"f.2.0", "f.1.2"}));
    // The id was reduced to f.1.2 in both results; had they shared their groups with the editor's
    // level, it would have changed here as well.
    EXPECT_EQ(level.groupsDataNorm.rect[0]->id, "f.1.1002") << "the editor's own groups stay";
}

TEST(TileOutline, ClosesTheRim) {
    // Turns a drawing into the floor's cells: x is the column, and z starts at 0 and falls by one
    // with each row. The answer lists each tile as (x,z)type:direction in the order of the
    // outline.
    const auto outline = [](std::initializer_list<const char*> rows) {  // far side first
        std::set<Editor_TilePosData> floor;
        int z = 0;
        for (const char* row : rows) {
            for (int x = 0; row[x]; ++x)
                if (row[x] == '#') floor.insert({x, z});
            --z;
        }
        std::string text;
        for (const OutlineTile& tile : OutlineOf(floor))
            text += tile.cell.ToString() + std::to_string(int(tile.type)) + ":" + std::to_string(tile.dir) + " ";
        return text;
    };
    // Types in this square: 0 inside, 4 at a corner, 5 at an edge. Directions go clockwise with
    // the far side up: edges far 0, right 1, near 2, left 3, and corners in the same sense from
    // far left 0.
    EXPECT_EQ(outline({"###", "###", "###"}),
              "(0,-2)4:3 (0,-1)5:3 (0,0)4:0 (1,-2)5:2 (1,-1)0:0 (1,0)5:0 (2,-2)4:2 (2,-1)5:1 (2,0)4:1 ");
    // The notch at the far right adds (2,0), which is not floor in the drawing: an inner corner of
    // type 6, listed after the floor's own tiles.
    EXPECT_EQ(outline({"##  ", "####", "####"}),
              "(0,-2)4:3 (0,-1)5:3 (0,0)4:0 (1,-2)5:2 (1,-1)0:0 (1,0)4:1 (2,-2)5:2 (2,-1)5:0 (3,-2)4:2 (3,-1)4:1 (2,0)6:1 ");
    EXPECT_EQ(outline({"###"}), "") << "no tile closes a strip";
}

}  // namespace
}  // namespace talmo
