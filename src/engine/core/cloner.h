#pragma once
#include <vector>

#include "engine/core/game_object.h"

namespace talmo {

// Copies an object tree. References inside the original point into the copy; no hook runs yet.
class Cloner {
public:
    // `closer`: classes that take the place of the top object's component of the class from which they derive.
    GameObject* Clone(const GameObject& original, bool asPrototype = false, std::vector<const Type*> closer = {});

private:
    const Type& TypeOfCopy(const Component& original);
    GameObject* CopyTree(const GameObject& original, GameObject* parent, bool asPrototype);
    void CopyFields(const Type& type, char* to, const char* from);
    void TurnRefs(const Type& type, char* value);

    std::vector<const Object*> originals_;
    std::vector<const Type*> closer_;
};

}  // namespace talmo
