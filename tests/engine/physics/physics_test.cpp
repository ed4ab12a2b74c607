/*
 * Builds small scenes of shapes and bodies, advances the simulation by a set number of steps and
 * compares resting places, reports to listeners and answers to queries with figures that follow
 * from the sizes. Make places an object and gives it a shape, Item adds a body to that, and Floor
 * lays a slab for them to land on. Trigger listeners write to one shared list, which is emptied
 * before each test and between the phases of some. Most tests step the physics directly, about
 * 0.02 seconds at a time; the last goes through the frame loop so that the time scale counts.
 */
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/listeners.h"
#include "engine/physics/physics.h"

namespace talmo {
namespace {

std::vector<std::string> heard;

// Writes each report down as a sentence that begins with the listener's own object, so one contact
// heard by both sides gives two different entries. The order of the list is the order of the
// calls.
class Hears : public TriggerListener {
    COMPONENT(Hears, TriggerListener);
    std::function<void()> onEnter;
    void OnTriggerEnter(Collider& other) override {
        heard.push_back(Owner().name + " enters " + other.Owner().name);
        // Runs after the entry is written, so a callback that throws or switches an object off
        // still leaves its own report in the list.
        if (onEnter) onEnter();
    }
    void OnTriggerExit(Collider& other) override { heard.push_back(Owner().name + " leaves " + other.Owner().name); }
};
DESCRIBE(Hears)

class Bounces : public CollisionListener {
    COMPONENT(Bounces, CollisionListener);
    std::vector<Vec3> normals;
    void OnCollisionEnter(const Collision& hit) override {
        normals.push_back(hit.normal);
        // The mirrored speed is v - 2(v·n)n. For v = (3, 0, 0) and n = (-1, 0, 0) the dot product
        // is -3, the mirrored x is 3 - 6 = -3, and 0.8 of that is -2.4.
        const Vec3 n = hit.normal, v = hit.otherVelocity;
        hit.other.AttachedBody()->SetVelocity(0.8f * (v - 2 * glm::dot(v, n) * n));
    }
};
DESCRIBE(Bounces)

class PhysicsTest : public testing::Test {
protected:
    // The list is global and outlives a test, so entries from one would otherwise count in the
    // next.
    void SetUp() override { heard.clear(); }
    void TearDown() override { FrameLoop::Shutdown(); }

