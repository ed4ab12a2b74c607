/*
 * Fills the analytics records and keeps the running figures they report. Constructing a record is
 * often the moment at which a total, a count or a funnel step is saved on the device, so build one
 * only for something that has happened. FLevelLog is different: it leaves its counters until Send,
 * where the final status is settled. Action records form a chain through lastAction and
 * lastActionTime, which each new one reads and then replaces.
 */
#include "services/analytics/logs.h"

#include <cstdio>

#include "data/sdk/f_player_info_repo.h"
#include "engine/core/codec.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/sdk/f_time.h"
#include "services/analytics/check_services.h"

namespace talmo {
namespace {

FDataPool& Pool() { return FDataPool::Instance(); }
template <class T>
T CheckNumberNonNegative(T number) { return std::max(number, T(0)); }

}  // namespace

// --- Purchases

FInAppLog3::FInAppLog3(const Sale& sale)
    : productId(sale.productId), where(sale.where), currencyCode(sale.currency),
      localizedPrice(CheckNumberNonNegative(sale.price)), transactionId(sale.transactionId),
      purchaseToken(sale.purchaseToken), currentLevel(sale.currentLevel) {
    // isoCurrencyCode and, in FInAppLog, the revenue update use this code, so the fallback has to
    // come first.
    if (currencyCode.empty()) {
        Log::Error("Dwh Log invalid field: Null or empty currency code of InAppLog, considering it as USD");
        currencyCode = "USD";
    }
    isoCurrencyCode = currencyCode;
    char digits[64];
    std::snprintf(digits, sizeof digits, "%.2f", localizedPrice);
    price = digits;
    const auto known = FPlayerInfoRepo::InApp::InAppLtv();
    inAppLtv = known.total;
    maxInApp = known.max;
    ltvIsoCurrencyCode = known.currency;
}

FInAppLog2::FInAppLog2(const Sale& sale, std::string orderId, std::string status)
    : FInAppLog3(sale), orderId(std::move(orderId)), status(std::move(status)) {}

FInAppLog::FInAppLog(const Sale& sale, std::string orderId) : FInAppLog3(sale), orderId(std::move(orderId)) {
    using namespace FPlayerInfoRepo::InApp;
    // The base constructor has read the totals without this sale, so they are updated here and
    // read once more.
    Update(localizedPrice, currencyCode);
    SetInAppCount(inAppCount = InAppCount() + 1);
    const Revenue known = InAppLtv();
    inAppLtv = known.total;
    maxInApp = known.max;
    ltvIsoCurrencyCode = known.currency;
}

// --- Ads

FAdLog::FAdLog(AdType type, std::string adWhere, int currentLevel, std::optional<double> adLtv)
    : type(type), adWhere(std::move(adWhere)), currentLevel(currentLevel), adLtv(adLtv) {
    // Only a given value replaces the stored one; ads reported without adLtv leave it alone.
    if (adLtv) FPlayerInfoRepo::Ad::SetAdLtv(*adLtv);
    typeCount = FPlayerInfoRepo::Ad::IncrementAdCount(int(type));
    if (type == AdType::Interstitial || type == AdType::Reward) ++adCount;
}

FAdLog::FAdLog(AdType type, std::string adWhere, const AdSource& source, int currentLevel, double adRev,
               std::optional<double> adLtv)
    : FAdLog(type, std::move(adWhere), currentLevel, adLtv) {
    adPrecision = source.precision;
    adCountry = source.country;
    adNetwork = source.network;
    adMediation = source.mediation;
    this->adRev = CheckNumberNonNegative(adRev);
}

// --- Progress

FFunnelLog::FFunnelLog(std::string name, std::string action, int priority, int currentLevel)
    : funnelName(std::move(name)), priority(CheckNumberNonNegative(priority)), action(std::move(action)),
      currentLevel(currentLevel) {
    // Steps are expected in order: priority 2 looks for the key of priority 1. A gap or a repeat
    // is only logged, and the record is built all the same.
    if (priority > 0 && !Pool().HasKey(funnelName + std::to_string(priority - 1)))
        Log::Error("Dwh Log invalid logic : Funnel " + funnelName + " not created in order in this device instance");
    Pool().Compute<DateTime>(funnelName + std::to_string(priority), [&](bool joined, DateTime) {
        if (joined)
            Log::Error("Dwh Log invalid logic : This device already joined the funnel " + funnelName +
                       " of the priority " + std::to_string(priority));
        return DateTime::UtcNow();
    });
    // The day of priority 0, the entry into the funnel. If that step was never recorded, the
    // present moment is saved as its time; for priority 0 itself the key was written just above.
    funnelDay = FTime::DateToString(Pool().GetOrSet(funnelName + "0", DateTime::UtcNow()).ToLocalTime());
}

FLevelLog::FLevelLog(int currentLevel, std::string difficulty, LevelStatus status, int seconds, int wave)
    : currentLevel(CheckNumberNonNegative(currentLevel)), difficulty(std::move(difficulty)), status(status),
      duration(seconds), wave(wave) {}

std::string FLevelLog::LevelId() const { return std::to_string(currentLevel) + "_Difficulty_" + difficulty; }

void FLevelLog::Send() {
    const std::string id = LevelId(), passedKey = "HasPassedLevel_" + id;
    // The first pass goes out as Pass and leaves the key; a later Pass of the same level and
    // difficulty becomes ReplayPass, a later Fail ReplayFail. Skip stays as it is.
    if (Pool().HasKey(passedKey)) {
        if (status == LevelStatus::Fail) status = LevelStatus::ReplayFail;
        if (status == LevelStatus::Pass) status = LevelStatus::ReplayPass;
    } else if (status == LevelStatus::Pass) {
        FPlayerInfoRepo::SetMaxPassedLevel(currentLevel);
        Pool().Save(passedKey, FTime::CurrentTimeSec());
    }
    // Read after the update above, so that a first pass is already taken into account.
    level = FPlayerInfoRepo::MaxPassedLevel();
    const bool isFail = status == LevelStatus::Fail || status == LevelStatus::ReplayFail;
    // isFail adds 1 or 0: a fail followed by a pass raises failCount by 1 and playCount by 2.
    failCount = Pool().Compute<int>("Fail_Count_Level_" + id, [=](bool, int count) { return count + isFail; });
    playCount = Pool().Compute<int>("Play_Count_Level_" + id, [](bool, int count) { return count + 1; });
    BaseOrlekLog::Send();
}

FSessionLog::FSessionLog(std::string mode, int seconds, int currentLevel)
    : gameMode(std::move(mode)), sessionId(FPlayerInfoRepo::SessionId()), sessionTime(seconds),
      currentLevel(currentLevel) {
    modeTotalTime = Pool().Compute<std::int64_t>("Session_Total_" + gameMode,
                                                 [=](bool, std::int64_t total) { return total + seconds; });
}

// --- Actions

namespace {

std::string lastAction = "GameStart";
std::int64_t lastActionTime = -1;

void FollowActions() {
    // The static makes the subscription happen once; without it each action would add another pair
    // of handlers.
    static const bool follows = [] {
        FGameObj::OnGameContinue.Add([] { FActionLog("GameContinue").Send(); });
        FGameObj::OnGameStop.Add([] { FActionLog("GameStop").SendNow(); });
        return true;
    }();
    (void)follows;
}

}  // namespace

FActionLog::FActionLog(std::string actionName) : aFrom(lastAction), aTo(std::move(actionName)) {
    static const std::string SessionGuid = Codec::NewGuid();
    FollowActions();
    // The first action is measured from the start of the session: begun at 1000, an action at 1030
    // gets aFrom GameStart and aTime 30.
    if (lastActionTime < 0) lastActionTime = PlayTimeCheckService::SessionStartTime();
    const std::int64_t now = FTime::CurrentTimeSec();
    aTime = int(now - lastActionTime);
    sessionId = FPlayerInfoRepo::SessionId();
    sessionUid = SessionGuid;
    lastActionTime = now;
    lastAction = aTo;
}

void FActionLog::Send() {
    // With the setting off the record is dropped, yet the constructor has already moved the chain
    // on, so the next aFrom still names the action before it.
    if (OrlekConfig::Instance<ActionLogConfig>().fCoreAnalyticActionLogEnable) BaseOrlekLog::Send();
}

// --- Facts and resources

FPropertyLog::FPropertyLog(std::string pName, std::string pValue, int priority, int currentLevel)
    : pName(std::move(pName)), pValue(std::move(pValue)), priority(CheckNumberNonNegative(priority)),
      currentLevel(currentLevel) {}

// A loss has to arrive as Sink with a positive amount: a negative one would be reported as 0.
FResourceLog::FResourceLog(FlowType flowType, std::string itemType, std::string currency, std::string itemId,
                           std::int64_t amount, int currentLevel)
    : flowType(flowType), itemType(std::move(itemType)), currency(std::move(currency)), itemId(std::move(itemId)),
      amount(CheckNumberNonNegative(amount)), currentLevel(currentLevel) {}

}  // namespace talmo
