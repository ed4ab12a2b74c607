#pragma once
#include "shop/screens/pack_ui.h"

namespace talmo {

class Button;
class Figure;
class Slider;

// The bank on the home screen: how full it is, or how long it is for sale.
class PiggyBankButton : public Component {
    COMPONENT(PiggyBankButton, Component);
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<Text>, progressTmp);
    FIELD(Ref<Slider>, progress);
    FIELD(float, increaseDuration) = 0.4f;
    FIELD(float, fillAmountOffset) = 0.15f;  // of the bar, at both ends: round ends need room

    void IncreaseProgress();  // the coins of a win have arrived
    OPERATION(IncreaseProgress);
    static int GetPowerOf10(int number);  // the step in which it counts up

protected:
    void OnEnable() override;

private:
    void Show(int coins);
    Tween counting_;
};

class PiggyBankPopup : public IAPPackPopupBase {
    COMPONENT(PiggyBankPopup, IAPPackPopupBase);
    static constexpr std::string_view File = "PiggyBank Popup";
    FIELD(Ref<Figure>, piggy);
    FIELD(Ref<Slider>, slider);
    FIELD(Ref<Text>, progressTmp);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Text>, coinTmp);
    FIELD(Ref<Text>, priceTmp);
    FIELD(Ref<Text>, fullPriceTmp);
    FIELD(Ref<Button>, playBtn);
    FIELD(Ref<Button>, buyBtn);
    FIELD(Ref<GameObject>, bubble);
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Signal<>, onBurst);  // the bank falls to pieces
    FIELD(float, fillDuration) = 0.7f;
    FIELD(float, burstsAfter) = 0.74f;  // of its animation

    void OnShow() override;
    void OnPlay();
    void OnBuy();
    void OnCloseClick() override;
    OPERATION(OnPlay);
    OPERATION(OnBuy);
    void ShowSample() override;

protected:
    std::vector<std::string> GetIAPKeys() const override;

private:
    void OnBuySuccess();
    std::vector<RewardData> offer_;
    Tween filling_;
    bool isBreaking_ = false;
};

}  // namespace talmo
