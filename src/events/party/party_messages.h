#pragma once
#include "data/catalogue/reward_data.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct PartyRewardData {
    RECORD(PartyRewardData)
    FIELD(int, require) = 0;  // items that this phase asks for
    FIELD(bool, claimed) = false;
    FIELD(std::vector<RewardData>, rewardDatas);
    FIELD(std::string, chest);
};

struct PartyData {
    RECORD(PartyData)
    FIELD(int, status) = 0;  // 0: may join, 1: in a party; anything else means there is no event
    FIELD(std::int64_t, timeLeft) = 0;     // ms until the event ends
    FIELD(int, progress) = 0;              // items in this phase
    FIELD(std::vector<std::shared_ptr<PartyRewardData>>, rewards);
    FIELD(std::int64_t, timeOfPhase) = 0;  // ms until the phase ends
    FIELD(int, timePerPhase) = 0;          // minutes
};

PLAIN_REQUEST(CSJoinParty, "cs_join_party")

struct CSClaimPartyScore : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimPartyScore, CSMessageWaitLoginSuccess, "cs_claim_party_score")
    FIELD(int, score) = 0;
};

struct CSClaimPartyReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimPartyReward, CSMessageWaitLoginSuccess, "cs_claim_party_reward")
    FIELD(int, index) = 0;
};

struct CSEndParty : CSMessageWaitLoginSuccess {
    MESSAGE(CSEndParty, CSMessageWaitLoginSuccess, "cs_end_party")
    FIELD(int, isWin) = 0;
};

struct SCGetPartyData : SCMessage {
    SERVER_MESSAGE(SCGetPartyData, "sc_get_party_data")
    FIELD(std::string, data);  // compressed JSON of a PartyData
    void OnData() override;
};

}  // namespace talmo
