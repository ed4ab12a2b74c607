#pragma once
#include "engine/core/component.h"
#include "engine/core/game_object.h"

namespace talmo {

// The hole as it is at each of its levels, side by side before the board, while it is shown.
class CreateMap_ZaduConfig : public Component {
    COMPONENT(CreateMap_ZaduConfig, Component);
    FIELD(Ref<GameObject>, marker);  // a template with the parts Hole, 1 wide, and Label
    FIELD(int, levels) = 8;

    static inline bool IsShown = false;
    void RefreshHoles();
    Vec3 FarCorner() const { return farCorner_; }  // from the origin: where the last one ends

protected:
    void OnEnable() override {
        RefreshHoles();
        IsShown = true;
    }
    void OnDisable() override { IsShown = false; }

private:
    Vec3 farCorner_{0};
};

}  // namespace talmo
