/*
 * Declares the messages that ask for a player's basic data and that offer or end a friendship,
 * each request naming the other player by account code. The profile comes back in ScUserBasicInfo,
 * which passes itself on when it arrives.
 */
#pragma once
// What one player asks about another, or of him.
#include "data/save/player_cards.h"
#include "net/messages/gated_message.h"

namespace talmo {

// The code is 64 bits wide here, but an int in the two friend requests below.
struct CsUserBasicInfo : CSMessageWaitLoginSuccess {
    MESSAGE(CsUserBasicInfo, CSMessageWaitLoginSuccess, "cs_user_basic_info")
    FIELD(std::int64_t, code) = 0;
};

struct ScUserBasicInfo : SCMessage {
    SERVER_MESSAGE(ScUserBasicInfo, "sc_user_basic_info")
    FIELD(UserBasicInfo, userInfo);
    void OnData() override;  // EventManager::GetUserBasicInfo
};

struct CSSendRequest : CSMessageWaitLoginSuccess {  // to become friends
    MESSAGE(CSSendRequest, CSMessageWaitLoginSuccess, "cs_send_request")
    FIELD(int, code) = 0;
};

struct CSRemoveFriend : CSMessageWaitLoginSuccess {
    MESSAGE(CSRemoveFriend, CSMessageWaitLoginSuccess, "cs_remove_friend")
    FIELD(int, code) = 0;
};

}  // namespace talmo
