/*
 * Exercises pools that hand out copies of a template and take them back for reuse. SpawnPool
 * serves many templates and is found by name through PoolManager, while BubblePool copies a single
 * prefab. The fixture builds one bubble template and one pool. The tests then spawn, return,
 * destroy and thin out copies, and compare the pool's count of copies in use with its count of
 * waiting ones.
 */
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "foundation/pools/pool.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {
namespace {

class Bubble : public Component {
    COMPONENT(Bubble, Component);
};
DESCRIBE(Bubble)
// Shows bubbles of its own whenever it is shown itself.
class Cluster : public Component {
    COMPONENT(Cluster, Component);
    FIELD(Ref<SpawnPool>, pool);
    FIELD(std::vector<Ref<Bubble>>, bubbles);
    // Copies currently taken from the pool, which OnDisable owes back.
    std::vector<Bubble*> shown;

protected:
    void OnEnable() override {
        // Runs when the pool activates a cluster, so Spawn is entered again on the same pool for
        // the bubbles.
        for (auto& bubble : bubbles) shown.push_back(pool->Spawn(*bubble));
    }
    void OnDisable() override {
        // The exchange empties the member before the first Despawn, so the loop walks a list of
        // its own that no nested call can change.
        for (Bubble* bubble : std::exchange(shown, {})) pool->Despawn(bubble);
    }
};
DESCRIBE(Cluster)
class BubblePool : public Pool<Bubble> {
    COMPONENT(BubblePool, Pool<Bubble>);
    FIELD(Ref<Bubble>, prefab);
    const Bubble* Template() const override { return prefab; }
};
DESCRIBE(BubblePool)

class Pools : public testing::Test {
protected:
    Pools() {
        bubble = GameObject::Create("Bubble")->AddComponent<Bubble>();
        // Differs from the origin, so the tests can tell a position kept from the template from
        // one that was reset.
        bubble->Owner().SetLocalPosition({1, 2, 3});
        pool = MakePool("Bubbles");
    }
    ~Pools() override { FrameLoop::Shutdown(); }

    static SpawnPool* MakePool(const std::string& name) {
        GameObject* object = GameObject::Create(name);
        // Kept inactive until the name is set, so that the pool first becomes active under the
        // name by which PoolManager::Get finds it.
        object->SetActive(false);
        auto* made = object->AddComponent<SpawnPool>();
        made->poolName = name;
        object->SetActive(true);
        return made;
    }
    std::vector<Bubble*> SpawnMany(int count, GameObject* parent = nullptr) {
        std::vector<Bubble*> copies;
        for (int i = 0; i < count; ++i) copies.push_back(pool->Spawn(*bubble, parent));
        return copies;
    }

