#pragma once
// Brings analytics records to the publisher's service: all that wait, in one batch every 15 seconds. A record leaves the
// queue once the service has taken it; what still waits when the game stops is kept on the device for the next start.
#include <atomic>

#include "foundation/sdk/f_singleton.h"
#include "foundation/threads/f_queue.h"
#include "services/analytics/basic_log.h"

namespace talmo {

class FAction;

// One record on its way.
struct DataWrapper {
    RECORD(DataWrapper)
    FIELD(std::string, data);  // the record as JSON
    FIELD(std::int64_t, clientSendTime) = 0;
    FIELD(std::string, event);
    FIELD(std::string, packageName);
    FIELD(std::string, platform);
    FIELD(std::string, URL);

    DataWrapper() = default;
    explicit DataWrapper(BaseOrlekLog& log);  // numbers it among its kind

    void Post() const;  // alone; blocks a worker and throws when it doesn't get through
};

class LogSendService : public FSingleton<LogSendService> {
public:
    LogSendService();

    // "https://analytics.example.com". While it is empty nothing is sent.
    static std::string Host();
    static void SetHost(std::string host);

    void Enqueue(DataWrapper envelope);
    // At once and past the queue; blocks a worker and throws when it doesn't get through.
    static void PostBatch(const std::vector<std::shared_ptr<const DataWrapper>>& batch);

private:
    void Flush();
    void Store();
    void Load();

    FLimitQueue<std::shared_ptr<const DataWrapper>> waitingQueue_{100};
    std::shared_ptr<FAction> flushing_;
    std::atomic<bool> isStopped_ = false;
};

}  // namespace talmo
