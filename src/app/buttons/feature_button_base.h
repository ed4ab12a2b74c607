#pragma once
#include "app/buttons/button_ui_base.h"

namespace talmo {

// A feature's button on the home screen. Until its level is reached it is grey and tells that level.
class FeatureButtonBase : public Component {
    COMPONENT(FeatureButtonBase, Component);
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<Text>, levelUnlockTmp);
    FIELD(std::vector<Ref<GameObject>>, needToDisable);  // shown only when it is open

    void InitLevelUnlock(int level);
    virtual void SetUnlock(bool unlocked);
};

}  // namespace talmo
