#include "screens/hud/ui_booster.h"

#include "app/localization/texts.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/ui/controls.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(UIBooster)

void UIBooster::OnCreate() {
    button->onClick.Add([this] {
        if (!IsLocked()) OnClick();
        else if (!Notify::IsNull()) Notify::Instance().UnlockAtLevel(LevelManager::GetLevelUnlockBooster(type));
    });
    DataManager::UpdateBoosterQuantityAction.Add(this, &UIBooster::ShowCount);
}

void UIBooster::OnDestroy() { DataManager::UpdateBoosterQuantityAction.Remove(this, &UIBooster::ShowCount); }

bool UIBooster::IsLocked() const {
    return LevelManager::GetMaxLevelUnlocked() < LevelManager::GetLevelUnlockBooster(type);
}

void UIBooster::Init() {
    bool isLocked = IsLocked();
    countBadge->Owner().SetActive(!isLocked);
    lockBadge->SetActive(isLocked);
    lockTmp->text = ZeroZuzirizo_Shared::UpString("Lv {LEVEL}").With("{LEVEL}", LevelManager::GetLevelUnlockBooster(type));
    icon->grey = isLocked;
    ShowCount();
}

void UIBooster::ShowCount() {
    int count = DataManager::Instance().GetBoosterQuantityByType(type);
    countTmp->text = count > 0 ? std::to_string(count) : "+";
    countBadge->style = count > 0 ? "pink_badge" : "green_badge";  // green: get more
}

void UIBooster::ForceEnd() {
    if (useFill) useFill->amount = 0;
}

}  // namespace talmo
