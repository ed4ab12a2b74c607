#pragma once
#include "engine/core/component.h"

namespace talmo {

class Text;

// The smoothed frame time over everything, for developers.
class FPSDisplay : public Component {
    COMPONENT(FPSDisplay, Component);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    float deltaTime_ = 0;
    Ref<Text> label_;
};

}  // namespace talmo
