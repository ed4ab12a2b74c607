/*
 * Sends a message at once, or queues it behind others that wait. Without a session or login Send
 * queues it too, while the variant with a reply refuses right away. That variant keeps its
 * arguments in the message, so that Release can later send it the way it was asked for.
 */
#include "net/messages/gated_message.h"

#include "net/link/net_monobehavior.h"
#include "net/link/send_message_worker.h"
#include "net/session/future.h"
#include "net/session/login_state.h"

namespace talmo {
namespace {

Task CallUnless(std::shared_ptr<bool> isAnswered, int seconds, std::function<void()> onSilence) {
    co_await RealSeconds(seconds);
    if (!*isAnswered) onSilence();
}

}  // namespace

void CSMessageWaitLoginSuccess::Send() {
    csscResponse_ = false;
    auto& queue = SendMessageWorker::Instance();
    if (NetMonobehavior::sessionActive && Login::Succeeded() && queue.IsEmpty()) CSMessage::Send();
    else queue.AddQueue(*this);
}

void CSMessageWaitLoginSuccess::SendNow() { CSMessage::Send(); }

void CSMessageWaitLoginSuccess::SendIfHasSessionAndLoginSuccess(const FFuture& marker, int timeoutSeconds,
                                                                OnReply onReply, std::function<void()> onSilence) {
    auto isAnswered = std::make_shared<bool>(false);
    // The flag is shared with CallUnless, which runs on after this call. A refusal sets it too. It
    // doesn't hold back a reply that comes after onSilence.
    if (onSilence)
        onReply = [isAnswered, onReply](const CSSCResponse& answer) {
            *isAnswered = true;
            if (onReply) onReply(answer);
        };
    csscResponse_ = true;
    // Only the address is kept, so the marker has to live until a queued message is sent.
    cacheFFuture_ = &marker;
    cacheTimeout_ = timeoutSeconds;
    cacheActionOnResponse_ = onReply;

    auto refuse = [&](std::string why) {
        if (onReply) onReply(CSSCResponse(std::nullopt, false, std::move(why), ""));
    };
    if (!NetMonobehavior::sessionActive) return refuse("Unconnect to server!");
    if (!Login::Succeeded()) {
        Login::showNetworkNotice();
        return refuse("");
    }
    auto& queue = SendMessageWorker::Instance();
    if (queue.IsEmpty()) SendWithReply();
    else queue.AddQueue(*this);
    // The seconds count from here, so time spent in the queue uses them up too.
    if (onSilence) queue.StartTask(CallUnless(isAnswered, timeoutSeconds, std::move(onSilence)));
}

void CSMessageWaitLoginSuccess::SendWithReply() {
    auto future = CSMessage::Send(*cacheFFuture_, cacheTimeout_);
    if (!future) return;
    // Nobody may care for the reply, but the future has to be able to take it.
    future->onResponse = cacheActionOnResponse_ ? cacheActionOnResponse_ : [](const CSSCResponse&) {};
}

void CSMessageWaitLoginSuccess::Release() {
    if (csscResponse_) SendWithReply();
    else CSMessage::Send();
}

}  // namespace talmo
