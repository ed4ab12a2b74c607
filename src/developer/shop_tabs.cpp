/*
 * Switches the shop between a short and a full layout. ShopTabs hands the call to its three tabs;
 * in the short layout the bundles go first, because the number they show decides how much room the
 * coin packs keep. The bundle tab also remembers its layout, so that RefreshAction can apply it
 * again while the tab is enabled.
 */
#include "developer/shop_tabs.h"

#include "data/config/game_config.h"
#include "engine/core/listening.h"
#include "foundation/text/split.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/free_coins.h"
#include "shop/screens/pack_ui.h"

namespace talmo {

DESCRIBE(BundleShopTab)
DESCRIBE(GoldTab)
DESCRIBE(ComboTab)
DESCRIBE(ComboShopPack)
DESCRIBE(ShopTabs)

namespace {

// A pack's place in the list is its index in the product family, so the two orders must agree.
// Each object needs a PackUIBase and each index a key, as both are used unchecked.
void InitPacks(const std::vector<Ref<GameObject>>& packs, Product::Family family) {
    for (int i = 0; i < int(packs.size()); ++i) packs[i]->GetComponent<PackUIBase>()->Init(*IAPKey::Find(family, i));
}

}  // namespace

void BundleShopTab::OnCreate() { InitPacks(packs, Product::Family::Bundle); }
void BundleShopTab::OnEnable() {
    Refresh();
    ListenWhileEnabled(RefreshAction, this, &BundleShopTab::Refresh);
}

void BundleShopTab::Refresh() {
    if (isShowFull) Show(int(packs.size()));
    else ShowShorten();
}

void BundleShopTab::ShowFull() {
    isShowFull = true;
    Refresh();
}

int BundleShopTab::ShowShorten() {
    isShowFull = false;
    return Show(2);
}

int BundleShopTab::Show(int most) {
    int shown = 0;
    // The loop runs to the end so that the remaining packs are hidden. A bought pack takes no
    // place: with most = 2 and the first one bought, the second and third show.
    for (int i = 0; i < int(packs.size()); ++i) {
        const bool isForSale = shown < most && !Purchaser::HasBought(IAPKey::IdOf(Product::Family::Bundle, i));
        packs[i]->SetActive(isForSale);
        shown += isForSale;
    }
    title->SetActive(shown > 0);
    bottomSpace->SetActive(shown > 0);
    return shown;
}

void GoldTab::OnCreate() { InitPacks(goldPacks, Product::Family::CoinPack); }

void GoldTab::ShowShorten(int bundleNum) {
    // A bundle takes the room of two coin packs, an open free pack that of one. Six packs, one
    // bundle and one free pack leave 6 - 2 - 1 = 3. At 0 or below, no coin pack shows.
    int room = int(goldPacks.size()) - 2 * bundleNum;
    for (const auto& [pack, kind] : {std::pair(freeCoinPack, FreeCoins::Kind::ForAnAd), {freeCoinPackV2, FreeCoins::Kind::AtOnce}})
        if (pack && FreeCoins::IsOpen(kind)) {
            pack->SetActive(true);
            --room;
        }
    for (int i = 0; i < int(goldPacks.size()); ++i) goldPacks[i]->SetActive(i < room);
}

void GoldTab::ShowFull() {
    for (const auto& pack : goldPacks) pack->SetActive(true);
}

void ComboTab::ShowAll(bool shown) {
    for (const auto& pack : comboPacks) pack->SetActive(shown);
}

void ComboShopPack::OnStart() {
    const std::vector<int> counts = SplitInts(GameConfig::Now().COMBO_PACK_REWARD_CONFIG, ',');
    if (counts.empty()) return;
    // packIndex begins at 1 and is held within the list: with three counts, 0 gives the first and
    // 5 the last. The list can't be empty here, or the clamp's upper bound would be below its
    // lower one.
    const int count = counts[std::size_t(std::clamp(packIndex - 1, 0, int(counts.size()) - 1))];
    for (const auto& amount : amounts) amount->text = "x" + std::to_string(count);
}

void ShopTabs::ShowShorten() {
    const int shown = bundles->ShowShorten();
    gold->ShowShorten(shown);
    combos->ShowShorten(shown);
}

void ShopTabs::ShowFull() {
    bundles->ShowFull();
    gold->ShowFull();
    combos->ShowFull();
}

}  // namespace talmo
