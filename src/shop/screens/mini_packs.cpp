/*
 * Fills a strip of cards to swipe through with the offers that can be bought now, and keeps a row
 * of dots in step with the page in view. RefreshUI rebuilds cards and dots from Packs() on
 * enabling and whenever RefreshAction is raised; a card raises it after its own sale. Without
 * packs the strip hides and DisableAction tells its surroundings.
 */
#include "shop/screens/mini_packs.h"

#include "app/lists/scroll_snap.h"
#include "engine/core/templates.h"
#include "shop/catalogue/super_offer.h"
#include "shop/screens/pack_ui.h"
#include "shop/screens/shop_selection.h"

namespace talmo {

DESCRIBE(MiniPackController)

std::vector<const Product*> MiniPackController::Packs() {
    using enum Product::Family;
    std::vector<const Product*> packs;
    // A negative answer, for no highlighted pack, falls back to the first one.
    const int suited = std::max(0, SuperOfferController::HighlightedPack());
    for (const Product& product : IAPKey::Products()) {
        const bool isOne = product.family == WeekendLoop || (product.family == SuperOffer && product.index == suited);
        if (isOne && ShopSelection::CanBuy(product)) packs.push_back(&product);
    }
    std::ranges::stable_sort(packs, {}, [](const Product* product) { return *IAPKey::TryGetUsdPrice(product->id); });
    return packs;
}

void MiniPackController::OnEnable() {
    RefreshAction.Add(this, &MiniPackController::RefreshUI);
    scrollSnap->onChange.Add(this, &MiniPackController::SelectDot);
    RefreshUI();
}
void MiniPackController::OnDisable() {
    RefreshAction.Remove(this, &MiniPackController::RefreshUI);
    scrollSnap->onChange.Remove(this, &MiniPackController::SelectDot);
}

void MiniPackController::RefreshUI() {
    // The children are copied before the loop, as destroying them may change the list. They are
    // switched off too, because SelectDot counts active dots.
    for (GameObject* place : {&scrollSnap->content->Owner(), dotContainer.Get()})
        for (GameObject* old : std::vector(place->Children())) {
            old->SetActive(false);
            Destroy(old);
        }
    std::vector<const Product*> packs = Packs();
    if (std::ssize(packs) > maxPack) packs.resize(std::size_t(maxPack));
    Owner().SetActive(!packs.empty());
    if (packs.empty()) DisableAction.RaiseGuarded();
    for (const Product* product : packs) {
        const bool isWeekend = product->family == Product::Family::WeekendLoop;
        auto* pack = Templates::Create<PackUIBase>(isWeekend ? WeekendCard() : "shop/super_card", &scrollSnap->content->Owner());
        pack->Init(*product);
        pack->onBuyCompleteEvent = [] { RefreshAction.RaiseGuarded(); };
        if (packs.size() > 1) Instantiate(*dotTemplate, dotContainer);
    }
    scrollSnap->GoTo(0, false);
    SelectDot(0);
}

void MiniPackController::SelectDot(int page) {
    // Counts active dots alone: with two old, inactive dots in front, page 0 is the third child.
    int place = 0;
    for (GameObject* dot : dotContainer->Children()) {
        if (!dot->IsActive()) continue;
        const bool isSelected = place++ == page;
        Tween::Scale(dot, isSelected ? 1.1f : 1, 0.5f).SetRealTime();
        Tween::Fade(dot, isSelected ? 1 : 0.45f, 0.5f).SetRealTime();
    }
}

}  // namespace talmo
