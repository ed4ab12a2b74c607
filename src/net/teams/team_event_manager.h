#pragma once
// Teams and their chat tell here what happened. Screens listen while they are shown.
#include "engine/core/signal.h"
#include "foundation/singletons/singleton_object.h"
#include "net/teams/team_data.h"

namespace talmo {

struct RoomMessageInfo;
struct RoomMessagesData;
struct SCRoomMessageGetAll;
struct SCTeamInfoCompress;
struct SCTeamSearch;

class TeamEventManager : public SingletonObject<TeamEventManager> {
public:
    Signal<const std::vector<TeamDataSort>&> GetNewTeamList;
    Signal<const SCTeamInfoCompress&> GetTeamInfo;  // of any team, with code 0 never
    Signal<const TeamData&> ViewTeam;               // the one that the player asked to see, once
    Signal<const SCTeamSearch&> TeamSearch;
    Signal<> TeamJoin;  // the player is in a team now
    Signal<> TeamKick;  // he is in none any more, whatever the reason
    Signal<const SCRoomMessageGetAll&> OnTeamMessageGetAll;
    Signal<const RoomMessagesData&> OnGetRoomMessages;
    Signal<const RoomMessageInfo&> TeamMessage;
    Signal<bool> CheckMailNotice;
    Signal<bool> CheckTeamNotice;  // something unread waits in the team's chat
    Signal<> CompleteLevelAction;
    Signal<const MemberData&> OnRemoveMember;
};

namespace Teams {

int OwnCode();  // 0: in no team
inline bool HasOwn() { return OwnCode() != 0; }
void View(int team);     // asks for it; its page opens when the server has answered
void AskForOwn();
void Enter(int team);    // the player belongs to it from now on
void Lose();             // he left, was removed, or the team has ended

}  // namespace Teams
}  // namespace talmo
