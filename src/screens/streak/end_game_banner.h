#pragma once
#include "engine/core/component.h"

namespace talmo {

class WinStreakProgress;

// Stands below the popup that ends a level: the lights of a streak that is lost go out.
class EndGameBannerController : public Component {
    COMPONENT(EndGameBannerController, Component);
    FIELD(Ref<GameObject>, streakBanner);
    FIELD(Ref<WinStreakProgress>, winStreakProgress);

    std::function<void()> OnShowEndGameBanner;  // none: there is nothing to show
    void Show();                                // once, when the popup stands

protected:
    void OnEnable() override;
};

}  // namespace talmo
