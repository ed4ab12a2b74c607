/*
 * Logs the player in on the game server whenever a session begins. StartSession drops the former
 * login and starts LogIn, which waits for an active link and a valid record before it sends the
 * account and its save. An accepted ScLogin or a usable ScNewAccount then marks the login as
 * successful and raises OnLogin. Two tasks, started with the data manager, watch for the first
 * success and for changes of the account's code.
 */
#include "net/account/login.h"

#include "data/ids/build_constant.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/config/orlek_main.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "net/link/net_monobehavior.h"
#include "net/link/send_message_worker.h"
#include "net/link/session.h"

namespace talmo {
namespace {

constexpr int kAccepted = 0;
constexpr int kRefused = 1;
constexpr int kNothingToUpdate = 0;
constexpr int kWantsLocalRecord = 1;
constexpr int kAvatars = 7;

DataManager& Data() { return DataManager::Instance(); }

Task LogIn() {
    co_await Until([] { return NetMonobehavior::sessionActive && Data().IsGameDataValid(); });
    const UserData& user = Data().User();
    CsLogin login;
    login.code = user.code;
    login.token = user.token;
    login.device_id = user.device_id;
    login.sequence = Data().ClientData().sequence;
    login.save = Data().ClientData().save;
    login.app_version_int = BuildConstant::VerInt();
    login.Send();
    OrlekMain::Init();  // unless it has started
}

Task AfterFirstLogin() {
    co_await Until(&Login::Succeeded);
    Login::OnFirstLogin.RaiseGuarded();
    DataManager::OnLoginSuccessEvent.RaiseGuarded();
}

Task TellAccount() {
    // Starting from 0 keeps it quiet until there is an account: codes that go 0, 57, 80 are told
    // as 57 and then 80.
    for (int told = 0;; told = Data().User().code) {
        co_await Until([told] { return Data().User().code != told; });
        Login::OnAccountKnown.RaiseGuarded(Data().User().code);
    }
}

[[maybe_unused]] const SignalToken started = DataManager::OnStartedEvent.Add([] {
    Data().StartTask(AfterFirstLogin());
    Data().StartTask(TellAccount());
});

[[maybe_unused]] const SignalToken connected = FSession::OnBeginEvent.Add(&Login::StartSession);

// A session that begins again before the login went out must not log in twice.
TaskHandle loggingIn;

}  // namespace

void Login::StartSession() {
    if (DataManager::IsNull()) return;
    Clear();
    SendMessageWorker::Instance().ForgetAwaited();
    loggingIn.Stop();
    loggingIn = Data().StartTask(LogIn());
}

void Login::ScLoginResponse(const ScLogin& reply) {
    if (reply.login_status == kRefused) return Log::Error("ERROR____" + reply.error_message);
    if (reply.login_status != kAccepted) return;
    // An accepted login with an update status other than 0 or 1 is not marked as successful, and
    // no listener hears of it.
    if (reply.update_status != kWantsLocalRecord && reply.update_status != kNothingToUpdate) return;
    // Set first, so that the listeners and the upload below already find the player logged in.
    Data().SetLoginSuccess(true);
    DataManager::OnLoginSuccessEvent.RaiseGuarded();
    if (reply.update_status == kWantsLocalRecord) Data().UpdateDataToServer();  // as it is: a login is no news
    OnLogin.RaiseGuarded();
}

void Login::InitToken(const ScNewAccount& reply) {
    if (reply.code == 0 || reply.token.empty()) return Log::Error("The server sent an account without content");
    // Needs the old code, so it comes before StartNewAccount is given the new one.
    SendMessageWorker::Instance().ForgetRecordOf(Data().User().code, reply.code);
    Data().StartNewAccount(reply.code, reply.token);
    Data().User().avatar_id = Random::Range(0, kAvatars);
    Data().SetLoginSuccess(true);
    // The next session logs in with the code and token of this record, so it is saved before the
    // upload.
    Data().SaveData_Local(true);
    Data().UpdateDataToServer();
    OnLogin.RaiseGuarded();
}

}  // namespace talmo
