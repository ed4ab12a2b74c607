#pragma once
#include <vector>

#include "engine/core/game_object.h"

namespace talmo {

// Copies an object tree. References inside the original point into the copy; no hook runs yet.
class Cloner {
public:
    GameObject* Clone(const GameObject& original, bool asPrototype = false);

private:
    GameObject* CopyTree(const GameObject& original, GameObject* parent, bool asPrototype);
    void CopyFields(const Type& type, char* to, const char* from);
    void TurnRefs(const Type& type, char* value);

    std::vector<const Object*> originals_;
};

}  // namespace talmo
