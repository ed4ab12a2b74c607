/*
 * Carries the duel's traffic with the server and the plain data the client keeps of it. Requests
 * go out as Cs structs, of which only the two claims carry a field, and answers come back as Sc
 * structs whose OnData takes them in. Rewards travel as one packed string inside the status, while
 * scores and opponent come separately, so the two halves can arrive at different times.
 */
#pragma once
#include "data/catalogue/reward_data.h"
#include "data/save/player_cards.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct DuelPlayerData {
    RECORD(DuelPlayerData)
    FIELD(int, rank) = 0;
    FIELD(int, score) = 0;
    FIELD(UserInfo, info);  // code 0: nobody
};

struct DuelData {
    RECORD(DuelData)
    FIELD(int, score) = 0;  // my own
    FIELD(DuelPlayerData, other);
    // Compared with the server's clock, like the end of the event.
    FIELD(std::int64_t, endPhase) = 0;  // epoch ms
};

struct DuelScores {
    int mine = 0, theirs = 0;
    bool operator==(const DuelScores&) const = default;
    // A bar position between 0 and 1. Without a balloon on either side it is 0.5, which also
    // avoids dividing by zero; 14 against 9 gives 14 / 23, about 0.61.
    float Share() const { return mine + theirs == 0 ? 0.5f : float(mine) / float(mine + theirs); }
};

struct DuelRewardData {
    RECORD(DuelRewardData)
    FIELD(std::vector<RewardData>, rewardDatas);
    FIELD(std::string, chestType);
    FIELD(int, status) = 0;  // 0: locked, 1: can be claimed, 2: claimed

    // The three tests compare for equality, so a status other than 0, 1 or 2 is neither locked,
    // claimable nor claimed.
    bool RewardLocking() const { return status == 0; }
    bool RewardCanClaim() const { return status == 1; }
    bool RewardClaimed() const { return status == 2; }
    MultipleRewardData ToMultipleRewardData() const { return MultipleRewardData(chestType, rewardDatas).RewardFixed(); }
};

// --- To the server

PLAIN_REQUEST(CsGetDuelStatus, "cs_get_duel_status")
PLAIN_REQUEST(CsGetDuelData, "cs_get_duel_data")
PLAIN_REQUEST(CsOpponentScore, "cs_opponent_score")
PLAIN_REQUEST(CsJoinDuel, "cs_join_duel")
PLAIN_REQUEST(CsFinishDuel, "cs_finish_duel")
PLAIN_REQUEST(CsCheckDuelReward, "cs_check_duel_reward")
struct CsClaimDuelScore : CSMessageWaitLoginSuccess {
    MESSAGE(CsClaimDuelScore, CSMessageWaitLoginSuccess, "cs_claim_duel_score")
    FIELD(int, score) = 0;
};
struct CsClaimDuelReward : CSMessageWaitLoginSuccess {
    MESSAGE(CsClaimDuelReward, CSMessageWaitLoginSuccess, "cs_claim_duel_reward")
    FIELD(int, index) = 0;
};

// --- From the server

struct ScGetDuelStatus : SCMessage {
    SERVER_MESSAGE(ScGetDuelStatus, "sc_get_duel_status")
    FIELD(int, status) = 0;             // 0: may join, 1: has joined; anything else means there is no event
    FIELD(std::int64_t, timeEnd) = 0;   // epoch ms
    // Index in the unpacked list is the phase, counted from 0.
    FIELD(std::string, rewards);        // compressed JSON: a DuelRewardData for each phase
    FIELD(int, phase) = 0;
    void OnData() override;
};
struct ScGetDuelData : SCMessage {
    SERVER_MESSAGE(ScGetDuelData, "sc_get_duel_data")
    FIELD(int, score) = 0;
    FIELD(DuelPlayerData, other);
    FIELD(std::int64_t, endPhase) = 0;
    void OnData() override;
};
struct ScOpponentScore : SCMessage {
    SERVER_MESSAGE(ScOpponentScore, "sc_opponent_score")
    FIELD(int, score) = 0;
    void OnData() override;
};
struct ScFinishDuel : SCMessage {
    SERVER_MESSAGE(ScFinishDuel, "sc_finish_duel")
    FIELD(std::int64_t, endPhase) = 0;  // of the next phase; negative after a lost one
    void OnData() override;
};

}  // namespace talmo
