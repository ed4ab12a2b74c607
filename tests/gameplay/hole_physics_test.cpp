// Which items fall into which hole, and how.
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_movement.h"
#include "gameplay/items/items.h"
#include "gameplay/physics/board_cells.h"
#include "gameplay/physics/board_physics.h"

namespace talmo {
namespace {

// Runs real frames of the physics to see which bodies drop through the hole and which stay on the
// board. The fixture gives each test a fresh board and a hole at level 1, and shuts the frame loop
// down afterwards. Item builds the bodies, Outcome steers the hole under one of them and names the
// result, and the remaining tests drive the hole themselves. A test that changes the level sets
// scale and speed together before it moves the hole.
class HolePhysics : public testing::Test {
protected:
    void SetUp() override {
        board = Templates::Create<BoardPhysics>("hole/board");
        board->Build(Rectangle(20, 20));
        hole = Templates::Create<ZaduController>("hole/hole");
        hole->SetScaleZadu(1);
        hole->SetNewSpeed(1);
    }
    void TearDown() override { FrameLoop::Shutdown(); }

    static std::vector<Vec3> Rectangle(int width, int depth) {
        std::vector<Vec3> tiles;
        // Tiles are centred on their coordinates and reach half a unit to each side. A width of 20
        // gives x from -10 to 9, so the board spans -10.5 to 9.5 and is not quite symmetric around
        // the origin.
        for (int x = 0; x < width; ++x)
            for (int z = 0; z < depth; ++z) tiles.push_back({float(x - width / 2), 0, float(z - depth / 2)});
        return tiles;
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(1.0 / 60);
    }
    template <class Shape = CylinderCollider>
    static Body* Item(Vec3 place, float radius, float height) {
        GameObject* object = Templates::Create("items/body");
        object->SetPosition(place);
        auto* shape = object->AddComponent<Shape>();
        // The side is chosen so that the corners lie on a circle of the given radius: 0.2 gives a
        // side of about 0.283, whose half diagonal is 0.2 again. A box and a drum of equal radius
        // thus need the same opening.
        if constexpr (std::is_same_v<Shape, BoxCollider>) {
            const float side = radius * std::sqrt(2.0f);
            shape->size = {side, height, side};
        } else {
            shape->radius = radius;
            // A sphere has no height, and the check leaves the assignment out for it at compile
            // time. Its caller has to pass twice the radius as height, or the centre set next is
            // wrong.
            if constexpr (requires { shape->height; }) shape->height = height;
        }
        // Lifts the shape by half its height, so that the object's position is the middle of its
        // underside and y = 0 means standing on the board.
        shape->center.y = height / 2;
        shape->Refresh();
        return object->GetComponent<Body>();
    }
    static bool Fell(const Body* item) { return item->Owner().Position().y < -2; }

