/*
 * Runs a booster's button and sorts the buttons of a bar by the level that opens them. A press
 * goes out as OnClickAction or, while the booster is locked, as a notice naming the level. Init
 * sets the look for locked or open and then fills in the amount.
 */
#include "screens/hud/ui_booster.h"

#include "app/localization/texts.h"
#include "app/toasts/notify.h"
#include "engine/ui/controls.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(UIBooster)
DESCRIBE(UIBoosterIndexController)

void UIBooster::OnCreate() {
    button->onClick.Add([this] {
        // The lock is asked for at each press and not remembered from Init.
        if (!IsLocked()) OnClickAction();
        else if (!Notify::IsNull()) Notify::Instance().UnlockAtLevel(LevelManager::GetLevelUnlockBooster(type));
    });
}

bool UIBooster::IsLocked() const {
    return LevelManager::GetMaxLevelUnlocked() < LevelManager::GetLevelUnlockBooster(type);
}

void UIBooster::Init() {
    bool isLocked = IsLocked();
    countBadge->Owner().SetActive(!isLocked);
    lockBadge->SetActive(isLocked);
    lockTmp->text = ZeroZuzirizo_Shared::LevelX(LevelManager::GetLevelUnlockBooster(type));
    icon->GetComponent<Image>()->grey = isLocked;
    InitDataFromUserData();
}

void UIBooster::InitDataFromUserData() {
    BoosterCurrencyUI::InitDataFromUserData();
    // Comes after the base class has filled in the amount, so that the plus replaces a zero.
    if (currentValue <= 0) valueTMP->text = "+";
    countBadge->style = currentValue > 0 ? "pink_badge" : "green_badge";  // green: get more
}

void UIBooster::ShowLeft(float share01) {
    if (useFill) useFill->amount = share01;
    if (Box* box = GetComponent<Box>()) box->style = share01 > 0 ? "orange" : "blue";
}

void UIBoosterIndexController::RefreshIndex() {
    const auto order = LevelManager::BoosterTypeUnlockDictionary();
    const auto boosters = Owner().GetComponentsInChildren<BoosterCurrencyUI>(true);
    int place = 0;
    for (const LevelManager::BoosterUnlock& unlock : order) {
        const auto booster = std::ranges::find(boosters, unlock.type, [](const BoosterCurrencyUI* one) { return one->type; });
        // The place moves on only when a button is found, so a booster missing from this bar
        // leaves no gap.
        if (booster != boosters.end()) (*booster)->SetNewSiblingIndex(place++, int(order.size()) / 2);
    }
}

}  // namespace talmo
