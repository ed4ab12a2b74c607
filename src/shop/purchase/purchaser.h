#pragma once
// Sells for real money. Whoever has a price calls it:
//
//     Purchaser::Buy(productId, [self = Ref(this)] { if (self) self->OnClose(); });
//
// What the player saw when he agreed goes with the order, and is what he gets, even if the configuration has changed when
// the store delivers. It is granted exactly once: the store reports a purchase until it is confirmed, and it is confirmed
// when record and reward have reached the player's data in one save. A purchase that no call waits for any more is
// granted all the same.
#include <functional>
#include <set>

#include "engine/core/hook.h"
#include "foundation/singletons/singleton.h"
#include "shop/catalogue/iap_key.h"
#include "shop/store/store.h"

namespace talmo {

class Purchaser : public SingletonDontDestroy<Purchaser> {
    COMPONENT(Purchaser, SingletonDontDestroy<Purchaser>);

    using OnSuccess = std::function<void()>;

    // BuyPackRemoveAds, BuyBundlePack, BuyCoinPack and their sisters in one. Empty ids do nothing.
    static void Buy(const std::string& productId, OnSuccess onSuccess = {});
    static void Buy(const std::string& productId, const std::vector<RewardData>& shown, OnSuccess onSuccess,
                    PackType countedAs = PackType::None);
    static void BuySkin(const std::string& productId, int form, OnSuccess onSuccess) {
        Buy(productId, {{RewardItemType::Skin, 1, form}}, std::move(onSuccess));
    }

    bool IsInitialized() const { return isInitialized_; }
    void OpenStoreAgain() { if (std::exchange(isClosed_, false)) OpenStore(); }  // after it couldn't be reached
    bool IsOnItsWay(const std::string& productId) const;  // paid, or soon to be: not for sale meanwhile
    static bool HasBought(const std::string& productId);
    static bool IsUnreported(const std::string& productId);  // bought, but a server that has to know of it doesn't yet
    static std::string GetLocalizedPrice(const std::string& productId);  // "N/A" for what is not sold
    static double GetLocalizedPriceValue(const std::string& productId, bool& useFallback);
    static std::string GetLocalizedCurrencyType(const std::string& productId);

    // Each with the product's id. A purchase that the store was asked for always ends with onCompleteBuyEvent; what could
    // not even begin, and what failed, with onBuyFailedEvent.
    static inline Signal<const std::string&> onStartBuyEvent, onBuyFailedEvent, onCompleteBuyEvent;
    static inline Signal<const std::string&, const std::vector<RewardData>&> onBuySuccessEvent;  // of the shop's own packs
    static inline Signal<> onInitPurchaserSuccessEvent;
    static inline Signal<const std::string&> onBuyDeferredEvent;  // paid, or soon to be: it comes by itself

protected:
    void OnEnable() override;
    void OnStart() override;

private:
    void OpenStore();
    void BuyProductID(const std::string& productId, const std::vector<RewardData>& shown);

    void OnInitialized();
    void OnInitializeFailed(const std::string& reason);
    void ProcessPurchase(const StorePurchase& purchase);
    void OnPurchaseDeferred(const std::string& productId);
    void OnPurchaseFailed(const std::string& productId, const std::string& reason);

    bool BuyComplete(const StorePurchase& purchase);  // false: that was done before
    void Grant(const Product& product, const std::vector<RewardData>& rewards, int sale);
    Task ConfirmOnceSaved(StorePurchase purchase);
    void RunSuccess(const std::string& productId);

    // The purchase that somebody waits for.
    struct Waiting {
        std::string productId;
        PackType countedAs = PackType::None;
        OnSuccess onSuccess;
    } waiting_;
    std::set<std::string> onTheirWay_;  // not for sale meanwhile
    bool isInitialized_ = false, isClosed_ = false;
};

// A skin that the player doesn't own yet and that costs this much, or -1.
namespace Skins {
inline Hook<int(const std::string& productId)> soldAs{"Skins::soldAs", [](const std::string&) { return -1; }};
}

}  // namespace talmo
