/*
 * Lays out the shop from a ShopSelection, as the full page or as the small popup. Build empties
 * the places, creates a card for each chosen product and then starts FillRoom, which enlarges the
 * cards a frame later if room is left. Opening the shop, a finished purchase, the disabling of
 * mini packs and the switch to the full shop all lead back to Build. The cards of one pass share a
 * single tween sequence and a counter, and so slide in one after another.
 */
#include "shop/screens/shop_screens.h"

#include "app/counters/counters.h"
#include "app/popups/popups_loader.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "shop/screens/free_coins.h"
#include "shop/screens/mini_packs.h"
#include "shop/screens/pack_ui.h"
#include "shop/screens/shop_selection.h"
#include "shop/screens/tall_card.h"

namespace talmo {

DESCRIBE(IAPShopController)
DESCRIBE(MiniShopPopup)

static const Fill openMiniShop(CoinUI::openMiniShop, [] { Popups::Get<MiniShopPopup>().OnShow(); });

// Measures the height in units of a screen 1080 wide, less what the panel or margin takes. A
// canvas of 1080 by 2400 leaves 2370 without the bottom panel and allows 3 bundles; with the panel
// it leaves 2080 and allows 2.
int IAPShopController::GetMaxBundleCount() const {
    Rect& screen = *Rect::Of(Owner())->GetRootCanvas()->GetComponent<Rect>();
    constexpr float kWidth = 1080, kTall = 2200;
    const float height = screen.Height() * kWidth / screen.Width() - (hasBottomPanel ? 320 : 30);
    return height >= kTall ? 3 : 2;
}

// A card slides in from the left, in a place that keeps still.
GameObject& IAPShopController::Add(const std::string& view, GameObject& place) {
    place.SetActive(true);
    GameObject& added = *Templates::Create(view, &place);
    GameObject& card = *added.Children().front();
    const float width = Rect::Of(Owner())->GetRootCanvas()->GetComponent<Rect>()->Width();
    Rect::Of(card)->SetPosition({-width, 0});
    // The layout places the outer object, while only its first child moves, so neighbours don't
    // shift. By default the third card starts after 0.12 s and arrives at 0.47 s.
    showSeq_.Insert(slideIntervalDuration * float(cards_++), Tween::MoveRect(card, Axis::X, 0, slideDuration).SetEase(slideCurve));
    return added;
}

void IAPShopController::AddPack(const std::string& view, GameObject& place, const Product& product) {
    PackUIBase& pack = *Add(view, place).GetComponent<PackUIBase>();
    pack.Init(product);
    // The shop may be gone or hidden by the time the purchase completes, hence both tests.
    // Building anew drops a pack that can no longer be bought.
    pack.onBuyCompleteEvent = [self = Ref(this)] { if (self && self->IsActiveAndEnabled()) self->Build(); };
}

void IAPShopController::OnEnable() {
    ListenWhileEnabled(MiniPackController::DisableAction, this, &IAPShopController::Build);
    if (autoRefresh) OnRefresh();
}

// Only this forgets what NoteSeen has noted. The other ways into Build keep it, so a rebuild after
// a purchase doesn't make every product count as new.
void IAPShopController::OnRefresh() {
    seen_.clear();
    Build();
}

void IAPShopController::Build() {
    for (GameObject* place : {offers.Get(), smalls.Get(), bundles.Get(), coins.Get()}) {
        for (GameObject* old : std::vector(place->Children())) {
            old->SetActive(false);  // it lasts until the frame ends, and its place may show again before
            Destroy(old);
        }
        place->SetActive(false);
    }
    // The old sequence must end here, as it still moves cards that are about to be destroyed.
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    cards_ = 0;
    scrollRect->Stop();
    scrollRect->content->SetPosition({0, 0});

    const ShopSelection shop = isFull ? ShopSelection::Full() : ShopSelection::Mini(GetMaxBundleCount());
    if (isFull && !MiniPackController::Packs().empty()) Add("shop/mini_packs", *offers);
    for (const Product* product : shop.bundles) {
        if (isFull && product->family == Product::Family::WeekendLoop) continue;  // among the offers of the day
        const bool isHalf = product->id == IAPKey::packRemoveAds, isBundle = product->family == Product::Family::Bundle;
        if (isHalf) AddPack("shop/no_ads", *smalls, *product);
        else if (isBundle) AddPack(product->index == 0 ? "shop/starter" : "shop/bundle", *bundles, *product);
        else AddPack(product->family == Product::Family::WeekendLoop ? WeekendCard() : "shop/no_ads_bundle", *offers, *product);
    }
    using enum FreeCoins::Kind;
    for (const auto& [kind, view] : {std::pair(AtOnce, "shop/free_coins"), {ForAnAd, "shop/free_coins_for_ad"}})
        if (isFull && FreeCoins::IsOpen(kind)) Add(view, *smalls);
    const bool isCoinsAlone = isFull && shop.bundles.empty();
    for (const Product* product : shop.coins) AddPack(isCoinsAlone ? "shop/wide_coins" : "shop/coins", *coins, *product);
    // Takes the cell size from a new card each time, because FillRoom may have stretched the cell
    // during the last build.
    coins->GetComponent<GridLayout>()->cell = Rect::Of(*coins->Children().back())->size;

    btnMoreOffer->SetActive(!isFull);
    dotNotice->SetActive(FreeCoins::CanClaim());
    // Without the stop, two builds in one frame would leave two tasks waiting, and the cards would
    // grow twice.
    fillsRoom_.Stop();
    fillsRoom_ = StartTask(FillRoom());
}

// On a tall screen few cards grow, before they have slid into sight: bundles most.
Task IAPShopController::FillRoom() {
    constexpr float kMostBundle = 1.6f, kMostCoins = 1.4f, kForCoins = 0.25f;
    // A frame later the old cards are gone and the layout has measured the new ones.
    co_await NextFrame();
    std::vector<GameObject*> large;
    for (GameObject* place : {offers.Get(), bundles.Get()}) large.insert(large.end(), place->Children().begin(), place->Children().end());
    const float room = Rect::Of(Owner())->Height() - scrollRect->content->Height();
    if (room <= 0) co_return;
    GridLayout& grid = *coins->GetComponent<GridLayout>();
    const int columns = grid.Columns(*Rect::Of(*coins), coins->ChildCount());
    // Rounds up: 5 cards in 2 columns make 3 rows.
    const float rows = float((coins->ChildCount() + columns - 1) / columns), before = grid.cell.y;
    // With 400 of room, two rows of coins 300 high and two large cards 500 high, the coins get a
    // quarter: 50 a row, so 350. The large cards share the remaining 300 and become 650 each.
    // Without large cards the coins may take it all, up to 1.4 times their height.
    grid.cell.y = std::min(before + room * (large.empty() ? 1 : kForCoins) / rows, before * kMostCoins);
    for (GameObject* card : coins->Children()) PartOfTallCard::Grow(*card, before, grid.cell.y);
    for (GameObject* card : large) {
        const float height = Rect::Of(*card)->size.y, share = (room - rows * (grid.cell.y - before)) / float(large.size());
        PartOfTallCard::Grow(*card, height, std::min(height + share, height * kMostBundle));
    }
}

void IAPShopController::ShowFullShop() {
    isFull = true;
    Build();
}

void MiniShopPopup::OnShow() {
    // Set before the base call, so that a Build set off by showing already knows which shop to lay
    // out. With no bundle left to buy, the full shop takes the small one's place.
    iapShopController->isFull = ShopSelection::IsBoughtAllBundle();
    InGamePopupBase::OnShow();
}

}  // namespace talmo