    static void Steps(int count) {
        for (int i = 0; i < count; ++i) Physics::Step();
    }
    // Layer and position are set before the shape is added, so the shape starts out in its final
    // place and layer. Scale, turn and the shape's own fields are left to the caller.
    template <class Shape>
    static Shape* Make(std::string name, Vec3 position, std::string_view layer = "Default") {
        GameObject* object = GameObject::Create(std::move(name));
        object->layer = Layers::Number(layer);
        object->SetPosition(position);
        return object->AddComponent<Shape>();
    }
    // One thick and centred at -0.5, so its top lies at height 0 and a thing at rest has its
    // origin as high as its lower half is tall. It reaches 10 to each side of the middle.
    static BoxCollider* Floor(std::string_view layer = "Default") {
        auto* floor = Make<BoxCollider>("floor", {0, -0.5f, 0}, layer);
        floor->size = {20, 1, 20};
        // Sizes, centres and the trigger flag are plain fields; Refresh follows each change to
        // them in these tests before the next step.
        floor->Refresh();
        return floor;
    }
    // The shape comes first and the body second, on the same object. Without a shape named it is a
    // box, 1 along each side.
    template <class Shape = BoxCollider>
    static Body* Item(std::string name, Vec3 position, std::string_view layer = "Default") {
        return Make<Shape>(std::move(name), position, layer)->Owner().template AddComponent<Body>();
    }
};

TEST_F(PhysicsTest, EveryShapeComesToRestOnItsBase) {
    Floor();
    // Gives the body 200 steps, about 4 seconds, to settle and then returns its height. Items
    // stand 3 apart, so those already at rest are not touched by the next one.
    const auto rest = [](Body* body) {
        Steps(200);
        EXPECT_TRUE(body->IsSleeping()) << body->Owner().name;
        return body->Owner().Position().y;
    };
    EXPECT_NEAR(rest(Item<BoxCollider>("box", {0, 1, 0})), 0.5f, 0.02f);
    EXPECT_NEAR(rest(Item<SphereCollider>("ball", {3, 1, 0})), 0.5f, 0.02f);
    EXPECT_NEAR(rest(Item<CylinderCollider>("drum", {-3, 1, 0})), 0.5f, 0.02f);
    // The capsule is 2 tall, so standing puts its origin at 1; lying down would put it at 0.5.
    Body* upright = Item<CapsuleCollider>("pill", {0, 1.2f, 3});
    upright->SetCenterOfMass({0, -0.9f, 0});  // stands like a skittle with a leaden foot
    EXPECT_NEAR(rest(upright), 1, 0.02f);

    Body* cone = Item<ConvexCollider>("hull", {0, 1, -3});
    auto* hull = cone->GetComponent<ConvexCollider>();
    // A pyramid whose four lower points are at height 0 of the object, so at rest the origin
    // itself is at 0, not half a height above the floor.
    hull->points = {{-0.5f, 0, -0.5f}, {0.5f, 0, -0.5f}, {0.5f, 0, 0.5f}, {-0.5f, 0, 0.5f}, {0, 1, 0}};
    hull->Refresh();
    EXPECT_NEAR(rest(cone), 0, 0.02f) << "its origin is its base";

    // A small flat one that touches down spinning doesn't stay sunk in the floor and spin on for ever.
    Body* coin = Item<CylinderCollider>("coin", {0, 0.05f, 6});
    // A fifth of the height of the drum above, so it should rest at 0.1. It starts at 0.05, with
    // its lower face already below the floor.
    coin->Owner().SetLocalScale({0.4f, 0.2f, 0.4f});
    coin->Owner().SetEuler({3, 0, 1.5f});
    coin->SetAngularVelocity({0, 5, 0});
    EXPECT_NEAR(rest(coin), 0.1f, 0.01f);
}

TEST_F(PhysicsTest, ACrowdFallsNoFasterThanOne) {
    std::vector<Body*> balls;
    for (int i = 0; i < 400; ++i) {  // near one another, but none touches the next
        // Balls 0.4 wide stand 0.46 apart in a 20 by 20 grid, which leaves gaps of 0.06.
        balls.push_back(Item<SphereCollider>("ball", {0.46f * float(i % 20), 50, 0.46f * float(i / 20)}));
        balls.back()->Owner().SetLocalScale(0.4f);
    }
    Steps(25);
    // 25 steps of 0.02 seconds at 9.81 give a speed of 4.905. Anything that slowed balls for being
    // near one another would show here.
    for (const Body* ball : balls) ASSERT_NEAR(ball->Velocity().y, -4.9f, 0.05f);
}

TEST_F(PhysicsTest, WhatGrowsStandsOnItsFoot) {
    Floor();
    // Once with a single box and once with two on the same object, since both must follow a change
    // of scale alike.
    for (const int parts : {1, 2}) {
        Body* plate = Item("plate", {0, 0.1f, 0});
        for (int i = 1; i < parts; ++i) plate->Owner().AddComponent<BoxCollider>();
        for (BoxCollider* part : plate->Owner().GetComponents<BoxCollider>()) {
            // Raises the box by half its height so that its underside lies at the origin. Growing
            // from 0.1 to 0.3 tall then leaves the foot at 0, where a centred box would have to
            // rise from 0.05 to 0.15.
            part->center.y = 0.5f;
            part->Refresh();
        }
        plate->Owner().SetLocalScale({1, 0.1f, 1});
        Steps(50);
        plate->Owner().SetLocalScale({2, 0.3f, 2});
        // Asked between the change of scale and the next step, so a bounds query that took the
        // change as dealt with would leave the body unaware of it.
        plate->GetComponent<Collider>()->WorldBounds();  // a question changes nothing
        Steps(150);
        EXPECT_TRUE(plate->IsSleeping());
        EXPECT_NEAR(plate->Owner().Position().y, 0, 0.01f) << parts << " parts";
        // The next round puts its plate in the same place and would land on this one.
        DestroyNow(&plate->Owner());
    }
}

TEST_F(PhysicsTest, TriggersReportEachBodyOnceToBothSides) {
    auto* zone = Make<BoxCollider>("zone", {0, 0, 0});
    zone->isTrigger = true;
    zone->size = Vec3(2);
    zone->Refresh();
    zone->Owner().AddComponent<Hears>();

    // The shape hangs below the object that has the body; both hear.
    Body* body = GameObject::Create("cart")->AddComponent<Body>();
    body->SetKinematic(true);
    body->Owner().AddComponent<Hears>();
    GameObject* wheel = GameObject::Create("wheel", &body->Owner());
    wheel->AddComponent<SphereCollider>();
    wheel->AddComponent<Hears>();
    Steps(3);
    // Three steps and still one entry for each listener: staying inside is no news. The zone is
    // told of the wheel, which has the shape, and not a second time of the cart.
    EXPECT_EQ(heard, (std::vector<std::string>{"zone enters wheel", "wheel enters zone", "cart enters zone"}));

    heard.clear();
    // The wheel goes along as a child and ends 5 away, well beyond the zone's edge at 1.
    body->Owner().SetPosition({5, 0, 0});  // resting, kinematic and moved by code alone
    Steps(3);
    EXPECT_EQ(heard, (std::vector<std::string>{"zone leaves wheel", "wheel leaves zone", "cart leaves zone"}));
}

TEST_F(PhysicsTest, AnObjectSwitchedOffIsNotReportedAgain) {
    const auto zone = [](std::string name) {
        auto* made = Make<SphereCollider>(std::move(name), {0, 0, 0});
        made->isTrigger = true;
        made->Refresh();
        return made->Owner().AddComponent<Hears>();
    };
    Hears* first = zone("first");
    zone("second");
    Body* item = Item("item", {0, 0, 0});
    item->Owner().AddComponent<Hears>();
    // Switches the item off in the middle of the reports of one step, before its own listener and
    // the second zone have had their turn.
    first->onEnter = [&] { item->Owner().SetActive(false); };
    Steps(2);
    // The entries still to come are dropped, and the second step adds no leaving either.
    EXPECT_EQ(heard, std::vector<std::string>{"first enters item"});

    heard.clear();  // taken from the pool again at the same place, it is news once more
    first->onEnter = nullptr;
    item->Owner().SetActive(true);
    Steps(1);
    // Two zones and two sides make four entries. Their order is left open.
    EXPECT_EQ(heard.size(), 4u);
}

TEST_F(PhysicsTest, AFailingListenerKeepsNothingFromTheOthers) {
    auto* zone = Make<SphereCollider>("zone", {0, 0, 0});
    zone->isTrigger = true;
    zone->Refresh();
    // Throws on each entry, after Hears has written it down, so the zone's own two entries still
    // count.
    zone->Owner().AddComponent<Hears>()->onEnter = [] { throw std::runtime_error("no such sound"); };
    for (const char* name : {"one", "two"}) Item(name, {0, 0, 0})->Owner().AddComponent<Hears>();
    Steps(1);
    // Zone and item each report, for two items: four, though the first report already threw.
    EXPECT_EQ(heard.size(), 4u);

    heard.clear();  // made solid, it reports no more
    zone->isTrigger = false;
    zone->Refresh();
    // Destroyed straight after it stopped being a trigger: the contacts it had as one must not
    // come out as leavings.
    DestroyNow(&zone->Owner());
    Steps(1);
    EXPECT_TRUE(heard.empty());
}

TEST_F(PhysicsTest, ASleeperWakesWhenItIsTouchedAndNotBefore) {
    Floor();
    // Boxes 1 wide with centres 1.05 apart leave a gap of 0.05, so they are close neighbours
    // without touching.
    Body *sleeper = Item("sleeper", {0, 0.5f, 0}), *neighbour = Item("neighbour", {1.05f, 0.5f, 0});
    Steps(50);
    neighbour->SetVelocity({2, 0, 0});  // away from it
    Steps(3);
    EXPECT_FALSE(neighbour->IsSleeping());
    EXPECT_TRUE(sleeper->IsSleeping());
    // At 6 a second, five steps cover up to 0.6, more than the gap and the little way it moved off
    // before.
    neighbour->SetVelocity({-6, 0, 0});
    Steps(5);
    EXPECT_FALSE(sleeper->IsSleeping());
    EXPECT_LT(sleeper->Owner().Position().x, -0.01f);
}

TEST_F(PhysicsTest, LosingItsFloorWakesASleeper) {
    BoxCollider* floor = Floor("Board");
    // Starts with its underside exactly on the floor, so the 150 steps are for falling asleep.
    // Each case below needs a body that sleeps, or it would fall without having been woken.
    const auto resting = [](std::string name, float x) {
        Body* item = Item(std::move(name), {x, 0.5f, 0}, "Normal");
        Steps(150);
        EXPECT_TRUE(item->IsSleeping());
        return item;
    };
    Body* switched = resting("switched", 0);
    // The layer is a plain field written without any call to the body, so the physics has to
    // notice the change by itself while stepping.
    switched->Owner().layer = Layers::Number("Falling");
    Body* stays = resting("stays", 3);
    Steps(50);
    // In 50 steps, one second, a free fall covers about 4.9, so -3 leaves room for a late waking.
    EXPECT_LT(switched->Owner().Position().y, -3);
    EXPECT_NEAR(stays->Owner().Position().y, 0.5f, 0.02f);

    Physics::SetLayersMeet(Layers::Number("Board"), Layers::Number("Normal"), false);
    Steps(50);
    // The table of layers is shared, and the next body needs to land on the same floor again.
    Physics::SetLayersMeet(Layers::Number("Board"), Layers::Number("Normal"), true);
    EXPECT_LT(stays->Owner().Position().y, -3);

    Body* robbed = resting("robbed", 0);
    floor->Owner().SetActive(false);
    Steps(50);
    EXPECT_LT(robbed->Owner().Position().y, -3);

    Body* held = Item("held", {0, 5, 0}, "Normal");
    // No floor is left below it, so nothing but being kinematic holds it up, to the exact height.
    // Let go, it falls nearly 0.8 in 20 steps.
    held->SetKinematic(true);
    Steps(50);
    EXPECT_EQ(held->Owner().Position().y, 5);
    held->SetKinematic(false);
    Steps(20);
    EXPECT_LT(held->Owner().Position().y, 4.5f);
}

TEST_F(PhysicsTest, MovedSceneryTakesNothingAlongAndLetsFallWhatItLeaves) {
    BoxCollider* floor = Floor();
    Body* item = Item("item", {0, 0.5f, 0});
    Steps(150);
    for (int i = 0; i < 20; ++i) {
        // Twenty moves of 0.1 bring the floor's middle to x = 2, with the item still above it.
        floor->Owner().SetPosition(floor->Owner().Position() + Vec3(0.1f, 0, 0));
        Steps(1);
    }
    EXPECT_NEAR(item->Owner().Position().x, 0, 0.01f) << "moved without speed, it drags nothing";
    // The floor now reaches from 1 to 3 and the item from -0.5 to 0.5, so nothing is under it any
    // more.
    floor->Owner().SetLocalScale({0.1f, 1, 1});  // 2 wide at x = 2
    Steps(30);
    EXPECT_LT(item->Owner().Position().y, -0.5f);
}

TEST_F(PhysicsTest, PartsOfABodyFollowTheirOwnObjects) {
    for (const int parts : {1, 2}) {
        Body* body = GameObject::Create("lift")->AddComponent<Body>();
        body->SetKinematic(true);
        std::vector<BoxCollider*> plates;
        for (int i = 0; i < parts; ++i) {
            plates.push_back(Make<BoxCollider>("plate", {10.0f * float(i), 0, 0}));
            plates[i]->Owner().SetParent(&body->Owner());
        }
        // A small box, 0.1 to each side, looks for exactly one shape. No step is taken in this
        // test, so the query itself must see each change of an object's place or scale.
        const auto isAt = [](Vec3 place) { return Physics::OverlapBox(place, Vec3(0.1f), Quat(1, 0, 0, 0)).size() == 1; };
        EXPECT_TRUE(isAt({0, 0, 0}));
        // Four wide, it reaches from -2 to 2 and so covers 1.8, which the plate of 1 did not. The
        // second plate is 10 away and cannot be mistaken for it.
        plates[0]->Owner().SetLocalScale(4);
        EXPECT_TRUE(isAt({1.8f, 0, 0})) << "grown, one of " << parts;
        plates[0]->Owner().SetLocalPosition({0, 5, 0});
        EXPECT_TRUE(isAt({0, 5, 0})) << "moved, one of " << parts;
        DestroyNow(&body->Owner());
    }
}

TEST_F(PhysicsTest, AnImpactTellsTheSpeedFromBeforeIt) {
    auto* wall = Make<BoxCollider>("wall", {2, 0, 0});
    wall->size = {1, 10, 10};
    wall->Refresh();
    auto* bounces = wall->Owner().AddComponent<Bounces>();
    Body* ball = Item<SphereCollider>("ball", {0, 0, 0});
    // Without gravity and damping the ball arrives with exactly the 3 it was given.
    ball->useGravity = false;
    ball->damping = 0;
    ball->GetComponent<SphereCollider>()->Refresh();
    ball->SetVelocity({3, 0, 0});
    // The ball's middle has 1 to go before it touches, about 17 steps. The rest of the 40 would
    // show a second report of the same impact.
    Steps(40);
    ASSERT_EQ(bounces->normals.size(), 1u);
    EXPECT_NEAR(bounces->normals[0].x, -1, 1e-3f);
    // A speed read after the solver had stopped the ball would give about 0 here instead of -2.4.
    EXPECT_NEAR(ball->Velocity().x, -2.4f, 1e-3f);
}

TEST_F(PhysicsTest, AnswersQuestions) {
    auto* box = Make<BoxCollider>("box", {0, 0, 0}, "Normal");
    auto* ball = Make<SphereCollider>("ball", {3, 0, 0}, "Board");
    ball->Owner().SetLocalScale(2);
    const std::uint32_t normal = Layers::Mask(Layers::Number("Normal")), board = Layers::Mask(Layers::Number("Board"));

    EXPECT_EQ(Physics::CastRay({-5, 0, 0}, {1, 0, 0}, 10)->collider, box);
    // With the mask the ray passes through the box to the ball, whose near side is at 2, so it
    // travels 7 from -5. A reach of 6.9 falls just short.
    const auto hit = Physics::CastRay({-5, 0, 0}, {1, 0, 0}, 10, board);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, ball);
    EXPECT_NEAR(hit->distance, 7, 0.01f);
    EXPECT_FALSE(Physics::CastRay({-5, 0, 0}, {1, 0, 0}, 6.9f, board));

