#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/text/any_text.h"

namespace talmo {

namespace {
bool RemovesAds(const std::string& productId) { return productId.find("remove_ads") != std::string::npos; }

// "2.99$" in the catalogue.
std::optional<float> DollarPrice(const std::string& productId) {
    std::string price = Products::price(productId).value_or("");
    std::erase(price, '$');
    return ParseFloat(price);
}
}  // namespace

void DataManager::AddPurchase(const std::string& productId, const std::string& price,
                              const std::string& transactionId, std::int64_t purchaseDate,
                              const std::string& type_purchased, const std::string& note) {
    auto& purchases = Game().productPurchased;
    const bool adsRemoved = std::any_of(purchases.begin(), purchases.end(),
                                        [](const ProductPurchase& known) { return RemovesAds(known.productId); });
    if (adsRemoved && RemovesAds(productId)) return;

    ProductPurchase purchase;
    purchase.productId = productId;
    purchase.price = price;
    purchase.transessionId = transactionId;
    purchase.purchaseDate = purchaseDate;
    purchase.session = Game().loginAndSessionData.sessions;
    purchase.level = CurrentLevel();
    const auto listed = Products::price(productId);
    const auto rewards = Products::rewards(productId);
    if (listed && rewards) purchase.ev = Insights::packWorth(*rewards, *listed);
    purchase.type_purchased = type_purchased;
    purchase.displayed_num = Products::timesDisplayed(productId);
    purchase.note = note;
    purchases.push_back(std::move(purchase));

    Insights::resetSegment();
    if (ltv_ >= 0) ltv_ += DollarPrice(productId).value_or(0);
}

bool DataManager::HasBoughtIAPKey(const std::string& productId) const {
    const auto& purchases = record_.gameData->productPurchased;
    return std::any_of(purchases.begin(), purchases.end(),
                       [&](const ProductPurchase& purchase) { return purchase.productId == productId; });
}

float DataManager::MaxPurchasedPrice() const {
    float highest = 0;
    for (const ProductPurchase& purchase : record_.gameData->productPurchased)
        highest = std::max(highest, DollarPrice(purchase.productId).value_or(0));
    return highest;
}

float DataManager::GetLTV() {
    if (ltv_ > 0) return ltv_;
    bool adsRemoved = false;  // paid for once, however often it was recorded
    std::erase_if(Game().productPurchased, [&](const ProductPurchase& purchase) {
        return RemovesAds(purchase.productId) && std::exchange(adsRemoved, true);
    });
    ltv_ = 0;
    for (const ProductPurchase& purchase : Game().productPurchased) ltv_ += DollarPrice(purchase.productId).value_or(0);
    return ltv_;
}

}  // namespace talmo