    Bubble* bubble;
    SpawnPool* pool;
};

TEST_F(Pools, UseCopiesAgain) {
    Bubble* copy = pool->Spawn(*bubble);
    // Without a parent the copy goes under the pool's object and keeps the template's local
    // position. Under a given parent, as below, it sits at that parent's origin.
    EXPECT_EQ(copy->Owner().Parent(), &pool->Owner());
    EXPECT_EQ(copy->Owner().LocalPosition(), Vec3(1, 2, 3));
    pool->Despawn(copy);
    EXPECT_FALSE(copy->Owner().IsActiveSelf());
    EXPECT_EQ(pool->DespawnElementCount(), 1);

    GameObject* list = GameObject::Create("List");
    // The waiting copy is used again, so the pool still counts one element in use and not two.
    EXPECT_EQ(pool->Spawn(*bubble, list), copy);
    EXPECT_TRUE(copy->Owner().IsActive());
    EXPECT_EQ(copy->Owner().Parent(), list);
    EXPECT_EQ(copy->Owner().LocalPosition(), Vec3(0));
    EXPECT_EQ(pool->PoolElementCount(), 1);

    pool->Despawn(copy);
    EXPECT_EQ(pool->Spawn(*bubble, Vec3(4, 5, 6), EulerToQuat({0, 90, 0})), copy);
    EXPECT_EQ(copy->Owner().LocalPosition(), Vec3(4, 5, 6));
    EXPECT_NEAR(copy->Owner().LocalEuler().y, 90, 0.01);
}

TEST_F(Pools, KnowTheirCopiesByAnyNameAndRefuseWhatIsNotTheirs) {
    int faults = 0;
    Log::Sink sink([&](const LogLine& line) {
        faults += line.level == LogLevel::Fault && line.text == "Object has been despawn or not in this pool";
    });
    Bubble* copy = pool->Spawn(*bubble);
    // A copy is recognised by what it is and not by its name, so renaming it must not make the
    // pool refuse it.
    copy->Owner().name = "Square 1";
    pool->Despawn(nullptr);
    pool->Despawn(copy);
    EXPECT_EQ(faults, 0);
    // Three refusals follow: a copy already returned, the template itself and a copy of another
    // pool. None may be queued, so one copy is still waiting afterwards.
    pool->Despawn(copy);
    pool->Despawn(bubble);
    pool->Despawn(MakePool("Other")->Spawn(*bubble));
    EXPECT_EQ(faults, 3);
    EXPECT_EQ(pool->DespawnElementCount(), 1);
    EXPECT_EQ(pool->Spawn(*bubble), copy);
}

TEST_F(Pools, AreThinnedOutOneByOne) {
    pool->cullDespawned = true;
    pool->maxDespawned = 2;
    pool->timeDelayDestroy = 1;
    for (Bubble* copy : SpawnMany(5)) pool->Despawn(copy);
    std::vector<int> counts;
    for (int second = 0; second < 5; ++second) {
        counts.push_back(pool->DespawnElementCount());
        // Four frames make 1.04 seconds, just over the delay, so each round destroys one copy
        // until the limit of 2 is reached: 5, 4, 3, 2, 2.
        for (int frame = 0; frame < 4; ++frame) FrameLoop::Run(0.26);
    }
    EXPECT_EQ(counts, (std::vector<int>{5, 4, 3, 2, 2}));
    EXPECT_EQ(pool->Owner().Children().size(), 2u);

    Log::Sink sink([](const LogLine& line) { EXPECT_LT(line.level, LogLevel::Error) << line.text; });
    auto rows = SpawnMany(5);
    pool->Owner().SetActive(false);  // a screen that closes gives its rows back
    // Copies must be accepted while the pool's own object is inactive, without a log line of level
    // Error or above.
    for (Bubble* copy : rows) pool->Despawn(copy);
    EXPECT_EQ(pool->DespawnElementCount(), 5);
}

TEST_F(Pools, ForgetCopiesThatDiedWithTheirParent) {
    pool->cullDespawned = true;
    pool->maxDespawned = 2;
    pool->timeDelayDestroy = 0.1f;
    GameObject* list = GameObject::Create("List");
    auto dying = SpawnMany(4, list);
    auto living = SpawnMany(2);
    // Returned first, these four stand ahead of the living ones in the queue. They stay under the
    // list and die with it, so the pool must get down to its limit of 2 by forgetting them.
    for (Bubble* copy : dying) pool->Despawn(copy);
    for (Bubble* copy : living) pool->Despawn(copy);
    DestroyNow(list);
    for (int frame = 0; frame < 10; ++frame) FrameLoop::Run(0.15);
    EXPECT_EQ(pool->DespawnElementCount(), 2);
    EXPECT_EQ(pool->Owner().Children().size(), 2u);  // no living copy had to go for the dead ones

    GameObject* another = GameObject::Create("List");
    SpawnMany(3, another);
    DestroyNow(another);
    // The two waiting copies and a new one have died while in use. Both calls must step over them,
    // and none may end up among the waiting.
    pool->ActiveElementIsSpawn();
    pool->DespawnAll();
    EXPECT_EQ(pool->PoolElementCount(), 0);
    EXPECT_EQ(pool->DespawnElementCount(), 0);
}

TEST_F(Pools, TakeBackAllAtOnce) {
    auto copies = SpawnMany(3);
    copies[1]->Owner().SetActive(false);
    // A copy switched off by hand still counts as in use, and this call turns it on again.
    pool->ActiveElementIsSpawn();
    EXPECT_TRUE(copies[1]->Owner().IsActive());
    pool->DespawnAll();
    EXPECT_EQ(pool->DespawnElementCount(), 3);
    EXPECT_FALSE(copies[2]->Owner().IsActive());
    EXPECT_EQ(SpawnMany(3), copies);  // oldest first
}

TEST_F(Pools, ServeCopiesThatUseThemToo) {
    int warnings = 0;
    Log::Sink sink([&](const LogLine& line) { warnings += line.level != LogLevel::Info; });
    auto* original = GameObject::Create("Cluster")->AddComponent<Cluster>();
    original->pool = pool;
    // The original became active while its bubble list was empty, so it takes nothing from the
    // pool. Each copy counts as ten elements, itself and nine bubbles, which makes 30 for three
    // clusters.
    for (int i = 0; i < 9; ++i)
        original->bubbles.push_back(GameObject::Create("Bubble" + std::to_string(i))->AddComponent<Bubble>());
    std::vector<Cluster*> clusters;
    for (int i = 0; i < 3; ++i) clusters.push_back(pool->Spawn(*original));
    EXPECT_EQ(pool->PoolElementCount(), 30);
    // Disabling the cluster returns its nine bubbles too: 30 - 10 = 20.
    pool->Despawn(clusters[0]);
    EXPECT_EQ(pool->PoolElementCount(), 20);
    EXPECT_EQ(pool->Spawn(*original), clusters[0]);
    EXPECT_EQ(pool->PoolElementCount(), 30);
    EXPECT_EQ(warnings, 0);
    // Returning a cluster makes it return its bubbles in the middle of the call, so the copies in
    // use shrink while they are being taken back. Each must still be counted once.
    pool->DespawnAll();
    EXPECT_EQ(pool->PoolElementCount(), 0);
    EXPECT_EQ(pool->DespawnElementCount(), 30);
}

TEST_F(Pools, AreFoundByNameUntilTheyGo) {
    EXPECT_EQ(&PoolManager::Get("Bubbles"), pool);
    SpawnPool* newer = MakePool("Bubbles");
    EXPECT_EQ(&PoolManager::Get("Bubbles"), newer);
    DestroyNow(&pool->Owner());  // the older one leaves the newer one in place
    EXPECT_EQ(&PoolManager::Get("Bubbles"), newer);
    DestroyNow(&newer->Owner());
    EXPECT_THROW(PoolManager::Get("Bubbles"), std::out_of_range);
}

TEST_F(Pools, OfOneTemplateQueueTheirCopies) {
    auto* simple = GameObject::Create("Simple")->AddComponent<BubblePool>();
    simple->prefab = bubble;
    // With an inactive template, Spawn(true) has to activate the copy itself.
    bubble->Owner().SetActive(false);
    Bubble* first = simple->Spawn(true);
    Bubble* second = simple->Spawn(false);
    EXPECT_TRUE(first->Owner().IsActive());
    EXPECT_FALSE(second->Owner().IsActive());
    simple->DeSpawnFood(first);
    // A second return must not queue the copy again. Otherwise the queue would hold first, first,
    // second, and the last Spawn below would hand out first twice.
    simple->DeSpawnFood(first);
    simple->DeSpawnFood(second);
    simple->DeSpawnFood(nullptr);
    EXPECT_EQ(simple->Spawn(true), first);
    EXPECT_EQ(simple->Spawn(true), second);
}

}  // namespace
}  // namespace talmo
