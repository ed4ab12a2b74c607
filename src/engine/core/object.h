#pragma once
// Whatever a scene owns. Everyone else holds a Ref, which reads as null once its object is destroyed.
#include <cstdint>
#include <type_traits>

#include "engine/core/type.h"

namespace talmo {

struct ObjectId {
    std::uint32_t slot = 0;  // 0 is nobody
    std::uint32_t generation = 0;
    bool operator==(const ObjectId&) const = default;
};

class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    ObjectId Id() const { return id_; }
    virtual const Type& GetType() const = 0;

    static bool IsAlive(ObjectId id);
    static Object* Find(ObjectId id);  // null when destroyed

protected:
    void Expire();  // references read null from now on, though the memory lives until the frame has ended

private:
    friend class Cloner;
    ObjectId id_;
    mutable Object* twin_ = nullptr;  // its copy, while it is being copied
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object), id_(object ? object->Id() : ObjectId{}) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return Object::IsAlive(id_) ? object_ : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    template <class U> bool operator==(U* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    template <class U>
    friend Type DescribeType(Ref<U>*);
    T* object_ = nullptr;
    ObjectId id_;
};

namespace detail {
std::string_view ClassNameIn(std::string_view functionSignature);  // "... [with T = talmo::Body]"

// The class by the name it was registered under, so that a header may hold a Ref to a class it only declares.
template <class T>
const Type& ClassByName() {
    static const Type& type = GetRegisteredType(ClassNameIn(__PRETTY_FUNCTION__));
    return type;
}
}  // namespace detail

template <class T>
Type DescribeType(Ref<T>*) {
    Type type = detail::Basic<Ref<T>>(Kind::Ref, "ref");
    type.refGet = [](const void* ref) { return Object::Find(static_cast<const Ref<T>*>(ref)->id_); };
    type.refSet = [](void* ref, Object* target) {
        Ref<T>& into = *static_cast<Ref<T>*>(ref);
        into = nullptr;
        if (!target) return true;
        if (!target->GetType().Is(detail::ClassByName<T>())) return false;
        into.object_ = reinterpret_cast<T*>(target);  // Object is the first base of every component
        into.id_ = target->Id();
        return true;
    };
    type.refTarget = &detail::ClassByName<T>;
    return type;
}

}  // namespace talmo
