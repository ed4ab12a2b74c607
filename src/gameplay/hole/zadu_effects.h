#pragma once
#include "engine/core/component.h"

namespace talmo {

class ZaduSkin;

// Every effect that sits on the hole.
class ZaduEffects : public Component {
    COMPONENT(ZaduEffects, Component);

    void TakeFrom(ZaduSkin& skin);  // a new skin brings effects of its own
    void HideExplosion();
};

}  // namespace talmo
