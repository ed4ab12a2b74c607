/*
 * Finds the face that points up by turning each face's direction as the die lies and keeping the
 * highest; on a tie the earlier face stays.
 */
#include "events/tower_climb/tower/dice.h"

namespace talmo {

DESCRIBE(Dice)

void Dice::LookUp() {
    const Quat turn = Owner().Rotation();
    float highest = -1;
    for (int i = 0; i < std::ssize(vectorPoints); ++i) {
        const float up = (turn * vectorPoints[std::size_t(i)]).y;
        if (up <= highest) continue;
        highest = up;
        selectedVector = i;
        if (i < std::ssize(vectorValues)) selectedResult = vectorValues[std::size_t(i)];
    }
}

}  // namespace talmo
