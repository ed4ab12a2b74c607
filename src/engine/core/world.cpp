/*
 * Carries components through their lives: a change of activity creates, enables or disables them,
 * per-frame lists call those that run, and destruction expires them first and frees them later.
 * Hooks may call back into this code, so flags are set before a hook runs and lists are walked by
 * index, by Ref or from a copy. The hook lists hold bare pointers, which last because BuryTheDead
 * cleans those lists before it frees memory. A scene load moves one step with each
 * AdvanceSceneLoad and ends in EnterScene.
 */
#include "engine/core/world.h"

#include "engine/core/cloner.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"

namespace talmo {

World& World::Get() {
    static World* world = new World;
    return *world;
}

// --- Activity -------------------------------------------------------------------------------------

void World::CollectActivityChange(GameObject& object, std::vector<Ref<Component>>& changed) {
    bool active = object.activeSelf_ && !object.prototype_ && (!object.parent_ || object.parent_->activeInTree_);
    // Activity rests on the object's own flags and its parent's result, so where nothing changes
    // here, nothing below changes either.
    if (active == object.activeInTree_) return;
    object.activeInTree_ = active;
    for (Component* component : object.components_) changed.push_back(component);
    for (GameObject* child : object.children_) CollectActivityChange(*child, changed);
}

void World::ActivityChanged(const std::vector<GameObject*>& trees) {
    std::vector<Ref<Component>> changed;
    // The flags of all trees are set before the first hook runs, so no hook sees them half done.
    for (GameObject* tree : trees) CollectActivityChange(*tree, changed);
    // Any of these hooks may hide, show or destroy what comes later in the list, so each step looks again.
    for (const auto& component : changed)
        if (component && component->Owner().IsActive()) Create(*component);
    for (const auto& component : changed) {
        if (!component) continue;
        if (component->Owner().IsActive()) {
            Enable(*component);
        } else {
            Disable(*component);
            // OnDisable may have destroyed it. Tasks stop because the owner is inactive; Disable
            // by itself leaves them running.
            if (component) component->StopAllTasks();
        }
    }
}

void World::Create(Component& component) {
    if (component.created_) return;
    component.created_ = true;
    Guarded(component, [&] { component.OnCreate(); });
}

void World::Enable(Component& component) {
    if (component.running_ || !component.enabled_ || !component.Owner().IsActive()) return;
    component.running_ = true;
    // Turned off and on again before its start, a component stands here twice; RunStarts skips the
    // second entry, as started_ is set by then.
    if (!component.started_) starting_.push_back(&component);
    std::uint8_t hooks = component.GetType().hooks;
    for (HookList& list : hookLists_) {
        // A component disabled and enabled again before the list's next run is still listed; its
        // bit in listedHooks_ prevents a second entry and so a second call per run.
        if (!(hooks & list.hook) || component.listedHooks_ & list.hook) continue;
        component.listedHooks_ |= list.hook;
        list.components.push_back(&component);
    }
    Guarded(component, [&] { component.OnEnable(); });
}

void World::Run(Component& component) {
    if (!component.Owner().IsActive()) return;
    Create(component);
    // OnCreate may have destroyed the component; its memory lasts until BuryTheDead, so its id can
    // still be asked.
    if (Object::IsAlive(component.Id())) Enable(component);
}

void World::Disable(Component& component) {
    if (!component.running_) return;
    component.running_ = false;  // its per-frame lists drop it when they next run
    detail::StopListening(component);
    Guarded(component, [&] { component.OnDisable(); });
}

// --- Frames ---------------------------------------------------------------------------------------

void World::RunStarts() {
    // A start hook may show further objects; those start in this same round.
    for (std::size_t i = 0; i < starting_.size(); ++i) {
        // A copy, because a start hook can make starting_ grow and move its entries.
        Ref<Component> component = starting_[i];
        if (!component || !component->running_ || component->started_) continue;
        component->started_ = true;
        Guarded(*component, [&] { component->OnStart(); });
    }
    starting_.clear();
}

void World::RunHooks(detail::Hook hook) {
    HookList& list = *std::find_if(hookLists_.begin(), hookLists_.end(), [&](auto& l) { return l.hook == hook; });
    auto& components = list.components;
    // Entries that still run move to the front during the walk. Say A, B, C are listed, B has
    // stopped and a hook adds D: kept ends at 2, index 2 is erased, and A, C, D remain. D gets its
    // first call in the next run.
    std::size_t kept = 0, count = components.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = components[i];
        if (component->running_) {
            if (component->started_) Guarded(*component, [&] { (component->*list.call)(); });
            components[kept++] = component;
        } else {
            component->listedHooks_ &= ~hook;
        }
    }
    // Those that came while the list ran stand behind the old end.
    components.erase(components.begin() + kept, components.begin() + count);
}

// --- Destruction ----------------------------------------------------------------------------------

void World::DestroyLater(ObjectId id, float delay) { doomed_.push_back({id, Time::Now() + delay}); }

