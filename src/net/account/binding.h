#pragma once
// Links the account to a social profile. A profile that belongs to another account brings that account's record.
#include "data/save/client_data.h"
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct ScBindRsp;

ENUM(BindType, facebook, google, apple);

namespace AccountBinding {

void LoginFb(const std::string& userId, const std::string& userName, const std::string& pictureUrl);
void BindReponse(const ScBindRsp& reply);
void BindDataFromServer(const ClientData& copy);
void UpdateUserNameAndUrlFromFb(const std::string& name, const std::string& pictureUrl);  // saves locally

inline Signal<> OnRewardPaid;  // for the first binding; the result popup shows it

}  // namespace AccountBinding

struct CsBindData : CSMessageWaitLoginSuccess {
    MESSAGE(CsBindData, CSMessageWaitLoginSuccess, "cs_bind_data")
    FIELD(std::string, bind_type);
    FIELD(std::string, bind_id);
    FIELD(std::string, bind_data);  // JSON of a BindData
    FIELD(std::string, bind_token);  // the network's proof that the player has signed in
};

struct CsUpdateAvatar : CSMessageWaitLoginSuccess {
    MESSAGE(CsUpdateAvatar, CSMessageWaitLoginSuccess, "cs_update_avatar")
    FIELD(std::string, avatar_url);
};

struct ScBindRsp : SCMessage {
    SERVER_MESSAGE(ScBindRsp, "sc_bind_data_rsp")
    FIELD(std::string, bind_type);
    FIELD(std::string, bind_id);
    FIELD(std::string, bind_data);
    FIELD(std::string, bind_status);
    void OnData() override { AccountBinding::BindReponse(*this); }
};

struct ScBindDataUpdate : SCMessage {
    SERVER_MESSAGE(ScBindDataUpdate, "sc_bind_data_update")
    FIELD(ClientData, clientData);
    void OnData() override { AccountBinding::BindDataFromServer(clientData); }
};

}  // namespace talmo
