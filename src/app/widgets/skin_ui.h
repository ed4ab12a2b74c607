#pragma once
#include "engine/core/component.h"

namespace talmo {

class Stage;
class ZaduSkin;

// The hole in one of its skins, as a part of a screen. `app/skin` is a still picture, `app/live_skin` moves.
class SkinUI : public Component {
    COMPONENT(SkinUI, Component);
    FIELD(Ref<Stage>, stage);
    FIELD(Ref<GameObject>, ground);   // in which it is; one unit is the opening's radius
    FIELD(float, share) = 0.27f;      // of the width that the opening's radius takes

    void Show(int form);
    ZaduSkin* Skin() const { return skin_.Get(); }

protected:
    void OnLateUpdate() override;

private:
    int form_ = -1;
    float width_ = 0;
    Ref<ZaduSkin> skin_;
};

}  // namespace talmo
