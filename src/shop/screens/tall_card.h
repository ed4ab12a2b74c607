#pragma once
// Few cards on a tall screen grow. A part of one says where it stands, and how large, once its card is as high as `height`.
#include "engine/core/component.h"

namespace talmo {

class PartOfTallCard : public Component {
    COMPONENT(PartOfTallCard, Component);
    FIELD(float, height) = 520;
    FIELD(Vec2, position){0};
    FIELD(float, scale) = 1;

    static void Grow(GameObject& card, float before, float after);  // heights; the parts follow
};

}  // namespace talmo
