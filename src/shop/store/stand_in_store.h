#pragma once
// Sells for no money: a server of its own plays the store, signs its receipts and keeps what was not confirmed.
#include <functional>
#include <set>

#include "engine/core/hook.h"
#include "engine/core/type.h"
#include "engine/core/value.h"
#include "shop/store/store.h"

namespace talmo {

struct ReceiptData {
    RECORD(ReceiptData)
    FIELD(std::string, Payload);        // JSON of a Payload
    FIELD(std::string, Store);
    FIELD(std::string, TransactionID);
};

struct Payload {
    RECORD(Payload)
    FIELD(std::string, json);           // JSON of a PayloadJsonData
    FIELD(std::string, signature);      // of `json`, as Base64
    FIELD(std::string, skuDetails);
};

struct PayloadJsonData {
    RECORD(PayloadJsonData)
    FIELD(std::string, orderId);
    FIELD(std::string, packageName);
    FIELD(std::string, productId);
    FIELD(double, purchaseTime) = 0;
    FIELD(int, purchaseState) = 0;
    FIELD(std::string, purchaseToken);
    FIELD(int, quantity) = 0;
    FIELD(bool, acknowledged) = false;
    FIELD(std::string, note);

    static PayloadJsonData Of(const std::string& receipt);  // empty fields when it doesn't read
};

class StandInStore : public Store {
public:
    void Initialize(const std::vector<Offer>& offers) override;
    const StoreProduct* Find(const std::string& productId) const override;
    void Purchase(const std::string& productId, const std::string& note) override;
    void Confirm(const StorePurchase& purchase) override;

    // Asks the player, who sees the price. While nobody does, the answer is yes.
    static inline Hook<void(const StoreProduct&, std::function<void(bool agreed)>)> confirmWithPlayer{
        "StandInStore::confirmWithPlayer", [](const StoreProduct&, std::function<void(bool)> onAnswer) { onAnswer(true); }};

private:
    void Ask(const std::string& what, Value::Map question, std::function<void(const Value& answer)> onAnswer);
    void AskForAll(std::function<void(const Value& answer)> onAnswer);  // products, and what isn't confirmed
    void Open(const Value& answer);
    std::set<std::string> Deliver(const Value& receipts);  // the products
    void FindOut(const std::string& productId);
    void Pay(const std::string& productId, const std::string& note);
    bool IsGenuine(const std::string& receipt) const;

    std::vector<Offer> offers_;
    std::vector<StoreProduct> products_;
    std::string address_, key_;
};

}  // namespace talmo
