#pragma once
#include "engine/ui/rect.h"

namespace talmo {

// Where the middle of something on any canvas lies for the children of `parent`, which may stand on another one.
inline Vec3 PlaceIn(const GameObject& parent, const GameObject& target) {
    Rect *in = Rect::Of(parent), *from = Rect::Of(target);
    return in && from ? Vec3(in->FromScreen(from->ToScreen(from->Area().Center())), 0) : parent.ToLocal(target.Position());
}

}  // namespace talmo
