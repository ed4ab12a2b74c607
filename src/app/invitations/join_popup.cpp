/*
 * Any change of LiveEvents leads to Refresh, which sets the button anew and calls GoOn once the
 * event is joined; Join only sends the wish and shows a refusal, so success is acted on in Refresh
 * alone.
 */
#include "app/invitations/join_popup.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/toasts/notify.h"
#include "engine/core/listening.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/wish.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(JoinPopup)

const LiveEvent& JoinPopup::Event() const { return *LiveEvents::Find(event); }

void JoinPopup::OnEnable() { ListenWhileEnabled(LiveEvents::changed, this, &JoinPopup::Refresh); }

void JoinPopup::OnShow() {
    InGamePopupBase::OnShow();
    eventCountDown->StartCountDown(Event().button.secondsLeft());
    joinBtn->interactable = !Joining::IsUnderWay(Event());
}

void JoinPopup::Refresh() {
    if (!IsShowing()) return;
    joinBtn->interactable = !Joining::IsUnderWay(Event()) && !Event().isJoined();
    if (Event().isJoined()) GoOn();
}

void JoinPopup::Join() {
    if (!SystemRealTime::IsConnected()) return Notify::Instance().UnConnectToServer();
    // The popup may have stayed open past the event's end, so the time is checked again at the
    // tap.
    if (Event().button.secondsLeft() <= 0) return Notify::Instance().EventFinished();
    Joining::Send(Event(), [](bool, const std::string& refusal) {
        Notify::ShowRefusal(refusal);
    });
}

}  // namespace talmo
