/*
 * Keeps the list of purchases and answers questions from it: whether ads are gone, whether a
 * product was bought, the highest price and the sum spent. The answers are worked out from the
 * list in the game data, with prices looked up in the catalogue by product id and not taken from
 * the stored price text. Only the sum is cached, in ltv_, and AddPurchase resets it.
 */
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/text/any_text.h"

namespace talmo {

namespace {
// Matches the words anywhere in the id, so several products can count as removing ads.
bool RemovesAds(const std::string& productId) { return productId.find("remove_ads") != std::string::npos; }

// "2.99$" in the catalogue.
std::optional<float> DollarPrice(const std::string& productId) {
    std::string price = Products::price(productId).value_or("");
    std::erase(price, '$');
    return ParseFloat(price);
}
}  // namespace

ProductPurchase& DataManager::AddPurchase(const std::string& productId, const std::string& price,
                                          const std::string& transactionId, std::int64_t purchaseDate,
                                          const std::string& type_purchased, const std::string& note) {
    // The entry is filled in place and returned by reference, so what the caller changes later
    // still reaches the game data. Don't hold it across another purchase, as a growing list may
    // move its entries.
    ProductPurchase& purchase = Game().productPurchased.emplace_back();
    purchase.productId = productId;
    purchase.price = price;
    purchase.transessionId = transactionId;
    purchase.purchaseDate = purchaseDate;
    purchase.session = Game().loginAndSessionData.sessions;
    purchase.level = CurrentLevel();
    const auto listed = Products::price(productId);
    const auto rewards = Products::rewards(productId);
    // The worth needs both the price and the contents; if either is unlisted, ev keeps its initial
    // value.
    if (listed && rewards) purchase.ev = Insights::packWorth(*rewards, *listed);
    purchase.type_purchased = type_purchased;
    purchase.displayed_num = Products::timesDisplayed(productId);
    purchase.note = note;

    Insights::resetSegment();
    ltv_ = -1;  // summed up when it is asked for
    return purchase;
}

bool DataManager::HasRemovedAds() const {
    return record_.gameData->forceRemoveAds || std::ranges::any_of(record_.gameData->productPurchased, &RemovesAds, &ProductPurchase::productId);
}

// The first purchase that removes ads counts and later ones are left out, because std::exchange
// returns the old flag while setting it. Bought in the order remove_ads, coins, remove_ads, the
// first two remain. Other products count each time.
std::vector<ProductPurchase> DataManager::CountedPurchases() const {
    std::vector<ProductPurchase> counted;
    bool adsRemoved = false;
    for (const ProductPurchase& purchase : record_.gameData->productPurchased)
        if (!RemovesAds(purchase.productId) || !std::exchange(adsRemoved, true)) counted.push_back(purchase);
    return counted;
}

bool DataManager::HasBoughtIAPKey(const std::string& productId) const {
    const auto& purchases = record_.gameData->productPurchased;
    return std::any_of(purchases.begin(), purchases.end(),
                       [&](const ProductPurchase& purchase) { return purchase.productId == productId; });
}

// Gives 0 when nothing was bought or no price can be read.
float DataManager::MaxPurchasedPrice() const {
    float highest = 0;
    for (const ProductPurchase& purchase : record_.gameData->productPurchased)
        highest = std::max(highest, DollarPrice(purchase.productId).value_or(0));
    return highest;
}

float DataManager::GetLTV() {
    // Both the reset value -1 and a sum of 0 lead to a new count.
    if (ltv_ > 0) return ltv_;
    ltv_ = 0;
    for (const ProductPurchase& purchase : CountedPurchases()) ltv_ += DollarPrice(purchase.productId).value_or(0);
    return ltv_;
}

}  // namespace talmo
