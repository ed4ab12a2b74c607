/*
 * Keeps what the attribution service says about the player's origin. An answer is parsed into the
 * shared `data_` and copied to the player's properties, then stored as the raw text and passed on
 * to the save record. At the next start OnCreate reads that text back through the same parser, so
 * both ways fill the same fields.
 */
#include "services/start/orlek_apps_flyer.h"

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/sdk/f_player_info_repo.h"
#include "engine/script/play_script.h"
#include "foundation/sdk/f_data_pool.h"
#include "services/start/outside_services.h"

namespace talmo {

DESCRIBE(OrlekAppsFlyer)
namespace {

constexpr const char* ORLEK_APPSFLYER_CONVERSION_DATA = "orlek_analytics_appsflyer_conversion_data";

// Ties one key of the answer to its field in AppsFlyerData and to the player's property;
// UpdateConvrersionData walks the table, so a further text needs just a row here.
struct Member {
    const char* name;  // in the service's answer
    std::string AppsFlyerData::*place;
    const char* property;  // of the player
};
using A = AppsFlyerData;
constexpr Member kMembers[] = {
    {"adgroup_id", &A::appsflyerAdgroupID, "appsflyerAdgroupID"},
    {"orig_cost", &A::appsflyerOrigCost, "appsflyerOrigCost"},
    {"af_cost_currency", &A::appsflyerAfCostCurrency, "appsflyerAfCostCurrency"},
    {"campaign_id", &A::appsflyerCampaignID, "appsflyerCampaignID"},
    {"af_c_id", &A::appsflyerAfCid, "appsflyerAfCid"},
    {"media_source", &A::appsflyerMediaSource, "appsflyerMediaSource"},
    {"advertising_id", &A::appsflyerAdvertisingID, "appsflyerAdvertisingID"},
    {"af_status", &A::appsflyerAfStatus, "appsflyerAfStatus"},
    {"cost_cents_USD", &A::appsflyerCostCentsUsd, "appsflyerCostCentsUsd"},
    {"af_cost_value", &A::appsflyerAfCostValue, "appsflyerAfCostValue"},
    {"af_cost_model", &A::appsflyerAfCostModel, "appsflyerAfCostModel"},
    {"af_ad", &A::appsflyerAfAD, "appsflyerAfAD"},
    {"adgroup", &A::appsflyerAdgroup, "appsflyerAdgroup"},
    {"site_id", &A::appsflyerSiteId, "appsflyerSiteId"},
};

// Does nothing while there is no DataManager.
void TellRecord() {
    if (!DataManager::IsNull()) DataManager::Instance().UpdateThirdPartyData();
}

const Fill attributionData(Insights::attribution, &OrlekAppsFlyer::Data);

// attribution {"campaign_id": "12", "media_source": "friends"}
const ScriptStep attribution("attribution $json", [](ScriptWords words) -> Task {
    // Takes the same way as a real answer, so what a script sets is stored for later starts too.
    OrlekAppsFlyer::onConversionDataSuccess(words.Text(0));
    co_return;
});

}  // namespace

void OrlekAppsFlyer::OnCreate() {
    SingletonDontDestroy::OnCreate();
    // An object that isn't the singleton's instance stops here and neither reads the data again
    // nor raises onReady.
    if (!IsInstance()) return;
    UpdateConvrersionData(FDataPool::Instance().GetOrDefault(ORLEK_APPSFLYER_CONVERSION_DATA, std::string()));
    TellRecord();
    // Raised even when nothing was stored; listeners then find empty texts.
    onReady();
}

void OrlekAppsFlyer::StartSDK() { Attribution::OnStart(); }

void OrlekAppsFlyer::SetAppsflyerID(std::string id) {
    // Only the record learns of the id at once. The property appsflyerId gets it with the next
    // answer that can be read.
    data_.appsflyer_id = std::move(id);
    TellRecord();
}

// A text that can't be read is not kept either: the next start must not stumble over it.
void OrlekAppsFlyer::onConversionDataSuccess(const std::string& conversionData) {
    // Storing waits for a successful parse, so a bad answer leaves the last good one in the pool.
    if (!UpdateConvrersionData(conversionData)) return;
    FDataPool::Instance().Save(ORLEK_APPSFLYER_CONVERSION_DATA, conversionData);
    TellRecord();
}

bool OrlekAppsFlyer::UpdateConvrersionData(const std::string& conversionData) {
    // Nothing stored yet, as on a first start: no reason for a warning.
    if (conversionData.empty()) return false;
    Value answer;
    // Parse gives something true when it fails. Valid JSON that isn't an object, such as a list,
    // is refused as well.
    if (Json::Parse(conversionData, answer) || !answer.IsMap()) {
        Log::Warning("The attribution data can't be read");
        return false;
    }
    Value::Map properties;
    properties["appsflyerId"] = data_.appsflyer_id;
    for (const Member& member : kMembers) {
        std::string& text = data_.*member.place;
        // The present text is the fallback, so a key that the answer lacks keeps its value: after
        // {"campaign_id": "12"}, an answer with only media_source leaves the campaign at 12.
        text = answer[member.name].AsText(text);
        properties[member.property] = text;
    }
    // Kept in the data only; unlike is_retargeting it isn't among the properties.
    data_.appsflyerIsFirstLaunch = answer["is_first_launch"].AsBool(data_.appsflyerIsFirstLaunch);
    data_.appsflyerIsRetargeting = answer["is_retargeting"].AsBool(data_.appsflyerIsRetargeting);
    properties["appsflyerIsRetargeting"] = data_.appsflyerIsRetargeting;
    FPlayerInfoRepo::SelfDefine::AddProperties(properties);
    return true;
}

}  // namespace talmo
