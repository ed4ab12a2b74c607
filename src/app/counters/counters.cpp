/*
 * Connects each counter with the event that reports its changes and the place its amount is read
 * from. The base class calls AddEventAction and InitDataFromUserData on enabling and
 * MinusEventAction on disabling. Boosters, and coins while awaitsFlights is set, are shown less
 * what is pending; stars are shown as they are.
 */
#include "app/counters/counters.h"

#include "app/audio/audio_manager.h"
#include "app/counters/pending_rewards.h"
#include "data/save/data_manager.h"
#include "engine/ui/controls.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {

DESCRIBE(CoinUI)
DESCRIBE(StarUI)
DESCRIBE(LeftRightHandTUT)
DESCRIBE(BoosterCurrencyUI)

void CoinUI::OnStart() {
    if (showMiniShop && miniShopBtn) miniShopBtn->onClick.Add(this, &CoinUI::OnShowMiniShop);
}
void CoinUI::OnShowMiniShop() {
    // Asked again here, since showMiniShop may be turned off after the button was connected.
    if (!showMiniShop) return;
    AudioManager::Instance().Play(AudioManager::SoundName::Open_Shop);
    openMiniShop();
}
void CoinUI::AddEventAction() {
    // OnChange ignores the number it is given and reads the amount anew, because pending coins may
    // have to be taken off.
    if (!EventManager::IsNull()) EventManager::Instance().UpdateCurrency.Add(this, &CoinUI::OnChange);
}
void CoinUI::MinusEventAction() {
    if (!EventManager::IsNull()) EventManager::Instance().UpdateCurrency.Remove(this, &CoinUI::OnChange);
}
void CoinUI::InitDataFromUserData() {
    SetValue(awaitsFlights ? PendingRewards::GetPreValueOfResource(RewardItemType::Coin) : DataManager::Instance().Coin());
}

void StarUI::AddEventAction() {
    if (!EventManager::IsNull()) EventManager::Instance().UpdateStarsEvent.Add(this, &StarUI::SetValue);
}
void StarUI::MinusEventAction() {
    if (!EventManager::IsNull()) EventManager::Instance().UpdateStarsEvent.Remove(this, &StarUI::SetValue);
}
void StarUI::InitDataFromUserData() { SetValue(DataManager::Instance().StarsLeft()); }

void LeftRightHandTUT::Show(const Ref<GameObject>& hand) {
    for (const auto& one : {leftHand, rightHand})
        if (one) one->SetActive(one == hand);
}

void BoosterCurrencyUI::AddEventAction() {
    DataManager::UpdateBoosterQuantityAction.Add(this, &BoosterCurrencyUI::InitDataFromUserData);
}
void BoosterCurrencyUI::MinusEventAction() {
    DataManager::UpdateBoosterQuantityAction.Remove(this, &BoosterCurrencyUI::InitDataFromUserData);
}
void BoosterCurrencyUI::InitDataFromUserData() {
    if (type == Booster_PowerUp_Type::None) return;
    // The cast needs both enums to give a booster the same number, as Shows does too.
    const int amount = PendingRewards::GetPreValueOfResource(RewardItemType(type));
    if (quantityObj) quantityObj->SetActive(amount > 0);
    if (plusObj) plusObj->SetActive(amount <= 0);
    SetValue(amount);
}
void BoosterCurrencyUI::SetNewSiblingIndex(int newSiblingIndex, int boostersAmount) {
    Owner().SetSiblingIndex(newSiblingIndex);
    if (!leftRightHandTut) return;
    // Of 5 boosters those at 3 and 4 get the left hand, those at 0 to 2 the right.
    if (boostersAmount / 2 < newSiblingIndex) leftRightHandTut->EnableLeftHand();
    else leftRightHandTut->EnableRightHand();
}

}  // namespace talmo
