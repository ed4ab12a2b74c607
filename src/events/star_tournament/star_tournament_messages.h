/*
 * Holds the records and messages by which the client and the server speak about the star
 * tournament. Requests to join, to fetch, to claim and to finish go out; the status and the
 * tournament come back and are handled in their OnData. The tournament travels as one packed
 * string, which is unpacked into StarTournamentData with its players and rewards.
 */
#pragma once
#include "data/catalogue/reward_data.h"
#include "data/save/cosmetics.h"
#include "net/messages/gated_message.h"

namespace talmo {

// The code tells which record is the player's own; name and score play no part in finding it.
struct StarTournamentPlayerData {
    RECORD(StarTournamentPlayerData)
    FIELD(int, rank) = 0;  // from 0
    FIELD(int, score) = 0;
    FIELD(int, code) = 0;
    FIELD(std::string, name);
    FIELD(int, avatarId) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, frameId) = 0;
    FIELD(std::int64_t, frameExpire) = 0;
    FIELD(NameStyleData, nameStyle) = {0, 0};
};

struct StarTournamentRewardData {
    RECORD(StarTournamentRewardData)
    FIELD(std::vector<RewardData>, rewards);  // what a chest brings stands in the configuration
    FIELD(std::string, chest);
    FIELD(int, min) = 0;
    FIELD(int, max) = 0;
};

// The popup puts playersData[i] on place i and uses a rank as an index, so order and ranks have to
// agree.
struct StarTournamentData {
    RECORD(StarTournamentData)
    FIELD(std::vector<StarTournamentPlayerData>, playersData);  // by rank
    // Only the length counts on the client: an empty list means no rewards, and otherwise it
    // limits how many of the top rows are filled.
    FIELD(std::vector<StarTournamentRewardData>, rewards);
    FIELD(std::int64_t, timeLeftOfPhase) = 0;  // ms
};

PLAIN_REQUEST(CSJoinStarTournament, "cs_join_star_tournament")
PLAIN_REQUEST(CSGetStarTournamentData, "cs_get_star_tournament_data")

struct CSClaimStarTournamentScore : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimStarTournamentScore, CSMessageWaitLoginSuccess, "cs_claim_star_tournament_score")
    FIELD(int, score) = 0;
};

// The index is the player's rank, counted from 0.
struct CSClaimStarTournamentReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimStarTournamentReward, CSMessageWaitLoginSuccess, "cs_claim_star_tournament_reward")
    FIELD(int, index) = 0;
};

PLAIN_REQUEST(CSFinishStarTournament, "cs_finish_star_tournament")
PLAIN_REQUEST(CSGetStarTournamentStatus, "cs_get_star_tournament_status")

struct SCGetStarTournamentStatus : SCMessage {
    SERVER_MESSAGE(SCGetStarTournamentStatus, "sc_get_star_tournament_status")
    FIELD(std::int64_t, timeLeft) = 0;  // ms
    // Goes into EventStatus unchanged. With a value other than 0 and 1 the button is hidden.
    FIELD(int, status) = 0;
    void OnData() override;
};

struct SCGetStarTournamentData : SCMessage {
    SERVER_MESSAGE(SCGetStarTournamentData, "sc_get_star_tournament_data")
    FIELD(std::string, data);  // compressed JSON of a StarTournamentData
    void OnData() override;
};

}  // namespace talmo
