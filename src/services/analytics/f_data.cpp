/*
 * Turns what the game reports into analytics records and sends each one as soon as it is built.
 * The record constructors clamp numbers and advance figures kept on the device, so a call here can
 * change saved state as well as send. Resource changes take the longest path: a record for
 * analytics, a copy for the game server if the change asks for it, and a line in the log. The
 * account id is cached here and replaced after a login.
 */
#include "services/analytics/f_data.h"

#include "data/save/data_manager.h"
#include "data/sdk/f_player_info_repo.h"
#include "foundation/sdk/f_data_pool.h"

namespace talmo {
namespace {

constexpr const char* ServerAccountIdKey = "server_account_id";
std::string serverAccountId;

// How far a device has come: each step once.
void FunnelStep(const std::string& funnel, const std::string& action, int level) {
    // The FFunnelLog constructor saves this same key, so the check lets a step through once and
    // spares its already-joined error. Levels count from 1 and priorities from 0: level 3 of
    // funel_level looks for funel_level2 and is sent with priority 2.
    if (!FDataPool::Instance().HasKey(funnel + std::to_string(level - 1)))
        FFunnelLog(funnel, action + std::to_string(level), level - 1, 0).Send();
}

QuorellResourceLog ResourceRecord(const Insights::ResourceChange& change) {
    const std::string source(NameOf(change.source));
    QuorellResourceLog log;
    // A change of 0 counts as Sink. With value -30, before 100 and after 70 the record says Sink,
    // amount 30; widening before std::abs keeps the smallest int from overflowing.
    log.flowType = change.value > 0 ? FlowType::Source : FlowType::Sink;
    log.itemType = log.itemId = source;
    log.currency = change.item;
    log.amount = std::abs(std::int64_t(change.value));
    log.value_before = change.before;
    log.value_after = change.after;
    log.detail = Json::Write(change.detail, kEngineJson);
    return log;
}

void SendToServer(const QuorellResourceLog& log) {
    CsResourceLogMonitor copy;
    copy.flowType = log.flowType;
    copy.itemType = log.itemType;
    copy.currency = log.currency;
    copy.itemId = log.itemId;
    copy.amount = log.amount;
    copy.value_before = log.value_before;
    copy.value_after = log.value_after;
    copy.detail = log.detail;
    copy.currentLevel = DataManager::IsNull() ? 0 : DataManager::Instance().CurrentLevel();
    copy.Send();
}

const Fill logResource(Insights::logResource, &FData::QuorellReSrc);
const SignalToken accountKnown = DataManager::OnLoginSuccessEvent.Add([] {
    FData::SetAccountId(std::to_string(DataManager::Instance().User().code));
});

}  // namespace

std::string FData::ServerAccountId() {
    // An empty cache means that nothing was looked up yet or nothing was found, so an empty id is
    // looked up again on the next call.
    if (serverAccountId.empty())
        serverAccountId = FDataPool::Instance().GetOrDefault(ServerAccountIdKey, FPlayerInfoRepo::AccountID());
    return serverAccountId;
}
void FData::SetAccountId(const std::string& accId) {
    serverAccountId = accId;
    FDataPool::Instance().Save(ServerAccountIdKey, accId);
}

// The funnel names are also prefixes of the saved keys: renaming one makes devices report its
// steps again.
void FData::LevelFunnelLog(int level) { FunnelStep("funel_level", "start_level_", level); }
void FData::LevelFunnelLogCompleted(int level) { FunnelStep("funnel_level_completed", "funnel_level_completed_", level); }

// Building FInAppLog adds the sale to the player's totals, so this belongs once to a purchase;
// InAppLog2 and InAppLog3 only read those totals.
void FData::InAppLog(const Sale& sale, const std::string& orderId) { FInAppLog(sale, orderId).Send(); }
void FData::InAppLog2(const Sale& sale, const std::string& orderId, const std::string& status) {
    FInAppLog2(sale, orderId, status).Send();
}
void FData::InAppLog3(const Sale& sale) { FInAppLog3(sale).Send(); }
void FData::InAppClick() { FPropertyLog("In-app click", "1", 0, 0).Send(); }

void FData::ReSrc(int value, SourceSinkTypeEnum type, const std::string& currency) {
    const std::string source(NameOf(type));
    FResourceLog(value > 0 ? FlowType::Source : FlowType::Sink, source, currency, source, std::abs(std::int64_t(value)), 0)
        .Send();
}
void FData::QuorellReSrc(const Insights::ResourceChange& change) {
    QuorellResourceLog log = ResourceRecord(change);
    log.Send();
    if (change.toServer) {
        // The analytics record has been handed over by now; a failing copy is logged and doesn't
        // reach the code that changed the resource.
        try {
            SendToServer(log);
        } catch (const std::exception& error) {
            Log::Error(std::string("[Safe] ") + error.what());
        }
    }
    Log::Info("[Resource Log] <color=#c4ef00>" + log.currency + "</color> from <color=#efe800>" + log.itemType +
              "</color>: " + std::to_string(change.before) + (change.value < 0 ? " - " : " + ") +
              std::to_string(log.amount) + " = " + std::to_string(change.after) + "\nDetail: " + change.detail.detail);
}

void DWHLog::ActionLog(const std::string& actionName) { FActionLog(actionName).Send(); }
void DWHLog::AdsLog(AdType type, const std::string& adWhere) { FAdLog(type, adWhere, 0).Send(); }
void DWHLog::AdsLog(AdType type, const std::string& adWhere, const AdSource& source, double adRev) {
    FAdLog(type, adWhere, source, 0, adRev).Send();
}
void DWHLog::FunnelLog(const std::string& funnelName, const std::string& action, int priority) {
    FFunnelLog(funnelName, action, priority, 0).Send();
}
void DWHLog::LevelLog(int level, int seconds, int wave, const std::string& difficulty, LevelStatus status) {
    FLevelLog(level, difficulty, status, seconds, wave).Send();
}
void DWHLog::PropertyLog(const std::string& name, const std::string& value, int priority) {
    FPropertyLog(name, value, priority, 0).Send();
}
void DWHLog::ResourceLog(FlowType flowType, const std::string& itemType, const std::string& itemId,
                         const std::string& currency, std::int64_t amount) {
    // The constructor takes currency before itemId, the other way round from this function; as
    // both are strings, the compiler wouldn't notice a swap.
    FResourceLog(flowType, itemType, currency, itemId, amount, 0).Send();
}
void DWHLog::SessionLog(int seconds, const std::string& gameMode) { FSessionLog(gameMode, seconds, 0).Send(); }

}  // namespace talmo
