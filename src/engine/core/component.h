#pragma once
// Behaviour of a scene object.
//
//     class Spinner : public Component {
//         COMPONENT(Spinner, Component);
//         FIELD(float, degreesPerSecond) = 90;
//         OPERATION(Reverse);
//         void OnUpdate() override;
//     };
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/signal.h"
#include "engine/core/task.h"

namespace talmo {

class GameObject;

class Component : public Object {
public:
    static const Type& StaticType();
    const Type& GetType() const override { return StaticType(); }

    GameObject& Owner() const { return *owner_; }

    // Its own switch; hooks run only while it is enabled on an object active in the tree.
    bool enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return running_; }

    // Refused with a log line when the owner is inactive. Destroying or deactivating the owner ends it.
    TaskHandle StartTask(Task task);
    void StopAllTasks();

    template <class T> T* GetComponent() const;
    template <class T> T* GetComponentInChildren(bool includeInactive = false) const;
    template <class T> T* GetComponentInParent() const;

protected:
    // In this order. Created: once, at once inside AddComponent, or at the first activation of an inactive object.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}        // once, before the first frame
    virtual void OnPhysicsStep() {}  // every 0.02 s of game time
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}   // after all updates of the frame
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    virtual void OnAppPause(bool paused) { (void)paused; }
    virtual void OnAppFocus(bool focused) { (void)focused; }
    virtual void OnAppQuit() {}

private:
    friend class GameObject;
    friend class World;
    friend class Cloner;
    friend class TaskRunner;
    friend class TemplateBuilder;

    // What a template bound to a signal of this component. Copies are bound to their own parts.
    struct Binding {
        std::size_t signalOffset;
        const Type* signalType;
        Ref<Object> target;
        const Operation* operation;
        std::string argument;
    };
    void Bind(Binding binding);

    GameObject* owner_ = nullptr;
    std::vector<Binding> bindings_;
    bool enabled_ = true;
    bool running_ = false;   // between OnEnable and OnDisable
    bool created_ = false;
    bool started_ = false;
    bool hasTasks_ = false;
    std::uint8_t listedHooks_ = 0;  // per-frame lists that hold it
};

namespace detail {
// An operation takes nothing, or one text, number or boolean that the template gives.
template <class C> void CallOperation(void (C::*method)(), C& target, const std::string&) { (target.*method)(); }
template <class C, class A>
void CallOperation(void (C::*method)(A), C& target, const std::string& argument) {
    using Plain = std::decay_t<A>;
    if constexpr (std::is_same_v<Plain, std::string>) (target.*method)(argument);
    else if constexpr (std::is_same_v<Plain, bool>) (target.*method)(argument == "true" || argument == "1");
    else if constexpr (std::is_floating_point_v<Plain>) (target.*method)(Plain(std::strtod(argument.c_str(), nullptr)));
    else (target.*method)(Plain(std::strtoll(argument.c_str(), nullptr, 10)));
}
template <class T> constexpr auto Maker() -> Object* (*)() {
    if constexpr (std::is_abstract_v<T>) return nullptr;
    else return []() -> Object* { return new T(); };
}
enum Hook : std::uint8_t { kUpdates = 1, kLateUpdates = 2, kPhysicsSteps = 4 };
}  // namespace detail
}  // namespace talmo

// Names the class for templates and searches, and lets its fields follow. Leaves the class at `public:`.
// The class must be known by this name in the whole game. Its .cpp says DESCRIBE(Self), once and at the level of
// the class itself; without that line the linker misses Self::StaticType().
#define COMPONENT(Self, Base)                             \
public:                                                   \
    using Self_ = Self;                                   \
    using Base_ = Base;                                   \
    enum { kFirstMember_ = __COUNTER__ };                 \
    static void DescribeMember_(::talmo::MemberSlot<-1>); \
    static const ::talmo::Type& StaticType();             \
    const ::talmo::Type& GetType() const override { return StaticType(); }

#define DESCRIBE(Self)                                                                                   \
    const ::talmo::Type& Self::StaticType() {                                                            \
        static const ::talmo::Type type = [] {                                                           \
            ::talmo::Type made = ::talmo::detail::MakeRecord<Self, Base_>(#Self);                        \
            made.create = ::talmo::detail::Maker<Self>();                                                \
            using Hook = void (::talmo::Component::*)();                                                 \
            made.hooks =                                                                                 \
                (std::is_same_v<decltype(&Self::OnUpdate), Hook> ? 0 : ::talmo::detail::kUpdates) |          \
                (std::is_same_v<decltype(&Self::OnLateUpdate), Hook> ? 0 : ::talmo::detail::kLateUpdates) |  \
                (std::is_same_v<decltype(&Self::OnPhysicsStep), Hook> ? 0 : ::talmo::detail::kPhysicsSteps); \
            return made;                                                                                 \
        }();                                                                                             \
        return type;                                                                                     \
    }                                                                                                    \
    [[maybe_unused]] static const bool described##Self = ::talmo::RegisterType(#Self, &Self::StaticType);

// A method that templates may bind to a signal. It takes nothing or one text, number or boolean.
#define OPERATION(method)                                                                          \
    template <class = void>                                                                        \
    static ::talmo::Operation DescribeMember_(::talmo::MemberSlot<__COUNTER__ - kFirstMember_ - 1>) { \
        return {#method, [](::talmo::Object& target, const std::string& argument) {                \
                    ::talmo::detail::CallOperation(&Self_::method, static_cast<Self_&>(target), argument); \
                }};                                                                                \
    }                                                                                              \
    static_assert(true)

#include "engine/core/game_object.h"
