#pragma once
// The shop as a page of the home screen and as a popup over anything else, and what frames each purchase.
#include "app/popups/in_game_popup_base.h"
#include "shop/catalogue/iap_key.h"
#include "shop/store/store.h"

namespace talmo {

class Text;
class TimeCountDownFormatDHM;

// One pack: what it brings and its price.
class PackUIBase : public Component {
    COMPONENT(PackUIBase, Component);
    FIELD(Ref<Text>, nameTmp);
    FIELD(Ref<Text>, currencyText);
    FIELD(Ref<GameObject>, things);       // a copy of the template for each reward but coins
    FIELD(Ref<GameObject>, thingTemplate);
    FIELD(Ref<Text>, sellPrice);
    FIELD(Ref<GameObject>, extraTag);     // more coins for the money than the smallest pack
    FIELD(Ref<Text>, extraTmp);
    FIELD(Ref<TimeCountDownFormatDHM>, timeLeft);

    void Init(const Product& product, std::function<void()> onBought);
    void OnBuy();
    OPERATION(OnBuy);

private:
    const Product* product_ = nullptr;
    std::function<void()> onBought_;
};

class IAPShopController : public Component {
    COMPONENT(IAPShopController, Component);
    FIELD(Ref<GameObject>, bundles);
    FIELD(Ref<GameObject>, coins);
    FIELD(Ref<GameObject>, btnMoreOffer);
    FIELD(bool, isFull) = true;
    FIELD(int, maxBundles) = 2;

    void OnRefresh();
    void ShowFullShop();
    OPERATION(ShowFullShop);

protected:
    void OnEnable() override { OnRefresh(); }

private:
    void Fill(GameObject& container, const std::vector<const Product*>& products, const std::string& view);
};

class MiniShopPopup : public InGamePopupBase {
    COMPONENT(MiniShopPopup, InGamePopupBase);
    static constexpr std::string_view File = "MiniShop Popup";
    FIELD(Ref<IAPShopController>, iapShopController);
    void OnShow() override;

protected:
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::MiniShopPopup; }
};

class PurchaseLoadingPopup : public InGamePopupBase {
    COMPONENT(PurchaseLoadingPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Loading Popup";
};
class PurchaseFailedPopup : public InGamePopupBase {
    COMPONENT(PurchaseFailedPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Failed Popup";
};

// The stand-in store's question before it takes the money.
class StoreConfirmPopup : public InGamePopupBase {
    COMPONENT(StoreConfirmPopup, InGamePopupBase);
    static constexpr std::string_view File = "Store Confirm Popup";
    FIELD(Ref<Text>, priceTmp);

    void Ask(const StoreProduct& product, std::function<void(bool agreed)> onAnswer);
    void Pay() { Answer(true); }
    OPERATION(Pay);
    void OnCloseClick() override { Answer(false); }

private:
    void Answer(bool agreed);
    std::function<void(bool)> onAnswer_;
};

}  // namespace talmo
