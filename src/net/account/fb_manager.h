#pragma once
// Signs the player in with a social profile, whose name and picture the account then takes.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/hook.h"

namespace talmo {

// The network's own part; without one every login counts as given up.
namespace SocialNetwork {
struct Answer {
    std::string error;  // empty when it worked
    std::string json;
};
using Done = std::function<void()>;
inline Hook<bool()> isInitialized{"SocialNetwork::isInitialized"};
inline Hook<void(Done ready, std::function<void(bool shown)> gameShown)> initialize{
    "SocialNetwork::initialize", [](Done ready, const auto&) { ready(); }};
inline Hook<void()> activateApp{"SocialNetwork::activateApp"};
inline Hook<bool()> isLoggedIn{"SocialNetwork::isLoggedIn"};
inline Hook<std::string()> userAndPermissions{"SocialNetwork::userAndPermissions"};  // of the login, for the log
inline Hook<std::string()> proof{"SocialNetwork::proof"};  // of the login, for the game's server
inline Hook<void(const std::vector<std::string>& permissions, Done done)> logIn{
    "SocialNetwork::logIn", [](const auto&, Done done) { done(); }};
inline Hook<void()> logOut{"SocialNetwork::logOut"};
inline Hook<void(const std::string& path, std::function<void(Answer)> done)> get{
    "SocialNetwork::get", [](const auto&, const auto& done) { done({"No social network", ""}); }};
}  // namespace SocialNetwork

struct FbData {
    RECORD(FbData)
    FIELD(int, height) = 0;
    FIELD(int, width) = 0;
    FIELD(bool, is_silhouette) = false;
    FIELD(std::string, url);
};
struct FbPicture {
    RECORD(FbPicture)
    FIELD(FbData, data);
};
struct FbMessage {
    RECORD(FbMessage)
    FIELD(std::string, id);
    FIELD(std::string, name);
    FIELD(FbPicture, picture);
};

// What a login came to, as the result popup says it. After a success its OK button binds the account.
struct FbResult {
    bool success = false;
    bool canTryAgain = false;
    std::string title, content;

    static FbResult Of(bool loggedIn, const FbMessage& profile);
};

class FbManager : public Component {
    COMPONENT(FbManager, Component);

    static inline Signal<> loginSuccess;
    static inline Signal<> forceUpdateAvatar;  // the profile's picture has changed
    static inline Signal<> OnPleaseWait;       // for the network's answer, and the profile
    static inline Signal<bool, const FbMessage&> OnResult;  // logged in, with which profile

    void LoginWithFacebook();
    void LogOut();
    static bool IsLoggedIn();
    void GetFriendsList();
    static void UserInfoCallback2(const SocialNetwork::Answer& answer);  // takes a new name and picture

protected:
    void OnStart() override;

private:
    static void TakeProfile(const SocialNetwork::Answer& answer);
};

}  // namespace talmo
