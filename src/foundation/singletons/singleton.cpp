/*
 * Keeps one component per singleton class in a slot that the class template owns. Instance() uses
 * a filled slot, then an existing component, and makes a new object last; OnCreate claims the slot
 * and OnDestroy gives it up. Working on Ref<Component> lets all singleton classes share this code,
 * with the cast left to the templates.
 */
#include "foundation/singletons/singleton.h"

namespace talmo {
namespace detail {
namespace {
std::string Describe(const Component& component) {
    return component.Owner().name + " (" + component.GetType().name + ")";
}
}  // namespace

Component& FindOrMakeSingleton(Ref<Component>& slot, const Type& type, bool kept) {
    if (slot) return *slot;
    if (auto found = FindAll(type, true); !found.empty()) slot = found.front();
    if (!slot) {
        slot = GameObject::Create(type.name)->AddComponent(type);
        Log::Info("Make " + Describe(*slot) + (kept ? " dont destroy" : " singleton") + " by Instance called!",
                  &slot->Owner());
    }
    return *slot;
}

void RegisterSceneSingleton(Ref<Component>& slot, Component& self) {
    if (!slot) {
        slot = &self;
        Log::Info("Make " + Describe(self) + " singleton!", &self.Owner());
    } else if (slot != &self) {
        Log::Info("Destroy duplicated singleton " + Describe(self));
        // The whole object goes, along with any other components on it.
        Destroy(&self.Owner());
    }
}

void RegisterKeptSingleton(Ref<Component>& slot, Component& self, bool overrideOld) {
    // A slot that already holds self is no conflict: Instance() may have found this component
    // before its OnCreate ran.
    if (slot && slot != &self) {
        if (!overrideOld) return Destroy(&self.Owner());
        Destroy(&slot->Owner());
    }
    slot = &self;
    Log::Info("Make " + Describe(self) + " dont destroy!", &self.Owner());
    KeepAcrossScenes(self.Owner());
}

void UnregisterKeptSingleton(Ref<Component>& slot, const Component& self, bool overrideOld) {
    const std::string& name = self.Owner().name;
    // Only the holder may empty the slot; a rejected duplicate or a replaced predecessor must
    // leave the current instance in place.
    if (slot == &self) {
        slot = nullptr;
        Log::Info("Destroy old singleton dont destroy instance : " + name + "!");
    } else if (!overrideOld) {
        Log::Info("Destroy duplicated singleton dont destroy: " + name + "!");
    }
}

}  // namespace detail
}  // namespace talmo
