#pragma once
#include "engine/motion/tween.h"

namespace talmo {

class HomeButton;

// On the home button: keys of the last level that have landed fill its bar, tier by tier.
class QuorellPassButton : public Component {
    COMPONENT(QuorellPassButton, Component);

protected:
    void OnStart() override;
    void OnDisable() override;

private:
    void ReplayProgress(std::function<void()> onDone);

    int keysBefore_ = 0;
    Tween replay_;
};

}  // namespace talmo
