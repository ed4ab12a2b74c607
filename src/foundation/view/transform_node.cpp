/*
 * Copies the tree under an object into nested nodes, depth first, and prints it at four spaces a
 * level; objects attached later don't show up in it.
 */
#include "foundation/view/transform_node.h"

namespace talmo {

TransformNode::TransformNode(GameObject& object, int depth) : transform(&object), nodeIndex(depth) {
    for (GameObject* child : TransformExtension::GetDirectChildren(object)) childList.emplace_back(*child, depth + 1);
}

std::string TransformNode::ToString() const {
    std::string text = std::string(nodeIndex * 4, ' ') + (transform ? transform->name : "");
    for (const TransformNode& child : childList) text += "\n" + child.ToString();
    return text;
}

}  // namespace talmo
