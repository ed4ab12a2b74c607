#include "app/popups/pack_base.h"

#include "app/scenes/scene_controller.h"
#include "engine/core/listening.h"
#include "engine/ui/controls.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

DESCRIBE(PackBase)

void PackBase::OnCreate() {
    InGamePopupBase::OnCreate();
    if (closeButton) closeButton->onClick.Add([this] { OnClose(); });
    if (buyButton) buyButton->onClick.Add([this] { OnBuy(); });
}

// Whether it is on sale may depend on the server's time, which may come later.
void PackBase::OnEnable() {
    if (!SceneController::IsNull()) SceneController::Instance().IapLogWhereState = IAPLogWhere::None;
    ListenWhileEnabled(SystemRealTime::OnGetSystemTimeEvent, this, &PackBase::RefreshSale);
    RefreshSale();
}

void PackBase::RefreshSale() {
    if (buyButton) buyButton->Owner().SetActive(CanBuy());
}

void PackBase::OnCountdownFinish() {
    if (buyButton) buyButton->Owner().SetActive(false);
}

}  // namespace talmo
