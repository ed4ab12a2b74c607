#pragma once
// What a player gets for helping a teammate, and his share of what a teammate has bought. Both are paid once, wherever he
// is when the server's answer comes.
#include "net/messages/message.h"
#include "social/chat/room_messages.h"

namespace talmo::TeamFavours {

// `onDone` also hears that there was no answer: then it may be tried again.
using OnDone = std::function<void(bool granted, const std::string& message)>;
void Help(const RoomMessageInfo& request, OnDone onDone);
void ClaimGift(const RoomMessageInfo& gift, OnDone onDone);
bool IsUnderWay(const RoomMessageInfo& message);

}  // namespace talmo::TeamFavours
