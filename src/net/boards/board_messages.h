/*
 * Declares the requests for rankings and the answers that bring them. An answer carries either a
 * packed `data` string, which is turned into a record on arrival, or fields that can be read as
 * they are. Each OnData ends in a signal of LeaderBoardEventManager, and some answers share one,
 * so a screen need not know which message brought its record.
 */
#pragma once
// What the game and the server say to each other about rankings. Answers reach the screens through LeaderBoardEventManager.
#include "net/boards/board_data.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSGetNewLBDataCompress : CSMessage {
    MESSAGE(CSGetNewLBDataCompress, CSMessage, "cs_get_new_lb_data_compress")
    FIELD(int, leaderboardName) = 0;
    FIELD(int, leaderboardType) = 0;
};

struct CSGetNewRankingDataCompress : CSMessage {
    MESSAGE(CSGetNewRankingDataCompress, CSMessage, "cs_get_new_ranking_data_compress")
    FIELD(int, rankingType) = 0;
};

struct CSGetNewMyRankingData : CSMessage {
    MESSAGE(CSGetNewMyRankingData, CSMessage, "cs_get_new_my_ranking_data")
};

struct CSGetMyRankingData : CSMessage {
    MESSAGE(CSGetMyRankingData, CSMessage, "cs_get_my_ranking_data")
};

// WeeklyLeaderboardController::GetData fills in the type: 0 until a weekly list has been read, 1
// from then on.
struct CSGetWeeklyLeaderboard : CSMessage {
    MESSAGE(CSGetWeeklyLeaderboard, CSMessage, "cs_get_weekly_leaderboard")
    FIELD(int, type) = 0;  // 0: the first one since the start
};

struct CSGetWeeklyLeaderboardRanking : CSMessage {
    MESSAGE(CSGetWeeklyLeaderboardRanking, CSMessage, "cs_get_weekly_leaderboard_ranking")
};

// The one request here that is a CSMessageWaitLoginSuccess; those that only ask for rankings are
// plain messages.
struct CSClaimWeeklyLeaderboadReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimWeeklyLeaderboadReward, CSMessageWaitLoginSuccess, "cs_claim_weekly_leaderboard_reward")
    FIELD(int, index) = 0;  // the rank in the finished week
};

// --- Answers. What can't be read tells nobody anything.

struct SCGetNewPlayerLBDataCompress : SCMessage {
    SERVER_MESSAGE(SCGetNewPlayerLBDataCompress, "sc_get_new_player_lb_data_compress")
    FIELD(std::string, data);
    void OnData() override;
};

struct SCGetNewPlayerRankingDataCompress : SCMessage {
    SERVER_MESSAGE(SCGetNewPlayerRankingDataCompress, "sc_get_new_player_ranking_data_compress")
    FIELD(std::string, data);
    void OnData() override;
};

// Shares its signal with SCGetNewPlayerRankingDataCompress, but a readable one also marks the
// weekly list as initialized, which changes the type of the next request.
struct SCGetWeeklyLeaderboard : SCMessage {
    SERVER_MESSAGE(SCGetWeeklyLeaderboard, "sc_get_weekly_leaderboard")
    FIELD(std::string, data);
    void OnData() override;
};

struct SCGetTeamLeaderBoard : SCMessage {
    SERVER_MESSAGE(SCGetTeamLeaderBoard, "sc_get_team_leaderboard_data_compress")
    FIELD(std::string, data);
    void OnData() override;
};

// Both a message and a record: the compressed form below is unpacked into the type its signal
// carries, which is this one. A field changed here therefore changes what is read from that JSON
// too.
struct SCGetTeamRankingData : SCMessage {
    SERVER_MESSAGE(SCGetTeamRankingData, "sc_get_team_ranking_data")
    FIELD(int, rankingType) = 0;
    FIELD(std::vector<LBTeamData>, teamDatas);
    // Stays null unless the answer brings an entry, so it has to be tested before use.
    FIELD(std::shared_ptr<LBTeamData>, myData);
    void OnData() override;
};

struct SCGetTeamRankingDataCompress : SCMessage {
    SERVER_MESSAGE(SCGetTeamRankingDataCompress, "sc_get_team_ranking_data_compress")
    FIELD(std::string, data);
    void OnData() override;
};

struct SCGetNewMyRankingData : SCMessage {
    SERVER_MESSAGE(SCGetNewMyRankingData, "sc_get_new_my_ranking_data")
    FIELD(NewRankingData, rankingData);
    void OnData() override;
};

// Brings the same record as SCGetNewMyRankingData and raises the same signal; listeners can't tell
// the two apart.
struct SCGetWeeklyLeaderboardRanking : SCMessage {
    SERVER_MESSAGE(SCGetWeeklyLeaderboardRanking, "get_weekly_leaderboard_ranking")
    FIELD(NewRankingData, rankingData);
    void OnData() override;
};

}  // namespace talmo
