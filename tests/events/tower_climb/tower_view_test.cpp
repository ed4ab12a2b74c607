/*
 * Builds the tower, the dice and the stairs from their templates, runs frames and measures where
 * things end up. RaceAt supplies the data, while Parts and FromFeet read the result back from the
 * tower. Climbs report their end through a callback that comes while frames run, so the tests step
 * the frame loop up to a limit instead of waiting without end. The shape of the tower is plain
 * arithmetic and is tested without a player.
 */
#include "../../data/player_fixture.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "events/tower_climb/tower/dice.h"
#include "events/tower_climb/tower/dice_roller.h"
#include "events/tower_climb/tower/spiral_stairs.h"
#include "events/tower_climb/tower/tower_view.h"

using namespace talmo;

namespace {

class TowerViewTest : public PlayerTest {
protected:
    // The player's entry carries his own code, while the others get 101, 102 and so on in the
    // order given. Later checks rely on these numbers.
    static TowerClimbData RaceAt(int floor, std::vector<int> others = {}) {
        TowerClimbData race;
        race.myData = std::make_shared<TowerClimbPlayerData>();
        race.myData->floor = floor;
        race.myData->data.code = Player().User().code;
        for (int other : others) {
            race.playerData.emplace_back();
            race.playerData.back().floor = other;
            race.playerData.back().data.code = 100 + int(race.playerData.size());
        }
        for (int i = 1; i <= 10; ++i) {
            race.rewardData.emplace_back();
            race.rewardData.back().floor = i * 100;
        }
        return race;
    }
    static std::string Parts(const TowerClimbUIController& tower) {
        std::string parts;
        for (const auto& part : tower.TowerPartList()) parts += std::to_string(part->Index) + " ";
        return parts;
    }
    // How far a floor's stair is from the player's feet; 0 in each direction when he stands on it.
    static Vec3 FromFeet(const TowerClimbUIController& tower, int floor) {
        const TowerPart* part = tower.PartWith(floor);
        // A floor that no part shows gives a far-off vector, so the distance check fails instead
        // of reading through a null pointer.
        return part ? part->Stair(floor - part->StartFloor).Position() - tower.MyUI().Owner().Position() : Vec3(100);
    }
};

TEST(TowerShape, EachFloorHasItsStair) {
    using enum TowerPartKind;
    const TowerShape shape;
    // Each fifth part from 0 to 45 is a checkpoint. 50 would be one too, but as the last part it
    // is the top, and nothing comes after it.
    const std::pair<int, TowerPartKind> kinds[] = {{-1, Base}, {0, CheckPoint}, {4, Base}, {5, CheckPoint}, {45, CheckPoint}, {49, Base}, {50, Top}, {51, None}};
    for (const auto& [part, kind] : kinds) EXPECT_EQ(shape.KindOf(part), kind) << part;
    // The range starts below 0 because the tower also shows parts under the ground floor. Integer
    // division rounds towards zero in C++, so negative floors are where a part number is easily
    // off by one.
    for (int floor = -40; floor <= 1000; ++floor) {
        const int part = TowerShape::PartOf(floor);
        const auto stair = shape.StairOf(floor);
        EXPECT_EQ(stair.index, floor - TowerShape::StartFloor(part)) << floor;
        if (floor >= 0) EXPECT_EQ(stair.kind, shape.KindOf(part)) << floor;
    }
}

TEST_F(TowerViewTest, ThePlayerStandsOnHisStairAfterEachClimb) {
    auto& tower = *Templates::Create<TowerClimbUIController>("events/tower_climb/tower");
    tower.InitTower(RaceAt(0), 100, 1000);
    // Two parts are kept on either side of the one the player stands on.
    EXPECT_EQ(Parts(tower), "-2 -1 0 1 2 ");
    // The offset at the start is the measure for all later floors: after each climb it has to be
    // the same again.
    const Vec3 feet = FromFeet(tower, 0);
    int floor = 0;
    // The climbs include a short step, a jump over several parts, the way past the checkpoint at
    // 100, a fall from 103 to 89, no move at all, a long way up, and the top.
    for (const int next : {3, 63, 98, 103, 89, 149, 149, 940, 1000}) {
        SCOPED_TRACE(next);
        bool hasArrived = false;
        tower.AnimateTowerForNewFloor(floor, next, [&] { hasArrived = true; }, 1.5f);
        // The second 149 starts where it ends, so the callback has to come within the call, before
        // any frame.
        if (next == 149 && floor == 149) EXPECT_TRUE(hasArrived);
        for (int frame = 0; frame < 20000 && !hasArrived; ++frame) {
            FrameLoop::Run(1.0 / 60);
            // Five parts and one in passing are the limit, even on the way from 149 to 940: parts
            // left behind have to go as new ones come.
            ASSERT_LE(tower.TowerPartList().size(), 6u);
        }
        ASSERT_TRUE(hasArrived);
        EXPECT_LT(glm::length(FromFeet(tower, next) - feet), 0.01f);
        floor = next;
    }
    // Part 50 is the last, so the two parts above the player are missing here.
    EXPECT_EQ(Parts(tower), "48 49 50 ");
}

TEST_F(TowerViewTest, ThreeShowOnAStairAndWhoWasPushedIsGone) {
    auto& tower = *Templates::Create<TowerClimbUIController>("events/tower_climb/tower");
    // Four rivals share floor 12 and have codes 101 to 104; those on 10 and 11 have 105 and 106.
    tower.InitTower(RaceAt(9, {12, 12, 12, 12, 10, 11}), 100, 1000);
    TowerPart& first = *tower.PartWith(10);
    TowerPart& second = *tower.PartWith(11);
    // Floors 10 and 11 are neighbours but belong to different parts.
    EXPECT_EQ(std::pair(first.Index, second.Index), std::pair(0, 1));
    EXPECT_EQ(second.PlayerUIOnStairDic[12].size(), 3u);
    // Figures on one stair move aside by turns, first to one side, then to the other, then further
    // out.
    EXPECT_EQ(std::tuple(first.GetOffsetZ(1), first.GetOffsetZ(2), first.GetOffsetZ(3)), std::tuple(0.05f, -0.05f, 0.1f));

    // This reference is a copy, because his entry leaves the list with Despawn while his code is
    // still needed afterwards.
    const Ref<TowerClimbPlayerUI> pushed = second.PlayerUIOnStairDic[12].front();
    second.Despawn(13, pushed);
    EXPECT_EQ(second.PlayerUIOnStairDic[12].size(), 3u) << "he isn't there";
    second.Despawn(12, pushed);
    // Despawn clears the stair as it stands now. Hide makes the tower leave him out when it builds
    // that part again.
    tower.Hide(pushed->PlayerData.data.code);
    // Climbs from 9 to 200 and back, far enough for the part with floor 12 to be removed and made
    // anew.
    for (int floor : {200, 9}) {
        bool hasArrived = false;
        tower.AnimateTowerForNewFloor(floor == 9 ? 200 : 9, floor, [&] { hasArrived = true; }, 1);
        for (int frame = 0; frame < 5000 && !hasArrived; ++frame) FrameLoop::Run(1.0 / 60);
    }
    for (const auto& climber : tower.PartWith(12)->PlayerUIOnStairDic[12])
        EXPECT_NE(climber->PlayerData.data.code, 101) << "his part was made anew";
}

TEST_F(TowerViewTest, EachRecordedRollEndsWithItsFace) {
    GameObject& stage = *Templates::Create("events/tower_climb/dice");
    stage.SetActive(true);
    auto& animator = *stage.GetComponent<Animator>();
    auto& dice = *stage.GetComponentInChildren<Dice>();
    for (int face = 1; face <= 6; ++face) {
        const std::string clip = "DiceRoll_" + std::to_string(face);
        ASSERT_GT(animator.Length(clip), 0.5f);
        // Starting the clip at 1 and applying it puts the dice in its final pose without running
        // any frames.
        animator.Play(clip, 1);
        animator.Apply();
        dice.LookUp();
        // The selected index counts from 0, the faces from 1.
        EXPECT_EQ(dice.selectedVector + 1, face);
        // The height of the turned direction is 1 when the face points straight up. 0.98 allows a
        // tilt of about 11 degrees.
        EXPECT_GT((dice.Owner().Rotation() * dice.vectorPoints[std::size_t(face - 1)]).y, 0.98f) << "it lies on its edge";
    }
}

TEST_F(TowerViewTest, SpiralStairsAndARollWithoutRecording) {
    auto& spiral = *GameObject::Create("Spiral")->AddComponent<SpiralStairsGizmo>();
    EXPECT_LT(glm::length(spiral.StairAt(0).position - Vec3(1.15f, 0, 0)), 1e-4f);
    // Stair 19 is the last of 20, each 0.25 higher than the one before: 19 * 0.25 = 4.75.
    EXPECT_NEAR(spiral.StairAt(19).position.y, 4.75f, 1e-4f);
    spiral.Generate3DSteps();
    // A second call has to replace the first stairs; otherwise there would be 40.
    spiral.Generate3DSteps();
    EXPECT_EQ(spiral.stepsParent->ChildCount(), 20);
    const std::size_t lines = spiral.Outline().size();
    spiral.steps = 0;
    // Each stair adds 12 lines, as many as a box has edges, and 19 more fit the gaps between 20
    // stairs: 259 in all.
    EXPECT_EQ(lines - spiral.Outline().size(), 20u * 12 + 19);
    spiral.Generate3DSteps();
    EXPECT_EQ(spiral.stepsParent->ChildCount(), 0);

    auto& roller = *Templates::Create("events/tower_climb/dice_throw")->GetComponentInChildren<DiceRoller>();
    roller.recordAnimation = false;
    FrameLoop::Run(0.02);
    roller.RollDice();
    Run(0.5);
    EXPECT_TRUE(roller.IsRolling());
    // Nothing was recorded, so there is nothing to save and the result is empty.
    EXPECT_EQ(roller.SaveRecordedAnimation(), "");
}

}  // namespace
