#pragma once
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class Button;
class Image;
class Text;

// The popup of a pack that one can buy. Its buy button shows only while the pack can be bought.
class PackBase : public InGamePopupBase {
    COMPONENT(PackBase, InGamePopupBase);
    FIELD(Ref<Button>, closeButton);
    FIELD(Ref<Button>, buyButton);
    FIELD(Ref<Text>, priceTmp);  // these are for derived packs
    FIELD(Ref<Text>, salePercentTMP);
    FIELD(Ref<Text>, originPriceTMP);
    FIELD(Ref<Image>, tagImg);

    virtual void RefreshSale();
    void OnCountdownFinish();

protected:
    virtual void OnBuy() = 0;
    virtual bool CanBuy() = 0;
    virtual void SetData() = 0;

    void OnCreate() override;
    void OnEnable() override;
};

}  // namespace talmo
