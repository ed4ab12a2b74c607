/*
 * Shows a feature's button as open or not yet open, switching the level text and the needToDisable
 * objects in opposite directions.
 */
#include "app/buttons/feature_button_base.h"

#include "app/localization/texts.h"

namespace talmo {

DESCRIBE(FeatureButtonBase)

void FeatureButtonBase::InitLevelUnlock(int level) {
    if (levelUnlockTmp) levelUnlockTmp->text = ZeroZuzirizo_Shared::LevelX(level);
}

void FeatureButtonBase::SetUnlock(bool unlocked) {
    // Only the look changes, and only if the button has ChangeUIToGrey; its lock is untouched.
    if (button) button->SetIsGrey(!unlocked);
    if (levelUnlockTmp) levelUnlockTmp->Owner().SetActive(!unlocked);
    for (GameObject* object : needToDisable)
        if (object) object->SetActive(unlocked);
}

}  // namespace talmo
