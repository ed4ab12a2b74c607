#pragma once
// Everything that the game sells for money, and what it brings.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {

// What a purchase is counted as.
ENUM(PackType, None, Coin, Bundle_only_purchase, Remove_ADS, Bundle_event, Bundle_coin, Bundle_booster, Inventory_Skin)

struct Product {
    enum class Family {
        RemoveAds, Bundle, CoinPack, WeekendLoop, SuperOffer, PiggyBank, Skin, OfFeature
    };
    std::string id;
    Family family;
    int index;          // within its family, cheapest first
    std::string price;  // "7.99$", where the store has none of its own
    const SoldByFeature* feature = nullptr;

    bool IsConsumable() const { return family != Family::RemoveAds; }
    PackType Type() const;
};

namespace IAPKey {

inline constexpr std::string_view packRemoveAds = "remove_ads_7_99", packRemoveAdsX2 = "remove_ads_9_99",
                                  SkinPrefix = "qz_skin";

const std::vector<Product>& Products();  // in the order in which the store gets to know them
const Product* Find(std::string_view productId);
const Product* Find(Product::Family family, int index);  // null outside the family
std::string IdOf(Product::Family family, int index);     // empty outside the family

std::optional<float> TryGetUsdPrice(std::string_view productId);

// What it brings by the configuration of this moment. Whoever shows that to a player gives the same list to the
// purchaser. Empty for what is no list: the season pass, and skins.
std::vector<RewardData> ToPurchaseRewardData(const Product& product);
// How much more a coin pack holds than the smallest would for its price: 0.2 is 20 %.
float GetExtra(std::string_view productId);

}  // namespace IAPKey
}  // namespace talmo
