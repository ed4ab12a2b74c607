#pragma once
// A die that tells which of its faces points up.
#include "engine/core/component.h"

namespace talmo {

ENUM(SideResults, Red, Green, White, Black, Yellow, Purple)

class Dice : public Component {
    COMPONENT(Dice, Component);
    // By face, from 1 on, as the die is modelled: 1 lies above, 2 towards the player, 3 to the right.
    FIELD(std::vector<Vec3>, vectorPoints) = {{0, 1, 0}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, -1, 0}};
    FIELD(std::vector<SideResults>, vectorValues) = {SideResults::Red, SideResults::Green, SideResults::White,
                                                     SideResults::Black, SideResults::Yellow, SideResults::Purple};

    int selectedVector = 0;
    SideResults selectedResult = SideResults::Red;

    void LookUp();  // brings both up to date now

protected:
    void OnUpdate() override { LookUp(); }
};

}  // namespace talmo
