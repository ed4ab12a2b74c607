/*
 * Stands in for the platform's store, so that purchases can run inside a test. Initialize turns
 * the offers into products, then reports what still lies in open, as a real store does after a
 * restart. Purchase fails, or adds an entry to open and then defers it, holds it back or delivers
 * it. Confirm takes the entry out again.
 */
#pragma once
#include "../data/player_fixture.h"
#include "foundation/time/system_real_time.h"
#include "shop/purchase/purchaser.h"

namespace talmo {

// Sells at once, unless told to wait for Deliver.
class TestStore : public Store {
public:
    TestStore() { Use(this); }
    ~TestStore() override { Use(nullptr); }

    void Initialize(const std::vector<Offer>& offers) override {
        for (const Offer& offer : offers) products_.push_back({offer.id, "€1,99", "EUR", 1.99});
        OnInitialized();
        // Walks a copy, since a Confirm called from within OnPurchase erases from open and would
        // break the loop.
        for (const StorePurchase& purchase : std::vector(open)) OnPurchase(purchase);
    }
    const StoreProduct* Find(const std::string& id) const override {
        for (const StoreProduct& product : products_)
            if (product.id == id) return &product;
        return nullptr;
    }
    void Purchase(const std::string& id, const std::string& note) override {
        if (declines) return OnPurchaseFailed(id, "PaymentDeclined");
        open.push_back({id, "transaction " + std::to_string(++sold_), "", note});
        if (defers) return OnPurchaseDeferred(id);
        if (!waits) Deliver();
    }
    // Needs an entry in open, and takes the newest.
    void Deliver() { OnPurchase(open.back()); }
    void Confirm(const StorePurchase& purchase) override {
        std::erase_if(open, [&](const StorePurchase& one) { return one.transactionId == purchase.transactionId; });
    }

    std::vector<StorePurchase> open;  // paid, not confirmed
    bool declines = false, waits = false, defers = false;

private:
    std::vector<StoreProduct> products_;
    int sold_ = 0;
};

}  // namespace talmo
