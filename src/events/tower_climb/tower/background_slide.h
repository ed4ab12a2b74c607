#pragma once
#include "engine/ui/rect.h"

namespace talmo {

// The sky sinks with the tower, more slowly.
class BackgroundSlide : public Component {
    COMPONENT(BackgroundSlide, Component);
    FIELD(Ref<Rect>, background);
    FIELD(Ref<GameObject>, tower);
    FIELD(float, posYratio) = 15.187f;
    FIELD(Margins, padding);

protected:
    void OnLateUpdate() override {
        if (background && tower) background->SetPosition({background->position.x, tower->LocalPosition().y * posYratio - padding.bottom});
    }
};

}  // namespace talmo
