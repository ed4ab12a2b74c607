#pragma once
// Rooms in which players write to each other: one a team, and one a player for his mail. The server keeps them.
#include "data/catalogue/reward_data.h"
#include "data/save/cosmetics.h"
#include "net/messages/gated_message.h"

namespace talmo {

ENUM(RoomType, MAIL, TEAM)
ENUM(RoomMessageType, TEXT, HELP, JOIN_REQUEST, REWARDS, GIFT)

struct RoomMessageInfo {
    RECORD(RoomMessageInfo)
    FIELD(int, sender_code) = 0;  // 0: the game itself
    FIELD(int, sender_avatar_id) = 0;
    FIELD(std::string, sender_avatar_url);
    FIELD(std::string, sender_name);
    FIELD(int, receiver_code) = 0;
    FIELD(std::int64_t, room_message_id) = 0;
    FIELD(std::int64_t, room_message_update_id) = 0;
    FIELD(std::string, room_message_uuid);  // stays when the message changes
    FIELD(std::string, room_message_type);
    FIELD(std::string, room_message_content);  // words, or the JSON of one of the records below
    FIELD(bool, room_message_interact_available) = false;
    FIELD(std::string, room_type);
    FIELD(std::string, room_id);
    FIELD(std::int64_t, created_date) = 0;  // epoch ms
    FIELD(int, sender_frame_id) = 0;
    FIELD(std::int64_t, sender_frame_expiration) = 0;
    FIELD(std::int64_t, expired_date) = 0;
    FIELD(NameStyleData, nameStyleData) = {0, 0};

    bool Is(RoomMessageType type) const { return room_message_type == NameOf(type); }
    template <class T> T Content() const;  // an empty record where it can't be read
};

ENUM(CurrencyHelpType, golden_quorell, unlimited_lives)

struct TeamHelpData {
    RECORD(TeamHelpData)
    FIELD(std::string, currency);  // a CurrencyHelpType
    FIELD(int, num_helps) = 0;
    FIELD(int, max_helps) = 0;
    FIELD(std::vector<int>, helper_codes);

    TeamHelpData() = default;
    explicit TeamHelpData(CurrencyHelpType currency) : currency(NameOf(currency)) {}
    bool IsComplete() const { return num_helps >= max_helps; }
    bool HasHelped(int player) const { return std::ranges::count(helper_codes, player) > 0; }
};

struct TeamGiftData {
    RECORD(TeamGiftData)
    FIELD(std::string, gift_pack);      // the product that a teammate has bought
    FIELD(int, unlimited_lives) = 0;    // minutes
    FIELD(std::vector<RewardData>, rewards);
};

struct RoomMessagesData {
    RECORD(RoomMessagesData)
    FIELD(std::string, room_type);
    FIELD(std::string, room_id);
    FIELD(std::vector<RoomMessageInfo>, messages);  // the newest first
    FIELD(int, page) = 0;
    FIELD(int, total_pages) = 0;
};

namespace Rooms {
std::string IdOf(RoomType type);  // of the player's own room
}

// --- Requests

struct RoomRequest : CSMessageWaitLoginSuccess {
    RECORD_FROM(RoomRequest, CSMessageWaitLoginSuccess)
    FIELD(std::string, room_type);
    FIELD(std::string, room_id);

    void SetRoom(RoomType type) {
        room_type = NameOf(type);
        room_id = Rooms::IdOf(type);
    }
};

struct CSRoomJoin : RoomRequest {
    MESSAGE(CSRoomJoin, RoomRequest, "cs_room_join")
};

struct CSRoomLeave : RoomRequest {
    MESSAGE(CSRoomLeave, RoomRequest, "cs_room_leave")
};

struct CSGetRoomMessagesCompress : RoomRequest {
    MESSAGE(CSGetRoomMessagesCompress, RoomRequest, "cs_get_room_messages_compress")
    FIELD(int, page) = 0;  // 0 is the newest
    FIELD(bool, force_get) = false;
};

struct CSRoomMessageCreate : RoomRequest {
    MESSAGE(CSRoomMessageCreate, RoomRequest, "cs_room_message_create")
    FIELD(std::string, room_message_type);
    FIELD(std::string, room_message_content);
};

struct CSRoomMessageGetAll : RoomRequest {
    MESSAGE(CSRoomMessageGetAll, RoomRequest, "cs_room_message_get_all")
    FIELD(std::int64_t, last_room_message_update_id) = -1;
};

struct CSRoomMessageInteract : RoomRequest {
    MESSAGE(CSRoomMessageInteract, RoomRequest, "cs_room_message_interact")
    FIELD(std::int64_t, room_message_id) = 0;
    FIELD(std::string, room_message_uuid);
    FIELD(std::string, room_message_interact_content);  // none helps; "accept", "refuse", "claim"

    CSRoomMessageInteract() = default;
    CSRoomMessageInteract(const RoomMessageInfo& message, std::string content);
};

// --- Answers

struct SCGetRoomMessagesCompress : SCMessage {
    SERVER_MESSAGE(SCGetRoomMessagesCompress, "sc_get_room_messages_compress")
    FIELD(std::string, data);
    void OnData() override;
};

struct SCRoomMessage : SCMessage {
    SERVER_MESSAGE(SCRoomMessage, "sc_room_message")
    FIELD(std::shared_ptr<RoomMessageInfo>, message);  // new or changed
    void OnData() override;
};

struct SCRoomMessageGetAll : SCMessage {
    SERVER_MESSAGE(SCRoomMessageGetAll, "sc_room_message_get_all")
    FIELD(std::string, room_type);
    FIELD(std::string, room_id);
    FIELD(std::vector<RoomMessageInfo>, messages);
    void OnData() override;
};

// --- The mail on this device

struct AllRoomMessage {
    RECORD(AllRoomMessage)
    FIELD(std::int64_t, last_room_message_id) = -1;
    FIELD(std::vector<RoomMessageInfo>, messages);

    bool Put(const RoomMessageInfo& message);  // in place of the one that it changes; true when it is new
};

namespace Mail {
AllRoomMessage LoadAllRoomMessagesData(const std::string& key);  // the room's id
void SaveAllRoomMessagesData(const std::string& key, const AllRoomMessage& room);
std::int64_t GetLastRoomMessageId(const std::string& key);  // -1: none
void ClearKey(const std::string& key);
}  // namespace Mail

}  // namespace talmo

#include "engine/core/json.h"

namespace talmo {
template <class T>
T RoomMessageInfo::Content() const {
    T content;
    (void)Json::Read(room_message_content, content);
    return content;
}
}  // namespace talmo