    BoardPhysics* board;
    ZaduController* hole;
};

// The hole drives up to an item and on, as a player would steer it, then waits under it.
std::string Outcome(ZaduController* hole, Body* item, int level) {
    // The scale is the opening's diameter, hence the half.
    const float radius = ZaduConfig::GetScaleByLevel(level) / 2;
    // Gives up after 600 frames, which is ten seconds; a body that falls or is switched off ends
    // the loop sooner.
    for (int frame = 0; frame < 600; ++frame) {
        const Vec3 way = item->Owner().Position() - hole->ZaduGo()->Position();
        if (item->Owner().Position().y < -2 || !item->Owner().IsActive()) return "fell";
        // Height is left out, so a sinking item does not change the steering. Within a tenth of
        // the radius the hole stops instead of hunting back and forth around the item.
        if (std::hypot(way.x, way.z) > 0.1f * radius) hole->Move({way.x, 0, way.z});
        else hole->StopMove();
        FrameLoop::Run(1.0 / 60);
    }
    // A ball that is too large sinks in a little, as it should.
    return item->GetComponent<Collider>()->WorldBounds().Center().y > 0 ? "lies" : "hangs";
}

TEST_F(HolePhysics, WhatFitsFallsAndWhatDoesNotStaysLying) {
    for (const int level : {1, 2, 4, 6, 8, 10, 13}) {
        hole->SetScaleZadu(level);
        hole->SetNewSpeed(level);
        const float radius = ZaduConfig::GetScaleByLevel(level) / 2;
        // The shares are item radius to opening radius: two that fit and one that is a quarter too
        // wide.
        for (const auto& [share, expected] : {std::pair(0.4f, "fell"), {0.8f, "fell"}, {1.25f, "lies"}}) {
            const auto check = [&]<class Shape>(const char* name, float heightShare) {
                // Each check starts five units away, so the item meets a moving edge before the
                // hole stands under it.
                hole->ZaduGo()->SetPosition({-5, 0, 0});
                const float itemRadius = share * radius;
                // A ball is as high as it is wide. The others are capped at 2.5: a skittle of
                // radius 1 would be 4 high and becomes 2.5.
                const float height = std::is_same_v<Shape, SphereCollider>
                                         ? 2 * itemRadius
                                         : std::min(2.5f, heightShare * itemRadius);
                Body* item = Item<Shape>({0, 0, 0.3f * radius}, itemRadius, height);
                EXPECT_EQ(Outcome(hole, item, level), expected)
                    << name << " of " << share << " times the opening at hole level " << level;
                // Removed at once, so that the next item does not meet this one.
                DestroyNow(&item->Owner());
            };
            check.template operator()<CylinderCollider>("drum", 2);
            check.template operator()<CylinderCollider>("skittle", 4);
            check.template operator()<BoxCollider>("box", 2);
            check.template operator()<SphereCollider>("ball", 2);
        }
    }
}

// The hole's way is wider than the board there, and the item's middle lies beyond the edge.
TEST_F(HolePhysics, WhatLiesOverTheEdgeFallsToo) {
    std::vector<Vec3> tiles = Rectangle(20, 20);
    // Cuts the tiles at x 8 and 9 for z from -4 to 4. The edge there is at 7.5, while the board
    // beside the notch still reaches 9.5.
    std::erase_if(tiles, [](Vec3 tile) { return tile.x > 7.5f && std::abs(tile.z) < 5; });
    board->Build(tiles);
    for (const int level : {8, 9, 10, 11}) {
        hole->SetScaleZadu(level);
        hole->SetNewSpeed(level);
        const float radius = ZaduConfig::GetScaleByLevel(level) / 2;
        for (const float over : {0.02f, 0.05f}) {
            hole->ZaduGo()->SetPosition({0, 0, 0});
            Body* item = Item({7.5f + over, 0, 0}, radius / 2, 1);
            item->Owner().AddComponent<ItemInGame_Food>();
            // Held in place, as gravity could otherwise tip it over the edge before the hole
            // arrives.
            item->SetKinematic(true);
            EXPECT_EQ(Outcome(hole, item, level), "fell") << "at hole level " << level << ", " << over << " past the edge";
            DestroyNow(&item->Owner());
        }
    }
}

TEST_F(HolePhysics, CornersAreEmptied) {
    for (const int level : {1, 6, 8, 10, 13}) {
        hole->SetScaleZadu(level);
        hole->SetNewSpeed(level);
        hole->ZaduGo()->SetPosition({5, 0, 5});
        // The corner is at 9.5 on both axes. The box reaches to about 9.39, so it stands wholly on
        // the board, close to both edges.
        Body* item = Item<BoxCollider>({9.25f, 0, 9.25f}, 0.2f, 0.3f);
        for (int frame = 0; frame < 500 && !Fell(item); ++frame) {
            // Keeps pushing diagonally, so the hole is pressed into the corner until the box is
            // gone.
            hole->Move({1, 0, 1});
            Frames(1);
        }
        EXPECT_TRUE(Fell(item)) << "at hole level " << level;
        DestroyNow(&item->Owner());
    }
}

TEST_F(HolePhysics, AStackCollapsesIntoTheHole) {
    hole->SetScaleZadu(3);
    hole->SetNewSpeed(3);
    std::vector<Body*> items;
    for (int i = 0; i < 15; ++i) {
        // Five layers of three. Box 7, for example, stands at x 0 and y 0.8. The sides are about
        // 0.396, so neighbours are 0.024 apart, while the layers touch exactly.
        Body* item = Item<BoxCollider>({0.42f * float(i % 3 - 1), 0.4f * float(i / 3), 0.3f}, 0.28f, 0.4f);
        item->SetKinematic(true);
        items.push_back(item);
    }
    hole->ZaduGo()->SetPosition({-3, 0, 0});
    float fastest = 0;
    int frames = 0;
    for (; frames < 600 && !std::all_of(items.begin(), items.end(), Fell); ++frames) {
        // Drives in from the left and halts once it has reached the middle of the stack.
        if (hole->ZaduGo()->Position().x < 0) hole->Move({1, 0, 0.1f});
        else hole->StopMove();
        Frames(1);
        for (Body* item : items) {
            // The test itself releases the boxes near the hole. The distance includes height, so
            // upper layers may be released later than lower ones.
            if (item->IsKinematic() && glm::distance(item->Owner().Position(), hole->ZaduGo()->Position()) < 2.5f)
                item->SetKinematic(false);
            const Vec3 speed = item->Velocity();
            // Sideways speed counts just for boxes above the board's surface; the fall itself and
            // what happens inside the hole do not matter.
            if (item->Owner().Position().y > 0) fastest = std::max(fastest, std::hypot(speed.x, speed.z));
        }
    }
    // 420 frames are seven seconds, well short of the loop's own limit.
    EXPECT_LT(frames, 420);
    EXPECT_LT(fastest, 4) << "nothing is thrown off";
}

TEST_F(HolePhysics, AnEventsItemIsSeenUprightHoweverItLands) {
    for (float lean : {0.f, 80.f, 170.f}) {
        GameObject* item = Templates::Create("items/event");
        // The items stay on the board from round to round, so the lean also spaces them out: z is
        // 0, 2 and 4.25.
        item->SetPosition({5, 1, lean / 40});
        item->SetEuler({lean, 30, 0});
        Frames(240);
        const GameObject& look = *item->Child(0);
        // Turns the up axis by the look's rotation. A y above 0.999 allows a tilt of about 2.5
        // degrees.
        EXPECT_GT((look.Rotation() * Vec3(0, 1, 0)).y, 0.999f) << lean;
        EXPECT_NEAR(look.Position().y, 0, 0.03f) << lean;
    }
}

}  // namespace
}  // namespace talmo
