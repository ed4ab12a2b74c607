#pragma once
// How the player and their team stood when a ranking ended.
#include "data/save/player_cards.h"
#include "net/messages/message.h"

namespace talmo {

struct LBPlayerData {
    RECORD(LBPlayerData)
    FIELD(UserBasicInfo, userData);
    FIELD(int, rank) = 0;
    FIELD(int, score) = 0;
};

struct PlayerLBDataNew {
    RECORD(PlayerLBDataNew)
    FIELD(UserInfo, info);
    FIELD(int, rank) = 0;  // -1: not ranked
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

struct RankingData {
    RECORD(RankingData)
    FIELD(std::int64_t, timeEnd) = 0;  // milliseconds since 1970
    FIELD(std::shared_ptr<LBPlayerData>, myEndData);
    FIELD(std::shared_ptr<LBTeamData>, myTeamEndData);
};

struct NewRankingData {
    RECORD(NewRankingData)
    FIELD(std::int64_t, timeEnd) = 0;
    FIELD(std::shared_ptr<PlayerLBDataNew>, myEndData);  // null: nothing to settle
    FIELD(std::shared_ptr<LBTeamData>, myTeamEndData);
};

struct CSClaimRankingReward : CSMessage {
    MESSAGE(CSClaimRankingReward, CSMessage, "cs_claim_ranking_reward")
    FIELD(std::string, rank);
};

}  // namespace talmo
