#pragma once
// What the game reports to analytics, in its own words.
#include "data/neighbours.h"
#include "net/messages/gated_message.h"
#include "services/analytics/logs.h"

namespace talmo {

struct CsResourceLogMonitor : CSMessageWaitLoginSuccess {
    MESSAGE(CsResourceLogMonitor, CSMessageWaitLoginSuccess, "cs_resource_log_monitor")
    FIELD(FlowType, flowType) = FlowType::Source;
    FIELD(std::string, itemType);
    FIELD(std::string, currency);
    FIELD(std::string, itemId);
    FIELD(std::int64_t, amount) = 0;
    FIELD(std::int64_t, value_before) = 0;
    FIELD(std::int64_t, value_after) = 0;
    FIELD(std::string, detail);
    FIELD(int, currentLevel) = 0;
};

namespace FData {

std::string ServerAccountId();  // the SDK's own until the game server has given one
void SetAccountId(const std::string& accId);

// Each once a level on this device.
void LevelFunnelLog(int level);
void LevelFunnelLogCompleted(int level);

void InAppLog(const Sale& sale, const std::string& orderId);
void InAppLog2(const Sale& sale, const std::string& orderId, const std::string& status);
void InAppLog3(const Sale& sale);
void InAppClick();

void ReSrc(int value, SourceSinkTypeEnum type, const std::string& currency);
void QuorellReSrc(const Insights::ResourceChange& change);  // with both balances, and a copy for the game server

}  // namespace FData

// One operation a kind of record.
namespace DWHLog {

void ActionLog(const std::string& actionName);
void AdsLog(AdType type, const std::string& adWhere);
void AdsLog(AdType type, const std::string& adWhere, const AdSource& source, double adRev);
void FunnelLog(const std::string& funnelName, const std::string& action, int priority);
void LevelLog(int level, int seconds, int wave, const std::string& difficulty, LevelStatus status);
void PropertyLog(const std::string& name, const std::string& value, int priority);
void ResourceLog(FlowType flowType, const std::string& itemType, const std::string& itemId,
                 const std::string& currency, std::int64_t amount);
void SessionLog(int seconds, const std::string& gameMode);

}  // namespace DWHLog
}  // namespace talmo
