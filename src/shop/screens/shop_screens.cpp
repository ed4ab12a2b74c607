#include "shop/screens/shop_screens.h"

#include "app/counters/counters.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/rewards/reward_ui_base.h"
#include "app/widgets/number_formatter.h"
#include "data/catalogue/item_config.h"
#include "engine/core/templates.h"
#include "engine/ui/text.h"
#include "shop/offers/weekend_loop_pack.h"
#include "shop/purchase/purchase_log.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/shop_selection.h"
#include "shop/store/stand_in_store.h"

namespace talmo {

DESCRIBE(PackUIBase)
DESCRIBE(IAPShopController)
DESCRIBE(MiniShopPopup)
DESCRIBE(PurchaseLoadingPopup)
DESCRIBE(PurchaseFailedPopup)
DESCRIBE(StoreConfirmPopup)

namespace {

const Fill openMiniShop(CoinUI::openMiniShop, [] { Popups::Get<MiniShopPopup>().OnShow(); });

Words NameOfPack(const Product& product) {
    using enum Product::Family;
    constexpr const char* kBundles[] = {"Starter pack", "Small pack", "Medium pack", "Large pack", "XL pack", "Ultimate pack"};
    switch (product.family) {
        case Bundle: return Words::Of("1_Shop/BUNDLE_" + std::to_string(product.index), kBundles[product.index]);
        case RemoveAds: return Words::Of("1_Shop/REMOVE_ADS", "Remove ads");
        case WeekendLoop: return Words::Of("1_Shop/WEEKEND", "Weekend pack");
        default: return "";
    }
}

// Every purchase, wherever it began, is framed by the same popups.
[[maybe_unused]] const SignalToken frames[] = {
    Purchaser::onStartBuyEvent.Add([](const std::string&) { Popups::Get<PurchaseLoadingPopup>().OnShow(); }),
    Purchaser::onCompleteBuyEvent.Add([](const std::string&) { Popups::Get<PurchaseLoadingPopup>().OnClose(); }),
    Purchaser::onBuyFailedEvent.Add([](const std::string&) { Popups::Get<PurchaseFailedPopup>().OnShow(); }),
    Purchaser::onBuySuccessEvent.Add([](const std::string&, const std::vector<RewardData>& rewards) {
        RewardPopup& popup = Popups::Get<RewardPopup>();
        popup.OnShow();
        popup.InitReward({"", rewards}, ItemConfig::GetRewardTittle(RewardTitleType::Default));
    }),
};

}  // namespace

// --- Packs ------------------------------------------------------------------------------------------

void PackUIBase::Init(const Product& product, std::function<void()> onBought) {
    product_ = &product;
    onBought_ = std::move(onBought);
    if (nameTmp) {
        nameTmp->text = NameOfPack(product);
        const bool isStarter = product.family == Product::Family::Bundle && product.index == 0;
        GetComponent<Box>()->style = product.family == Product::Family::RemoveAds ? "blue" : isStarter ? "pink" : "purple";
    }
    currencyText->Owner().Parent()->SetActive(!things);
    sellPrice->text = Purchaser::GetLocalizedPrice(product.id);
    for (const RewardData& reward : IAPKey::ToPurchaseRewardData(product)) {
        if (reward.GetRewardItemType() == RewardItemType::Coin) {
            currencyText->text = NumberFormatter::FormatWithComma(reward.quantity);
            currencyText->Owner().Parent()->SetActive(true);
        } else if (things) {
            Instantiate(*thingTemplate, things)->GetComponent<RewardUIBase>()->Init(reward);
        }
    }
    if (things) thingTemplate->SetActive(false);
    if (extraTag) {
        const float extra = IAPKey::GetExtra(product.id);
        extraTag->SetActive(extra > 0);
        extraTmp->text = Words::Of("1_Shop/BONUS_JR", "Bonus") + " " + std::to_string(int(std::ceil(extra * 10)) * 10) + "%";
    }
    if (timeLeft) {
        const bool isTimed = product.family == Product::Family::WeekendLoop;
        timeLeft->Owner().SetActive(isTimed);
        if (isTimed) timeLeft->StartCountDown(WeekendLoopPackService::GetTimeLeftInSecond());
    }
    PurchaseLogController::CountDisplay(product.id);
}

void PackUIBase::OnBuy() { Purchaser::Buy(product_->id, onBought_); }

// --- Shops ------------------------------------------------------------------------------------------

void IAPShopController::Fill(GameObject& container, const std::vector<const Product*>& products, const std::string& view) {
    for (GameObject* old : std::vector(container.Children())) Destroy(old);
    for (const Product* product : products) {
        GameObject* pack = Templates::Create(view, &container);
        pack->GetComponent<PackUIBase>()->Init(*product, [self = Ref(this)] {
            if (self && self->IsActiveAndEnabled()) self->OnRefresh();
        });
    }
}

void IAPShopController::OnRefresh() {
    const ShopSelection shop = isFull ? ShopSelection::Full() : ShopSelection::Mini(maxBundles);
    Fill(*bundles, shop.bundles, "shop/bundle");
    Fill(*coins, shop.coins, "shop/coins");
    if (btnMoreOffer) btnMoreOffer->SetActive(!isFull);
}

void IAPShopController::ShowFullShop() {
    isFull = true;
    OnRefresh();
}

void MiniShopPopup::OnShow() {
    iapShopController->isFull = ShopSelection::IsBoughtAllBundle();
    InGamePopupBase::OnShow();
}

// --- The store's question ---------------------------------------------------------------------------

void StoreConfirmPopup::Ask(const StoreProduct& product, std::function<void(bool)> onAnswer) {
    onAnswer_ = std::move(onAnswer);
    priceTmp->text = product.localizedPrice;
    OnShow();
}

void StoreConfirmPopup::Answer(bool agreed) {
    OnClose();
    if (auto answer = std::exchange(onAnswer_, {})) answer(agreed);
}

static const bool asks = [] {
    StandInStore::confirmWithPlayer = [](const StoreProduct& product, std::function<void(bool)> onAnswer) {
        Popups::Get<StoreConfirmPopup>().Ask(product, std::move(onAnswer));
    };
    return true;
}();

}  // namespace talmo
