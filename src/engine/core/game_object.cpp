/*
 * Keeps the tree of objects, their place in space, and the ways to make, copy, find and destroy
 * them. An object is held by exactly one list, its parent's children or its scene's roots, and
 * Siblings picks that list from parent_ and scene_; code that changes either must take the object
 * out first and put it back after. Places are stored relative to the parent, and world matrices
 * are worked out when read. Changes of activity are handed to World.
 */
#include "engine/core/game_object.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/core/cloner.h"
#include "engine/core/world.h"

namespace talmo {

const Type& GameObject::StaticType() {
    static const Type type = [] {
        Type made{};
        made.kind = Kind::Record;
        made.name = "GameObject";
        return made;
    }();
    return type;
}

static const bool registered = RegisterType("GameObject", &GameObject::StaticType);

GameObject* GameObject::Create(std::string name, GameObject* parent) {
    auto* object = new GameObject();
    object->name = std::move(name);
    object->parent_ = parent;
    object->prototype_ = parent && parent->prototype_;
    // The scene must be set before Siblings is asked, since a root is listed in its scene.
    object->AssignScene(parent ? parent->scene_ : &World::Get().active);
    object->Siblings()->push_back(object);
    // Set directly, without telling World: a new object has no components yet that would need to
    // hear of it.
    object->activeInTree_ = !object->prototype_ && (!parent || parent->activeInTree_);
    return object;
}

namespace {
// A copy answers to its template's name too.
bool IsNamed(const GameObject& object, std::string_view name) {
    // "Coin" finds "Coin" and "Coin(Clone)", but neither "Coin2" nor a copy of a copy,
    // "Coin(Clone)(Clone)".
    constexpr std::string_view kCopyMark = "(Clone)";
    return object.name.starts_with(name) &&
        (object.name.size() == name.size() || std::string_view(object.name).substr(name.size()) == kCopyMark);
}
}  // namespace

// --- Tree -----------------------------------------------------------------------------------------

std::vector<GameObject*>* GameObject::Siblings() const {
    // Null for a root without a scene, such as a copy that has not been placed yet.
    return parent_ ? &parent_->children_ : scene_ ? &scene_->roots : nullptr;
}

// Changes only the pointers, down the whole subtree; the lists are left to the caller.
void GameObject::AssignScene(Scene* scene) {
    scene_ = scene;
    for (GameObject* child : children_) child->AssignScene(scene);
}

void GameObject::SetParent(GameObject* parent, bool keepWorldPlacement) {
    if (parent == parent_) return;
    // IsChildOf counts the object itself, so this also refuses an object as its own parent. A loop
    // would make every walk up the tree endless.
    if (parent && parent->IsChildOf(*this)) {
        Log::Error("An object cannot move below itself: " + Path(), this);
        return;
    }
    // Read while the old parent still applies; afterwards the same calls would give the new place.
    Vec3 position = Position(), scale = WorldScale();
    Quat rotation = Rotation();

    // Must come before parent_ changes, or Siblings would name the new list and the old one would
    // keep the object.
    if (auto* siblings = Siblings()) std::erase(*siblings, this);
    parent_ = parent;
    AssignScene(parent ? parent->scene_ : scene_ ? scene_ : &World::Get().active);
    Siblings()->push_back(this);
    // The local values are unchanged, but under another parent they mean another place.
    MarkMoved();
    if (keepWorldPlacement) {
        SetPosition(position);
        SetRotation(rotation);
        Vec3 outer = parent ? parent->WorldScale() : Vec3(1);
        // A world scale of 6 below a parent of 2 becomes a local 3. Where the parent's scale is 0
        // nothing can be divided, and the old local value stays.
        for (int i = 0; i < 3; ++i) scale[i] = outer[i] != 0 ? scale[i] / outer[i] : scale_[i];
        SetLocalScale(scale);
        if (World::Get().onPlaceKept) World::Get().onPlaceKept(*this);
    }
    World::Get().ActivityChanged(*this);
}

GameObject* GameObject::Root() {
    GameObject* root = this;
    while (root->parent_) root = root->parent_;
    return root;
}

int GameObject::SiblingIndex() const {
    auto* siblings = Siblings();
    return siblings ? int(std::find(siblings->begin(), siblings->end(), this) - siblings->begin()) : 0;
}

void GameObject::SetSiblingIndex(int index) {
    auto* siblings = Siblings();
    if (!siblings) return;
    std::erase(*siblings, this);
    // The index counts in the list without the object: moving A to 1 in A, B, C gives B, A, C.
    // Clamping turns a negative index into the first place and a huge one into the last.
    siblings->insert(siblings->begin() + std::clamp(index, 0, int(siblings->size())), this);
}

void GameObject::SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

bool GameObject::IsChildOf(const GameObject& other) const {
    for (const GameObject* object = this; object; object = object->parent_)
        if (object == &other) return true;
    return false;
}

std::string GameObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

GameObject* GameObject::Find(std::string_view path) const {
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (GameObject* child : children_) {
        if (!IsNamed(*child, first)) continue;
        if (slash == path.npos) return child;
        // If the rest of the path is not below this child, the next one of the same name is tried.
        // So "Panel/Close" works with two Panels of which only the second has a Close.
        if (GameObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

GameObject* GameObject::FindDeep(std::string_view wanted) const {
    // All direct children are compared before any is searched deeper, so a near match wins over
    // one buried in an earlier sibling.
    for (GameObject* child : children_)
        if (IsNamed(*child, wanted)) return child;
    for (GameObject* child : children_)
        if (GameObject* found = child->FindDeep(wanted)) return found;
    return nullptr;
}

void GameObject::SetActive(bool active) {
    if (activeSelf_ == active) return;
    activeSelf_ = active;
    World::Get().ActivityChanged(*this);
}

// --- Space ----------------------------------------------------------------------------------------

void GameObject::MarkMoved() {
    // This holds because WorldMatrix refreshes the parents before the child, so a fresh object
    // never has a stale parent. It also means that moveCount_ rises once, however often the object
    // moves before its matrix is read.
    if (worldStale_) return;  // then all below it are stale too
    worldStale_ = true;
    ++moveCount_;
    for (GameObject* child : children_) child->MarkMoved();
}

void GameObject::SetLocalPosition(Vec3 position) {
    if (position == position_) return;
    position_ = position;
    MarkMoved();
}

void GameObject::SetLocalRotation(Quat rotation) {
    if (rotation == rotation_) return;
    rotation_ = rotation;
    MarkMoved();
}

void GameObject::SetLocalScale(Vec3 scale) {
    if (scale == scale_) return;
    scale_ = scale;
    MarkMoved();
}

const Mat4& GameObject::WorldMatrix() const {
    if (worldStale_) {
        // Scaling the columns of the rotation is the same as applying scale first, then rotation;
        // the last column then moves the result into place.
        Mat4 local = glm::mat4_cast(rotation_);
        local[0] *= scale_.x;
        local[1] *= scale_.y;
        local[2] *= scale_.z;
        local[3] = Vec4(position_, 1);
        world_ = parent_ ? parent_->WorldMatrix() * local : local;
        worldStale_ = false;
    }
    return world_;
}

Vec3 GameObject::ToLocal(Vec3 world) const { return Vec3(glm::inverse(WorldMatrix()) * Vec4(world, 1)); }
void GameObject::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }
Quat GameObject::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }
void GameObject::SetRotation(Quat rotation) {
    SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation);
}
// Multiplied axis by axis up the tree; rotations between the parents are not taken into account.
Vec3 GameObject::WorldScale() const { return parent_ ? parent_->WorldScale() * scale_ : scale_; }

// --- Components -----------------------------------------------------------------------------------

Component* GameObject::AddComponent(const Type& type) {
    if (!type.create) throw std::logic_error(type.name + " is not a component that can be made");
    auto* component = static_cast<Component*>(type.create());
    component->owner_ = this;
    components_.push_back(component);
    // Comes last, so that World receives a component that already has its owner and is in the
    // list.
    World::Get().Run(*component);
    return component;
}

// --- Copies, destruction, searches ------------------------------------------------------------------

GameObject* Instantiate(const GameObject& original, GameObject* parent) {
    GameObject* copy = Cloner().Clone(original);
    copy->name += "(Clone)";
    copy->parent_ = parent;
    // The clone has neither parent nor list yet. Parent, scene and list are set in this order
    // because each depends on the one before, and activity comes last since it depends on the
    // parent.
    copy->AssignScene(parent ? parent->scene_ : &World::Get().active);
    copy->Siblings()->push_back(copy);
    World::Get().ActivityChanged(*copy);
    return copy;
}

void Destroy(Object* object, float delay) {
    // World gets the Id and not the pointer, as the object may be gone by the time the delay is
    // over.
    if (object) World::Get().DestroyLater(object->Id(), delay);
}

void DestroyNow(Object* object) {
    // A null object fails both casts, so nothing happens.
    if (auto* component = dynamic_cast<Component*>(object)) World::Get().DestroyComponent(*component);
    else if (auto* whole = dynamic_cast<GameObject*>(object)) World::Get().DestroyObject(*whole);
}

void KeepAcrossScenes(GameObject& object) {
    object.SetParent(nullptr);
    World& world = World::Get();
    // Already kept: adding it again would be needless. Otherwise it leaves its old list before the
    // scene changes, because Siblings finds a root's list through its scene.
    if (object.scene_ == &world.kept) return;
    std::erase(*object.Siblings(), &object);
    object.AssignScene(&world.kept);
    world.kept.roots.push_back(&object);
}

namespace {

void Collect(const GameObject& object, const Type& type, bool includeInactive, std::vector<Component*>& found) {
    // Nothing below an inactive object is active in the tree, so the whole branch can be skipped.
    if (!includeInactive && !object.IsActive()) return;
    for (Component* component : object.Components())
        if (component->GetType().Is(type)) found.push_back(component);
    for (GameObject* child : object.Children()) Collect(*child, type, includeInactive, found);
}

// The first object, depth first, for which test holds.
template <class Test>
GameObject* Search(const std::vector<GameObject*>& objects, bool includeInactive, const Test& test) {
    for (GameObject* object : objects) {
        if (!includeInactive && !object->IsActive()) continue;
        if (test(*object)) return object;
        if (GameObject* found = Search(object->Children(), includeInactive, test)) return found;
    }
    return nullptr;
}

template <class Test>
GameObject* SearchScenes(bool includeInactive, const Test& test) {
    World& world = World::Get();
    // The active scene goes first; kept objects are searched only when it has no match.
    GameObject* found = Search(world.active.roots, includeInactive, test);
    return found ? found : Search(world.kept.roots, includeInactive, test);
}

}  // namespace

std::vector<Component*> FindAll(const Type& type, bool includeInactive) {
    std::vector<Component*> found;
    for (const Scene* scene : {&World::Get().active, &World::Get().kept})
        for (GameObject* root : scene->roots) Collect(*root, type, includeInactive, found);
    return found;
}

GameObject* FindByTag(std::string_view tag) {
    return SearchScenes(false, [&](const GameObject& object) { return object.tag == tag; });
}

GameObject* FindByPath(std::string_view path, bool includeInactive) {
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    GameObject* found = nullptr;
    // The first name may stand anywhere; the rest must follow below it.
    SearchScenes(includeInactive, [&](GameObject& object) {
        // The test answers for the whole path, so a first name without the rest below it lets the
        // search go on. The result is kept in found, because SearchScenes returns the object with
        // the first name, not the one at the end of the path.
        if (!IsNamed(object, first)) return false;
        found = slash == path.npos ? &object : object.Find(path.substr(slash + 1));
        return found && (includeInactive || found->IsActive());
    });
    // The last try may have left an inactive object in found although the test refused it, so the
    // condition is checked again.
    return found && (includeInactive || found->IsActive()) ? found : nullptr;
}

}  // namespace talmo
