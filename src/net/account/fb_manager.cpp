/*
 * Turns a sign-in through the social network into an OnResult signal that says whether it worked
 * and with which profile. LoginWithFacebook raises OnPleaseWait, signs in and then asks for the
 * profile, which TakeProfile reads and announces. Nothing on this path writes to the account;
 * FbResult::Of only weighs the outcome against the fb_id the account holds. UserInfoCallback2 goes
 * its own way and stores the name and picture when the picture's address has changed.
 */
#include "net/account/fb_manager.h"

#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "net/account/avatar_pictures.h"
#include "net/account/binding.h"

namespace talmo {

DESCRIBE(FbManager)

FbResult FbResult::Of(bool loggedIn, const FbMessage& profile) {
    if (!loggedIn) return {false, true, "Failed", "Facebook sign in Failed!"};
    const std::string& bound = DataManager::Instance().User().fb_id;
    // An unbound account takes any profile, a bound one only its own: with fb_id "12", a login as
    // "12" succeeds and one as "34" is turned down with no second try.
    if (!bound.empty() && bound != profile.id)
        return {false, false, "Failed", "Your account is linked to another Facebook!"};
    return {true, false, "Success", "Facebook sign in Success!"};
}

void FbManager::OnStart() {
    if (SocialNetwork::isInitialized()) return SocialNetwork::activateApp();
    SocialNetwork::initialize(
        [] {
            if (!SocialNetwork::isInitialized()) return Log::Info("Failed to Initialize the Facebook SDK");
            SocialNetwork::activateApp();
            if (!DataManager::IsNull() && !DataManager::Instance().User().fb_id.empty())
                Log::Info(SocialNetwork::isLoggedIn() ? "Signed in to Facebook" : "Not signed in to Facebook");
        },
        [](bool shown) { Time::SetScale(shown ? 1 : 0); });
}

bool FbManager::IsLoggedIn() { return SocialNetwork::isInitialized() && SocialNetwork::isLoggedIn(); }
void FbManager::LogOut() { SocialNetwork::logOut(); }

void FbManager::LoginWithFacebook() {
    OnPleaseWait();
    SocialNetwork::logIn({"gaming_user_picture", "user_friends"}, [self = Ref<FbManager>(this)] {
        if (!SocialNetwork::isLoggedIn()) {
            Log::Info("User cancelled login");
            return OnResult(false, {});
        }
        Log::Info(SocialNetwork::userAndPermissions());
        SocialNetwork::get("/me?fields=id,name,picture.width(150).height(150)", &FbManager::TakeProfile);
        // The manager may be gone when the network answers; only this call needs it, the others
        // here are static.
        if (self) self->GetFriendsList();
        loginSuccess();
    });
}

void FbManager::GetFriendsList() {
    SocialNetwork::get("/me/friends", [](SocialNetwork::Answer answer) { Log::Info(answer.error + answer.json); });
}

void FbManager::TakeProfile(const SocialNetwork::Answer& answer) {
    FbMessage profile;
    std::string error = answer.error;
    // An answer can arrive and still be unreadable; OnResult is raised in either case.
    if (error.empty()) error = Json::Read(answer.json, profile).message;
    if (!error.empty()) Log::Error(error);
    OnResult(error.empty(), profile);
}

void FbManager::UserInfoCallback2(const SocialNetwork::Answer& answer) {
    FbMessage profile;
    if (!answer.error.empty() || Json::Read(answer.json, profile)) return;
    const std::string& url = profile.picture.data.url;
    if (url != DataManager::Instance().User().avatar_url) {
        AccountBinding::UpdateUserNameAndUrlFromFb(profile.name, url);
        // Comes before the signal, so that a load the listeners start fetches the new picture.
        AvatarPictures::FetchOwnAnew();
        forceUpdateAvatar();
    }
    CsUpdateAvatar request;
    request.avatar_url = url;
    request.Send();
}

}  // namespace talmo
