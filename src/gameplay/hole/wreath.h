#pragma once
#include "engine/core/component.h"

namespace talmo {

// Copies of its only child in a circle on the ground, each turned outwards.
class Wreath : public Component {
    COMPONENT(Wreath, Component);
    FIELD(int, count) = 8;
    FIELD(float, radius) = 1.2f;
    FIELD(float, start) = 0;             // degrees from the far side, clockwise
    FIELD(float, turn) = 0;              // of each piece against the one before, besides the circle's own
    FIELD(std::vector<Color>, colors);   // by turns

protected:
    void OnCreate() override;
};

}  // namespace talmo
