#pragma once
// The counters of coins, stars and boosters. What is still on its way to them doesn't count yet.
#include "app/counters/currency_ui_base.h"
#include "engine/core/hook.h"

namespace talmo {

class Button;

class CoinUI : public CurrencyUI_Base {
    COMPONENT(CoinUI, CurrencyUI_Base);
    FIELD(Ref<Button>, miniShopBtn);
    FIELD(bool, showMiniShop) = true;
    FIELD(bool, awaitsFlights) = true;  // no: it shows all that the player owns

    void OnShowMiniShop();
    bool Shows(RewardItemType type) const override { return type == RewardItemType::Coin; }

    static inline Hook<void()> openMiniShop{"CoinUI::openMiniShop"};

protected:
    void OnStart() override;
    void AddEventAction() override;
    void MinusEventAction() override;
    void InitDataFromUserData() override;

private:
    void OnChange(int) { InitDataFromUserData(); }
};

class StarUI : public CurrencyUI_Base {
    COMPONENT(StarUI, CurrencyUI_Base);
    bool Shows(RewardItemType type) const override { return type == RewardItemType::Star; }

protected:
    void AddEventAction() override;
    void MinusEventAction() override;
    void InitDataFromUserData() override;
};

// The hand of a lesson, beside a booster's button.
class LeftRightHandTUT : public Component {
    COMPONENT(LeftRightHandTUT, Component);
    FIELD(Ref<GameObject>, leftHand);
    FIELD(Ref<GameObject>, rightHand);

    void EnableLeftHand() { Show(leftHand); }
    void EnableRightHand() { Show(rightHand); }

private:
    void Show(const Ref<GameObject>& hand);
};

class BoosterCurrencyUI : public CurrencyUI_Base {
    COMPONENT(BoosterCurrencyUI, CurrencyUI_Base);
    FIELD(Booster_PowerUp_Type, type) = Booster_PowerUp_Type::None;
    FIELD(Ref<GameObject>, quantityObj);
    FIELD(Ref<GameObject>, plusObj);  // in its place while the player has none
    FIELD(Ref<LeftRightHandTUT>, leftRightHandTut);

    void SetNewSiblingIndex(int newSiblingIndex, int boostersAmount);
    bool Shows(RewardItemType reward) const override { return int(reward) == int(type); }

protected:
    void AddEventAction() override;
    void MinusEventAction() override;
    void InitDataFromUserData() override;
};

}  // namespace talmo