    // The second argument is half the size: 0.6 reaches from 0.9 to 2.1 and touches the ball
    // alone, 1.1 from 0.4 to 2.6 and touches both.
    EXPECT_EQ(Physics::OverlapBox({1.5f, 0, 0}, Vec3(0.6f), Quat(1, 0, 0, 0)).size(), 1u);
    EXPECT_EQ(Physics::OverlapBox({1.5f, 0, 0}, Vec3(1.1f), Quat(1, 0, 0, 0)).size(), 2u);
    EXPECT_EQ(Physics::OverlapBox({1.5f, 0, 0}, Vec3(1.1f), Quat(1, 0, 0, 0), normal).size(), 1u);

    const Quat straight(1, 0, 0, 0);
    // Uses the places given here, not those of the objects. The ball's side is at 1.2 - 1 = 0.2
    // and the box's at 0.5, so they overlap by 0.3, and the direction pushes the first shape out
    // of the second.
    const auto overlap = Physics::Penetration(*ball, {{1.2f, 0, 0}, straight}, *box, {{0, 0, 0}, straight});
    ASSERT_TRUE(overlap);
    EXPECT_NEAR(overlap->depth, 0.3f, 0.01f);
    EXPECT_NEAR(overlap->direction.x, 1, 0.01f);
    EXPECT_FALSE(Physics::Penetration(*ball, {{1.6f, 0, 0}, straight}, *box, {{0, 0, 0}, straight}));

