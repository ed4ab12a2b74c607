/*
 * Declares the records that analytics receives, each tied to its event name by ANALYTICS_RECORD.
 * FIELD_AS gives a field a name in the JSON that differs from its C++ name, as in status$ for
 * status. The full constructors complete the values and may update figures saved on the device,
 * while the default constructors leave plain default values. FLevelLog and FActionLog also
 * override Send, the one to settle the status, the other to drop the record when the configuration
 * says so.
 */
#pragma once
// The kinds of analytics records.
#include "data/config/orlek_config.h"
#include "services/analytics/basic_log.h"

namespace talmo {

// The values are used as numbers: Pass is 1 in the JSON, and FAdLog counts ads by int(type). New
// entries therefore belong at the end.
ENUM(FlowType, Source, Sink)
ENUM(LevelStatus, Fail, Pass, ReplayPass, ReplayFail, Skip)
ENUM(AdType, Banner, Interstitial, Reward, AppOpen)

// --- Purchases
struct Sale {
    std::string productId, where;
    double price = 0;
    std::string currency;
    std::string transactionId, purchaseToken;
    int currentLevel = 0;
};

// The base of the purchase records: it reports the player's totals without changing them. A price
// of 2.99 fills localizedPrice as a number and price as text with two decimals.
struct FInAppLog3 : BaseOrlekLog {
    ANALYTICS_RECORD(FInAppLog3, BaseOrlekLog, "f_sdk_in_app_data_ver3")
    FIELD_AS(std::string, productId, "productId$");
    FIELD_AS(std::string, where, "where$");
    FIELD(std::string, price);  // "2.99"
    FIELD(std::string, currencyCode);
    FIELD(double, localizedPrice) = 0;
    FIELD(std::string, isoCurrencyCode);
    FIELD(std::string, transactionId);
    FIELD(std::string, purchaseToken);
    FIELD(int, currentLevel) = 0;
    FIELD(double, inAppLtv) = 0;
    FIELD(double, maxInApp) = 0;
    FIELD(std::string, ltvIsoCurrencyCode);

    FInAppLog3() = default;
    explicit FInAppLog3(const Sale& sale);
};
struct FInAppLog2 : FInAppLog3 {
    ANALYTICS_RECORD(FInAppLog2, FInAppLog3, "f_sdk_in_app_data_ver2")
    FIELD(std::string, orderId);
    FIELD(std::string, status);
    FInAppLog2() = default;
    FInAppLog2(const Sale& sale, std::string orderId, std::string status);
};
// Counts as a purchase of this player.
struct FInAppLog : FInAppLog3 {
    ANALYTICS_RECORD(FInAppLog, FInAppLog3, "f_sdk_in_app_data")
    FIELD(std::string, orderId);
    FInAppLog() = default;
    FInAppLog(const Sale& sale, std::string orderId);
};

// --- Ads
struct AdSource {
    std::string precision, country, network, mediation;
    // Also supplies ==; the order compares precision, country, network and mediation in turn.
    auto operator<=>(const AdSource&) const = default;
};
// Each one built with a type raises that type's count, and Interstitial and Reward raise adCount
// too. Without an AdSource the revenue stays 0.
struct FAdLog : BaseOrlekLog {
    ANALYTICS_RECORD(FAdLog, BaseOrlekLog, "f_sdk_ads_data")
    FIELD_AS(AdType, type, "type$") = AdType::Banner;
    FIELD_AS(std::string, adWhere, "adWhere$");
    FIELD(int, currentLevel) = 0;
    FIELD(std::string, adPrecision);
    FIELD(std::string, adCountry);
    FIELD(std::string, adNetwork);
    FIELD(std::string, adMediation);
    FIELD(double, adRev) = 0;
    FIELD(int, typeCount) = 0;  // of this type so far
    FIELD(std::optional<double>, adLtv);

    FAdLog() = default;
    FAdLog(AdType type, std::string adWhere, int currentLevel, std::optional<double> adLtv = {});
    FAdLog(AdType type, std::string adWhere, const AdSource& source, int currentLevel, double adRev,
           std::optional<double> adLtv = {});
};

// --- Progress
struct FFunnelLog : BaseOrlekLog {
    ANALYTICS_RECORD(FFunnelLog, BaseOrlekLog, "f_sdk_funnel_data")
    FIELD_AS(std::string, funnelName, "funnelName$");
    FIELD_AS(std::string, funnelDay, "funnelDay$");  // on which this device entered the funnel
    // The step, counted from 0. With the funnel's name it makes the key under which the device
    // remembers the step.
    FIELD_AS(int, priority, "priority$") = 0;
    FIELD(std::string, action);
    FIELD(int, currentLevel) = 0;

