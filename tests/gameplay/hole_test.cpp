// The hole's rules: steering, walls, growth, catching, the magnet, the items' ways off the board.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/layers.h"
#include "engine/core/templates.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/hole/zadu_movement.h"
#include "gameplay/items/items.h"
#include "gameplay/items/magnet_controller.h"
#include "gameplay/level_result.h"
#include "gameplay/level_run.h"
#include "gameplay/physics/board_cells.h"
#include "gameplay/physics/board_physics.h"

namespace talmo {
namespace {

// Checks the growth tables and the covering of the board with rectangles as plain calculations,
// then plays the hole's rules frame by frame on a small board. The fixture links the hole to a
// FakeRun, which writes down what is caught instead of scoring it, so the tests read catches from
// its list. Add puts items on the board, Steer and Frames let time pass, and the expectations look
// at places, layers, scales and that list. The last test follows the order of the level events.
TEST(Growth, LevelsOfTotals) {
    const auto steps = LevelConfig::ReadSteps("0, 10, 20, 100, 200, 300, 410, 520, 650, 800, 980, 1200, 1500");
    // Each step is the price of the next level. 10 opens level 2 and another 20 opens level 3, so
    // 29 is level 2 with 19 left over and 30 is level 3 with none. 6690 is the sum of all the
    // steps; 1500 more, the last step once again, gives level 14. Negative points count as level 1
    // with nothing left.
    for (const auto& [exp, level, left] : {std::tuple(-5, 1, 0), {0, 1, 0}, {9, 1, 9}, {10, 2, 0}, {29, 2, 19},
                                           {30, 3, 0}, {129, 3, 99}, {6690, 13, 0}, {8190, 14, 0}}) {
        EXPECT_EQ(LevelConfig::GetLevel(exp, steps), level) << exp;
        EXPECT_EQ(LevelConfig::GetExpLeft(exp, steps), left) << exp;
    }
    EXPECT_EQ(LevelConfig::GetTotalExpRequire(2, steps), 30);
    EXPECT_EQ(LevelConfig::GetExpRequired(13, steps), 1800);
    EXPECT_EQ(LevelConfig::GetExpRequired(-1, steps), 0);

    // An entry that is not a number is dropped and the rest keeps its order.
    EXPECT_EQ(LevelConfig::ReadSteps("0, x, 10, 20"), (LevelConfig::Steps{0, 10, 20}));
    // Text that yields no usable table gives one of 13 steps instead.
    for (const char* unusable : {"", "7", "a,b", "0,10,0", "0,10,-5"})  // the last two would never end
        EXPECT_EQ(LevelConfig::ReadSteps(unusable).size(), 13u) << unusable;

    EXPECT_NEAR(ZaduConfig::GetScaleByLevel(20), 7.6f, 1e-4f);
    EXPECT_EQ(ZaduConfig::GetSpeedFactorByLevel(20), 2);
}

TEST(BoardCells, CoversWithFewRectanglesAndFindsTheMainOne) {
    // 6 x 4 with a gap of 2 x 1, a strip on the left side and an island above.
    std::vector<Vec3> tiles;
    for (int x = 0; x < 6; ++x)
        for (int z = 0; z < 4; ++z)
            if (z != 1 || (x != 2 && x != 3)) tiles.push_back({float(x), 0, float(z)});
    tiles.push_back({-1, 0, 0});
    tiles.push_back({2, 0, 6});
    const BoardCells cells(tiles);
    int area = 0;
    // The areas must add up to the 24 tiles; a tile covered twice or an empty cell covered would
    // make the sum too large.
    for (const CellRect& rect : cells.Tiles()) area += rect.width * rect.depth;
    EXPECT_EQ(area, int(tiles.size()));
    EXPECT_LE(cells.Tiles().size(), 6u);
    // No cell of a gap rectangle may hold a tile.
    for (const CellRect& gap : cells.Gaps(1))
        for (int x = gap.x; x < gap.x + gap.width; ++x)
            for (int z = gap.z; z < gap.z + gap.depth; ++z) EXPECT_FALSE(cells.Has(x, z));

    const CellRect main = cells.MainRectangle({});
    // The main rectangle runs from 0 to 5 in x and 0 to 3 in z and includes the gap of two cells.
    // Strip and island stay outside.
    EXPECT_EQ(cells.Center(main), Vec3(2.5f, 0, 1.5f));
    EXPECT_EQ(cells.Size(main), Vec3(6, 0, 4));
    // A place at x -1 pulls the strip's column in, so the width grows from 6 to 7.
    EXPECT_EQ(cells.Size(cells.MainRectangle({{-1, 0, 0}, {2, 0, 3}})).x, 7) << "an item on the strip has to be reached";
}

// A run that is playing at all times and keeps score of nothing. Catches do not make the hole
// grow, so it keeps the size a test gave it.
struct FakeRun : LevelRun {
    std::vector<std::string> loot;
    Ref<GameObject> zadu;
    int moves = 0;
    LevelResultData result;
    GameStatus GetStatus() const override { return GameStatus::Playing; }
    int GameLevel() const override { return 5; }
    int ZaduLevel() const override { return 1; }
    GameObject* ZaduGo() const override { return zadu; }
    std::string DestroyTriggerName() const override { return "DestroyTrigger"; }
    LevelResultData& ResultData() override { return result; }
    void CheckFirstMove() override { ++moves; }
    void OnCompleteStartingZoom() override {}
    void Loot(ItemInGame& item) override { loot.push_back(item.Data()->id); }
};

class HoleTest : public testing::Test {
protected:
    void SetUp() override {
        std::vector<Vec3> tiles;
        // Nine by nine tiles around the origin, so the board ends at 4.5 on each side.
        for (int x = -4; x <= 4; ++x)
            for (int z = -4; z <= 4; ++z) tiles.push_back({float(x), 0, float(z)});
        board = Templates::Create<BoardPhysics>("hole/board");
        board->Build(tiles);
        hole = Templates::Create<ZaduController>("hole/hole");
        hole->SetScaleZadu(1);
        hole->SetNewSpeed(1);
        // The run can answer ZaduGo from here on; before this its reference is empty.
        run.zadu = hole->ZaduGo();
    }
    void TearDown() override { FrameLoop::Shutdown(); }

