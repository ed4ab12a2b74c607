/*
 * Exercises the scene-bound and app-wide singleton bases, the plain singleton object, the event
 * manager and the delayed calls of the coroutine worker. The tests on the shared fixture collect
 * log lines in one list and move time by hand with FrameLoop::Run, so the removal of a duplicate
 * shows only after a frame has run. The fixture shuts the frame loop down after each test, because
 * managers and game objects live outside the test that made them.
 */
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "foundation/singletons/coroutine_worker.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/singletons/singleton_object.h"

namespace talmo {
namespace {

class SceneManager : public Singleton<SceneManager> {
    COMPONENT(SceneManager, Singleton<SceneManager>);
    using Singleton::IsInstance;
};
DESCRIBE(SceneManager)
class KeptManager : public SingletonDontDestroy<KeptManager> {
    COMPONENT(KeptManager, SingletonDontDestroy<KeptManager>);
};
DESCRIBE(KeptManager)
class NewestManager : public SingletonDontDestroy<NewestManager> {
    COMPONENT(NewestManager, SingletonDontDestroy<NewestManager>);
    // Returning true lets a later instance replace the one already held, where KeptManager
    // destroys the later one.
    bool OverrideOldInstance() const override { return true; }
};
DESCRIBE(NewestManager)

class Managers : public testing::Test {
protected:
    ~Managers() override {
        // One test sets the scale to 0, which would otherwise carry over into the tests after it.
        Time::SetScale(1);
        FrameLoop::Shutdown();
    }
    std::vector<std::string> lines;
    // Declared after the list it writes to, so it is destroyed first. Lines logged during the
    // shutdown in the destructor body still find both alive.
    Log::Sink sink{[this](const LogLine& line) { lines.push_back(line.text); }};
};

TEST_F(Managers, OfASceneAreFoundMadeAndGoWithIt) {
    // Has to come before the first Instance(), which makes the manager when there is none.
    EXPECT_TRUE(SceneManager::IsNullUnchecked());
    SceneManager& first = SceneManager::Instance();
    EXPECT_EQ(first.Owner().name, "SceneManager");
    EXPECT_EQ(lines, (std::vector<std::string>{"Make SceneManager (SceneManager) singleton!",
                                               "Make SceneManager (SceneManager) singleton by Instance called!"}));
    Ref<GameObject> copy = GameObject::Create("Copy");
    // The duplicate is refused at once, but its object goes only with the next frame. The Ref then
    // reads as empty, which a raw pointer could not show.
    EXPECT_FALSE(copy->AddComponent<SceneManager>()->IsInstance());
    EXPECT_EQ(lines.back(), "Destroy duplicated singleton Copy (SceneManager)");
    FrameLoop::Run(0.1);
    EXPECT_FALSE(copy);
    EXPECT_EQ(&SceneManager::Instance(), &first);

    DestroyNow(&first.Owner());
    EXPECT_TRUE(SceneManager::IsNullUnchecked());
    GameObject* hidden = GameObject::Create("Hidden");
    hidden->SetActive(false);
    SceneManager* waiting = hidden->AddComponent<SceneManager>();
    // Instance() finds a component on an inactive object rather than making another, and
    // activating that object later must not treat it as its own duplicate.
    EXPECT_EQ(&SceneManager::Instance(), waiting);
    hidden->SetActive(true);
    EXPECT_TRUE(waiting->IsInstance());
}

TEST_F(Managers, OfTheAppKeepTheFirst) {
    GameObject* parent = GameObject::Create("Parent");
    GameObject* first = GameObject::Create("First", parent);
    first->AddComponent<KeptManager>();
    // A kept singleton leaves its parent and becomes a root, so destroying the parent cannot take
    // it along.
    EXPECT_EQ(first->Parent(), nullptr);
    EXPECT_EQ(Scenes::KeptRoots(), std::vector<GameObject*>{first});
    EXPECT_EQ(lines.back(), "Make First (KeptManager) dont destroy!");

    Ref<GameObject> second = GameObject::Create("Second");
    second->AddComponent<KeptManager>();
    FrameLoop::Run(0.1);
    EXPECT_FALSE(second);
    EXPECT_EQ(lines.back(), "Destroy duplicated singleton dont destroy: Second!");
    EXPECT_EQ(&KeptManager::Instance().Owner(), first);
    DestroyNow(first);
    EXPECT_EQ(lines.back(), "Destroy old singleton dont destroy instance : First!");
    EXPECT_TRUE(KeptManager::IsNull());
}

TEST_F(Managers, MayLetTheNewestTakeOver) {
    Ref<GameObject> first = GameObject::Create("First");
    first->AddComponent<NewestManager>();
    GameObject* second = GameObject::Create("Second");
    second->AddComponent<NewestManager>();
    FrameLoop::Run(0.1);
    EXPECT_FALSE(first);
    EXPECT_EQ(&NewestManager::Instance().Owner(), second);
}

TEST(SingletonObject, IsMadeOnce) {
    struct Rules : SingletonObject<Rules> {
        int changed = 0;
    };
    // Rules is local to this test, so nothing else can have made its instance before this check.
    EXPECT_TRUE(Rules::IsNull());
    Rules::Instance().changed = 5;
    EXPECT_FALSE(Rules::IsNull());
    EXPECT_EQ(Rules::Instance().changed, 5);
}

struct CoinUI {
    std::string name;
    std::string* seen;
    void Show(int value) { *seen += name + std::to_string(value) + " "; }
    void Refresh() { *seen += name + "! "; }
};

TEST_F(Managers, EventsReachTheirListenersInOrder) {
    std::string seen;
    CoinUI a{"a", &seen}, b{"b", &seen};
    EventManager& events = EventManager::Instance();
    events.UpdateCoin(1);  // nobody listens
    events.UpdateCurrency.Add(&a, &CoinUI::Show);
    events.UpdateCurrency.Add(&b, &CoinUI::Show);
    events.UpdateCurrency.Add(&a, &CoinUI::Show);
    events.UpdateCoin(2);
    // Takes away the last matching entry only: from a, b, a it leaves a, b, hence "a3 b3 ".
    // Dropping the first would give "b3 a3 ".
    events.UpdateCurrency.Remove(&a, &CoinUI::Show);
    events.UpdateCoin(3);
    EXPECT_EQ(seen, "a2 b2 a2 a3 b3 ");

    seen.clear();
    events.OnChangeMyFrameEvent.Add(&a, &CoinUI::Refresh);
    events.OnChangeMyFrameEvent.Add([] { throw std::runtime_error("broken view"); });
    events.OnChangeMyFrameEvent.Add(&b, &CoinUI::Refresh);
    // An exception from a listener reaches the caller and ends the round, so b is not called.
    EXPECT_THROW(events.OnChangeMyFrame(), std::runtime_error);
    EXPECT_EQ(seen, "a! ");
    events.OnChangeMyFrameEvent.Remove(&a, &CoinUI::Refresh);
    // Removing a listener that is no longer there does nothing.
    events.OnChangeMyFrameEvent.Remove(&a, &CoinUI::Refresh);
    seen.clear();
    EXPECT_THROW(events.OnChangeMyFrame(), std::runtime_error);
    EXPECT_EQ(seen, "");
}

TEST_F(Managers, DelayedCallsRunInRealTimeUnlessStopped) {
    Time::SetScale(0);
    int calls = 0;
    TaskHandle call = CoroutineWorker::DelayInvoke([&] { ++calls; });
    TaskHandle stopped = CoroutineWorker::DelayInvoke([&] { calls += 100; });
    // An empty function is accepted and must not disturb the frames that follow.
    CoroutineWorker::DelayInvoke({});
    FrameLoop::Run(0.4);
    CoroutineWorker::StopWorkerCoroutine(stopped);
    EXPECT_FALSE(stopped);
    CoroutineWorker::StopWorkerCoroutine(stopped);
    EXPECT_EQ(calls, 0);
    // The frames add up to 0.51 and then 1.01 seconds. A count of 1 shows that the call ran once,
    // and that the stopped one, which would add 100, did not.
    FrameLoop::Run(0.11);
    FrameLoop::Run(0.5);
    EXPECT_EQ(calls, 1);
    CoroutineWorker::StopWorkerCoroutine(call);
}

}  // namespace
}  // namespace talmo
