#pragma once
// A request that waits for the server's reply. Its time-out calls nobody, and a late reply still counts.
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>

#include "engine/core/task.h"

namespace talmo {

struct CSSCResponse;

class FFuture {
public:
    // Markers: they say when the server shall acknowledge.
    static const FFuture RECEIVED;
    static const FFuture PROCESSED;

    FFuture() = default;
    FFuture(std::string messageId, int timeOutSeconds);

    std::function<void(const CSSCResponse&)> onResponse;
    void AddActionOnResponse(std::function<void(const CSSCResponse&)> action) { onResponse = std::move(action); }
    void OnResponse(const CSSCResponse& reply) const { onResponse(reply); }

    std::int64_t GetTimeOut() const { return timeOut_; }    // second since 1970 in which it expires
    std::int64_t GetTimeSend() const { return timeSend_; }  // milliseconds since 1970
    const std::string& GetMessageId() const { return messageId_; }

private:
    std::int64_t timeOut_ = 0;
    std::int64_t timeSend_ = 0;
    std::string messageId_;
};

class FFutureManager {
public:
    static FFutureManager& Instance();

    void Put(const std::string& messageId, std::shared_ptr<FFuture> future);
    void OnResponse(const CSSCResponse& reply);
    Task Run();  // endless: forgets when the futures expire, never the futures

    bool IsWaiting(const std::string& messageId) const { return waiting_.contains(messageId); }
    std::size_t ExpiryCount() const { return expiring_.size(); }

private:
    std::unordered_map<std::string, std::shared_ptr<FFuture>> waiting_;
    std::map<std::int64_t, std::set<std::shared_ptr<FFuture>>> expiring_;  // by second
};

}  // namespace talmo
