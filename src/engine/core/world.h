#pragma once
// Runs the hooks of all scene objects. Only the engine's own files use this header.
#include <memory>
#include <vector>

#include "engine/core/game_object.h"
#include "engine/core/scene.h"

namespace talmo {

class Scene {
public:
    std::string name;
    std::vector<GameObject*> roots;
};

class World {
public:
    static World& Get();

    Scene active;
    Scene kept{"kept", {}};  // objects that scene changes leave alone
    std::function<void(GameObject&)> onPlaceKept;  // an object has a new parent, but its old place in the world

    // The tree below `object` has become active or inactive: sets the flags, then runs the hooks.
    void ActivityChanged(GameObject& object) { ActivityChanged(std::vector<GameObject*>{&object}); }
    void ActivityChanged(const std::vector<GameObject*>& trees);
    void Run(Component& component);     // created, enabled, queued for its start
    void Disable(Component& component);

    void DestroyLater(ObjectId id, float delay);
    void DestroyObject(GameObject& object);
    void DestroyComponent(Component& component);

    void RunStarts();
    void RunHooks(detail::Hook hook);
    void RunDueDestroys();
    void BuryTheDead();  // frees memory; only between frames' hooks

    std::shared_ptr<SceneLoad> LoadScene(std::string name);
    void AdvanceSceneLoad();
    void DestroyAll();

    void TellPaused(bool paused) { TellAll([=](Component& c) { c.OnAppPause(paused); }); }
    void TellFocus(bool focused) { TellAll([=](Component& c) { c.OnAppFocus(focused); }); }
    void TellQuit() { TellAll([](Component& c) { c.OnAppQuit(); }); }

private:
    void TellAll(const std::function<void(Component&)>& tell);

    struct HookList {
        detail::Hook hook;
        void (Component::*call)();
        std::vector<Component*> components;
    };
    struct Doomed {
        ObjectId id;
        double due;
    };

    void CollectActivityChange(GameObject& object, std::vector<Ref<Component>>& changed);
    void Create(Component& component);
    void Enable(Component& component);
    void EnterScene(GameObject& container);

    std::vector<HookList> hookLists_{{detail::kPhysicsSteps, &Component::OnPhysicsStep, {}},
                                     {detail::kUpdates, &Component::OnUpdate, {}},
                                     {detail::kLateUpdates, &Component::OnLateUpdate, {}}};
    std::vector<Ref<Component>> starting_;
    std::vector<Doomed> doomed_;
    std::vector<Object*> dead_;
    std::shared_ptr<SceneLoad> loading_;
    int loadingFrames_ = 0;
};

template <class Call>
void Guarded(const Object& context, Call&& call) { Guarded(context.GetType().name, call, &context); }

}  // namespace talmo
