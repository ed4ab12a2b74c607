#pragma once
// Lets the knob of a Toggle slide.
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"

namespace talmo {

class SwitchUI : public Component {
    COMPONENT(SwitchUI, Component);
    FIELD(Ref<Toggle>, toggle);
    FIELD(Ref<Graphic>, fill);  // seen while it is on
    FIELD(Ref<Rect>, handle);
    FIELD(Ref<GameObject>, txtOn);
    FIELD(Ref<GameObject>, txtOff);
    FIELD(float, edge) = 8;     // left free beside the knob

protected:
    void OnEnable() override { Show(false); }
    void OnUpdate() override {
        if (toggle->on != shown_) Show(true);
    }

private:
    void Show(bool slides);

    bool shown_ = false;
    Tween slide_;
};

}  // namespace talmo
