#pragma once
#include "engine/core/component.h"

namespace talmo {

// The banner ad makes room while this is shown: `HideBannerTemp:` in a popup that fills the screen.
class HideBannerTemp : public Component {
    COMPONENT(HideBannerTemp, Component);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool isBannerShowing_ = false;
};

}  // namespace talmo
