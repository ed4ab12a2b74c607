#pragma once
// The shop as a page of the home screen and as a popup over anything else.
#include <set>

#include "app/popups/in_game_popup_base.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {

class ScrollView;

class IAPShopController : public Component {
    COMPONENT(IAPShopController, Component);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(Ref<GameObject>, offers);
    FIELD(Ref<GameObject>, smalls);       // half as wide: no ads, free coins
    FIELD(Ref<GameObject>, bundles);
    FIELD(Ref<GameObject>, coins);
    FIELD(Ref<GameObject>, btnMoreOffer);
    FIELD(Ref<GameObject>, dotNotice);    // coins for nothing wait in the full shop
    FIELD(bool, autoRefresh) = true;      // whenever it shows
    FIELD(bool, hasBottomPanel) = false;
    FIELD(bool, isFull) = true;
    FIELD(float, slideDuration) = 0.35f;
    FIELD(float, slideIntervalDuration) = 0.06f;
    FIELD(Curve, slideCurve) = Ease::OutBack;

    void OnRefresh();
    bool NoteSeen(const std::string& productId) { return seen_.insert(productId).second; }  // false: not for the first time since the player came
    void ShowFullShop();
    OPERATION(ShowFullShop);

protected:
    void OnEnable() override;

private:
    void Build();
    Task FillRoom();
    int GetMaxBundleCount() const;
    GameObject& Add(const std::string& view, GameObject& place);
    void AddPack(const std::string& view, GameObject& place, const Product& product);

    Tween showSeq_;
    TaskHandle fillsRoom_;
    int cards_ = 0;  // of this show
    std::set<std::string> seen_;
};

class MiniShopPopup : public InGamePopupBase {
    COMPONENT(MiniShopPopup, InGamePopupBase);
    static constexpr std::string_view File = "MiniShop Popup";
    FIELD(Ref<IAPShopController>, iapShopController);
    void OnShow() override;

protected:
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::MiniShopPopup; }
};

}  // namespace talmo
