// Stands in for the social network: the game's server signs the player in with a profile of the device's own, and answers
// as a play script says: `server share sign_in {"answer":"refuse"}`, or "silent", or "succeed".
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "data/save/data_manager.h"
#include "net/account/fb_manager.h"
#include "net/link/net_monobehavior.h"

namespace talmo {
namespace {

bool isStarted = false;
Value profile;      // null: nobody is signed in
std::string token;

void LogIn(SocialNetwork::Done done) {
    profile = {};
    if (!NetMonobehavior::sessionActive) return done();
    const std::string address = "http://" + NetworkConstant::SERVER_IP + ':' + std::to_string(NetworkConstant::PORT);
    Http::Send({.url = address + "/sign_in?device=" + DataManager::GetUserId()}, [done = std::move(done)](HttpResponse response) {
        Value answer;
        if (response.IsSuccess() && !Json::Parse(response.body, answer) && answer.IsMap()) {
            profile = answer["profile"];
            token = answer["token"].AsText();
        }
        done();
    });
}

void Get(const std::string& path, const std::function<void(SocialNetwork::Answer)>& done) {
    if (profile.IsNull()) done({"Not signed in", ""});
    else done({"", path.starts_with("/me/friends") ? R"({"data":[]})" : Json::Print(profile)});
}

const Fill initialized(SocialNetwork::isInitialized, [] { return isStarted; });
const Fill initialize(SocialNetwork::initialize, [](SocialNetwork::Done ready, const auto&) {
    isStarted = true;
    ready();
});
const Fill activate(SocialNetwork::activateApp, [] {});
const Fill loggedIn(SocialNetwork::isLoggedIn, [] { return !profile.IsNull(); });
const Fill permissions(SocialNetwork::userAndPermissions, [] { return profile["id"].AsText(); });
const Fill proof(SocialNetwork::proof, [] { return token; });
const Fill logIn(SocialNetwork::logIn, [](const auto&, SocialNetwork::Done done) { LogIn(std::move(done)); });
const Fill logOut(SocialNetwork::logOut, [] { profile = {}; });
const Fill get(SocialNetwork::get, &Get);

}  // namespace
}  // namespace talmo
