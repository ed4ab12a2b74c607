#pragma once
// The player's account on the game server: each new session logs in, and whatever ends the session ends the login.
#include <functional>

#include "engine/core/signal.h"
#include "net/messages/message.h"
#include "net/session/login_state.h"

namespace talmo {

struct ScLogin;
struct ScNewAccount;

namespace Login {

void StartSession();  // logs in as soon as the link is active and the record is loaded
void ScLoginResponse(const ScLogin& reply);
void InitToken(const ScNewAccount& reply);

inline Signal<> OnFirstLogin;    // once a run, before the player hears of it
inline Signal<> OnLogin;         // each time, once
inline Signal<int> OnAccountKnown;  // with the account's code; again when another record takes over

}  // namespace Login

struct CsLogin : CSMessage {
    MESSAGE(CsLogin, CSMessage, "cs_login")
    FIELD(int, code) = 0;  // 0: no account yet
    FIELD(std::string, token);
    FIELD(std::string, device_id);
    FIELD(int, sequence) = 0;
    FIELD(int, app_version_int) = 0;
    FIELD(std::string, save);
};

struct ScLogin : SCMessage {
    SERVER_MESSAGE(ScLogin, "sc_login")
    FIELD(int, login_status) = 0;   // 0 accepted, 1 refused
    FIELD(int, update_status) = 0;  // 1: the server wants the local record
    FIELD(std::string, error_message);
    void OnData() override { Login::ScLoginResponse(*this); }
};

struct ScNewAccount : SCMessage {
    SERVER_MESSAGE(ScNewAccount, "sc_new_account")
    FIELD(int, code) = 0;
    FIELD(std::string, token);
    FIELD(std::string, countryCode);
    void OnData() override { Login::InitToken(*this); }
};

}  // namespace talmo
