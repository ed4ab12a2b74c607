#pragma once
// What a player gets for helping a teammate, and his share of what a teammate has bought. Both are paid once, wherever he
// is when the server's answer comes.
#include "net/claims/claims.h"
#include "social/chat/room_messages.h"

namespace talmo::TeamFavours {

void Help(const RoomMessageInfo& request, Claims::OnEnd onEnd = {});
void ClaimGift(const RoomMessageInfo& gift, Claims::OnEnd onEnd = {});
bool IsUnderWay(const RoomMessageInfo& message);

}  // namespace talmo::TeamFavours
