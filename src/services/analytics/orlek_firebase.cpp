/*
 * Starts analytics once per run and keeps the push token in memory, on the device and among the
 * player's properties. OnCreate loads the last token; OnTokenReceived replaces it and passes it
 * on.
 */
#include "services/analytics/orlek_firebase.h"

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/sdk/f_player_info_repo.h"
#include "foundation/sdk/f_data_pool.h"
#include "services/analytics/check_services.h"
#include "services/analytics/log_send_service.h"

namespace talmo {

DESCRIBE(OrlekFirebase)
namespace {

constexpr const char* ORLEK_FIREBASE_TOKEN = "orlek_analytics_firebase_token";
const Fill pushToken(Insights::pushToken, [] { return OrlekFirebase::firebaseToken.value_or(""); });

}  // namespace

void OrlekFirebase::OnCreate() {
    firebaseToken = FDataPool::Instance().GetOrSet(ORLEK_FIREBASE_TOKEN, std::string());
    if (!DataManager::IsNull()) DataManager::Instance().UpdateThirdPartyData();
    // A component created later still reloads the token but must not start the services again.
    if (std::exchange(isInitialize, true)) return;
    LogSendService::Instance();  // what waited for this start leaves with the first batch
    PlayTimeCheckService::Init();
    RetentionCheckService::Init();
}

void OrlekFirebase::OnTokenReceived(const std::string& token) {
    firebaseToken = token;
    FDataPool::Instance().Save(ORLEK_FIREBASE_TOKEN, token);
    FPlayerInfoRepo::SelfDefine::AddProperty("firebaseToken", token);
    // Comes last, so that Insights::pushToken already answers with the new token.
    if (!DataManager::IsNull()) DataManager::Instance().UpdateThirdPartyData();
}

}  // namespace talmo
