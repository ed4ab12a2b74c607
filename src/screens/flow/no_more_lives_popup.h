#pragma once
// No life is left: all of them for coins, one for an ad, or the time until the next.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class CountDownTimeTMPController;
class Image;
class Text;

class NoMoreLivesPopup : public InGamePopupBase {
    COMPONENT(NoMoreLivesPopup, InGamePopupBase);
    static constexpr std::string_view File = "No More Lives Popup";
    FIELD(Ref<CountDownTimeTMPController>, countdownController);
    FIELD(Ref<Text>, livesTmp);
    FIELD(Ref<Image>, heart);  // fills until the next life
    FIELD(Ref<Text>, refillPriceTMP);
    FIELD(Ref<Text>, refillQuantityByCurrencyTMP);

    void InitAndShow(std::function<void()> refillSuccess);
    void RefillByAds();
    void RefillByCurrency();
    OPERATION(RefillByAds);
    OPERATION(RefillByCurrency);
    void ShowSample() override;

protected:
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::NoMoreLivePopupOpening; }
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void Refresh();
    void RefillSuccessAction();
    bool IsFull();

    std::function<void()> refillSuccessAction_;
    SignalToken onLives_ = 0;
};

}  // namespace talmo