void World::RunDueDestroys() {
    // Taken out first, so an entry that a hook adds through DestroyLater waits for the next call,
    // even with no delay.
    std::vector<Doomed> doomed = std::move(doomed_);
    doomed_.clear();
    for (const Doomed& one : doomed) {
        if (one.due > Time::Now()) doomed_.push_back(one);
        else if (Object* object = Object::Find(one.id)) DestroyNow(object);
    }
}

void World::DestroyComponent(Component& component) {
    // Either hook may destroy the component or its owner once more; each of them still runs once.
    component.enabled_ = false;
    // With enabled_ off, Enable turns the component away if a hook shows the object again.
    Disable(component);
    if (std::exchange(component.created_, false)) Guarded(component, [&] { component.OnDestroy(); });
    // If OnDestroy destroyed the owner, the inner call has finished this component already; going
    // on would put it into dead_ twice and delete it twice.
    if (!Object::IsAlive(component.Id())) return;
    component.StopAllTasks();  // also those that a hook has just started
    std::erase(component.owner_->components_, &component);
    component.Expire();
    dead_.push_back(&component);
}

void World::DestroyObject(GameObject& object) {
    if (object.dying_) return;
    object.dying_ = true;
    object.SetActive(false);
    while (!object.components_.empty()) DestroyComponent(*object.components_.front());
    // Takes the first child anew each time, because hooks may change the list. A dying child
    // returns at once without leaving it, so without the erase below the loop would not end.
    while (!object.children_.empty()) {
        GameObject* child = object.children_.front();
        DestroyObject(*child);
        std::erase(object.children_, child);  // one that is already being destroyed further up the stack
    }
    if (object.parent_) std::erase(object.parent_->children_, &object);
    else if (object.scene_) std::erase(object.scene_->roots, &object);
    object.Expire();
    dead_.push_back(&object);
}

void World::BuryTheDead() {
    if (dead_.empty()) return;
    // These lists hold bare pointers, so the dead must leave them before the memory goes;
    // starting_ holds Refs instead.
    for (HookList& list : hookLists_)
        std::erase_if(list.components, [](Component* component) { return !Object::IsAlive(component->Id()); });
    std::vector<Object*> dead = std::move(dead_);
    dead_.clear();
    for (Object* object : dead) delete object;
}

// --- Scenes ---------------------------------------------------------------------------------------

std::shared_ptr<SceneLoad> World::LoadScene(std::string name) {
    loading_ = std::make_shared<SceneLoad>();
    loading_->name_ = std::move(name);
    loadingFrames_ = 0;
    return loading_;
}

void World::AdvanceSceneLoad() {
    if (!loading_) return;
    auto load = loading_;
    switch (++loadingFrames_) {
        case 1: load->progress_ = 0.1f; return;
        case 2:
            Templates::Get("scenes/" + load->name_);
            load->progress_ = 0.9f;
            return;
    }
    // Reached from the third call on; until activation is allowed, each call ends here and the old
    // scene stays.
    if (!load->allowActivation) return;
    // Cleared before the hooks of either scene run, so a load that one of them begins is not lost.
    loading_ = nullptr;
    while (!active.roots.empty()) DestroyObject(*active.roots.front());
    active.name = load->name_;
    EnterScene(Templates::Get("scenes/" + load->name_));
    load->progress_ = 1;
    load->done_ = true;
}

void World::DestroyAll() {
    loading_ = nullptr;
    for (Scene* scene : {&active, &kept})
        while (!scene->roots.empty()) DestroyObject(*scene->roots.front());
    active.name.clear();
    doomed_.clear();
    starting_.clear();
    BuryTheDead();
}

void World::TellAll(const std::function<void(Component&)>& tell) {
    std::vector<Ref<Component>> components;
    for (Component* component : FindAll(Component::StaticType(), false)) components.push_back(component);
    for (const auto& component : components)
        if (component && component->created_) Guarded(*component, [&] { tell(*component); });
}

void World::EnterScene(GameObject& container) {
    GameObject* copy = Cloner().Clone(container);
    std::vector<GameObject*> roots = std::move(copy->children_);
    copy->children_.clear();
    delete copy;
    for (GameObject* root : roots) {
        root->parent_ = nullptr;
        root->AssignScene(&active);
    }
    // Set before the hooks run, so they find the new roots through Scenes::Roots. The former list
    // is overwritten and must be empty by now.
    active.roots = roots;
    ActivityChanged(roots);
}

namespace Scenes {
std::shared_ptr<SceneLoad> Load(std::string name) { return World::Get().LoadScene(std::move(name)); }
std::string ActiveName() { return World::Get().active.name; }
const std::vector<GameObject*>& Roots() { return World::Get().active.roots; }
const std::vector<GameObject*>& KeptRoots() { return World::Get().kept.roots; }
}  // namespace Scenes

}  // namespace talmo
