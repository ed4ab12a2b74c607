#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "shop/purchase/purchaser.h"
#include "shop/store/stand_in_store.h"

namespace talmo {
namespace {

// Buys as the shop's button does, agrees to the price, and waits until the purchase is granted.
const ScriptStep buy("buy $product", [](ScriptWords words) -> Task {
    auto isBought = std::make_shared<bool>(false);
    const double end = Time::UnscaledNow() + 60;
    while (!Purchaser::Instance().IsInitialized() && Time::UnscaledNow() < end) co_await NextFrame();
    {
        const StandIn agrees(StandInStore::confirmWithPlayer, [](const StoreProduct&, auto onAnswer) { onAnswer(true); });
        Purchaser::Buy(words.Text(0), [isBought] { *isBought = true; });
    }
    while (!*isBought && Time::UnscaledNow() < end) co_await NextFrame();
    if (!*isBought) throw ScriptFailure("it wasn't sold");
});

}  // namespace
}  // namespace talmo
