#pragma once
// The rankings tell here what came from the server and which board the player chose. Screens listen while they are shown.
#include "engine/core/signal.h"
#include "foundation/singletons/singleton_object.h"
#include "net/boards/board_data.h"

namespace talmo {

struct SCFriendRequests;
struct SCFriendsSearch;
struct SCGetTeamRankingData;

class LeaderBoardEventManager : public SingletonObject<LeaderBoardEventManager> {
public:
    Signal<LeaderboardName> SelectLeaderBoardName;
    Signal<LeaderboardType> SelectLeaderBoardType;
    Signal<const NewPlayerLBData&> GetNewPlayerLBData;
    Signal<const LeaderboardTeamData&> GetTeamLeaderboard;
    Signal<const NewPlayerRankingData&> GetNewPlayerRankingData;
    Signal<const SCGetTeamRankingData&> GetTeamRankingData;
    Signal<const NewRankingData&> GetNewMyRankingData;
    Signal<const SCFriendRequests&> GetFriendRequest;
    Signal<const SCFriendsSearch&> FriendsSearch;
    Signal<> RemoveFriend;  // the player has, in somebody's profile
};

namespace WeeklyLeaderboardController {

inline bool Initialized = false;  // a week's board has come since the start
void GetData();                   // asks for it

}  // namespace WeeklyLeaderboardController
}  // namespace talmo
