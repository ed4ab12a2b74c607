/*
 * Drives objects, components and scenes through frames and checks which hooks run, in what order,
 * and what refs, copies and lookups give afterwards. A test component writes its hooks into one
 * shared string and may then act from inside them. Reading the string through the fixture also
 * empties it, so an expectation covers just what came since the last read. Several tests set the
 * time scale to 0 to keep physics steps out of the text.
 */
#include "engine/core/listening.h"
#include "engine/core/scene.h"
#include "engine/core/templates.h"
#include "core_test.h"

namespace talmo {
namespace {

std::string calls;  // "name:hook ..." in the order in which they came

class Witness : public Component {
    COMPONENT(Witness, Component);
    FIELD(Ref<GameObject>, friendly);
    FIELD(std::vector<Ref<Witness>>, others);
    FIELD(Signal<>, onCalled);
    FIELD(std::string, heard);
    void Hear(const std::string& what) { heard += what; }
    OPERATION(Hear);

    std::function<void(const std::string&)> during;

protected:
    void OnCreate() override { Say("create"); }
    void OnEnable() override { Say("enable"); }
    void OnStart() override { Say("start"); }
    void OnPhysicsStep() override { Say("physics"); }
    void OnUpdate() override { Say("update"); }
    void OnLateUpdate() override { Say("late"); }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
    void OnAppPause(bool paused) override { Say(paused ? "pause" : "resume"); }
    void OnAppQuit() override { Say("quit"); }

private:
    // The entry is written before during runs, so hooks set off from inside it are listed after
    // the one that caused them.
    void Say(const std::string& hook) {
        calls += Owner().name + ":" + hook + " ";
        if (during) during(hook);
    }
};
DESCRIBE(Witness)

class Objects : public CoreTest {
protected:
    // The string outlives a fixture, and the base destructor's shutdown may still add hooks to it
    // after a test's last read.
    Objects() { calls.clear(); }
    std::string Calls() { return std::exchange(calls, ""); }
    Witness* Make(const char* name, GameObject* parent = nullptr) {
        return GameObject::Create(name, parent)->AddComponent<Witness>();
    }
};

TEST_F(Objects, HooksRunInTheirOrder) {
    Witness* a = Make("a");
    EXPECT_EQ(Calls(), "a:create a:enable ");
    Time::SetScale(0);
    Frames(1);
    EXPECT_EQ(Calls(), "a:start a:update a:late ");
    Time::SetScale(1);
    // The first frame brings 0.0156 s, too little for a step; the second reaches 0.0313 s and runs
    // it before its update.
    Frames(2);  // 2/64 s hold one physics step
    EXPECT_EQ(Calls(), "a:update a:late a:physics a:update a:late ");

    a->Owner().SetActive(false);
    EXPECT_EQ(Calls(), "a:disable ");
    Frames(1);
    EXPECT_EQ(Calls(), "");
    a->Owner().SetActive(true);
    EXPECT_EQ(Calls(), "a:enable ");
    a->SetEnabled(false);
    a->SetEnabled(false);
    EXPECT_EQ(Calls(), "a:disable ");
    // The pause reaches a disabled component too, and destroying it brings no second disable.
    FrameLoop::SetAppPaused(true);
    DestroyNow(&a->Owner());
    EXPECT_EQ(Calls(), "a:pause a:destroy ");
    FrameLoop::SetAppPaused(false);
}

TEST_F(Objects, AnInactiveObjectWaitsForItsFirstShowing) {
    GameObject* hidden = GameObject::Create("hidden");
    hidden->SetActive(false);
    GameObject* child = GameObject::Create("child", hidden);
    child->AddComponent<Witness>();
    Frames(1);
    EXPECT_EQ(Calls(), "");
    hidden->SetActive(true);
    EXPECT_EQ(Calls(), "child:create child:enable ");

    // Never shown: nothing was created, so nothing is destroyed either.
    GameObject* never = GameObject::Create("never");
    never->SetActive(false);
    never->AddComponent<Witness>();
    DestroyNow(never);
    EXPECT_EQ(Calls(), "");
}

TEST_F(Objects, HooksMayHideOrDestroyTheirOwnObject) {
    struct Case {
        const char* hook;
        std::function<void(Witness*)> act;
        const char* expected;
    };
    const auto hide = [](Witness* self) { self->Owner().SetActive(false); };
    const auto destroy = [](Witness* self) { DestroyNow(&self->Owner()); };
    // An empty expected text marks the case that needs a disable from outside to set it off; the
    // others act while being shown or in a frame.
    for (const Case& one : {Case{"enable", hide, "a:enable a:disable "}, {"enable", destroy, "a:enable a:disable a:destroy "},
                            {"start", hide, "a:enable a:start a:disable "}, {"update", destroy, "a:enable a:start a:update a:disable a:destroy "},
                            {"disable", destroy, ""}}) {
        GameObject* object = GameObject::Create("a");
        object->SetActive(false);
        Witness* witness = object->AddComponent<Witness>();
        bool acted = false;
        witness->during = [&](const std::string& hook) {
            // The exchange is reached only when the hook matches, and lets the action happen once
            // even if that hook comes again.
            if (hook == one.hook && !std::exchange(acted, true)) one.act(witness);
        };
        Time::SetScale(0);
        object->SetActive(true);
        if (*one.expected) {
            Frames(2);
            EXPECT_EQ(Calls(), std::string("a:create ") + one.expected) << one.hook;
        } else {
            object->SetActive(false);
            EXPECT_EQ(Calls(), "a:create a:enable a:disable a:destroy ");
        }
        // Has to come inside the loop body: a surviving object's hooks still call during, which
        // refers to locals of this round. What they wrote is then thrown away.
        FrameLoop::Shutdown();
        Calls();
    }
}

TEST_F(Objects, HearOfThingsOnlyWhileTheyShow) {
    Signal<const std::string&> news;
    Witness* witness = Make("a");
    bool hides = false;
    witness->during = [&](const std::string& hook) {
        // Hiding first means that the listening below starts on an object already disabled. It
        // must not take hold: "3" goes unheard and the signal ends up empty.
        if (hook == "enable" && hides) witness->Owner().SetActive(false);
        if (hook == "enable") ListenWhileEnabled(news, witness, &Witness::Hear);
    };
    const auto tell = [&](const std::string& what) {
        // Ends the previous listening, so "-" goes unheard and "2" is heard once, not twice.
        witness->Owner().SetActive(false);
        news("-");
        witness->Owner().SetActive(true);
        news(what);
    };
    tell("1");
    tell("2");
    hides = true;
    tell("3");
    EXPECT_EQ(witness->heard, "12");
    EXPECT_TRUE(news.IsEmpty());
}

TEST_F(Objects, DestroyingAgainInAHookOfTheEndChangesNothing) {
    for (const std::string last : {"disable", "destroy"}) {
        Witness* witness = Make("a");
        Calls();
        witness->during = [&](const std::string& hook) {
            if (hook == last) DestroyNow(&witness->Owner());
        };
        DestroyNow(witness);
        EXPECT_EQ(Calls(), "a:disable a:destroy ");
        Frames(1);  // frees it, once
    }
}

TEST_F(Objects, AnExceptionInAHookEndsThatHookAlone) {
    Make("a")->during = [](const std::string& hook) {
        if (hook == "update") throw std::runtime_error("broken spring");
    };
    Make("b");
    Time::SetScale(0);
    Frames(1);
    EXPECT_EQ(Calls(), "a:create a:enable b:create b:enable a:start b:start a:update b:update a:late b:late ");
    EXPECT_TRUE(Logged("broken spring"));
}

TEST_F(Objects, RefsToTheDestroyedReadAsNull) {
    Ref<Witness> component = Make("a");
    Ref<GameObject> object = &component->Owner();
    // Half a second is 32 frames of 1/64 s: after 1 frame both refs hold, after 41 they read as
    // null.
    Destroy(object, 0.5f);
    Frames(1);
    EXPECT_TRUE(object && component);
    Frames(40);
    EXPECT_FALSE(object || component);
    EXPECT_EQ(object, nullptr);
    Make("b");  // takes the freed place, not the name
    EXPECT_FALSE(object || component);
}

TEST_F(Objects, CopiesPointIntoThemselves) {
    GameObject* original = GameObject::Create("panel");
    // Inactive, so the copy is inactive as well and its refs can be checked before a hook runs.
    original->SetActive(false);
    Witness* inner = Make("inner", original);
    Witness* outside = Make("outside");
    Witness* top = original->AddComponent<Witness>();
    top->friendly = &inner->Owner();
    // One ref into the copied tree, one out of it and one to the holder itself. In the copy the
    // first and last must point to its own parts, while outside stays shared.
    top->others = {inner, outside, top};
    Calls();

    GameObject* copy = Instantiate(*original);
    EXPECT_EQ(copy->name, "panel(Clone)");
    EXPECT_EQ(Calls(), "");
    Witness* copied = copy->GetComponent<Witness>();
    Witness* copiedInner = copy->Find("inner")->GetComponent<Witness>();
    EXPECT_EQ(copied->friendly, &copiedInner->Owner());
    EXPECT_EQ(copied->others, (std::vector<Ref<Witness>>{copiedInner, outside, copied}));
    copy->SetActive(true);
    EXPECT_EQ(Calls(), "panel(Clone):create inner:create panel(Clone):enable inner:enable ");
}

TEST_F(Objects, PlacesFollowTheTree) {
    GameObject* parent = GameObject::Create("parent");
    parent->SetLocalPosition({10, 0, 0});
    parent->SetLocalEuler({0, 90, 0});
    parent->SetLocalScale(2);
    GameObject* child = GameObject::Create("child");
    child->SetLocalPosition({0, 0, 1});
    const auto near = [](Vec3 a, Vec3 b) { return glm::length(a - b) < 1e-4f; };

    // The local numbers are worked out anew: position (-0.5, 0, -5) and scale 0.5 undo the
    // parent's shift, turn and doubling.
    child->SetParent(parent);  // keeps its place in the world
    EXPECT_TRUE(near(child->Position(), {0, 0, 1}));
    EXPECT_TRUE(near(child->WorldScale(), Vec3(1)));
    child->SetParent(nullptr, false);
    // Letting go with false kept those local numbers, so the position is set again. Under the
    // parent (0, 0, 1) doubles to (0, 0, 2), turns to (2, 0, 0) and shifts to (12, 0, 0).
    child->SetLocalPosition({0, 0, 1});
    child->SetParent(parent, false);  // keeps its numbers: one step ahead, where "ahead" now is right
    EXPECT_TRUE(near(child->Position(), {12, 0, 0}));

    for (const Vec3 degrees : {Vec3(0, 0, 350), Vec3(30, 200, 60), Vec3(10, 0, 0), Vec3(350, 20, 0)})
        EXPECT_TRUE(near(QuatToEuler(EulerToQuat(degrees)), degrees)) << degrees.x << " " << degrees.y << " " << degrees.z;
    // Adding 360 to so small a negative angle rounds to exactly 360 in a float, whose steps there
    // are about 0.00003; the result must still stay below 360.
    EXPECT_LT(QuatToEuler(EulerToQuat({0, -1.2e-5f, 0})).y, 360);
    // About z first, then x, then y.
    EXPECT_TRUE(near(EulerToQuat({90, 0, 90}) * Vec3(1, 0, 0), {0, 0, 1}));
    EXPECT_TRUE(near(EulerToQuat({0, 90, 0}) * Vec3(0, 0, 1), {1, 0, 0}));
}

TEST_F(Objects, AreFoundByTypeNameAndTag) {
    Witness* a = Make("a");
    GameObject* hidden = GameObject::Create("hidden", &a->Owner());
    Witness* b = Make("b", hidden);
    hidden->SetActive(false);
    hidden->tag = "box";
    EXPECT_EQ(FindAll(Witness::StaticType(), false).size(), 1u);
    EXPECT_EQ(FindAll(Witness::StaticType(), true).size(), 2u);
    EXPECT_EQ(a->Owner().GetComponentsInChildren<Witness>(true).size(), 2u);
    // The search starts at the object itself, so b finds itself and not a above it.
    EXPECT_EQ(b->GetComponentInParent<Witness>(), b);
    EXPECT_EQ(FindByPath("hidden/b"), nullptr);
    // The object hidden sits below a, so a path need not begin at a root.
    EXPECT_EQ(FindByPath("hidden/b", true), &b->Owner());
    EXPECT_EQ(FindByTag("box"), nullptr);
    hidden->SetActive(true);
    EXPECT_EQ(FindByTag("box"), hidden);
    EXPECT_EQ(FindByPath("b"), &b->Owner());
}

TEST_F(Objects, ASceneEndsBeforeTheNextBegins) {
    Templates::Define("scenes/First", "children: [{old: {Witness: {}}}]");
    Templates::Define("scenes/Second", "children: [{new: {Witness: {}}}, {second: {Witness: {}}}]");
    const auto first = Scenes::Load("First");
    EXPECT_FALSE(first->IsDone());
    Frames(5);
    EXPECT_EQ(Scenes::ActiveName(), "First");
    Witness* kept = Make("kept");
    KeepAcrossScenes(kept->Owner());
    Ref<GameObject> old = FindByPath("old");
    Calls();

    const auto second = Scenes::Load("Second");
    // Holds the load at 0.9 with the old scene still alive through the ten frames that follow.
    second->allowActivation = false;
    Time::SetScale(0);
    Frames(10);
    EXPECT_FLOAT_EQ(second->Progress(), 0.9f);
    EXPECT_TRUE(old);
    kept->SetEnabled(false);
    Calls();
    second->allowActivation = true;
    Frames(1);
    EXPECT_TRUE(second->IsDone());
    EXPECT_FALSE(old);
    // The old scene is gone before the first create, and both new objects are created before
    // either is enabled.
    EXPECT_TRUE(Calls().starts_with("old:disable old:destroy new:create second:create new:enable second:enable new:start"));
    EXPECT_EQ(FindByPath("kept"), &kept->Owner());
}

}  // namespace
}  // namespace talmo
