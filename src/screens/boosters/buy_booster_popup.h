/*
 * Declares one popup class for both places: the one before a level inherits Init and both click
 * handlers and brings only its own File and sample. Init has to run before the popup is shown,
 * since the clicks work with the type, price and amount it stored.
 */
#pragma once
// No booster is left: a pack of them for coins or, within a level, one for an ad.
#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/item_types.h"
#include "data/catalogue/source_sink.h"
#include "engine/picture/sprite.h"

namespace talmo {

class Image;
class Text;

class BuyBoosterPopup : public InGamePopupBase {
    COMPONENT(BuyBoosterPopup, InGamePopupBase);
    static constexpr std::string_view File = "Buy Booster Popup";
    FIELD(Ref<Text>, boosterNameTmp);
    FIELD(Ref<Image>, iconImage);
    FIELD(Ref<Text>, amountTmp);
    FIELD(Ref<Text>, descriptionTmp);
    FIELD(Ref<Text>, packTmp);
    FIELD(Ref<Text>, priceTmp);
    FIELD(Ref<GameObject>, adsBoosterObj);

    void Init(Booster_PowerUp_Type boosterType, const Sprite& icon, int amount);
    void OnBuyClick();
    void OnAdsBoosterClick();
    OPERATION(OnBuyClick);
    OPERATION(OnAdsBoosterClick);
    void ShowSample() override;

private:
    void ShowBoosterReward(int quantity);

    // None only until the first Init; the offers table has no row for it.
    Booster_PowerUp_Type boosterType_ = Booster_PowerUp_Type::None;
    int price_ = 0, amount_ = 0;
    // True from a purchase or an earned ad until the next Init.
    bool isLeaving_ = false;
};

// Before a level.
class BuyPreBoosterPopup : public BuyBoosterPopup {
    COMPONENT(BuyPreBoosterPopup, BuyBoosterPopup);
    static constexpr std::string_view File = "Buy Pre Booster Popup";
    void ShowSample() override;
};

}  // namespace talmo
