#pragma once
// What every view that sells something has in common.
#include "app/popups/in_game_popup_base.h"
#include "engine/core/words.h"
#include "engine/ui/graphic.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {

class Figure;
class SkinUI;
class Text;
class TimeCountDownFormatDHM;

// One pack: what it brings and its price.
class PackUIBase : public Component {
    COMPONENT(PackUIBase, Component);
    FIELD(Ref<Text>, nameTmp);
    FIELD(Ref<Figure>, gift);
    FIELD(Ref<SkinUI>, skin);             // in the gift's place, when there is one in it
    FIELD(Ref<Text>, currencyText);       // coins; the object around it shows only with some
    FIELD(Ref<GameObject>, things);       // a copy of the template for each other reward
    FIELD(Ref<GameObject>, thingTemplate);
    FIELD(Ref<Text>, sellPrice);
    FIELD(Ref<GameObject>, heaps);        // of coins, one for each pack
    FIELD(Ref<GameObject>, extraTag);     // more coins for the money than the smallest pack
    FIELD(Ref<Text>, extraTmp);
    FIELD(Ref<TimeCountDownFormatDHM>, timeLeft);  // of a timed offer: afterwards it can't be bought

    std::function<void()> onBuyCompleteEvent;

    void Init(const Product& product);
    void OnBuy();
    OPERATION(OnBuy);

protected:
    void OnEnable() override;

private:
    std::vector<std::string> Counted();
    void ShowRewards();
    const Product* product_ = nullptr;
    std::vector<RewardData> rewards_;  // what the player sees is what he buys
};

// The popup of an offer. Each time it shows counts as a display of what it sells.
class IAPPackPopupBase : public InGamePopupBase {
    COMPONENT(IAPPackPopupBase, InGamePopupBase);

protected:
    virtual std::vector<std::string> GetIAPKeys() const = 0;
    void OnEnable() override;
};

// Whether a timed offer can be bought now; a toast says why not.
bool CanBuyOffer(TimeCountDownFormatDHM& timeLeft);
Words ValueTag();  // "x5 Value"
std::string WeekendCard();  // the template in this week's look

}  // namespace talmo
