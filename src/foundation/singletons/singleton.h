#pragma once
// Managers of which there is one, reached through Instance() from anywhere on the main thread.
//
//     class HomeUI : public Singleton<HomeUI> {
//         COMPONENT(HomeUI, Singleton<HomeUI>);
//     protected:
//         void OnCreate() override {
//             Singleton::OnCreate();
//             if (!IsInstance()) return;  // a duplicate is on its way out and must start nothing
//             ...
//         }
//     };
#include "engine/core/component.h"

namespace talmo {

namespace detail {
Component& FindOrMakeSingleton(Ref<Component>& slot, const Type& type, bool kept);
void RegisterSceneSingleton(Ref<Component>& slot, Component& self);
void RegisterKeptSingleton(Ref<Component>& slot, Component& self, bool overrideOld);
void UnregisterKeptSingleton(Ref<Component>& slot, const Component& self, bool overrideOld);
}  // namespace detail

// Lives and dies with its scene; the next access after that finds or makes a new one.
template <class T>
class Singleton : public Component {
public:
    static T& Instance() {
        return static_cast<T&>(detail::FindOrMakeSingleton(instance_, T::StaticType(), false));
    }
    // Never looks up or makes one.
    static bool IsNullUnchecked() { return !instance_; }

protected:
    bool IsInstance() const { return instance_.Get() == this; }
    void OnCreate() override { detail::RegisterSceneSingleton(instance_, *this); }
    void OnDestroy() override {
        if (IsInstance()) instance_ = nullptr;
    }

private:
    static inline Ref<Component> instance_;
};

// The first one lives for the whole run; later copies destroy their own objects.
template <class T>
class SingletonDontDestroy : public Component {
public:
    static T& Instance() {
        return static_cast<T&>(detail::FindOrMakeSingleton(instance_, T::StaticType(), true));
    }
    // Never looks up or makes one. Code that runs while things end asks this first.
    static bool IsNull() { return !instance_; }

protected:
    bool IsInstance() const { return instance_.Get() == this; }
    virtual bool OverrideOldInstance() const { return false; }  // true: a newcomer takes over
    void OnCreate() override { detail::RegisterKeptSingleton(instance_, *this, OverrideOldInstance()); }
    void OnDestroy() override { detail::UnregisterKeptSingleton(instance_, *this, OverrideOldInstance()); }

private:
    static inline Ref<Component> instance_;
};

}  // namespace talmo
