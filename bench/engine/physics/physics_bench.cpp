// The same bodies and shapes once through the engine and once in a bare Bullet world. Compare within one run.
#include <benchmark/benchmark.h>

#include <btBulletDynamicsCommon.h>

#include "engine/core/frame_loop.h"
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace talmo {

namespace {

// Wider than the 0.5 of an item, so neighbours stand 0.4 apart and touch the floor but not each
// other.
constexpr float kSpacing = 0.9f;

// Fills row after row: index 21 with 20 to a row lies at (0.9, 0.3, 0.9). The height is half an
// item's, so it starts out standing on the floor.
Vec3 PlaceOf(int index, int perRow) {
    return {float(index % perRow) * kSpacing, 0.3f, float(index / perRow) * kSpacing};
}

// Steps of 0.785, about an eighth of a turn, give eight corners at two heights: 16 points.
std::vector<Vec3> Prism() {  // an octagonal one, 0.5 wide and 0.6 high
    std::vector<Vec3> points;
    for (int i = 0; i < 8; ++i)
        for (float y : {-0.3f, 0.3f})
            points.push_back({0.25f * std::cos(float(i) * 0.785f), y, 0.25f * std::sin(float(i) * 0.785f)});
    return points;
}

Body* MakeItem(GameObject* board, Vec3 place, bool kinematic) {
    GameObject* object = GameObject::Create("f.0.0", board);
    object->layer = Layers::Number("Normal");
    object->SetPosition(place);
    auto* shape = object->AddComponent<ConvexCollider>();
    shape->points = Prism();
    auto* body = object->AddComponent<Body>();
    body->SetKinematic(kinematic);
    return body;
}

// Its centre at -0.2 and its height of 0.4 put the top at y = 0. It reaches from -30 to 70 along x
// and z, beyond the largest grid's 40.5.
void MakeFloor() {
    GameObject* floor = GameObject::Create("floor");
    floor->layer = Layers::Number("Board");
    floor->SetPosition({20, -0.2f, 20});
    floor->AddComponent<BoxCollider>()->size = {100, 0.4f, 100};
}

void Awake400Engine(benchmark::State& state) {
    MakeFloor();
    GameObject* board = GameObject::Create("board");
    std::vector<Body*> items;
    for (int i = 0; i < 400; ++i) items.push_back(MakeItem(board, PlaceOf(i, 20), false));
    // Lets the items settle on the floor before the timing.
    for (int i = 0; i < 20; ++i) Physics::Step();
    for (auto _ : state) {
        // Bodies at rest would fall asleep and leave the step with little to do, so they are woken
        // before each one.
        for (Body* item : items) item->Wake();
        Physics::Step();
    }
    FrameLoop::Shutdown();
}

void Awake400Bullet(benchmark::State& state) {
    // Bullet's contact callback is global. The engine's own must not be called for bodies it did
    // not make, so it is taken off here and put back at the end.
    const auto engineCallback = std::exchange(gContactStartedCallback, nullptr);
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
    world.setGravity({0, -9.81f, 0});
    // Bullet takes half extents: this is the same 100 by 0.4 by 100 as in MakeFloor.
    btBoxShape floorShape({50, 0.2f, 50});
    // A mass of 0 makes the body static.
    btRigidBody floor(0, nullptr, &floorShape);
    floor.getWorldTransform().setOrigin({20, -0.2f, 20});
    world.addRigidBody(&floor);
    std::vector<std::unique_ptr<btConvexHullShape>> shapes;
    std::vector<std::unique_ptr<btRigidBody>> items;
    for (int i = 0; i < 400; ++i) {
        auto& shape = shapes.emplace_back(std::make_unique<btConvexHullShape>());
        // With false, the bounds are not worked out again for each point; recalcLocalAabb does it
        // once after the last.
        for (const Vec3& point : Prism()) shape->addPoint({point.x, point.y, point.z}, false);
        shape->recalcLocalAabb();
        shape->setMargin(0.005f);
        btVector3 inertia;
        shape->calculateLocalInertia(1, inertia);
        auto& item = items.emplace_back(std::make_unique<btRigidBody>(1, nullptr, shape.get(), inertia));
        const Vec3 place = PlaceOf(i, 20);
        item->getWorldTransform().setOrigin({place.x, place.y, place.z});
        item->setDamping(0, 0.05f);
        world.addRigidBody(item.get());
    }
    // With 0 substeps, Bullet makes exactly one step of the given length instead of dividing the
    // time up, which matches one Physics::Step.
    for (int i = 0; i < 20; ++i) world.stepSimulation(Time::kPhysicsStep, 0);
    for (auto _ : state) {
        // Resets the sleep timer along with the state; otherwise the time already spent at rest
        // would go on counting.
        for (auto& item : items) item->forceActivationState(ACTIVE_TAG), item->setDeactivationTime(0);
        world.stepSimulation(Time::kPhysicsStep, 0);
    }
    // Shapes and bodies are declared after the world and so are destroyed before it. They have to
    // leave it first, or it would hold dangling pointers.
    for (auto& item : items) world.removeRigidBody(item.get());
    world.removeRigidBody(&floor);
    gContactStartedCallback = engineCallback;
}

// A large level: nearly everything rests until the hole comes near.
void Resting2000Awake60(benchmark::State& state) {
    MakeFloor();
    GameObject* board = GameObject::Create("board");
    std::vector<Body*> awake;
    for (int i = 0; i < 2060; ++i) {
        // The first 60 are dynamic and kept in `awake`, the other 2,000 are kinematic. At 45 to a
        // row, the awake ones fill the first row and a third of the second.
        Body* item = MakeItem(board, PlaceOf(i, 45), i >= 60);
        if (i < 60) awake.push_back(item);
    }
    for (int i = 0; i < 20; ++i) Physics::Step();
    for (auto _ : state) {
        for (Body* item : awake) item->Wake();
        Physics::Step();
    }
    FrameLoop::Shutdown();
}

BENCHMARK(Awake400Engine)->Unit(benchmark::kMicrosecond);
BENCHMARK(Awake400Bullet)->Unit(benchmark::kMicrosecond);
BENCHMARK(Resting2000Awake60)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
