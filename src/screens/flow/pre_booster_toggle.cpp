/*
 * Holds the player's choice of one booster before a level in `use_` until it is handed over. Reset
 * sets the starting state and a click changes it; both end in RefreshUI, which works out what is
 * visible from `use_`, the stock, the time left and the unlock level. Apply then passes the
 * choices of two toggles to InGameManager.
 */
#include "screens/flow/pre_booster_toggle.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/ui/text.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(UIPreBoosterToggle)

void UIPreBoosterToggle::OnCreate() { button->onClick.Add([this] { OnButtonClick(); }); }
void UIPreBoosterToggle::OnEnable() {
    // The handler captures `this`, so its token is kept for OnDisable to remove it. Enabling does
    // not refresh by itself.
    onChange_ = DataManager::OnBoosterAmountChangedEvent.Add([this](Booster_PowerUp_Type type) {
        if (type == boosterType) RefreshUI();
    });
}
void UIPreBoosterToggle::OnDisable() { DataManager::OnBoosterAmountChangedEvent.Remove(onChange_); }

int UIPreBoosterToggle::Amount() const { return DataManager::Instance().GetBoosterQuantityByType(boosterType); }
int UIPreBoosterToggle::TimeLeft() const { return DataManager::Instance().GetTimeSecondLeft(boosterType); }
bool UIPreBoosterToggle::IsUnlocked() const {
    return LevelManager::GetMaxLevelUnlocked() >= LevelManager::GetLevelUnlockBooster(boosterType);
}
bool UIPreBoosterToggle::IsTUT() const {
    return LevelManager::NeedToShowBoosterUnlockTUT(LevelManager::GetMaxLevelUnlocked(), boosterType);
}

void UIPreBoosterToggle::Reset() {
    use_ = PreBoosterUse::None;
    const int left = TimeLeft();
    unlimitedCountdown->Owner().SetActive(left > 0 && IsUnlocked());
    if (left > 0 && IsUnlocked()) {
        OnSelect();
        unlimitedCountdown->StartCountDown(left, [this] {
            unlimitedCountdown->Owner().SetActive(false);
            // When the time runs out the choice falls back to None, not to Quantity, so the player
            // must choose again to use one from the stock.
            use_ = PreBoosterUse::None;
            RefreshUI();
        });
    }
    RefreshUI();
}

void UIPreBoosterToggle::OnButtonClick() {
    if (!IsUnlocked()) return Notify::Instance().UnlockAtLevel(LevelManager::GetLevelUnlockBooster(boosterType));
    if (use_ != PreBoosterUse::None) {
        // While the first use is free, a chosen booster can't be switched off.
        if (!IsTUT()) use_ = PreBoosterUse::None;
    } else if (Amount() <= 0 && TimeLeft() <= 0 && !IsTUT()) {
        return buy(boosterType);
    } else {
        OnSelect();
    }
    RefreshUI();
}

void UIPreBoosterToggle::OnSelect() {
    // Running time or a free first use goes before the stock: with 3 owned and 60 seconds left the
    // result is Unlimited.
    use_ = TimeLeft() > 0 || IsTUT() ? PreBoosterUse::Unlimited : PreBoosterUse::Quantity;
}

void UIPreBoosterToggle::RefreshUI() {
    const bool isChosen = use_ != PreBoosterUse::None, isOpen = IsUnlocked(), isFree = IsTUT();
    selectingGo->SetActive(isChosen);
    amountGo->SetActive(!isChosen && isOpen && !isFree && Amount() > 0);
    amountTmp->text = std::to_string(Amount());
    // The same state in which a click calls `buy`.
    plusGo->SetActive(!isChosen && isOpen && !isFree && Amount() <= 0 && TimeLeft() <= 0);
    freeZone->SetActive(isFree);
    hand->SetActive(isFree && !isChosen);
    lockObj->SetActive(!isOpen);
}

void UIPreBoosterToggle::Apply(const UIPreBoosterToggle& lightning, const UIPreBoosterToggle& chrono) {
    for (const UIPreBoosterToggle* toggle : {&lightning, &chrono})
        InGameManager::Instance().SetPreBooster(toggle->boosterType, toggle->Use());
}

}  // namespace talmo
