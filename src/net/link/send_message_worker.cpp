/*
 * Keeps copies of requests in order of arrival and releases the oldest once login, network and
 * session are all there. OnPhysicsStep looks about every 0.1 s and lets out at most one; if
 * CanSend refuses, the request stays at the front until a later look.
 */
#include "net/link/send_message_worker.h"

#include "engine/core/http.h"
#include "engine/core/time.h"
#include "net/link/net_monobehavior.h"
#include "net/session/login_state.h"

namespace talmo {

DESCRIBE(SendMessageWorker)

static constexpr std::string_view kRecord = "cs_update_data_compress";

void SendMessageWorker::AddQueue(const CSMessageWaitLoginSuccess& request) { queue_.push_back(request.Clone()); }

void SendMessageWorker::ForgetRecordOf(int oldCode, int newCode) {
    // From code 5 to 9 everything goes; from 0 to 9, or 5 to 5, just the waiting records do.
    if (oldCode != 0 && oldCode != newCode) return queue_.clear();
    std::erase_if(queue_, [](const auto& request) { return request->GetEvent() == kRecord; });
}

void SendMessageWorker::ForgetAwaited() {
    // The cast relies on AddQueue, the one way in, taking nothing but CSMessageWaitLoginSuccess.
    std::erase_if(queue_, [](const auto& request) { return static_cast<const CSMessageWaitLoginSuccess&>(*request).csscResponse_; });
}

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
    timeCount_ = 0;
}

}  // namespace talmo
