// A whole board from a level's file: templates, lazy spawning, pools.
#include "../level/level_fixture.h"

#include "data/ids/data_service.h"
#include "engine/physics/body.h"
#include "gameplay/items/items.h"
#include "level/board/map_controller.h"

namespace talmo {
namespace {

// Stands in for the camera's view with an area the test sets by hand, so what is spawned depends
// on numbers and not on a real camera.
class FixedView : public BoardView {
    COMPONENT(FixedView, BoardView);
    Area GetMinMaxPos() const override { return area; }
    Area area;
};
DESCRIBE(FixedView)

class Board : public PlayerTest {
protected:
    Board() {
        GameObject* object = GameObject::Create("Board");
        loader = object->AddComponent<InGameAssetsData>();
        board = object->AddComponent<MapController>();
        view = object->AddComponent<FixedView>();
        board->cameraView = view;
        board->itemContainer = board->tileContainer = object;
        loader->localLevelList = {TextAsset("scene/1Lvl_3")};
    }
    // The level text lives in the shared assets, so it is taken out again before another test can
    // load it.
    ~Board() override { Assets::SetText("scene/1Lvl_3", std::nullopt); }
    // Steps frames until the task ends, but at most 500 of them, a little over eight seconds of
    // play. A task that never ends then shows up in the checks that follow and does not hang the
    // run.
    void Run(Task task) {
        TaskHandle running = loader->StartTask(std::move(task));
        for (int frames = 0; frames < 500 && running.IsRunning(); ++frames) FrameLoop::Run(1.0 / 60);
    }
    // The order matters: the text has to be in the assets before the level loads, and the board
    // takes the map and templates that loading leaves behind. The 3 asked for matches the 3 at the
    // end of the asset's name.
    void Show(const std::string& json) {
        Assets::SetText("scene/1Lvl_3", Packed(json));
        Run(loader->LoadLevelDataAndAssets(3));
        board->InitDataHandler(*loader->FinalLevelMapData(), loader->Templates());
        board->LevelMapDataHandler()->coinTransformsData.clear();
    }

    InGameAssetsData* loader;
    MapController* board;
    FixedView* view;
};

TEST_F(Board, IsSpawnedWhereTheCameraLooks) {
    view->area = {{-10, 0, -10}, {10, 0, 10}};
    Show(R"({"mapTiles":{"m.0.4":[{"p":[0,0,0]},{"p":[30,0,0]}],"m.5.4":[{"p":[31,0,0]}]},"itemRequire":{"f.1.2":40},
             "groupsDataNormBasic":{"rect":[{"b":2,"id":"f.1.2","size":[6,5],"fill":true},{"b":2,"id":"f.1.2","p":[30,0,0],"fill":true}],
             "mono":[{"id":"b.0.0"},{"id":"f.99999.0"}]},"timer":60,"version":1})");
    EXPECT_EQ(loader->FinalLevelMapData()->GetItemIdList()[2], "f.1.0") << "food of a theme that is not there";
    EXPECT_EQ(loader->GetProps<FoodInGameProps>("f.1.0")->id, "f.1.0");
    EXPECT_TRUE(board->CheckHasBomb());
    Run(board->IEPreloadAssets());
    EXPECT_EQ(board->SpawnedTiles().size(), 2u) << "the rim stands from the start";
    // The filled rectangle of 6 by 5 at the origin gives 30 of these. The group at x 30 lies
    // outside the area, which ends at 10, and has to wait.
    ASSERT_EQ(board->SpawnedItems().size(), 31u);
    for (const auto& item : board->SpawnedItems())
        EXPECT_EQ(item->rigidList.at(0)->IsKinematic(), item->IsFood());
    // Looking at the same area a second time must not spawn anything twice.
    board->CheckAndSpawnObjects();
    EXPECT_EQ(board->SpawnedItems().size(), 31u);
    EXPECT_EQ(board->GetObjectiveItemTransformList().size(), 4u);

    view->area = {{20, 0, -10}, {40, 0, 10}};
    board->CheckAndSpawnObjects();
    // The tile at x 30 joins now that the area reaches from 20 to 40.
    EXPECT_EQ(board->SpawnedTiles().size(), 3u);
    EXPECT_EQ(board->GetObjectiveItemList(true).size(), 34u);
    EXPECT_FALSE(board->IsObjectsEmpty());

    // What left the board is used again, the first one first.
    Ref<ItemInGame> first = board->SpawnedItems()[5], second = board->SpawnedItems()[6];
    board->Pools().DeSpawnItem(first);
    board->Pools().DeSpawnItem(second);
    // Giving an item back twice must put it into the pool once. Otherwise the third spawn below
    // would hand out second again while it is in use.
    board->Pools().DeSpawnItem(second);
    EXPECT_FALSE(first->Owner().IsActive());
    EXPECT_EQ(board->Pools().SpawnItem("f.1.0", nullptr), first.Get());
    EXPECT_TRUE(first->Owner().IsActive());
    EXPECT_EQ(board->Pools().SpawnItem("f.1.0", nullptr), second.Get());
    EXPECT_NE(board->Pools().SpawnItem("f.1.0", nullptr), second.Get());
    for (const auto& item : board->SpawnedItems()) item->LeaveBoard();
    EXPECT_TRUE(board->IsObjectsEmpty());
    board->Pools().ReleaseAllPools();
    // Releasing the pools destroys the items in them, and the reference notices and reads as
    // empty.
    EXPECT_FALSE(first);
}

}  // namespace
}  // namespace talmo
