#pragma once
// How templates write a picture, mesh or material: by its name, or nothing for none.
#include "engine/core/value.h"

namespace talmo::detail {

template <class T>
Type NamedAsset(std::string name) {
    Type type = Basic<T>(Kind::Custom, std::move(name));
    type.write = [](const void* value) { return Value(static_cast<const T*>(value)->Name()); };
    type.read = [](void* value, const Value& from) {
        const bool none = from.IsNull() || (from.IsText() && from.Text().empty());
        if (!none && (!from.IsText() || !T::Exists(from.Text()))) return false;
        *static_cast<T*>(value) = none ? T() : T::Get(from.Text());
        return true;
    };
    return type;
}

}  // namespace talmo::detail
