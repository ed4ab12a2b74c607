#pragma once
// Which packs a shop shows. The full one: all that can be bought. The small one: a few around the highest price that the
// player has paid so far.
#include "shop/catalogue/iap_key.h"

namespace talmo {

struct ShopSelection {
    std::vector<const Product*> bundles, coins;  // in the order in which they show

    static ShopSelection Full();
    static ShopSelection Mini(int maxBundles);
    static bool CanBuy(const Product& product);
    static bool IsBoughtAllBundle();
};

}  // namespace talmo
