#include "home/pages/shop_page.h"

#include "foundation/time/system_real_time.h"
#include "shop/offers/free_coins.h"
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
    onClaim_ = FreeCoins::RefreshClaimStatusEvent.Add([this] { RefreshDot(); });
    onTime_ = SystemRealTime::OnGetSystemTimeEvent.Add([this] { RefreshDot(); });
    RefreshDot();
}

void ShopNavigatorField::OnDisable() {
    FreeCoins::RefreshClaimStatusEvent.Remove(onClaim_);
    SystemRealTime::OnGetSystemTimeEvent.Remove(onTime_);
}

}  // namespace talmo
