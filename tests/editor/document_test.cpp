// The edited level: what the designer does to it, and its way into files and back.
#include <gtest/gtest.h>

#include "editor/document/create_map_selection.h"
#include "editor/document/edit_history.h"
#include "editor/document/editor_items.h"
#include "editor/document/shape_export.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "level/dynamic/dynamic_items.h"
#include "level/map/create_map_service.h"

namespace talmo {
namespace {

// Both singletons are emptied while the fixture is built. The references stand for the very
// objects that the tested code reaches through Instance().
class DocumentTest : public testing::Test {
protected:
    // The shape libraries are static, so a shape read in one test would still be known in the
    // next.
    ~DocumentTest() override {
        ShapeLibrary<ShapeData>::shapes.clear();
        ShapeLibrary<ShapeDataV2>::shapes.clear();
    }

    void Floor(int fromX, int fromZ, int toX, int toZ) {
        for (int x = fromX; x <= toX; ++x)
            for (int z = fromZ; z <= toZ; ++z) data.SetNewTile({"m.0.4", 0, {x, z}, 1});
    }
    // The result is the back of the list, which holds only while new groups are added at the end.
    // Nothing may be in editing, since the brush can't be changed then.
    CreateMapData::Group Place(BrushType brush, const std::string& id, Vec3 at) {
        selection.SelectBrush(brush);
        selection.SelectItem(id);
        selection.PlaceHolder(at);
        return data.Groups().back();
    }

    CreateMapData& data = CreateMapData::Instance() = {};
    CreateMapSelection& selection = CreateMapSelection::Instance() = {};
};

TEST_F(DocumentTest, IsSavedAndReadBack) {
    EXPECT_EQ(data.level.coinDataProps->amountMax, 10);
    EXPECT_TRUE(data.IsEmptyMapCurrent());
    Floor(-3, -3, 3, 3);
    data.NormalizeTiles("5");
    Place(BrushType::Rect, "f.1.0", {1, 0, 1});
    Place(BrushType::Circle, "f.3.0", {-1, 0, 0})->itemGroupData->dynamicPropsJson = "";
    EXPECT_NE(data.Groups()[0]->itemGroupData->uid, data.Groups()[1]->itemGroupData->uid);
    data.SetNewRrTile(TileEditType::CoinMap, {2, 1});
    data.SetNewRrTile(TileEditType::CoinMap, {2, 1});
    EXPECT_EQ(data.level.coinTiles.size(), 1u);
    data.SetRequire("f.1.0", 4);
    ASSERT_EQ(data.FindFault(), "");
    ASSERT_EQ(data.SaveData("12"), "");
    EXPECT_TRUE(data.IsCurrentDataSameAsLevel("12"));
    EXPECT_FALSE(data.IsCurrentDataSameAsLevel("13")) << "it has no file";
    EXPECT_NE(data.SaveData("../12"), "");
    EXPECT_NE(data.SaveData("a/b"), "");

    // Whatever no door has caught is caught here, and the good files stay.
    data.level.startLevel = 150;
    // A refused save must not touch the file written above. That shows once the start level is 1
    // again and the level equals its file.
    EXPECT_NE(data.SaveData("12"), "");
    data.level.startLevel = 1;
    EXPECT_TRUE(data.IsCurrentDataSameAsLevel("12"));

    // Whatever is changed counts.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a deleted group", [&] { selection.DeleteItemGroup(data.Groups()[0]); }},
        {"a moved one", [&] { data.Groups()[0]->MoveTo({1, 0, 1.002f}); }},
        {"a tile less", [&] { data.RemoveTile({0, 0}); }},
        {"a marker", [&] { data.RemoveRrTile(TileEditType::CoinMap, {2, 1}); }},
        {"the estimated time", [&] { data.level.estimatedTime = 7; }},
        {"coins", [&] { data.level.coinDataProps->scaleMin = 2; }},
        {"an objective", [&] { data.SetRequire("f.1.0", 3); }},
        {"the kind of map", [&] { data.level.mapType = LevelMapDataBase::MapType::BonusCoin; }}};
    // Loading afresh keeps a difference from the round before from hiding a change that isn't
    // noticed.
    for (const auto& [what, change] : changes) {
        data.Load(*CreateMapData::LoadEditorData("12"));
        EXPECT_TRUE(data.IsCurrentDataSameAsLevel("12"));
        change();
        EXPECT_FALSE(data.IsCurrentDataSameAsLevel("12")) << what;
    }

