#pragma once
// A scene's tree as data and as text.
#include <string>
#include <vector>

#include "engine/core/game_object.h"

namespace talmo {

namespace TransformExtension {
inline const std::vector<GameObject*>& GetDirectChildren(const GameObject& transform) { return transform.Children(); }
}

struct TransformNode {
    explicit TransformNode(GameObject& transform, int nodeIndex = 0);
    std::string ToString() const;  // a line for each object, set in by its depth

    Ref<GameObject> transform;
    int nodeIndex;  // depth
    std::vector<TransformNode> childList;
};

}  // namespace talmo
