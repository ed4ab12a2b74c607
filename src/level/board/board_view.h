#pragma once
#include "engine/core/component.h"

namespace talmo {

// The part of the ground around what the camera shows; objects that come into it are put on the board.
class BoardView : public Component {
    COMPONENT(BoardView, Component);
    struct Area {
        Vec3 min{0}, max{0};
    };
    virtual Area GetMinMaxPos() const = 0;
};

}  // namespace talmo
