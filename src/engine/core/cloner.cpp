/*
 * Copies a tree of objects in two passes. The first creates the objects and components, copies
 * their fields and leaves in each original a pointer to its twin. The second follows these
 * pointers to turn references and signal bindings from the original's parts to the copy's; targets
 * outside the tree have no twin and stay as they are. The pointers sit in the originals
 * themselves, so they are cleared at the end, or a later clone would meet stale twins.
 */
#include "engine/core/cloner.h"

namespace talmo {

namespace {

// Where the part of a base class lies in its derived one.
std::size_t PlaceOf(const Type& base, const Type& derived) {
    // With C derived from B at offset 16 and B from A at 8, A lies at 24 in C. `base` must be
    // `derived` or one of its ancestors, as the walk ends nowhere else.
    std::size_t place = 0;
    for (const Type* type = &derived; type != &base; type = type->base) place += type->baseOffset;
    return place;
}

}  // namespace

GameObject* Cloner::Clone(const GameObject& original, bool asPrototype, std::vector<const Type*> closer) {
    closer_ = std::move(closer);
    GameObject* copy = CopyTree(original, nullptr, asPrototype);
    // All parts exist now, so references can find their twins.
    for (const Object* part : originals_) {
        auto* from = dynamic_cast<const Component*>(part);
        if (!from) continue;
        auto* to = static_cast<Component*>(from->twin_);
        if (to->GetType().HoldsRefs()) TurnRefs(to->GetType(), reinterpret_cast<char*>(dynamic_cast<void*>(to)));
        for (Component::Binding binding : from->bindings_) {
            if (binding.target && binding.target->twin_) binding.target = binding.target->twin_;
            // The offset counts from the start of the original's class. If a closer class was made
            // instead, the place of that part within it is added; for the same class this adds 0.
            binding.signalOffset += PlaceOf(from->GetType(), to->GetType());
            to->Bind(std::move(binding));
        }
    }
    for (const Object* part : originals_) part->twin_ = nullptr;
    originals_.clear();
    return copy;
}

const Type& Cloner::TypeOfCopy(const Component& original) {
    const Type& type = original.GetType();
    // The first class that fits is taken and struck off the list, so each given class replaces one
    // component at most.
    const auto found = std::find_if(closer_.begin(), closer_.end(), [&](const Type* one) { return one->Is(type); });
    if (found == closer_.end()) return type;
    const Type& closer = **found;
    closer_.erase(found);
    return closer;
}

GameObject* Cloner::CopyTree(const GameObject& original, GameObject* parent, bool asPrototype) {
    auto* copy = new GameObject();
    copy->name = original.name;
    copy->tag = original.tag;
    copy->layer = original.layer;
    copy->position_ = original.position_;
    copy->rotation_ = original.rotation_;
    copy->scale_ = original.scale_;
    copy->activeSelf_ = original.activeSelf_;
    copy->prototype_ = asPrototype;
    copy->parent_ = parent;
    original.twin_ = copy;
    originals_.push_back(&original);

    copy->components_.reserve(original.components_.size());
    for (const Component* from : original.components_) {
        const Type &type = from->GetType(), &copyType = parent ? type : TypeOfCopy(*from);
        auto* to = static_cast<Component*>(copyType.create());
        to->owner_ = copy;
        to->enabled_ = from->enabled_;
        // Only the fields of the original's class are copied; those that a closer class adds keep
        // what its creation gave them.
        CopyFields(type, static_cast<char*>(dynamic_cast<void*>(to)) + PlaceOf(type, copyType),
                   static_cast<const char*>(dynamic_cast<const void*>(from)));
        copy->components_.push_back(to);
        from->twin_ = to;
        originals_.push_back(from);
    }
    copy->children_.reserve(original.children_.size());
    for (const GameObject* child : original.children_)
        copy->children_.push_back(CopyTree(*child, copy, asPrototype));
    return copy;
}

void Cloner::CopyFields(const Type& type, char* to, const char* from) {
    if (type.base) CopyFields(*type.base, to + type.baseOffset, from + type.baseOffset);
    for (const Field& field : type.fields) {
        const Type& fieldType = field.type();
        // A signal's listeners belong to the original, so it is left out here; Clone binds the
        // template's bindings anew.
        if (fieldType.kind != Kind::Signal) fieldType.copy(to + field.offset, from + field.offset);
    }
}

void Cloner::TurnRefs(const Type& type, char* value) {
    if (type.kind == Kind::Ref) {
        Object* target = type.refGet(value);
        if (target && target->twin_) type.refSet(value, target->twin_);
    } else if (type.kind == Kind::Record) {
        if (type.base && type.base->HoldsRefs()) TurnRefs(*type.base, value + type.baseOffset);
        for (const Field& field : type.fields)
            if (field.type().HoldsRefs()) TurnRefs(field.type(), value + field.offset);
    } else if (type.element && type.kind != Kind::Pointer) {  // shared records belong to original and copy alike
        for (std::size_t i = 0, count = type.count(value); i < count; ++i)
            TurnRefs(type.element(), static_cast<char*>(type.at(value, i)));
    }
}

}  // namespace talmo
