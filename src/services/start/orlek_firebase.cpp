/*
 * Holds the push token for analytics. OnCreate restores the one from an earlier run, and
 * OnTokenReceived replaces it in memory, in the pool and in the player's properties.
 */
#include "services/start/orlek_firebase.h"

#include "data/neighbours.h"
#include "data/sdk/f_player_info_repo.h"
#include "foundation/sdk/f_data_pool.h"

namespace talmo {

DESCRIBE(OrlekFirebase)
namespace {

constexpr const char* ORLEK_FIREBASE_TOKEN = "orlek_analytics_firebase_token";
// The comma expression connects the function during static initialization; the bool exists only to
// carry it.
const bool connected = (Insights::pushToken = [] { return OrlekFirebase::firebaseToken.value_or(""); }, true);

}  // namespace

void OrlekFirebase::OnCreate() {
    firebaseToken = FDataPool::Instance().GetOrSet(ORLEK_FIREBASE_TOKEN, std::string());
    isInitialize = true;
}

void OrlekFirebase::OnTokenReceived(const std::string& token) {
    firebaseToken = token;
    FDataPool::Instance().Save(ORLEK_FIREBASE_TOKEN, token);
    FPlayerInfoRepo::SelfDefine::AddProperty("firebaseToken", token);
}

}  // namespace talmo
