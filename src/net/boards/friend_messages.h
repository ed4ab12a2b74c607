#pragma once
// Players who look for each other and become friends. Asking somebody and removing him: net/account/player_requests.h.
#include "data/save/cosmetics.h"
#include "net/messages/gated_message.h"

namespace talmo {

ENUM(FriendStatus, None = 0, Sent = 1, file = 2)  // the last one: they are friends

struct UserSearchFound {
    RECORD(UserSearchFound)
    FIELD(int, code) = 0;
    FIELD(std::string, displayName);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, friend_status) = 0;
    FIELD(int, frame_id) = 0;
    FIELD(std::int64_t, frame_expiratin) = 0;  // as the server spells it
    FIELD(NameStyleData, nameStyleData) = {0, 0};
};

struct UserRequest {
    RECORD(UserRequest)
    FIELD(int, code) = 0;
    FIELD(std::string, displayName);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, frame_id) = 0;
    FIELD(std::int64_t, frame_expiration) = 0;
    FIELD(NameStyleData, nameStyleData) = {0, 0};
};

struct CSFriendsSearch : CSMessage {
    MESSAGE(CSFriendsSearch, CSMessage, "cs_search_user")
    FIELD(std::string, search);  // a name or a number
};

PLAIN_REQUEST(CSFriendRequests, "cs_friend_requests")

struct CSResponseRequest : CSMessageWaitLoginSuccess {
    MESSAGE(CSResponseRequest, CSMessageWaitLoginSuccess, "cs_response_request")
    FIELD(int, code) = 0;
    FIELD(int, accept) = 0;  // 1 or 0
};

struct SCFriendsSearch : SCMessage {
    SERVER_MESSAGE(SCFriendsSearch, "sc_search_user")
    FIELD(std::vector<UserSearchFound>, users);
    void OnData() override;
};

struct SCFriendRequests : SCMessage {
    SERVER_MESSAGE(SCFriendRequests, "sc_friend_requests")
    FIELD(std::vector<UserRequest>, users);
    void OnData() override;
};

}  // namespace talmo
