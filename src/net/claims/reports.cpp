#include "net/claims/reports.h"

#include "net/claims/claims.h"
#include "net/events/live_event.h"
#include "net/session/future.h"

namespace talmo::Reports {

void Send(LiveEvent& event, CSMessageWaitLoginSuccess& report, int points, int seconds, std::function<void(int points)> credit) {
    const int statuses = Claims::StatusesOf(event.name);
    report.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, seconds, [=, &event](const CSSCResponse& answer) {
        if (!answer.success) return;
        event.gain += points;
        if (Claims::StatusesOf(event.name) == statuses) credit(points);
        else Claims::Ask(event.name);
        LiveEvents::changed.RaiseGuarded();
    });
}

}  // namespace talmo::Reports
