#pragma once
// The popups of what is on offer for some time, and of playing without ads. Their buttons on the home screen and their
// turns in its queue of popups stand beside them.
#include "shop/screens/pack_ui.h"

namespace talmo {

class Figure;
class RewardUIBase;

class RemoveAdsPopup : public IAPPackPopupBase {
    COMPONENT(RemoveAdsPopup, IAPPackPopupBase);
    static constexpr std::string_view File = "Remove Ads Popup";
    FIELD(Ref<Text>, priceRemoveAdsTmp);
    FIELD(Ref<Text>, priceRemoveAdsBundleTmp);
    FIELD(Ref<Text>, saleTagTmp);
    FIELD(Ref<Figure>, bannerSpine);

    void OnShow() override;
    void BtnBuyRemoveAds() { Buy(IAPKey::packRemoveAds); }
    void BtnBuyRemoveAdsX2() { Buy(IAPKey::packRemoveAdsX2); }
    OPERATION(BtnBuyRemoveAds);
    OPERATION(BtnBuyRemoveAdsX2);

protected:
    // The one without extras isn't counted.
    std::vector<std::string> GetIAPKeys() const override { return {std::string(IAPKey::packRemoveAdsX2)}; }
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::RemoveAdsPopup; }

private:
    void Buy(std::string_view product);
};

class SuperOfferPopup : public IAPPackPopupBase {
    COMPONENT(SuperOfferPopup, IAPPackPopupBase);
    static constexpr std::string_view File = "Super Offer Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);
    FIELD(std::vector<Ref<PackUIBase>>, packs);
    FIELD(std::vector<Ref<Rect>>, tagTrans);  // the pack that suits the player bobs its own
    FIELD(Ref<Text>, offerDays);
    void ShowSample() override;

protected:
    std::vector<std::string> GetIAPKeys() const override;
    void OnEnable() override;
    void OnDisable() override { bobbing_.Kill(); }

private:
    Tween bobbing_;
};

// The sale looks different every week: each theme has a file of its own.
class WeekendLoopPackPopup : public IAPPackPopupBase {
    COMPONENT(WeekendLoopPackPopup, IAPPackPopupBase);
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);
    FIELD(Ref<Text>, priceTmp);
    FIELD(Ref<Text>, saleTagTmp);
    FIELD(std::vector<Ref<RewardUIBase>>, rewardUIs);  // in the order in which a pack lists its rewards

    int PackIndex = 0;

    void OnShow() override;
    void OnBuyClick();
    OPERATION(OnBuyClick);
    void ShowSample() override;

protected:
    std::vector<std::string> GetIAPKeys() const override;
};

// The picture on the home screen changes with the sale's look.
class WeekendLoopPackButton : public Component {
    COMPONENT(WeekendLoopPackButton, Component);
    FIELD(Ref<Image>, icon);
    FIELD(std::vector<Sprite>, themes);

protected:
    void OnEnable() override;
};

}  // namespace talmo
