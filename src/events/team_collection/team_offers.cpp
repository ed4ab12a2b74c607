// What the team collection sells.
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/config/orlek_config.h"
#include "foundation/text/split.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {
namespace {

// The offers are separated by '|'. With two of them, index 1 gives the second and index 2 an empty
// list.
std::vector<RewardData> RewardsIn(const GameConfig& config, int index) {
    const auto offers = Split(config.TC_OFFER_CONFIG, '|');
    if (index >= std::ssize(offers)) return {};
    return ItemConfig::GetListRewardDataFromStringConfig(offers[std::size_t(index)]);
}

const FeatureProducts offers{{
    .products = {{"team_collection_offer_9_99", "9.99$"}, {"team_collection_offer_19_99", "19.99$"},
                 {"team_collection_offer_39_99", "39.99$"}},
    .rewards = [](int index) {
        // The current config goes first. If it has nothing for this product, the built-in one
        // fills in for that product alone.
        const auto rewards = RewardsIn(OrlekConfig::Instance<GameConfig>(), index);
        return rewards.empty() ? RewardsIn(GameConfig::BuiltIn(), index) : rewards;
    },
}};

}  // namespace
}  // namespace talmo