    static void Frames(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(1.0 / 50);
    }
    void Steer(Vec3 stick, int frames) {
        for (int i = 0; i < frames; ++i) {
            // The stick is given anew before each frame, as a held finger would do.
            hole->Move(stick);
            Frames(1);
        }
    }
    Vec3 Place() const { return hole->ZaduGo()->Position(); }

    // Builds a box of 0.3 standing on the given place. The id goes into the item's data because
    // that is what FakeRun records. The body list is filled before the item is set kinematic or
    // released, and an item is kinematic unless the test asks otherwise.
    template <class Item>
    static Item* Add(std::string id, Vec3 place, bool kinematic = true) {
        GameObject* object = Templates::Create("items/body");
        object->name = id;
        auto* box = object->AddComponent<BoxCollider>();
        box->size = Vec3(0.3f);
        box->center = {0, 0.15f, 0};
        box->Refresh();
        auto* item = object->AddComponent<Item>();
        item->Data()->id = id;
        item->rigidList = {object->GetComponent<Body>()};
        item->Init(std::make_shared<ItemTransformData>(id, place, Vec3(0), Vec3(1)));
        item->SetRigidbodyKinematic(kinematic);
        return item;
    }

    FakeRun run;
    BoardPhysics* board;
    ZaduController* hole;
};

TEST_F(HoleTest, GlidesAlongTheBoardsEdge) {
    // The hole's middle can come no closer to the edge than its radius, 0.35 at level 1, which
    // leaves 4.15.
    const float edge = 4.5f - 0.35f;
    Steer({1, 0, 0}, 300);
    EXPECT_NEAR(Place().x, edge, 0.06f);
    Steer({1, 0, 1}, 60);
    EXPECT_NEAR(Place().x, edge, 0.06f);
    EXPECT_GT(Place().z, 0.5f) << "held at one side it still goes along it";
    Steer({1, 0, 1}, 300);
    EXPECT_NEAR(Place().z, edge, 0.06f);
    EXPECT_GT(run.moves, 0);

    hole->PlayScaleZadu(6, true);  // it grows in the corner and has to make room for itself
    Frames(60);
    // At level 6 the radius is 1.375, so the middle has to move back from 4.15 to about 3.125.
    EXPECT_NEAR(Place().x, 4.5f - 1.375f, 0.1f);
    Steer({-1, 0, -1}, 30);
    // Below 3 it has left the edge, so growing did not leave it stuck there.
    EXPECT_LT(Place().x, 4.5f - 1.5f);
}

TEST_F(HoleTest, FoodRestsUntilTheHoleComesAndIsCaughtOnce) {
    auto* near = Add<ItemInGame_Food>("f.1.0", {1, 0, 0});
    auto* far = Add<ItemInGame_Food>("f.2.0", {3.5f, 0, 3});
    Frames(5);
    EXPECT_TRUE(near->rigidList[0]->IsKinematic());
    // Ends while the food has just been released; the following two seconds without steering leave
    // it time to drop in.
    Steer({1, 0, 0}, 48);
    EXPECT_FALSE(near->rigidList[0]->IsKinematic());
    Frames(100);
    // Comparing the whole list also rules out a second report of the same catch.
    EXPECT_EQ(run.loot, std::vector<std::string>{"f.1.0"});
    EXPECT_FALSE(near->Owner().IsActive());
    EXPECT_TRUE(far->rigidList[0]->IsKinematic());
}

TEST_F(HoleTest, NothingStaysInTheAirWhereTheHoleTookItsSupport) {
    std::vector<ItemInGame*> stairs;  // the upper ones lie beyond what the hole itself wakes
    // Each step is 0.14 further out and 0.32 higher, so the last box stands at x 1.24 and y 1.92.
    // The boxes are 0.3 high, which leaves gaps of 0.02 between the steps.
    for (int i = 0; i < 7; ++i)
        stairs.push_back(Add<ItemInGame_Food>("f.1.0", {0.4f + 0.14f * float(i), 0.32f * float(i), 0}));
    Frames(150);
    // The hole did not move, so the top box can come down from 1.92 only by being released in its
    // turn.
    EXPECT_LT(stairs.back()->Owner().Position().y, 1);
}

TEST_F(HoleTest, AnItemThatIsLeftAgainRestsOnTheBoard) {
    // The box begins at x 0.38, just clear of the opening, which ends at 0.35.
    auto* item = Add<ItemInGame_Food>("f.1.0", {0.53f, 0, 0});
    Frames(3);
    const int falling = Layers::Number("Falling"), normal = Layers::Number("Normal");
    hole->ZaduGo()->SetPosition({0.2f, 0, 0});  // just under its edge
    // Two frames suffice for the change of layer but are too few for the item to drop out of
    // reach.
    Frames(2);
    EXPECT_EQ(item->Owner().layer, falling);
    hole->ZaduGo()->SetPosition({-2, 0, 0});
    Frames(50);
    EXPECT_EQ(item->Owner().layer, normal);
    EXPECT_NEAR(item->Owner().Position().y, 0, 0.02f);
}

TEST_F(HoleTest, ASizeUpMakesRoomAroundTheHole) {
    // Its near side is at 0.40, close to the opening but outside it.
    auto* item = Add<ItemInGame_Food>("f.1.0", {0.55f, 0, 0});
    Frames(30);
    const float before = item->Owner().Position().x;
    hole->effects->PlaySizeUpFx();
    Frames(30);
    EXPECT_GT(item->Owner().Position().x, before + 0.02f);
    // Pushed aside, neither lifted nor swallowed.
    EXPECT_NEAR(item->Owner().Position().y, 0, 0.02f);
}

TEST_F(HoleTest, ABombExplodesOnlyInTheHole) {
    Add<ItemInGame_Bomb>("b.0.0", {0, 0, 0}, false);
    // Its middle is already beyond the edge at 4.5 and it is pushed further out. Both bombs share
    // one id, so a single entry in the list shows that just one of them was reported.
    auto* lost = Add<ItemInGame_Bomb>("b.0.0", {4.6f, 0.2f, 3}, false);
    lost->SetVelocity({1, 0, 0});
    Frames(150);
    EXPECT_EQ(run.loot, std::vector<std::string>{"b.0.0"});
    EXPECT_FALSE(lost->ActiveFlag || lost->Owner().IsActive());
}

TEST_F(HoleTest, TheMagnetDrawsItemsInAndLetsTheRestGrowBack) {
    auto* magnet = hole->ZaduGo()->FindDeep("Magnet")->GetComponent<MagnetController>();
    auto* food = Add<ItemInGame_Food>("f.1.0", {0.85f, 0, 0});
    auto* special = Add<ItemInGame_SpecialFood>("s.1.0", {-0.8f, 0, 0.2f});
    auto* edge = Add<ItemInGame_Food>("f.2.0", {0, 0, 1.0f});
    magnet->StartEffect(1, -1);
    Frames(30);
    EXPECT_TRUE(food->IsAffectingByMagnet);
    // Food at the rim of the effect shrinks, while the special food keeps its full size.
    EXPECT_LT(edge->Owner().LocalScale().x, 0.95f);
    EXPECT_EQ(special->Owner().LocalScale().x, 1);
    magnet->StartEffect(1, -1);  // started anew while it runs, it still knows everybody
    Frames(100);
    // The two nearer items are in; the one at distance 1 is still out.
    EXPECT_EQ(run.loot.size(), 2u);
    // Added while the effect is running, so it must be picked up without a new start.
    auto* late = Add<ItemInGame_Food>("f.3.0", {0, 0, -1.0f});
    Frames(10);
    EXPECT_TRUE(late->IsAffectingByMagnet);
    magnet->EndEffect();
    Frames(60);
    EXPECT_FALSE(late->IsAffectingByMagnet);
    // After the end the scale has to return to 1, not stay where the magnet left it.
    EXPECT_NEAR(late->Owner().LocalScale().x, 1, 1e-3f);
}

TEST_F(HoleTest, PointsRaiseTheirEvents) {
    auto* levels = GameObject::Create("levels")->AddComponent<LevelController>();
    std::vector<std::string> heard;
    levels->OnLevelChangedEvent.Add([&](int level) { heard.push_back("level " + std::to_string(level)); });
    levels->OnLevelUpEvent.Add([&] { heard.push_back("up"); });
    levels->OnExpChangedEvent.Add(
        [&](int from, int to) { heard.push_back(std::to_string(from) + ">" + std::to_string(to)); });
    levels->Init(30);
    levels->IncreaseExp(0);
    levels->SetExp(5);
    levels->IncreaseExp(5);
    // Content and order both count. Adding 0 still reports 30>30. Going back to 5 reports level 1
    // without an "up", while the rise to 10 gives the level, then "up", then the points.
    EXPECT_EQ(heard, (std::vector<std::string>{"level 3", "0>30", "up", "30>30", "level 1", "30>5", "level 2", "up",
                                               "5>10"}));
}

}  // namespace
}  // namespace talmo
