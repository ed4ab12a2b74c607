/*
 * Sorts what the server sends about rooms by their type and keeps the player's mail on the device.
 * Team messages go on to the TeamEventManager and aren't stored here. Mail is loaded under the
 * room's id, merged message by message and saved again, together with the highest update id seen.
 * A flag in Preferences remembers new mail, and the hub is told to show it.
 */
#include "social/chat/room_messages.h"

#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "net/teams/team_event_manager.h"

namespace talmo {
namespace {

constexpr std::string_view kNewMail = "NEW_MAIL";

TeamEventManager& Hub() { return TeamEventManager::Instance(); }
bool IsOf(const std::string& roomType, RoomType type) { return roomType == NameOf(type); }

SecureStore& Store() {
    static SecureStore store("rooms");
    return store;
}

}  // namespace

// Team 42 gives "TEAM_42". The same id goes to the server as room_id and serves as the key of the
// stored mail.
std::string Rooms::IdOf(RoomType type) {
    const UserData& user = DataManager::Instance().User();
    return std::string(NameOf(type)) + '_' + std::to_string(type == RoomType::TEAM ? user.team_code : user.code);
}

CSRoomMessageInteract::CSRoomMessageInteract(const RoomMessageInfo& message, std::string content)
    : room_message_id(message.room_message_id), room_message_uuid(message.room_message_uuid),
      room_message_interact_content(std::move(content)) {
    // Taken from the message and not from Rooms::IdOf, so the request names the room the message
    // came from.
    room_type = message.room_type;
    room_id = message.room_id;
}

void SCGetRoomMessagesCompress::OnData() {
    const std::string text = JsonCompressing::Decompressing(data);
    RoomMessagesData page;
    // Json::Read returns an error, so a true result here means that the page couldn't be read, and
    // it is dropped.
    if (text.empty() || Json::Read(text, page)) return;
    if (IsOf(page.room_type, RoomType::TEAM)) Hub().OnGetRoomMessages(page);
}

void SCRoomMessage::OnData() {
    if (!message) return;
    if (IsOf(message->room_type, RoomType::TEAM)) return Hub().TeamMessage(*message);
    if (!IsOf(message->room_type, RoomType::MAIL)) return;
    const std::string key = Rooms::IdOf(RoomType::MAIL);
    AllRoomMessage room = Mail::LoadAllRoomMessagesData(key);
    // A change to a mail that is already here is stored but raises no notice.
    if (room.Put(*message)) {
        Preferences::SetInt(kNewMail, 1);
        Hub().CheckMailNotice(true);
    }
    // With 50 stored, an update numbered 47 leaves 50.
    room.last_room_message_id = std::max(room.last_room_message_id, message->room_message_update_id);
    Mail::SaveAllRoomMessagesData(key, room);
}

void SCRoomMessageGetAll::OnData() {
    if (IsOf(room_type, RoomType::TEAM)) return Hub().OnTeamMessageGetAll(*this);
    if (!IsOf(room_type, RoomType::MAIL)) return;
    // An empty batch keeps the flag as it was, so a notice raised earlier isn't lost.
    const int isNew = std::max(messages.empty() ? 0 : 1, Preferences::GetInt(kNewMail));
    Preferences::SetInt(kNewMail, isNew);
    Hub().CheckMailNotice(isNew == 1);
    if (messages.empty()) return;
    const std::string key = Rooms::IdOf(RoomType::MAIL);
    AllRoomMessage room = Mail::LoadAllRoomMessagesData(key);
    room.last_room_message_id = -1;  // the batch's own highest counts, also when it is lower than before
    for (const RoomMessageInfo& message : messages) {
        // Mail that the batch doesn't mention stays in the room.
        room.Put(message);
        room.last_room_message_id = std::max(room.last_room_message_id, message.room_message_update_id);
    }
    Mail::SaveAllRoomMessagesData(key, room);
}

// --- The mail on this device

bool AllRoomMessage::Put(const RoomMessageInfo& message) {
    // The uuid stays when a message changes, so an update finds its original and replaces it in
    // the same place; a new one goes to the end.
    const auto same = std::ranges::find(messages, message.room_message_uuid, &RoomMessageInfo::room_message_uuid);
    const bool isNew = same == messages.end();
    if (isNew) messages.push_back(message);
    else *same = message;
    return isNew;
}

AllRoomMessage Mail::LoadAllRoomMessagesData(const std::string& key) {
    AllRoomMessage room;
    // With nothing stored the room comes back empty, with -1 as its last id.
    if (const auto text = Store().Get(key); text && !text->empty()) (void)Json::Read(*text, room);
    return room;
}

void Mail::SaveAllRoomMessagesData(const std::string& key, const AllRoomMessage& room) {
    Store().Set(key, Json::Write(room));
    // The last id is kept a second time as plain text, so GetLastRoomMessageId needn't read the
    // whole room.
    Preferences::SetText(key, std::to_string(room.last_room_message_id));
}

std::int64_t Mail::GetLastRoomMessageId(const std::string& key) { return std::atoll(Preferences::GetText(key, "-1").c_str()); }

void Mail::ClearKey(const std::string& key) {
    // Both entries must go together, or the last id would outlive the mail it counts.
    Store().Delete(key);
    Preferences::Delete(key);
}

}  // namespace talmo
