#pragma once
// Signs the player in with a social profile, whose name and picture the account then takes.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

// The social network's own part. The platform fills it in; without one every login counts as given up.
struct SocialSdk {
    struct Answer {
        std::string error;  // empty when it worked
        std::string json;
    };
    std::function<bool()> isInitialized = [] { return false; };
    std::function<void(std::function<void()> ready, std::function<void(bool shown)> gameShown)> initialize =
        [](auto ready, auto) { ready(); };
    std::function<void()> activateApp = [] {};
    std::function<bool()> isLoggedIn = [] { return false; };
    std::function<std::string()> userAndPermissions = [] { return std::string(); };  // of the login, for the log
    std::function<void(const std::vector<std::string>& permissions, std::function<void()> done)> logIn =
        [](const auto&, auto done) { done(); };
    std::function<void()> logOut = [] {};
    std::function<void(const std::string& path, std::function<void(Answer)> done)> get =
        [](const std::string&, auto done) { done({"No social network", ""}); };
};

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

    static inline SocialSdk sdk;
    static inline Signal<> loginSuccess;
    static inline Signal<> forceUpdateAvatar;  // the profile's picture has changed
    static inline Signal<> OnPleaseWait;       // the profile is on its way
    static inline Signal<bool, const FbMessage&> OnResult;  // logged in, with which profile

    void LoginWithFacebook();
    void LogOut();
    static bool IsLoggedIn();
    void GetFriendsList();
    static void UserInfoCallback2(const SocialSdk::Answer& answer);  // takes a new name and picture

protected:
    void OnStart() override;

private:
    static void TakeProfile(const SocialSdk::Answer& answer);
};

}  // namespace talmo
