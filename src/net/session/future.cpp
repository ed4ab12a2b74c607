/*
 * Matches replies to the requests that wait for them. Put files a future twice, by message id for
 * OnResponse and by expiry second for Run. Run drops only the expiry entries, so a late reply
 * still finds its handler.
 */
#include "net/session/future.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "net/messages/message.h"

namespace talmo {

const FFuture FFuture::RECEIVED;
const FFuture FFuture::PROCESSED;

FFuture::FFuture(std::string messageId, int timeOutSeconds)
    : timeOut_(Time::EpochMilliseconds() / 1000 + timeOutSeconds),
      timeSend_(Time::EpochMilliseconds()),
      messageId_(std::move(messageId)) {}

FFutureManager& FFutureManager::Instance() {
    static FFutureManager manager;
    return manager;
}

// A second Put under a waiting id leaves the first future in place there. The expiry entry comes
// first because the next line moves the pointer away.
void FFutureManager::Put(const std::string& messageId, std::shared_ptr<FFuture> future) {
    expiring_[future->GetTimeOut()].insert(future);
    waiting_.try_emplace(messageId, std::move(future));
}

void FFutureManager::OnResponse(const CSSCResponse& reply) {
    auto found = waiting_.find(reply._id.value_or(""));
    if (found == waiting_.end()) return;
    auto future = found->second;
    if (!Guarded("An answer's handler", [&] { future->OnResponse(reply); })) return;
    // Looked up anew by id, since the handler may have added futures and made the iterator
    // invalid.
    waiting_.erase(future->GetMessageId());
    auto bucket = expiring_.find(future->GetTimeOut());
    if (bucket != expiring_.end()) bucket->second.erase(future);
}

Task FFutureManager::Run() {
    while (true) {
        // Buckets come and go while this waits, so the walk goes by second.
        for (auto bucket = expiring_.begin(); bucket != expiring_.end();) {
            std::int64_t second = bucket->first;
            if (second < Time::EpochMilliseconds() / 1000) expiring_.erase(bucket);
            co_await RealSeconds(2);
            // The copied second finds the next bucket even if this one was erased: after 100 comes
            // the first key above 100.
            bucket = expiring_.upper_bound(second);
        }
        // Without this wait an empty map would spin here and never yield.
        co_await RealSeconds(0.01);
    }
}

}  // namespace talmo
