/*
 * Keeps clones of gated requests and lets them go oldest first, one at most each time timeDelay is
 * reached.
 */
#include "net/messages/send_message_worker.h"

#include "engine/core/http.h"
#include "engine/core/time.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"

namespace talmo {

void SendMessageWorker::AddQueue(const CSMessageWaitLoginSuccess& request) { queue_.push_back(request.Clone()); }

bool SendMessageWorker::CanSend() const {
    return Login::Succeeded() && Device::IsOnline() && NetMonobehavior::sessionActive;
}

void SendMessageWorker::OnPhysicsStep() {
    timeCount_ += Time::kPhysicsStep;
    if (timeCount_ < timeDelay) return;
    if (!queue_.empty() && CanSend()) {
        auto request = std::move(queue_.front());
        queue_.pop_front();
        static_cast<CSMessageWaitLoginSuccess&>(*request).Release();
    }
    // Restarts even when nothing could go, so a request that missed its turn waits a whole
    // timeDelay again.
    timeCount_ = 0;
}

}  // namespace talmo
