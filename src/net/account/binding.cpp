#include "net/account/binding.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"
#include "net/account/avatar_pictures.h"
#include "net/account/fb_manager.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/sync/record_messages.h"

namespace talmo {
namespace {

constexpr int kPictureFromAddress = -1;

DataManager& Player() { return DataManager::Instance(); }

void PayReward() {
    const int coins = GameConfig::Now().LOGIN_FB_COIN_REWARD;
    if (coins > 0)
        Constant::CurrencyManager::AddCurrency(coins, SourceSinkTypeEnum::LoginFacebook,
            {"Login_Facebook", "Reward after login facebook"}, false);
    AccountBinding::OnRewardPaid();
}

void TakeProfile(const std::string& json) {
    BindData profile;
    if (Json::Read(json, profile)) return;  // an unreadable profile binds the account all the same
    UserData& user = Player().User();
    user.fb_id = profile.fb_id;
    user.google_id = profile.google_id;
    user.apple_id = profile.apple_id;
    user.avatar_url = profile.avatar_url;
    user.displayName = profile.displayName;
    if (profile.fb_id.empty()) return;
    PayReward();
    auto& events = EventManager::Instance();
    events.OnChangeAvatarAndFrame(Player().User().code, kPictureFromAddress, user.avatar_url, Player().FrameUsingIndex(),
        Player().FrameUsingExpiration());
    events.OnChangeName();
}

// The player has agreed: what got lost with the connection is asked again after the next login.
std::optional<CsBindData> unanswered;
const SignalToken onLogin = Login::OnLogin.Add([] {
    if (unanswered && Player().User().fb_id.empty()) unanswered->Send();
});

}  // namespace

void AccountBinding::LoginFb(const std::string& userId, const std::string& userName, const std::string& pictureUrl) {
    if (!Player().User().fb_id.empty() || !NetMonobehavior::sessionActive) return;
    BindData profile;
    profile.displayName = userName;
    profile.fb_id = userId;
    profile.avatar_url = pictureUrl;
    CsBindData request;
    request.bind_type = NameOf(BindType::facebook);
    request.bind_id = userId;
    request.bind_data = Json::Write(profile);
    request.bind_token = SocialNetwork::proof();
    request.Send();
    unanswered = request;
}

void AccountBinding::BindReponse(const ScBindRsp& reply) {
    unanswered.reset();
    // A request that was sent twice is answered twice, but pays once.
    if (UpperCase(reply.bind_status) != "FIRST_TIME" || !Player().User().fb_id.empty()) return;
    UserData& user = Player().User();
    user.bind_type = reply.bind_type;
    user.bind_id = reply.bind_id;
    user.bind_data = reply.bind_data;
    Player().User().avatar_id = kPictureFromAddress;
    // A screen that shows it may fail; what was taken is saved all the same.
    if (!reply.bind_data.empty()) Guarded("A bound profile", [&] { TakeProfile(reply.bind_data); });
    // The answer may come in the middle of a level, which the restart ends: as when a server's copy does, it costs nothing.
    const ClientData& record = Player().ClientData();
    DataManager::OnTakeOverEvent.RaiseGuarded({.before = record, .now = record, .hasStayed = true});
    Player().SaveData_Local(true);
    Preferences::Delete("DailyQuest");
    Log::Info("Bind______succes");
    Player().RestartGameNow();
}

void AccountBinding::BindDataFromServer(const ClientData& copy) {
    unanswered.reset();
    if (!copy.HoldsPlayer()) return Log::Error("The bound record belongs to nobody");
    copy.userData->avatar_id = kPictureFromAddress;
    const int code = copy.userData->code;
    TakeOverRecord(copy);
    AvatarPictures::Forget(code);
}

void AccountBinding::UpdateUserNameAndUrlFromFb(const std::string& name, const std::string& pictureUrl) {
    UserData& user = Player().User();
    user.userName = name;
    user.avatar_url = pictureUrl;
    Player().SaveData_Local(true);
}

}  // namespace talmo
