/*
 * Refreshes the shop whenever its page is selected, and keeps the dot on its tab in step with
 * whether free coins can be claimed.
 */
#include "home/pages/shop_page.h"

#include "engine/core/listening.h"
#include "shop/screens/free_coins.h"
#include "shop/screens/shop_screens.h"
#include "shop/screens/shop_selection.h"

namespace talmo {

DESCRIBE(ShopPage)
DESCRIBE(ShopNavigatorField)

void ShopPage::OnSelect() {
    shopController->isFull = ShopSelection::IsBoughtAllBundle();  // then the short one has little left to show
    shopController->OnRefresh();
}

void ShopNavigatorField::OnEnable() {
    // Must be set before RefreshDot, which shows no dot without it.
    hasNotice = &FreeCoins::CanClaim;
    ListenWhileEnabled(FreeCoins::RefreshClaimStatusEvent, this, &ShopNavigatorField::RefreshDot);
    RefreshDot();
}

}  // namespace talmo
