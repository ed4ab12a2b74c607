#pragma once
// What every analytics record says of the player and the device, as of the moment when it is made. A name that ends
// in "$" marks a key for the warehouse: "$$" spreads the rows, the others sort them.
//
//     FAdLog(AdType::Reward, "Win Popup RW", 12).Send();
#include "engine/core/value.h"

namespace talmo {

struct BasicLog {
    using MaybeText = std::optional<std::string>;  // one that nobody knows yet is left out

    RECORD(BasicLog)
    FIELD(std::string, uuid);
    FIELD_AS(std::string, appVersion, "appVersion$");
    FIELD_AS(std::string, abTestingValue, "abTestingValue$");
    FIELD_AS(std::string, abTestingVariable, "abTestingVariable$");
    FIELD_AS(std::string, accountId, "accountId$$");
    FIELD_AS(std::string, installVersion, "installVersion$");
    FIELD_AS(std::string, installDay, "installDay$");
    FIELD_AS(int, retentionDay, "retentionDay$") = 0;
    FIELD(std::string, deviceId);
    FIELD(std::string, gameId);
    FIELD(std::string, gameName);
    FIELD(std::string, platform);
    FIELD(int, level) = 0;  // the highest one passed
    FIELD(std::string, sdkVersion) = "2.3.0";
    FIELD(std::int64_t, clientCreateDate) = 0;  // epoch ms
    FIELD(int, inAppCount) = 0;
    FIELD(int, adCount) = 0;
    FIELD(int, apiId) = 0;  // counts the records of one kind
    FIELD(MaybeText, firebaseToken);
    FIELD(MaybeText, advertisingId);
    FIELD(std::string, serverAccountId);
    FIELD(int, elo) = 0;
    FIELD(std::string, deviceOs);
    FIELD(std::string, deviceName);
    FIELD(std::string, deviceModel);
    FIELD(int, screenWidth) = 0;
    FIELD(int, screenHeight) = 0;
    FIELD(float, screenDpi) = 0;
    FIELD(std::string, deviceGpu);
    FIELD(std::string, deviceCpu);
    FIELD(std::string, language);
    FIELD(MaybeText, appsflyerId);
    FIELD(MaybeText, appsflyerAdgroupID);
    FIELD(MaybeText, appsflyerOrigCost);
    FIELD(MaybeText, appsflyerAfCostCurrency);
    FIELD(bool, appsflyerIsFirstLaunch) = false;
    FIELD(MaybeText, appsflyerCampaignID);
    FIELD(MaybeText, appsflyerAfCid);
    FIELD(MaybeText, appsflyerMediaSource);
    FIELD(MaybeText, appsflyerAdvertisingID);
    FIELD(MaybeText, appsflyerAfStatus);
    FIELD(MaybeText, appsflyerCostCentsUsd);
    FIELD(MaybeText, appsflyerAfCostValue);
    FIELD(MaybeText, appsflyerAfCostModel);
    FIELD(MaybeText, appsflyerAfAD);
    FIELD(bool, appsflyerIsRetargeting) = false;
    FIELD(MaybeText, appsflyerAdgroup);
    FIELD(MaybeText, appsflyerSiteId);

    BasicLog();
};

struct BaseOrlekLog : BasicLog {
    RECORD_FROM(BaseOrlekLog, BasicLog)
    virtual ~BaseOrlekLog() = default;
    virtual std::string_view Event() const = 0;
    virtual const Type& GetType() const = 0;

    virtual void Send();  // with the next batch
    void SendNow();       // by itself, on a worker; lost when it doesn't get through
};

}  // namespace talmo

#define ANALYTICS_RECORD(Self, Base, event)                     \
    RECORD_FROM(Self, Base)                                     \
    std::string_view Event() const override { return event; }  \
    const ::talmo::Type& GetType() const override { return StaticType(); }
