#pragma once
#include "engine/ui/controls.h"

namespace talmo {

// Gives what it stands on the click's sound and haptic.
class ButtonSoundController : public Component, public ClickListener {
    COMPONENT(ButtonSoundController, Component);

    static void OnClickEffect();  // nothing while there is no AudioManager

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnStart() override { btn = GetComponent<Button>(); }

private:
    Ref<Button> btn;
};

}  // namespace talmo
