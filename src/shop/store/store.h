#pragma once
// The store that takes the player's money: of the platform, or the stand-in on this system. It reports only purchases
// that it has verified, and reports one again at each start until it is confirmed.
#include <string>
#include <vector>

#include "engine/core/signal.h"

namespace talmo {

struct StoreProduct {
    std::string id, localizedPrice, currency;
    double price = 0;
    bool isOwned = false;  // of those that are bought once
};

struct StorePurchase {
    std::string productId, transactionId;
    std::string receipt;  // JSON: Payload, Store, TransactionID
    std::string note{};   // of the order
};

class Store {
public:
    struct Offer {
        std::string id;
        bool isConsumable;
    };
    virtual ~Store() = default;
    virtual void Initialize(const std::vector<Offer>& offers) = 0;
    virtual const StoreProduct* Find(const std::string& productId) const = 0;  // null: it doesn't sell that
    // The signals below tell how it went. The note stays with the order and comes back with the purchase, however late.
    virtual void Purchase(const std::string& productId, const std::string& note) = 0;
    virtual void Confirm(const StorePurchase& purchase) = 0;  // what was paid for is given and saved

    static inline Signal<> OnInitialized;
    static inline Signal<const std::string&> OnInitializeFailed;  // the reason
    static inline Signal<const StorePurchase&> OnPurchase;
    // Not settled yet: the player pays elsewhere, or the answer got lost. It comes as a purchase later, or fails.
    static inline Signal<const std::string&> OnPurchaseDeferred;  // the product's id
    static inline Signal<const std::string&, const std::string&> OnPurchaseFailed;  // and the reason

    static Store& Current();
    static void Use(Store* store);  // tests; none gives back the system's
};

}  // namespace talmo
