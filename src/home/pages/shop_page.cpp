#include "home/pages/shop_page.h"

#include "shop/screens/free_coins.h"
#include "shop/screens/shop_screens.h"

namespace talmo {

DESCRIBE(ShopPage)
DESCRIBE(ShopNavigatorField)

void ShopPage::OnSelect() {
    shopController->isFull = false;
    shopController->OnRefresh();
}

void ShopNavigatorField::OnEnable() {
    hasNotice = &FreeCoins::CanClaim;
    FreeCoins::RefreshClaimStatusEvent.Add(this, &ShopNavigatorField::RefreshDot);
    RefreshDot();
}

void ShopNavigatorField::OnDisable() { FreeCoins::RefreshClaimStatusEvent.Remove(this, &ShopNavigatorField::RefreshDot); }

}  // namespace talmo
