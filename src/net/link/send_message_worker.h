#pragma once
// The send queue: requests wait here for the login and leave one at a time.
#include <deque>

#include "foundation/singletons/singleton.h"
#include "net/messages/gated_message.h"

namespace talmo {

class SendMessageWorker : public SingletonDontDestroy<SendMessageWorker> {
    COMPONENT(SendMessageWorker, SingletonDontDestroy<SendMessageWorker>);

    bool IsEmpty() const { return queue_.empty(); }
    void AddQueue(const CSMessageWaitLoginSuccess& request);
    bool CanSend() const;
    // The record changes hands. A waiting copy of the old one must not go out after it, and nothing that one
    // account asked for may go out under another; code 0 is a player without an account, whose requests stay.
    void ForgetRecordOf(int oldCode, int newCode);
    // With the link whoever awaits an answer has lost his request: after the login he learns how things stand, and asks again.
    void ForgetAwaited();

protected:
    void OnPhysicsStep() override;

private:
    static constexpr float timeDelay = 0.1f;
    float timeCount_ = 0;
    std::deque<std::shared_ptr<CSMessage>> queue_;
};

}  // namespace talmo
