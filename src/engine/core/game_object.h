#pragma once
// An object of a scene: a name, a place in the tree and in space, and components.
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class Scene;

class GameObject final : public Object {
public:
    static const Type& StaticType();
    const Type& GetType() const override { return StaticType(); }

    // In the active scene, or below a parent.
    static GameObject* Create(std::string name, GameObject* parent = nullptr);

    std::string name;
    std::string tag;
    int layer = 0;  // layers.h knows their names

    // --- Tree
    GameObject* Parent() const { return parent_; }
    void SetParent(GameObject* parent, bool keepWorldPlacement = true);  // null: a root of its scene
    const std::vector<GameObject*>& Children() const { return children_; }
    int ChildCount() const { return int(children_.size()); }
    GameObject* Child(int index) const { return children_[std::size_t(index)]; }
    GameObject* Root();
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    bool IsChildOf(const GameObject& other) const;  // itself counts
    std::string Path() const;                       // "Home/Play", for messages
    GameObject* Find(std::string_view path) const;  // below this object, "Panel/Close"
    GameObject* FindDeep(std::string_view name) const;
    bool IsPrototype() const { return prototype_; }  // belongs to a loaded template; no hook ever runs

    void SetActive(bool active);
    bool IsActiveSelf() const { return activeSelf_; }
    bool IsActive() const { return activeInTree_; }  // with all its parents

    // --- Space
    Vec3 LocalPosition() const { return position_; }
    void SetLocalPosition(Vec3 position);
    Quat LocalRotation() const { return rotation_; }
    void SetLocalRotation(Quat rotation);
    Vec3 LocalEuler() const { return QuatToEuler(rotation_); }
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(EulerToQuat(degrees)); }
    Vec3 LocalScale() const { return scale_; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }

    Vec3 Position() const { return Vec3(WorldMatrix()[3]); }
    void SetPosition(Vec3 position);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    Vec3 Euler() const { return QuatToEuler(Rotation()); }
    void SetEuler(Vec3 degrees) { SetRotation(EulerToQuat(degrees)); }
    Vec3 WorldScale() const;
    const Mat4& WorldMatrix() const;
    Vec3 ToWorld(Vec3 local) const { return Vec3(WorldMatrix() * Vec4(local, 1)); }
    Vec3 ToLocal(Vec3 world) const;
    // Changes whenever the object's place in the world may have changed since WorldMatrix was last read.
    std::uint32_t MoveCount() const { return moveCount_; }

    // --- Components
    template <class T> T* AddComponent() { return static_cast<T*>(AddComponent(T::StaticType())); }
    Component* AddComponent(const Type& type);
    template <class T> T* GetComponent() const;
    template <class T> std::vector<T*> GetComponents() const;
    template <class T> T* GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    // Itself first, then depth first.
    template <class T> T* GetComponentInChildren(bool includeInactive = false) const;
    template <class T> std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const;
    template <class T> T* GetComponentInParent() const;  // itself first
    const std::vector<Component*>& Components() const { return components_; }

    Scene* GetScene() const { return scene_; }  // null for prototypes

private:
    friend class Component;
    friend class World;
    friend class Cloner;
    friend class TemplateBuilder;
    friend GameObject* Instantiate(const GameObject& original, GameObject* parent);
    friend void KeepAcrossScenes(GameObject& object);
    GameObject() = default;
    ~GameObject() override = default;

    void MarkMoved();
    void AssignScene(Scene* scene);
    std::vector<GameObject*>* Siblings() const;  // the list that holds it

    GameObject* parent_ = nullptr;
    std::vector<GameObject*> children_;
    std::vector<Component*> components_;
    Scene* scene_ = nullptr;

    Vec3 position_{0};
    Quat rotation_{1, 0, 0, 0};
    Vec3 scale_{1};
    mutable Mat4 world_{1};
    mutable bool worldStale_ = true;
    std::uint32_t moveCount_ = 0;

    bool activeSelf_ = true;
    bool activeInTree_ = false;
    bool prototype_ = false;
    bool dying_ = false;
};

// A deep copy, named "...(Clone)"; references inside the original point into the copy.
// A copy of an inactive object runs no hook until it is first shown.
GameObject* Instantiate(const GameObject& original, GameObject* parent = nullptr);
template <class T>
    requires std::is_base_of_v<Component, T>
T* Instantiate(const T& original, GameObject* parent = nullptr);

// At the end of the frame's updates; until then the object lives on. Null is allowed.
void Destroy(Object* object, float delay = 0);
void DestroyNow(Object* object);

// The object becomes a root that scene changes leave alone.
void KeepAcrossScenes(GameObject& object);

// Searches over all loaded scenes.
std::vector<Component*> FindAll(const Type& type, bool includeInactive);
template <class T> T* FindFirst(bool includeInactive = false);
GameObject* FindByTag(std::string_view tag);               // active ones only
GameObject* FindByPath(std::string_view pathOrUniqueName, bool includeInactive = false);

// ---------------------------------------------------------------------------------------------

namespace detail {
template <class T> T* As(Component* component) {
    // The class's own description answers faster than the language; plain interfaces have none.
    if constexpr (requires { requires std::is_same_v<typename T::Self_, T>; })
        return component->GetType().Is(T::StaticType()) ? static_cast<T*>(component) : nullptr;
    else
        return dynamic_cast<T*>(component);
}
}

template <class T> T* GameObject::GetComponent() const {
    for (Component* component : components_)
        if (T* found = detail::As<T>(component)) return found;
    return nullptr;
}
template <class T> std::vector<T*> GameObject::GetComponents() const {
    std::vector<T*> found;
    for (Component* component : components_)
        if (T* fitting = detail::As<T>(component)) found.push_back(fitting);
    return found;
}
template <class T> T* GameObject::GetComponentInChildren(bool includeInactive) const {
    if (!includeInactive && !IsActive() && !prototype_) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (GameObject* child : children_)
        if (T* found = child->GetComponentInChildren<T>(includeInactive)) return found;
    return nullptr;
}
template <class T> std::vector<T*> GameObject::GetComponentsInChildren(bool includeInactive) const {
    if (!includeInactive && !IsActive() && !prototype_) return {};
    std::vector<T*> found = GetComponents<T>();
    for (GameObject* child : children_) {
        std::vector<T*> more = child->GetComponentsInChildren<T>(includeInactive);
        found.insert(found.end(), more.begin(), more.end());
    }
    return found;
}
template <class T> T* GameObject::GetComponentInParent() const {
    for (const GameObject* object = this; object; object = object->parent_)
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}
template <class T> T* Component::GetComponent() const { return owner_->GetComponent<T>(); }
template <class T> T* Component::GetComponentInChildren(bool includeInactive) const {
    return owner_->GetComponentInChildren<T>(includeInactive);
}
template <class T> T* Component::GetComponentInParent() const { return owner_->GetComponentInParent<T>(); }

template <class T>
    requires std::is_base_of_v<Component, T>
T* Instantiate(const T& original, GameObject* parent) {
    return Instantiate(original.Owner(), parent)->template GetComponent<T>();
}
template <class T> T* FindFirst(bool includeInactive) {
    auto found = FindAll(T::StaticType(), includeInactive);
    return found.empty() ? nullptr : static_cast<T*>(found.front());
}

}  // namespace talmo