    FFunnelLog() = default;
    FFunnelLog(std::string funnelName, std::string action, int priority, int currentLevel);
};

// A result of one level at one difficulty. Send fills in failCount and playCount, so they are 0
// until then, and sending the same object twice counts two plays.
struct FLevelLog : BaseOrlekLog {
    ANALYTICS_RECORD(FLevelLog, BaseOrlekLog, "f_sdk_level_data")
    FIELD_AS(int, currentLevel, "currentLevel$") = 0;
    FIELD_AS(std::string, difficulty, "difficulty$");
    FIELD_AS(LevelStatus, status, "status$") = LevelStatus::Fail;
    FIELD(int, duration) = 0;  // seconds
    FIELD(int, wave) = 0;
    FIELD(int, failCount) = 0;
    FIELD(int, playCount) = 0;

    FLevelLog() = default;
    FLevelLog(int currentLevel, std::string difficulty, LevelStatus status, int seconds, int wave);
    void Send() override;  // once a level is passed, its later results are replays

protected:
    // Part of the saved keys for passes, fails and plays, such as 3_Difficulty_Hard; an override
    // decides which results count as the same level.
    virtual std::string LevelId() const;
};

// Has no constructor that fills it, so the sender sets both fields.
struct FRetentionLog : BaseOrlekLog {
    ANALYTICS_RECORD(FRetentionLog, BaseOrlekLog, "f_sdk_retention_data")
    FIELD(int, day) = 0;
    FIELD(std::string, localDate);
};

struct FSessionLog : BaseOrlekLog {
    ANALYTICS_RECORD(FSessionLog, BaseOrlekLog, "f_sdk_session_data")
    FIELD_AS(std::string, gameMode, "gameMode$");
    FIELD(int, sessionId) = 0;
    FIELD(int, sessionTime) = 0;  // seconds
    FIELD(int, currentLevel) = 0;
    // Seconds in this game mode over the sessions recorded so far, this one included.
    FIELD(std::int64_t, modeTotalTime) = 0;

    FSessionLog() = default;
    FSessionLog(std::string gameMode, int seconds, int currentLevel);
};

// What the player does, each action with the one before it. Off unless the configuration wants it.
struct ActionLogConfig : OrlekConfig {
    RECORD(ActionLogConfig)
    FIELD(bool, fCoreAnalyticActionLogEnable) = false;
};
struct FActionLog : BaseOrlekLog {
    ANALYTICS_RECORD(FActionLog, BaseOrlekLog, "f_sdk_action_data")
    FIELD_AS(std::string, aFrom, "aFrom$");
    FIELD_AS(std::string, aTo, "aTo$");
    FIELD(int, aTime) = 0;  // seconds between the two
    FIELD(int, sessionId) = 0;
    // The same for all actions of one run of the program; a new start makes a new one.
    FIELD(std::string, sessionUid);

    FActionLog() = default;
    explicit FActionLog(std::string actionName);
    void Send() override;
};

// --- Facts and resources
struct FPropertyLog : BaseOrlekLog {
    ANALYTICS_RECORD(FPropertyLog, BaseOrlekLog, "f_sdk_property_data")
    FIELD_AS(std::string, pName, "pName$");
    FIELD_AS(std::string, pValue, "pValue$");
    FIELD(int, priority) = 0;
    FIELD(int, currentLevel) = 0;

    FPropertyLog() = default;
    FPropertyLog(std::string pName, std::string pValue, int priority, int currentLevel);
};

struct FResourceLog : BaseOrlekLog {
    ANALYTICS_RECORD(FResourceLog, BaseOrlekLog, "f_sdk_resource_data")
    FIELD_AS(FlowType, flowType, "flowType$") = FlowType::Source;
    FIELD_AS(std::string, itemType, "itemType$");
    FIELD_AS(std::string, currency, "currency$");
    FIELD(std::string, itemId);
    FIELD(std::int64_t, amount) = 0;
    FIELD(int, currentLevel) = 0;

    FResourceLog() = default;
    FResourceLog(FlowType flowType, std::string itemType, std::string currency, std::string itemId,
                 std::int64_t amount, int currentLevel);
};
// Shares the event name of its base, so it arrives as the same kind of event, with the balance
// before and after and a detail text added.
struct QuorellResourceLog : FResourceLog {
    ANALYTICS_RECORD(QuorellResourceLog, FResourceLog, "f_sdk_resource_data")
    FIELD(std::int64_t, value_before) = 0;
    FIELD(std::int64_t, value_after) = 0;
    FIELD(std::string, detail);
};

}  // namespace talmo