    // The game gets the same board from both of its files.
    const auto newer = CreateMapData::LoadMapData(12, 1), older = CreateMapData::LoadMapData(12, 0);
    ASSERT_TRUE(newer && older);
    EXPECT_EQ(newer->GetItems().size(), 16u);
    EXPECT_EQ(older->GetItemAmountDic(), newer->GetItemAmountDic());
    EXPECT_EQ(newer->FindFault() + older->FindFault(), "");
    EXPECT_EQ(newer->GetTileTheme(), 5);

    Files::Replace(CreateMapService::GetEditorFilePath("12"), "damaged");
    EXPECT_FALSE(CreateMapData::LoadEditorData("12"));
    EXPECT_TRUE(CreateMapData::LoadEditorData("3") && CreateMapData::LoadMapData(3, 1)) << "the game's own levels can be opened and played";
}

// Properties read for s.2.0 stay on the group while its id changes under them. What saving leaves
// out of the file must not count in the comparison, or the level would look changed right after it
// was saved.
TEST_F(DocumentTest, APlaceholderMayBecomeSomethingElse) {
    const auto group = Place(BrushType::Mono, "s.2.0", {0, 0, 0});
    const auto props = DynamicPropsBase::Read("s.2.0", R"({"id":"f.1.0","tguid":"x"})");
    for (const char* id : {"s.2.0", "s.3.0", "s.0.0", "f.2.0"}) {
        group->itemGroupData->SetDynamicProps(props);
        group->itemGroupData->id = id;
        ASSERT_EQ(data.SaveData("12"), "");
        EXPECT_TRUE(data.IsCurrentDataSameAsLevel("12")) << id;
    }

    // Older files have leftovers.
    Editor_LevelMapData older = data.GenEditorLevel();
    // The leftover goes into the file by hand, past SaveData, on a group that is f.2.0 by now.
    older.groupsDataNorm.mono[0]->dynamicPropsJson = props->ToJson();
    Files::Replace(CreateMapService::GetEditorFilePath("12"), JsonCompress::Compress(Json::Write(older)));
    data.Load(*CreateMapData::LoadEditorData("12"));
    EXPECT_EQ(data.Groups().at(0)->itemGroupData->id, "f.2.0");
    EXPECT_TRUE(data.IsCurrentDataSameAsLevel("12"));
}

TEST_F(DocumentTest, RefusesLevelsThatCannotBeWon) {
    Floor(-2, -2, 2, 2);
    ShapeData shape;
    shape.id = "shape.row";
    for (int x : {-1, 0, 1}) shape.Add({"f.1.0", Vec3(x, 0, 0), Vec3(0), Vec3(1)});
    ASSERT_EQ(ShapeLibrary<ShapeData>::Save(shape), "");
    ShapeLibrary<ShapeData>::Read(ShapeLibrary<ShapeData>::Files().at(0));

    auto placed = Place(BrushType::Shape, "shape.row", {0, 0, 1});
    ASSERT_EQ(placed->ItemInGamesList().size(), 3u);
    placed->itemGroupData->rotationEuler = {0, 90, 0};
    placed->itemGroupData->scale = Vec3(2);
    // The third item lies at (1, 0, 0) in the shape. Doubled it is (2, 0, 0), a quarter turn about
    // y makes it (0, 0, -2), and the group's place (0, 0, 1) brings it to z = -1.
    placed->RefreshGroup();
    EXPECT_NEAR(placed->ItemInGamesList()[2].GetPos().z, -1, 0.001f);
    EXPECT_EQ(placed->ItemInGamesList()[2].GetScale(), Vec3(2));

    Place(BrushType::Mono, "f.1.0", {0, 0, 0});
    ASSERT_EQ(data.RefreshRequireDic().size(), 1u);
    data.SetRequire("f.1.0", 2);
    EXPECT_EQ(data.FindFault(), "Số lượng f.1.0 yêu cầu (2) vượt quá số lượng trên map (1)!") << "free shapes are not in the game's file";
    data.SetRequire("f.1.0", 1);
    // The floor's last tiles are at z = 2. After the turn the shape's items lie at z = 3, 1 and
    // -1, so the first one is outside.
    EXPECT_EQ(data.FindFault(), "Có 1 item có thể đang ở ngoài map! Kiểm tra lại đi") << "the shape's far end";
    selection.DeleteItemGroup(placed);
    EXPECT_EQ(data.FindFault(), "");

    Place(BrushType::Mono, "f.1.0_red", {0, 0, 0});
    EXPECT_EQ(data.RefreshRequireDic()[0].onMap, 2) << "one kind, listed once";
    data.SetRequire("f.1.0", 2);
    EXPECT_EQ(data.FindFault(), "");
    EXPECT_TRUE(Place(BrushType::Rect, "f.999.0", {0, 0, 0})->ItemInGamesList().empty()) << "nobody knows it";
}

// Items may run out in two ways: setting the amount to 0 keeps the objective, though it can't be
// met, while deleting the group drops it.
TEST_F(DocumentTest, AnObjectiveWaitsForItsItemsToComeBack) {
    const auto ring = Place(BrushType::Circle, "f.1.0", {0, 0, 0});
    Floor(-3, -3, 3, 3);
    data.SetRequire("f.1.0", 8);
    EditHistory::Instance().Begin();
    EditHistory::Instance().Follow();
    const auto setAmount = [&](int amount) {
        return data.Change(*ring, [=](ItemGroupDataBase& group) { static_cast<ItemGroupDataCircle&>(group).amount = amount; });
    };
    const auto told = [&] {
        std::string rows;
        for (const auto& [onMap, wanted] : data.Objectives()) rows += wanted.id + " " + std::to_string(wanted.amount) + "/" + std::to_string(onMap) + " ";
        return rows;
    };
    ASSERT_TRUE(setAmount(0));
    EXPECT_EQ(told(), "f.1.0 8/0 ");
    EXPECT_EQ(data.FindFault(), "Số lượng f.1.0 yêu cầu (8) vượt quá số lượng trên map (0)!");
    selection.DuplicateItemGroup(Place(BrushType::Mono, "f.2.0", {0, 0, 1}));
    ASSERT_TRUE(setAmount(16));
    EXPECT_EQ(told(), "f.1.0 8/16 f.2.0 0/2 ");
    selection.DeleteItemGroup(ring);
    EXPECT_EQ(told(), "f.2.0 0/2 ") << "the designer doesn't want it any more";
    EditHistory::Instance().Follow();
    // Nothing was followed between the Follow after Begin and the one above, so these edits are
    // one step. Undo brings back the ring with its first 12 items and the wanted 8, and f.2.0 is
    // gone.
    EditHistory::Instance().Undo();
    EXPECT_EQ(told(), "f.1.0 8/12 ");
}

TEST_F(DocumentTest, TheOutlineIsTidied) {
    Floor(0, 0, 2, 2);
    Floor(3, 1, 6, 1);  // a strip, which falls away from its end
    data.NormalizeTiles("4");
    // The square's nine tiles and the strip's four make 13. When the strip's last tile goes, the
    // one before it becomes the end and goes too, until nine remain.
    EXPECT_EQ(data.MapTiles().size(), 9u);
    EXPECT_EQ(data.MapTiles().at({1, 1}).id, "m.0.4");
    EXPECT_EQ(data.MapTiles().at({2, 2}).id, "m.4.4");
    Floor(3, 0, 4, 1);
    data.level.mapType = LevelMapDataBase::MapType::BonusCoin;
    data.NormalizeTiles("4");
    // (3, 2) lies empty between (2, 2) and (3, 1), so NormalizeTiles adds tiles as well as
    // renaming them.
    EXPECT_EQ(data.MapTiles().at({3, 2}).id, "m.106.0") << "an inner corner lies in the gap";
    data.Translate(2, 1);
    EXPECT_EQ(data.MapTiles().at({5, 3}).id, "m.106.0");
    EXPECT_FALSE(data.MapTiles().contains({0, 0}));
}

TEST_F(DocumentTest, GroupsAreEditedAloneAndTogether) {
    const auto one = Place(BrushType::Mono, "f.1.0", {0, 0, 0}), two = Place(BrushType::Mono, "f.9.0", {4, 1, 2});
    selection.StartEditGroup(one, ItemGroupEditType::Edit);
    selection.SelectBrush(BrushType::Circle);
    EXPECT_EQ(selection.SelectingBrush(), BrushType::Mono) << "not while something is edited";
    selection.SelectItem("f.2.0");
    EXPECT_EQ(one->ItemInGamesList()[0].id, "f.2.0");
    selection.DuplicateItemGroup(one);
    // The copy takes over the editing from its source, so deleting it leaves nothing being edited.
    EXPECT_EQ(data.Groups()[1], selection.EditingGroup()) << "right below its source";
    selection.DeleteItemGroup(data.Groups()[1]);
    EXPECT_FALSE(selection.EditingGroup());

    selection.GroupingAll();
    EXPECT_TRUE(selection.IsGroupingAll());
    // The middle of both would be (2, 0.5, 1), but the height is left at 0. Moving to (3, 0, 3) is
    // thus a shift by (1, 0, 2), which leaves the second group's height at 1.
    EXPECT_EQ(selection.CalGroupingCenterPoint(), Vec3(2, 0, 1));
    two->IsGroupEnable = false;
    selection.StartWorldSpaceEditGrouping();
    EXPECT_TRUE(two->IsGroupEnable) << "what moves is seen";
    selection.MoveTo({3, 0, 3});
    EXPECT_EQ(two->itemGroupData->positionCenter, Vec3(5, 1, 4));
    selection.CancelMove();
    EXPECT_EQ(two->itemGroupData->positionCenter, Vec3(4, 1, 2));
    selection.DuplicateGrouping();
    EXPECT_EQ(data.Groups().size(), 4u);
    // The copies are grouped now, not their sources, which is why DeleteGrouping leaves the first
    // two.
    EXPECT_FALSE(selection.IsGrouping(*one));
    selection.DeleteGrouping();
    EXPECT_EQ(data.Groups(), (std::vector{one, two}));

    one->itemGroupData->brushType = BrushType::Rect;
    const auto rect = std::make_shared<ItemGroupDataRect>();
    rect->id = "f.1.0", rect->brushType = BrushType::Rect, rect->size = {3, 2};
    CreateMapGroup::Dilate(*rect);
    // The new size fits the old one divided by the new space: 3 / 0.3 is 10, and 2 / 0.3 is 6.67,
    // taken up to 7.
    EXPECT_EQ(rect->size, Vec2(10, 7));
    EXPECT_EQ(rect->space, Vec2(0.3f));
}

// The third group isn't part of the move at first. Cancelling has to bring back those that join or
// leave on the way as well.
TEST_F(DocumentTest, ACancelledMoveBringsEachGroupBack) {
    const Vec3 places[] = {{0, 0, 0}, {4, 1, 2}, {-2, 0, 1}};
    for (const Vec3 place : places) Place(BrushType::Mono, "f.1.0", place);
    const auto groups = data.Groups();
    const std::pair<const char*, std::function<void()>> meanwhile[] = {
        {"one joins", [&] { selection.Grouping(groups[2]); }},
        {"one leaves", [&] { selection.UnGrouping(groups[0]); }},
        {"one leaves and joins again", [&] { selection.UnGrouping(groups[0]), selection.Grouping(groups[0]); }},
        {"all leave", [&] { selection.UnGroupingAll(); }}};
    for (const auto& [what, change] : meanwhile) {
        // A round clears the grouping but not the places, so it relies on the round before having
        // brought the groups back.
        selection.UnGroupingAll();
        selection.Grouping(groups[0]);
        selection.Grouping(groups[1]);
        selection.StartWorldSpaceEditGrouping();
        selection.MoveTo({3, 0, 3});
        change();
        selection.MoveTo({5, 0, -1});
        selection.CancelMove();
        for (int i = 0; i < 3; ++i) EXPECT_EQ(groups[i]->itemGroupData->positionCenter, places[i]) << what << ", group " << i;
    }

    // Deleting a group ends the move where it is, and the next one goes back no farther.
    selection.GroupingAll();
    selection.StartWorldSpaceEditGrouping();
    selection.MoveTo(selection.CalGroupingCenterPoint() + Vec3(1, 0, 0));
    // The shift by (1, 0, 0) stays when the deletion ends the move, and the second move starts
    // from there. Cancelling it returns to the shifted places, not to the first ones.
    selection.DeleteItemGroup(groups[0]);
    EXPECT_FALSE(selection.IsMoving());
    selection.StartWorldSpaceEditGrouping();
    selection.MoveTo({7, 0, 7});
    selection.CancelMove();
    for (const int i : {1, 2}) EXPECT_EQ(groups[i]->itemGroupData->positionCenter, places[i] + Vec3(1, 0, 0));
}

TEST_F(DocumentTest, AShapeLiesAroundTheMiddleOfItsItems) {
    for (const Vec3 place : {Vec3(0, 0, 1), Vec3(2, 3, 1), Vec3(4, 0, 4)}) Place(BrushType::Mono, "f.1.0", place);
    // The centre is the mean of x and z with the height at 0: z is (1 + 1 + 4) / 3 = 2, where
    // halfway between the outermost items would be 2.5.
    const Vec3 center = ShapeExport::CenterOf(data.Groups());
    const auto items = ShapeExport::MakeShape("shape.three", data.Groups(), center).LayOut(ItemGroupDataShape());
    const auto groups = ShapeExport::MakeShapeV2("shape2.three", data.Groups(), center).groupsDataNorm.mono;
    const Vec3 around[] = {{-2, 0, -1}, {0, 3, -1}, {2, 0, 2}};
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(items.at(i).GetPos(), around[i]);
        EXPECT_EQ(groups.at(i)->GetPositionCenter(), around[i]);
    }
}

TEST_F(DocumentTest, FavouritesComeFirst) {
    // Entries are parted by bars, and an entry by commas. The empty one, b with no number and c
    // without one are dropped, and what follows d's number is ignored.
    EXPECT_EQ(Json::Write(ItemFavourites::Read("a,1||b,x|c|d,2,9")), R"({"a":1,"d":2})");
    const auto before = ItemFavourites::Order(PickerKind::Item);
    EXPECT_EQ(before.front(), "f.1.0");
    // Without points the items keep their given order. Three points lift the sixth to the front,
    // and -1 sinks the first below those that stay at 0.
    ItemFavourites::IncreasePoint(PickerKind::Item, before[5], 3);
    ItemFavourites::IncreasePoint(PickerKind::Item, before[0], -1);
    const auto after = ItemFavourites::Order(PickerKind::Item);
    EXPECT_EQ(after.front(), before[5]);
    EXPECT_EQ(after.back(), before[0]);
    ItemFavourites::ResetPoints(PickerKind::Item);
    EXPECT_EQ(ItemFavourites::Order(PickerKind::Item), before);
}

}  // namespace
}  // namespace talmo
