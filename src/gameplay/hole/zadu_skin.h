#pragma once
// What the hole wears. Each skin form has a template of its own.
#include "engine/picture/particles.h"

namespace talmo {

class ZaduSkin : public Component {
    COMPONENT(ZaduSkin, Component);
    FIELD(Ref<GameObject>, topZadu);     // turns toward the heading; may be missing
    FIELD(Ref<GameObject>, bottomZadu);
    FIELD(Ref<Particles>, lootRequirementFx);
    FIELD(Ref<Particles>, levelUpFx);    // may be missing
};

namespace ZaduSkinSO {
ZaduSkin* GetZaduSkinPrefab(int form);  // the template; null when none is of that form
}

}  // namespace talmo
