/*
 * Chooses the products for both shops. Full filters the catalogue through CanBuy and groups it by
 * family; Mini starts from that result and picks by distance from the highest price paid so far.
 * The lists hold pointers to catalogue products, and Mini compares those pointers to avoid doubles
 * and to restore the order.
 */
#include "shop/screens/shop_selection.h"

#include "data/save/data_manager.h"
#include "services/ads/ads_manager.h"
#include "shop/catalogue/super_offer.h"
#include "shop/catalogue/weekend_loop_pack.h"

namespace talmo {
namespace {

using enum Product::Family;

float Price(const Product* product) { return *IAPKey::TryGetUsdPrice(product->id); }

}  // namespace

// Full asks this about four families only. SuperOffer is answered here too, but Full doesn't list
// it. A family without a case can't be bought unless it is CoinPack.
bool ShopSelection::CanBuy(const Product& product) {
    switch (product.family) {
        case RemoveAds: return !AdsManager::IsRemoveAds();
        case Bundle: return !DataManager::Instance().HasBoughtIAPKey(product.id);
        case WeekendLoop:
            return WeekendLoopPackService::CanBuy() && WeekendLoopPackService::GetAndInitPackIndex() == product.index;
        case SuperOffer: return SuperOfferController::IsOffer();
        default: return product.family == CoinPack;
    }
}

ShopSelection ShopSelection::Full() {
    ShopSelection shop;
    // The outer loop fixes the order on screen: family first, then the catalogue's order within
    // it.
    for (Product::Family family : {WeekendLoop, RemoveAds, Bundle, CoinPack})
        for (const Product& product : IAPKey::Products())
            if (product.family == family && CanBuy(product)) (family == CoinPack ? shop.coins : shop.bundles).push_back(&product);
    return shop;
}

bool ShopSelection::IsBoughtAllBundle() { return Full().bundles.empty(); }

ShopSelection ShopSelection::Mini(int maxBundles) {
    const ShopSelection all = Full();
    const float paid = DataManager::Instance().MaxPurchasedPrice();
    ShopSelection shop;
    const auto add = [](std::vector<const Product*>& list, const Product* product) {
        if (std::ranges::count(list, product) == 0) list.push_back(product);
    };
    // What was chosen stands where it also stands in the full shop.
    const auto inOrderOf = [](const std::vector<const Product*>& all, std::vector<const Product*>& chosen) {
        std::ranges::sort(chosen, {}, [&](const Product* product) { return std::ranges::find(all, product); });
    };

    std::vector<const Product*> pool;
    for (const Product* product : all.bundles)
        if (product->family != RemoveAds && !(product->family == Bundle && product->index == 0)) pool.push_back(product);
    // Nearest price first; packs equally far from it keep the order of the full shop.
    std::stable_sort(pool.begin(), pool.end(),
                     [&](auto* a, auto* b) { return std::abs(Price(a) - paid) < std::abs(Price(b) - paid); });
    if (!AdsManager::IsRemoveAds()) add(shop.bundles, IAPKey::Find(RemoveAds, 1));
    if (const Product* starter = IAPKey::Find(Bundle, 0); CanBuy(*starter)) add(shop.bundles, starter);
    if (shop.bundles.empty()) {
        // Takes the nearest pack at or below the paid price, then the nearest above. With 10 paid
        // and packs at 8, 9 and 15, this gives 9 and 15, where distance alone would give 9 and 8.
        for (bool isAbove : {false, true}) {
            const auto found = std::find_if(pool.begin(), pool.end(), [&](auto* pack) { return (Price(pack) > paid) == isAbove; });
            if (found != pool.end()) add(shop.bundles, *found);
        }
    }
    for (const Product* product : pool) add(shop.bundles, product);
    // Cut while the list still runs by priority; sorting first would let the place in the shop
    // decide what is dropped.
    if (std::ssize(shop.bundles) > maxBundles) shop.bundles.resize(std::size_t(maxBundles));
    inOrderOf(all.bundles, shop.bundles);

    // Two below what was paid, one above it.
    constexpr int kCoinPacks = 3;
    // Goes from the back, so with packs at 2, 5, 10, 20 and 50 and 10 paid it takes 5 and 2, and
    // the next step adds 20. The pack at exactly 10 counts as neither below nor above.
    for (auto pack = all.coins.rbegin(); pack != all.coins.rend() && shop.coins.size() < 2; ++pack)
        if (Price(*pack) < paid) shop.coins.push_back(*pack);
    const auto above = std::find_if(all.coins.begin(), all.coins.end(), [&](auto* pack) { return Price(pack) > paid; });
    if (above != all.coins.end()) add(shop.coins, *above);
    // Fills up from the front when a side had too few. With nothing paid, only the pack at 2 was
    // found above, and 5 and 10 join it.
    for (const Product* product : all.coins)
        if (std::ssize(shop.coins) < kCoinPacks) add(shop.coins, product);
    inOrderOf(all.coins, shop.coins);
    return shop;
}

}  // namespace talmo
