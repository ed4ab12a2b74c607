#pragma once
// Where a ball can be on the pinball table, in the units of its field: y grows upwards, (0, 0) is the middle.
#include <vector>

#include "engine/core/math.h"

namespace talmo {

struct TableShape {
    struct Slot {
        RectArea area;
        int point = 1;
    };
    RectArea field;
    float corner = 0;             // radius of the field's upper corners
    float ballRadius = 30;
    Vec2 start{0};                // the ball before the plunger
    float pinRadius = 40;
    std::vector<Vec2> pins;
    std::vector<RectArea> walls;  // upright, their upper end is round
    std::vector<Slot> slots;
    RectArea door;                // closes the lane and rises to the right
    RectArea doorTrigger;         // as soon as the ball is here

    // How far the ball's edge is from a pin's; below 0 they overlap.
    float ToPin(Vec2 ball, std::size_t pin) const { return glm::distance(ball, pins[pin]) - pinRadius - ballRadius; }
};

}  // namespace talmo
