#pragma once
// The rankings as the server tells them: lists in their order, each entry with its own rank.
#include "data/save/player_cards.h"
#include "net/messages/message.h"

namespace talmo {

ENUM(LeaderboardName, Ranking = 0, Player = 1, Team = 2, Friends = 3)  // a board of the rankings' page

// One of a board's lists.
ENUM(LeaderboardType, Player = 0, Team = 1,       // of the week
     Global = 2, National = 3,                    // since the beginning
     Friends = 4, FriendsSearch = 5, FriendsRequest = 6)

struct PlayerLBDataNew {
    RECORD(PlayerLBDataNew)
    FIELD(UserInfo, info);
    FIELD(int, rank) = 0;  // from 1; -1: not ranked
    FIELD(int, score) = 0;
    FIELD(std::string, team_name);
    FIELD(int, team_avatar) = 0;
    FIELD(int, team_code) = 0;  // 0: in no team
};

struct LBTeamData {
    RECORD(LBTeamData)
    FIELD(int, rank) = 0;
    FIELD(TeamBasicInfo, teamBasicInfo);
    FIELD(int, score) = 0;
};

struct NewPlayerLBData {
    RECORD(NewPlayerLBData)
    FIELD(int, leaderboardName) = 0;
    FIELD(int, leaderboardType) = 0;
    FIELD(std::vector<PlayerLBDataNew>, playerDatas);
    FIELD(std::shared_ptr<PlayerLBDataNew>, myData);
};

struct LeaderboardTeamData {
    RECORD(LeaderboardTeamData)
    FIELD(int, leaderboardName) = 0;
    FIELD(int, leaderboardType) = 0;
    FIELD(std::vector<LBTeamData>, teamDatas);
    FIELD(std::shared_ptr<LBTeamData>, myData);  // none without a team
};

struct NewPlayerRankingData {
    RECORD(NewPlayerRankingData)
    FIELD(int, rankingType) = 0;
    FIELD(std::vector<PlayerLBDataNew>, playerDatas);
    FIELD(std::shared_ptr<PlayerLBDataNew>, myData);
    FIELD(std::int64_t, timeEnd) = 0;  // of the week, milliseconds since 1970
};

// How the player stands: the end of the running week, or of the last one while its prize waits for him.
struct NewRankingData {
    RECORD(NewRankingData)
    FIELD(std::int64_t, timeEnd) = 0;
    FIELD(std::shared_ptr<PlayerLBDataNew>, myEndData);  // null: nothing to settle
    FIELD(std::shared_ptr<LBTeamData>, myTeamEndData);
};

}  // namespace talmo