    EXPECT_NEAR(ball->WorldRadius(), 1, 1e-5f);
    EXPECT_NEAR(ball->ClosestPoint({0, 0, 0}).x, 2, 1e-3f);
    EXPECT_EQ(box->ClosestPoint({2, 0.25f, 0}), Vec3(0.5f, 0.25f, 0));
    // A point inside is its own closest point.
    EXPECT_EQ(box->ClosestPoint({0.1f, 0, 0}), Vec3(0.1f, 0, 0));
    EXPECT_NEAR(ball->WorldBounds().Size().y, 2, 1e-3f);
    auto* drum = Make<CylinderCollider>("drum", {0, 5, 0});
    drum->Owner().SetEuler({0, 45, 0});
    // Bounds taken from the corners of a turned box around it would be about 1.41 wide.
    EXPECT_NEAR(drum->WorldBounds().Size().x, 1, 0.01f) << "a turned drum is no wider";
}

TEST_F(PhysicsTest, StandsStillWithGameTime) {
    Body* item = Item("item", {0, 5, 0});
    Time::SetScale(0);
    for (int i = 0; i < 10; ++i) FrameLoop::Run(0.02);
    EXPECT_EQ(item->Owner().Position().y, 5);
    Time::SetScale(1);
    for (int i = 0; i < 10; ++i) FrameLoop::Run(0.02);
    // Ten frames make 0.2 seconds, a fall of about 0.2. The allowance covers the difference
    // between stepping and the exact curve.
    EXPECT_NEAR(item->Owner().Position().y, 5 - 9.81f / 2 * 0.04f, 0.05f);
}

}  // namespace
}  // namespace talmo
