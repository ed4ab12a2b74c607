/*
 * Builds one fixed list of products and answers from it by id, or by family and index. The list is
 * made at the first lookup, from the families written here and from what FeatureProducts objects
 * have registered by then; a later registration has no effect on it. A product's index also picks
 * its row in the coin, booster and lives tables, so the order of the ids is part of the data.
 * Configured coin amounts are read anew with each request, so they may change while the list stays
 * as it is.
 */
#include "shop/catalogue/iap_key.h"

#include <array>
#include <deque>

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/neighbours.h"
#include "foundation/text/any_text.h"
#include "foundation/text/split.h"
#include "shop/catalogue/piggy_bank.h"
#include "shop/catalogue/weekend_loop_pack.h"

namespace talmo {
namespace {

using enum Product::Family;
using Item = RewardItemType;

constexpr std::array kFiveBoosters = {Item::SizeUp, Item::Magnet, Item::Compass, Item::Freeze, Item::SpeedUp};

// A static inside a function is set up when first asked for, so FeatureProducts objects that are
// globals in other source files can register in whatever order they are constructed. A deque
// leaves its elements in place when one is added at the end, and Product::feature points at them.
std::deque<SoldByFeature>& Features() {
    static std::deque<SoldByFeature> features;
    return features;
}

std::vector<Product> MakeProducts() {
    std::vector<Product> products;
    // An id ends in its price: "coin_pack_2_99".
    const auto add = [&](Product::Family family, std::string_view prefix, std::initializer_list<const char*> prices) {
        int index = 0;
        for (std::string price : prices) {
            std::string id = std::string(prefix) + price;
            // The id is complete by now, so only the price changes: "2_99" stays in the id and
            // becomes "2.99" here, then "2.99$". A price needs a "_" or a ".", as replace throws
            // when neither is found.
            price.replace(price.find_first_of("_."), 1, ".");
            products.push_back({std::move(id), family, index++, price + "$"});
        }
    };
    add(RemoveAds, "remove_ads_", {"7_99", "9_99"});
    int bundle = 0;
    for (const auto& [id, price] : {std::pair("beginner_pack_2_99", "2.99$"), {"small_pack_9_99", "9.99$"},
                                    {"medium_pack_19_99", "19.99$"}, {"large_pack_44_99", "44.99$"},
                                    {"xl_pack_89_99", "89.99$"}, {"ultimate_pack_99_99", "99.99$"}})
        products.push_back({id, Bundle, bundle++, price});
    add(CoinPack, "coin_pack_", {"2_99", "4_99", "9_99", "19_99", "49_99", "99_99"});
    add(WeekendLoop, "weekend_loop_pack_", {"0_99", "2_99", "5_99", "11_99", "29_99", "59_99", "99_99"});
    add(SuperOffer, "super_offer_pack_", {"4_99", "14_99", "29_99"});
    add(PiggyBank, "piggy_bank_", {"2_99", "3_99", "6_99", "14_99", "29_99", "49_99"});
    add(Skin, "qz_skin_", {"0_99", "1_99", "4_99", "9_99"});
    for (const SoldByFeature& feature : Features())
        for (int index = 0; index < std::ssize(feature.products); ++index) {
            const auto& [id, price] = feature.products[std::size_t(index)];
            // The index starts at 0 again for each feature, because it is handed back to that
            // feature's own rewards function.
            products.push_back({id, OfFeature, index, price, &feature});
        }
    return products;
}

// Zero and negative amounts count as missing, so "1000,0,x" has a value for index 0 alone. An
// index past the end gives nullopt; it must not be negative.
std::optional<int> CoinsIn(const std::string& list, int index) {
    const auto parts = Split(list, ',');
    const auto coins = index < std::ssize(parts) ? ParseInt(parts[std::size_t(index)]) : std::nullopt;
    return coins && *coins > 0 ? coins : std::nullopt;
}

// An entry that is missing or no number takes the built-in one: whoever paid gets something.
int ConfiguredCoins(std::string GameConfig::*key, int index) {
    return CoinsIn(GameConfig::Now().*key, index).value_or(CoinsIn(GameConfig::BuiltIn().*key, index).value_or(0));
}

std::vector<RewardData> CoinsAndBoosters(int coins, int boosters) {
    std::vector<RewardData> rewards = {{Item::Coin, coins}};
    for (RewardItemType booster : kFiveBoosters) rewards.emplace_back(booster, boosters);
    return rewards;
}

// Both tables need one entry for each Bundle id in MakeProducts, in the same order. Index 2, for
// example, brings the configured coins, 3 of each of the five boosters and 180 minutes of lives.
std::vector<RewardData> BundleRewards(int index) {
    constexpr std::array kBoosters = {1, 1, 3, 8, 15, 25}, kLivesMinutes = {0, 120, 180, 360, 720, 1440};
    const auto at = std::size_t(index);
    auto rewards = CoinsAndBoosters(ConfiguredCoins(&GameConfig::BUNDLE_PACK_GOLD_CONFIG_NEW, index), kBoosters[at]);
    constexpr int kBeginnersSkin = 5;
    // The first bundle brings a skin in place of unlimited lives, so the 0 at the head of
    // kLivesMinutes is only there to keep the others at their index.
    if (index == 0) rewards.emplace_back(Item::Skin, 1, kBeginnersSkin);
    else rewards.emplace_back(Item::LivesUnlimited, kLivesMinutes[at]);
    return rewards;
}

const Fill price(Products::price, [](const std::string& id) -> std::optional<std::string> {
    const Product* product = IAPKey::Find(id);
    return product ? std::optional(product->price) : std::nullopt;
});
// Gives nullopt for an unknown id, for a feature that doesn't want its worth counted, and for a
// product without a reward list, such as a skin.
const Fill rewards(Products::rewards, [](const std::string& id) -> std::optional<std::vector<RewardData>> {
    const Product* product = IAPKey::Find(id);
    if (!product || (product->feature && !product->feature->isCountedByWorth)) return {};
    auto rewards = IAPKey::ToPurchaseRewardData(*product);
    return rewards.empty() ? std::nullopt : std::optional(std::move(rewards));
});

}  // namespace

FeatureProducts::FeatureProducts(SoldByFeature sold) { Features().push_back(std::move(sold)); }

PackType Product::Type() const {
    switch (family) {
        case RemoveAds: return PackType::Remove_ADS;
        case CoinPack: return PackType::Coin;
        case PiggyBank: return PackType::Bundle_coin;
        case Bundle:
        case SuperOffer: return PackType::Bundle_only_purchase;
        case Skin: return PackType::Inventory_Skin;
        // WeekendLoop and OfFeature end here, and so does a new family until it gets a case of its
        // own.
        default: return PackType::Bundle_event;
    }
}

const std::vector<Product>& IAPKey::Products() {
    // Built once and not changed afterwards, so the pointers that Find returns stay good for the
    // rest of the run.
    static const std::vector<Product> products = MakeProducts();
    return products;
}

const Product* IAPKey::Find(std::string_view productId) {
    for (const Product& product : Products())
        if (product.id == productId) return &product;
    return nullptr;
}

// For OfFeature the index alone is ambiguous, as it restarts with each feature: the one registered
// first is found. Look those products up by id.
const Product* IAPKey::Find(Product::Family family, int index) {
    for (const Product& product : Products())
        if (product.family == family && product.index == index) return &product;
    return nullptr;
}

std::string IAPKey::IdOf(Product::Family family, int index) {
    const Product* product = Find(family, index);
    return product ? product->id : "";
}

std::optional<float> IAPKey::TryGetUsdPrice(std::string_view productId) {
    const Product* product = Find(productId);
    // The last character is cut off as the currency sign, so "7.99$" is read as 7.99. The prices
    // of features need the same form.
    return product ? ParseFloat(std::string_view(product->price).substr(0, product->price.size() - 1)) : std::nullopt;
}

std::vector<RewardData> IAPKey::ToPurchaseRewardData(const Product& product) {
    const int index = product.index;
    switch (product.family) {
        case RemoveAds: {
            std::vector<RewardData> rewards = {{Item::NoAds, 1}};
            // Index 1 is the dearer product, "remove_ads_9_99": on top of the ads it brings 2000
            // coins and one of each booster.
            if (index == 1) std::ranges::move(CoinsAndBoosters(2000, 1), std::back_inserter(rewards));
            return rewards;
        }
        case Bundle: return BundleRewards(index);
        case CoinPack: return {{Item::Coin, ConfiguredCoins(&GameConfig::GOLD_PACK_VALUE_CONFIG, index)}};
        case WeekendLoop: return WeekendLoopPackService::GetRewardDataByPackIndex(index);
        case SuperOffer: {
            // One entry for each SuperOffer id in MakeProducts; a further id needs a further entry
            // in both.
            constexpr std::array kCoins = {3000, 10000, 25000}, kBoosters = {2, 8, 18};
            return CoinsAndBoosters(kCoins[std::size_t(index)], kBoosters[std::size_t(index)]);
        }
        case PiggyBank: return {{Item::Coin, PiggyBankController::GetMilestone(index)}};
        case OfFeature: return product.feature->rewards ? product.feature->rewards(index) : std::vector<RewardData>();
        default: return {};
    }
}

// Compares with the configuration of now alone, without the built-in amounts: if the entry of this
// pack or of the first is missing, the answer is 0 even though a purchase would still bring coins.
float IAPKey::GetExtra(std::string_view productId) {
    const Product* product = Find(productId);
    if (!product || product->family != CoinPack) return 0;
    const std::string& config = GameConfig::Now().GOLD_PACK_VALUE_CONFIG;
    const auto first = CoinsIn(config, 0), coins = CoinsIn(config, product->index);
    if (!first || !coins) return 0;
    // If 2.99$ buys 1000 coins, 9.99$ would buy about 3341 at that rate. A pack of 4000 for that
    // price gives (4000 - 3341) / 3341, about 0.2.
    const float atFirstRate = float(*first) / *TryGetUsdPrice(IdOf(CoinPack, 0)) * *TryGetUsdPrice(productId);
    return (float(*coins) - atFirstRate) / atFirstRate;
}

}  // namespace talmo
