/*
 * Carries records from the queue to the analytics service over blocking HTTP posts. A record
 * becomes a DataWrapper, waits in waitingQueue_ and goes out with Flush, which removes a batch
 * only after PostBatch has returned. When the game stops, the queue is written to FDataPool, and
 * the constructor reads it back at the next start. isStopped_ links the two halves: while it is
 * set, no flush begins and each new record rewrites the saved list.
 */
#include "services/analytics/log_send_service.h"

#include <mutex>

#include "app/launch/game_server.h"
#include "data/sdk/f_device_info_repo.h"
#include "engine/core/http.h"
#include "foundation/sdk/f_action.h"
#include "foundation/sdk/f_data_pool.h"

namespace talmo {
namespace {

constexpr const char* CachedRequestList = "Request_Queue";
constexpr const char* kSinglePath = "/event-log-v2";
constexpr const char* kBatchPath = "/batch/event-log-v2";

std::mutex hostMutex;
std::string analyticsHost;

// The local server takes analytics too.
const SignalToken local = GameServer::OnReady.Add(&LogSendService::SetHost);

struct MessageProcessErrorInfo {
    RECORD(MessageProcessErrorInfo)
    FIELD(std::string, exception);
    FIELD(std::string, data);
};
struct BatchProcessResponse {
    RECORD(BatchProcessResponse)
    FIELD(int, successCount) = 0;
    FIELD(int, failCount) = 0;
    FIELD(std::vector<MessageProcessErrorInfo>, errors);
};

std::string Post(const std::string& url, std::string body) {
    HttpRequest request;
    request.method = "POST";
    request.url = url;
    request.headers = {{"Content-Type", "application/json"}};
    request.body = std::move(body);
    request.timeoutSeconds = 60;
    HttpResponse answer = Http::SendAndWait(request);
    if (!answer.IsSuccess() || answer.body.empty())
        throw FSdkException(std::to_string(answer.status) + ' ' + answer.error + answer.body);
    // Control characters such as a closing line break would spoil the exact comparison in
    // DataWrapper::Post.
    std::erase_if(answer.body, [](unsigned char letter) { return std::iscntrl(letter); });
    return std::move(answer.body);
}

}  // namespace

std::string LogSendService::Host() {
    std::lock_guard lock(hostMutex);
    return analyticsHost;
}

void LogSendService::SetHost(std::string host) {
    std::lock_guard lock(hostMutex);
    analyticsHost = std::move(host);
}

// --- One record

DataWrapper::DataWrapper(BaseOrlekLog& log) {
    const Type& kind = log.GetType();
    // The first record of a kind gets 0, the next 1 and so on, counted across starts. The number
    // is set before the JSON is written, as later changes to the log don't reach data.
    log.apiId = FDataPool::Instance().Compute<int>(kind.name + "app_id",
                                                   [](bool known, int last) { return known ? last + 1 : 0; });
    data = Json::WriteAs(kind, &log, {.leaveOutNulls = true});
    clientSendTime = log.clientCreateDate;
    event = log.Event();
    packageName = log.gameId;
    platform = log.platform;
}

void DataWrapper::Post() const {
    DataWrapper addressed = *this;
    const std::string host = LogSendService::Host();
    if (host.empty()) return;
    addressed.URL = host + kSinglePath;
    const std::string answer = talmo::Post(addressed.URL, JsonUtil::ToJson(addressed));
    // Another answer is logged but doesn't throw, so the caller sees as a failure only what
    // talmo::Post throws.
    if (answer != "Request processed successfully.")
        Log::Error(event + " has been sent failed with the response of: " + answer);
}

// --- The queue

LogSendService::LogSendService() {
    Load();
    FGameObj::OnGameStop.Add(this, &LogSendService::Store);
    FGameObj::OnGameContinue.Add([this] {
        isStopped_ = false;
        // The queue in memory still holds what is unsent; a leftover list could bring back records
        // at the next start that have been sent by then.
        FDataPool::Instance().Delete(CachedRequestList);
    });
    flushing_ = MakeAction<RepeatAction>([this] { Flush(); }, TimeSpan::FromSeconds(15));
    flushing_->Schedule();
}

void LogSendService::Enqueue(DataWrapper envelope) {
    waitingQueue_.Enqueue(std::make_shared<DataWrapper>(std::move(envelope)));
    if (isStopped_) Store();  // the last words of a game that ends
}

void LogSendService::PostBatch(const std::vector<std::shared_ptr<const DataWrapper>>& batch) {
    const std::string host = Host();
    if (host.empty() || batch.empty()) return;
    std::vector<std::string> texts;
    for (const auto& envelope : batch) {
        DataWrapper addressed = *envelope;
        addressed.URL = host + kSinglePath;
        // Each record becomes a JSON text of its own and the body an array of those texts, so
        // records are encoded twice.
        texts.push_back(JsonUtil::ToJson(addressed));
    }
    const auto answer = JsonUtil::FromJson<BatchProcessResponse>(Post(host + kBatchPath, JsonUtil::ToJson(texts)));
    // Records refused by the service are only logged: Flush takes them off the queue with the rest
    // of the batch.
    for (const auto& error : answer.errors)
        Log::Error(error.data + " has been sent failed with the response of: " + error.exception);
}

void LogSendService::Flush() {
    // The host has to be checked here as well: PostBatch returns quietly without one, and the
    // batch would then be removed unsent.
    if (isStopped_ || Host().empty()) return;
    const auto batch = waitingQueue_.Snapshot();
    try {
        PostBatch(batch);
    } catch (const std::exception&) {
        return;  // all of them go with the next batch
    }
    // Only the snapshot is removed, since records may have joined the queue during the post.
    for (const auto& sent : batch) waitingQueue_.Remove(sent);
}

// The queue stays as it is: the game may go on. A batch that is on its way may arrive a second time after a restart;
// the service knows a record by its uuid.
void LogSendService::Store() {
    isStopped_ = true;
    std::vector<DataWrapper> waiting;
    for (const auto& envelope : waitingQueue_.Snapshot()) waiting.push_back(*envelope);
    FDataPool::Instance().Save(CachedRequestList, waiting);
}

void LogSendService::Load() {
    for (DataWrapper& envelope : FDataPool::Instance().GetOrDefault(CachedRequestList, std::vector<DataWrapper>()))
        waitingQueue_.Enqueue(std::make_shared<DataWrapper>(std::move(envelope)));
    FDataPool::Instance().Delete(CachedRequestList);
}

}  // namespace talmo
