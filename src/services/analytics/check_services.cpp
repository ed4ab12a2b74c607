/*
 * Reports how long after the first login the player comes back, and how long he plays.
 * RetentionCheckService compares calendar days with the last login kept in FDataPool;
 * PlayTimeCheckService runs a clock between the game's stops and continues.
 */
#include "services/analytics/check_services.h"

#include "data/sdk/f_player_info_repo.h"
#include "data/config/orlek_main.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/sdk/f_time.h"
#include "services/analytics/logs.h"

namespace talmo {
namespace {

constexpr const char* LatestLoginDateKey = "LATEST_DATE";
constexpr const char* TotalTimeKey = "USER_TOTAL_TIME";

std::int64_t startTime = 0, sessionStartTime = 0;

Task SendRetention() {
    co_await Until(&OrlekMain::InitComplete);
    FRetentionLog log;
    log.day = RetentionCheckService::Retention();
    log.localDate = FTime::DateToString(RetentionCheckService::FirstLoginDate());
    log.Send();
}

// Covers only the stretch since the start or the last continue, which sets startTime anew;
// sessionStartTime stays.
void SaveTotalTime() { FSessionLog(TotalTimeKey, int(FTime::CurrentTimeSec() - startTime), 0).SendNow(); }

}  // namespace

// Cut to local midnight, so Retention counts calendar days: a first login at 23:00 gives 1 two
// hours later.
DateTime RetentionCheckService::FirstLoginDate() {
    return DateTime(Time::kEpochTicks + FPlayerInfoRepo::FirstLogInMillis() * TimeSpan::kMillisecond, DateTimeKind::Utc)
        .ToLocalTime().Date();
}

int RetentionCheckService::Retention() { return std::max(0, (DateTime::Now().Date() - FirstLoginDate()).Days()); }

bool RetentionCheckService::RetentionChanged() {
    return DateTime::Now().Date() > FDataPool::Instance().GetOrDefault(LatestLoginDateKey, FirstLoginDate()).Date();
}

void RetentionCheckService::Init() {
    // On the first day RetentionChanged is false, hence the check for the key. Saving must come
    // last, or no change would ever be seen.
    if (!FDataPool::Instance().HasKey(LatestLoginDateKey) || RetentionChanged())
        FGameObj::Instance().StartTask(SendRetention());
    FDataPool::Instance().Save(LatestLoginDateKey, DateTime::Now());
}

void PlayTimeCheckService::Init() {
    startTime = sessionStartTime = FTime::CurrentTimeSec();
    FGameObj::OnGameStop.Add(&SaveTotalTime);
    FGameObj::OnGameContinue.Add([] { startTime = FTime::CurrentTimeSec(); });
}

std::int64_t PlayTimeCheckService::SessionStartTime() { return sessionStartTime; }

}  // namespace talmo
