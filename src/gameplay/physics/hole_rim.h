#pragma once
// The floor that an item at the hole stands on in place of the board: wide boxes around a round opening. It goes
// wherever the hole goes, and takes nothing along.
#include "engine/core/component.h"

namespace talmo {

class HoleRim : public Component {
    COMPONENT(HoleRim, Component);

    void Place(Vec3 center, float radius);

protected:
    void OnCreate() override;

private:
    std::vector<GameObject*> sides_;
    float radius_ = 0;
};

}  // namespace talmo
