// What an item group lays out, and its two forms.
#include <gtest/gtest.h>

#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/picture/pixels.h"
#include "level/groups/groups_data.h"
#include "level/items/item_transform_data.h"
#include "level/shapes/shape_services.h"

namespace talmo {
namespace {

// The text is parsed once to learn the brush from "b", and then read into the type that belongs to
// it. A brush without a case of its own is read as a free shape.
std::shared_ptr<ItemGroupDataNorm> ReadGroup(const std::string& json) {
    Value value;
    EXPECT_FALSE(Json::Parse(json, value)) << json;
    // Json::Read needs the concrete type to fill its fields, so the conversion to the common base
    // waits until after the reading.
    auto read = [&]<class Saved>(std::shared_ptr<Saved> group) -> std::shared_ptr<ItemGroupDataNorm> {
        JsonError error = Json::Read(json, *group);
        EXPECT_FALSE(error) << error.Text();
        return group;
    };
    switch (BrushType(value["b"].AsInt())) {
        case BrushType::Mono: return read(std::make_shared<ItemGroupDataMonoNorm>());
        case BrushType::Rect: return read(std::make_shared<ItemGroupDataRectNorm>());
        case BrushType::Circle: return read(std::make_shared<ItemGroupDataCircleNorm>());
        case BrushType::RectPyramid: return read(std::make_shared<ItemGroupDataRectPyramidNorm>());
        case BrushType::CirclePyramid: return read(std::make_shared<ItemGroupDataCirclePyramidNorm>());
        case BrushType::Polygon: return read(std::make_shared<ItemGroupDataPolygonNorm>());
        default: return read(std::make_shared<ItemGroupDataShapeNorm>());
    }
}

// "x,y,z x,y,z": the places of the first items, in hundredths.
std::string Places(const std::vector<ItemTransformData>& items, std::size_t most) {
    // Rounding to whole hundredths hides the noise of floats: 1.00049 becomes 100. Each place ends
    // in a space, also the last, and the test below counts on that.
    std::string text;
    for (std::size_t i = 0; i < std::min(items.size(), most); ++i) {
        Vec3 p = items[i].GetPos();
        char one[64];
        std::snprintf(one, sizeof one, "%ld,%ld,%ld ", std::lround(p.x * 100), std::lround(p.y * 100), std::lround(p.z * 100));
        text += one;
    }
    return text;
}

TEST(ItemGroups, LayOutTheirItems) {
    struct Case {
        const char* json;
        int amount;
        const char* places;  // of the first items
        float turn = 0;      // of the last item about y
    };
    // An unfilled 4 x 4 leaves out its inner 2 x 2: 16 - 4 = 12. A polygon with 4 corners and 3
    // items per edge shares the corners: 4 x (3 - 1) = 8, and with 1 per edge it has none. With
    // "c" the items turn as they go round, so the last of 4 stands at 3 x -90 = -270 and the last
    // of 8 at 7 x -45 = -315. The pyramid with 9 below and "h" 2 has its tenth item at height 2.
    const Case cases[] = {
        {R"({"b":0,"id":"f.1.0","p":[1.00049,2,3],"r":[0,30,0]})", 1, "100,200,300 ", 30},
        {R"({"b":2,"id":"f.1.0","size":[3,2],"fill":true})", 6, "-100,0,-50 0,0,-50 100,0,-50 -100,0,50 "},
        {R"({"b":2,"id":"f.1.0","size":[3,2]})", 6, "-100,0,-50 0,0,-50 100,0,-50 -100,0,50 "},
        {R"({"b":2,"id":"f.1.0","size":[4,4]})", 12,
         "-150,0,-150 -50,0,-150 50,0,-150 150,0,-150 -150,0,-50 150,0,-50 -150,0,50 150,0,50 -150,0,150 "},
        {R"({"b":2,"id":"f.1.0","size":[2,1],"sp":[0.05,0.05]})", 2, "-5,0,0 5,0,0 "},
        {R"({"b":2,"id":"f.1.0","size":[2,1],"pr":90})", 2, "0,0,50 0,0,-50 "},
        {R"({"b":2,"id":"f.1.0","size":null,"s":[4,3,1],"fill":true})", 12, "-150,0,-100 "},  // old files
        {R"({"b":4,"id":"f.1.0","a":4,"c":true})", 4, "0,0,200 -200,0,0 0,0,-200 200,0,0 ", -270},
        {R"({"b":4,"id":"f.1.0","a":4,"hds":1,"hda":2,"hcr":1})", 2, "0,0,200 200,0,0 "},
        {R"({"b":4,"id":"f.1.0","a":4,"hds":1,"hda":2,"c":true})", 2, "0,0,200 -200,0,0 ", -90},
        {R"({"b":4,"id":"f.1.0","a":4,"hda":9})", 0, ""},
        {R"({"b":32,"id":"f.1.0","v":4,"ape":3,"c":true})", 8, "0,0,141 -71,0,71 -141,0,0 ", -315},
        {R"({"b":32,"id":"f.1.0","v":4,"ape":1})", 0, ""},
        {R"({"b":8,"id":"f.1.0","size":[3,3],"fill":true,"h":2})", 10,
         "-100,0,-100 0,0,-100 100,0,-100 -100,0,0 0,0,0 100,0,0 -100,0,100 0,0,100 100,0,100 0,200,0 "},
        {R"({"b":8,"id":"f.1.0","size":[3,3],"l":1})", 1, "0,100,0 "},
        {R"({"b":8,"id":"f.1.0","size":[2,1],"l":2,"pr":90})", 3, "50,0,0 -50,0,0 0,100,0 "},  // turned twice
        {R"({"b":16,"id":"f.1.0","a":12,"l":3,"c":true})", 19, "0,0,200 -100,0,173 ", 0},
        {R"({"b":16,"id":"f.1.0","a":4,"l":1,"h":3})", 1, "0,300,0 "},
        {R"({"b":32768,"id":"f.1.0"})", 0, ""},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.json);
        auto group = ReadGroup(test.json);
        // GetAmount must agree with the list that is really laid out, so both are checked against
        // the same number.
        EXPECT_EQ(group->GetAmount(), test.amount);
        auto items = group->GetItemTransformDataList();
        ASSERT_EQ(int(items.size()), test.amount);
        const std::string expected = test.places;
        // The spaces in the expected text tell how many places to compare. An empty text compares
        // none.
        EXPECT_EQ(Places(items, std::size_t(std::count(expected.begin(), expected.end(), ' '))), expected);
        if (!items.empty()) {
            EXPECT_FLOAT_EQ(items.back().GetRotationEuler().y, test.turn);
        }

        // The editor's form and back says the same.
        auto again = group->Convert()->Normalize();
        // The types are compared by address, so the way there and back must end in the very same
        // type.
        EXPECT_EQ(&again->GetType(), &group->GetType());
        EXPECT_EQ(Places(again->GetItemTransformDataList(), 100), Places(items, 100));
        auto clone = group->Convert()->Clone();
        EXPECT_EQ(Places(clone->Normalize()->GetItemTransformDataList(), 100), Places(items, 100));
        // Each clone gets a uid of its own, even when both are made from the same group.
        EXPECT_NE(clone->uid, group->Convert()->Clone()->uid);
    }
}

TEST(ItemGroups, BrushesAndRounding) {
    auto rect = std::dynamic_pointer_cast<ItemGroupDataRect>(ItemGroupDataBase::CreateByBrushType(BrushType::Rect, "f.1.0"));
    ASSERT_TRUE(rect);
    // Both halves go to the even neighbour, 2.5 to 2 and 3.5 to 4. Rounding halves up would give 3
    // for the first.
    rect->size = {2.5f, 3.5f};
    EXPECT_EQ(dynamic_cast<ItemGroupDataRectNorm&>(*rect->Normalize()).size, (std::vector{2, 4}));
    for (BrushType brush : {BrushType::Mono, BrushType::Circle, BrushType::RectPyramid, BrushType::CirclePyramid,
                            BrushType::Polygon, BrushType::Shape, BrushType::ShapeV2})
        EXPECT_EQ(ItemGroupDataBase::CreateByBrushType(brush, "x")->Normalize()->brushType, brush);
    std::string error;
    // The sink keeps the last line logged, so the message below belongs to the failed creation. An
    // unknown brush gives null and does not throw.
    Log::Sink sink([&](const LogLine& line) { error = line.text; });
    EXPECT_FALSE(ItemGroupDataBase::CreateByBrushType(BrushType(12), "f.1.0"));
    EXPECT_EQ(error, "Cannot create instance by type 12");
}

TEST(ItemGroups, AreCompared) {
    struct Case {
        const char *a, *b;
        bool equal;
    };
    // Positions 0.0005 apart count as equal and 0.002 apart do not. A differing "fill" is
    // overlooked in the first pair, while "f" on a circle, the spacing and the corners of a
    // polygon are not.
    for (const Case& test : {
             Case{R"({"b":2,"id":"f.1.0","fill":true})", R"({"b":2,"id":"f.1.0"})", true},
             {R"({"b":2,"id":"f.1.0"})", R"({"b":2,"id":"f.1.0","sp":[1,1.1]})", false},
             {R"({"b":4,"id":"f.1.0","f":true})", R"({"b":4,"id":"f.1.0"})", false},
             {R"({"b":0,"id":"f.1.0","p":[0,0,0.0005]})", R"({"b":0,"id":"f.1.0"})", true},
             {R"({"b":0,"id":"f.1.0","p":[0,0,0.002]})", R"({"b":0,"id":"f.1.0"})", false},
             {R"({"b":32,"id":"f.1.0","v":5})", R"({"b":32,"id":"f.1.0"})", false},
         })
        EXPECT_EQ(ReadGroup(test.a)->IsEqualAs(*ReadGroup(test.b)), test.equal) << test.a << test.b;
}

TEST(ItemGroups, SetsOfThem) {
    GroupsDataNorm editors;
    auto circle = ReadGroup(R"({"b":4,"uid":"a","id":"f.2.1001","p":[0.12345,0,0]})");
    auto mono = ReadGroup(R"({"b":0,"uid":"b","id":"f.1.0"})");
    auto shape = ReadGroup(R"({"b":32768,"id":"f.3.0"})");
    for (const auto& group : {circle, mono, shape}) EXPECT_TRUE(editors.Add(group));
    EXPECT_FALSE(editors.Add(mono)) << "it is there already";
    // The free shape was added as well, but its id is missing from the list.
    EXPECT_EQ(editors.GetIdList(), (std::vector<std::string>{"f.1.0", "f.2.1001"})) << "mono groups come first";
    EXPECT_FALSE(editors.HasBomb());

    // Copies the mono and circle groups into a set of the level's kind, so the two match fully.
    GroupsDataNormBasic more = editors;
    EXPECT_FLOAT_EQ(more.Match(&editors), 1);
    more.Add(ReadGroup(R"({"b":32,"id":"b.0.0"})"));
    EXPECT_TRUE(more.HasBomb());
    // After the polygon is added, more has three groups against two, with two in common: 2 x 2 /
    // (3 + 2) = 0.8.
    EXPECT_FLOAT_EQ(more.Match(&editors), 0.8f);
    // An empty set scores 0 against a filled one and against null, but -1 against another empty
    // one.
    EXPECT_FLOAT_EQ(GroupsDataNormBasic().Match(&more) + GroupsDataNormBasic().Match(nullptr), 0);
    EXPECT_FLOAT_EQ(GroupsDataNormBasic().Match(std::make_unique<GroupsDataNormBasic>().get()), -1);
    // Adding a whole set keeps doubles, unlike adding one group twice. The two groups already
    // there and the three of more make the five counted below.
    EXPECT_TRUE(editors.Add(&more));
    EXPECT_EQ(editors.polygon.size(), 1u);
    EXPECT_FALSE(editors.IsEqualAs(&more)) << "one is a level's, the other the editor's";

    GroupsDataNormBasic level = editors.ConvertToVer1();
    EXPECT_EQ(level.ToDataNormList().size(), 5u) << "without the free shape";
    for (const auto& group : level.ToDataNormList()) EXPECT_EQ(group->uid, "");
    // The level's form shortens the last part of the id from 1001 to 1, empties the uid and rounds
    // positions to three decimals.
    EXPECT_EQ(level.circle[0]->id, "f.2.1");
    EXPECT_FLOAT_EQ(level.circle[0]->positionCenter[0], 0.123f);
}

TEST(Shapes, IconsComeFromTheSceneOrFromFiles) {
    auto& icons = ShapeIconService::Instance();
    icons.shapeIconList = {Sprite::Get("coin"), Sprite::Get("star")};
    auto find = [&](const std::string& id) {
        std::optional<Sprite> found;
        icons.GetIconSprite(id, [&](Sprite icon) { found = icon; });
        // value() throws if the callback has not run by now, so this also checks that it is called
        // at once, even when there is no icon.
        return found.value();
    };
    EXPECT_EQ(find("star").Name(), "star");
    EXPECT_FALSE(find("wave"));
    Files::Replace(ShapeIconService::GetFilePath("wave.png"), "damaged");
    // The damaged file gives an empty icon. That failure is not remembered, as the good file saved
    // next is found under the same id.
    EXPECT_FALSE(find("wave"));
    EXPECT_TRUE(Pixels(3, 5).SavePng(ShapeIconService::GetFilePath("wave.png")));
    EXPECT_EQ(find("wave").Size(), Vec2(3, 5));
    std::filesystem::remove(ShapeIconService::GetFilePath("wave.png"));
    EXPECT_TRUE(find("wave")) << "it is kept";
    EXPECT_FALSE(ShapeDataServiceV2::GetShapeDataFilePath("a").find("ShapeV2/ShapeData/a") == std::string::npos);
    // These tests have no fixture that would shut the frame loop down for them.
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
