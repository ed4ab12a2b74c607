#pragma once
// What a feature outside the shop sells. It says what its products bring and what else changes when one is granted; the
// shop takes the money, and grants each purchase once:
//
//     const FeatureProducts products{{
//         .products = {{"quorell_pass_9_99", "9.99$"}, {"quorell_pass_ultimate_11.99", "11.99$"}},
//         .onGranted = [](int index) { TakePurchase(index == 1); },
//         .isShownByTheShop = false,
//     }};
//
// A purchase may be granted at any time: at the next start, in a level, without the popup that began it. So all of it
// happens here and nothing in the callback given to Purchaser::Buy, which is for views alone.
#include <functional>
#include <string>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "data/catalogue/source_sink.h"

namespace talmo {

struct SoldByFeature {
    struct Offer {
        std::string id, price;  // "9.99$", where the store has none of its own
    };
    std::vector<Offer> products;
    std::function<std::vector<RewardData>(int index)> rewards;  // by the configuration of this moment
    std::function<void(int index)> onGranted;  // changes the record without saving it: the shop saves all at once
    std::function<std::string()> eventId;  // of the event that they are bought for now, where they are of use in that one alone
    SourceSinkTypeEnum source = SourceSinkTypeEnum::Buy_In_app;
    bool isShownByTheShop = true;     // its popup tells what was bought; otherwise the feature does
    bool isShownToBuyer = false;      // ... unless the callback is still there to do so
    bool isBuyerToldFirst = false;    // the callback runs before anything is granted
    bool isCountedByWorth = true;     // the purchase is weighed by what it brings
    bool mustReachServer = false;     // which gives something for it itself: it is told until it has answered
};

class FeatureProducts {
public:
    FeatureProducts(SoldByFeature sold);
    FeatureProducts(const FeatureProducts&) = delete;
};

}  // namespace talmo
