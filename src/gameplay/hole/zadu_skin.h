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

struct ZaduSkinPrefab {
    RECORD(ZaduSkinPrefab)
    FIELD(int, form) = 0;
    FIELD(Ref<ZaduSkin>, zaduSkin);  // a template
};

struct ZaduSkinSO {
    RECORD(ZaduSkinSO)
    FIELD(std::vector<ZaduSkinPrefab>, zaduSkinPrefabs);
    const ZaduSkinPrefab* GetZaduSkinPrefab(int form) const;  // null when none is of that form
};

}  // namespace talmo
