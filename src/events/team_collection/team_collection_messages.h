#pragma once
#include "data/catalogue/reward_data.h"
#include "data/save/player_cards.h"
#include "net/messages/gated_message.h"

namespace talmo {

// All times are epoch ms.
struct TeamCollectionEventInfo {
    RECORD(TeamCollectionEventInfo)
    FIELD(int, eventId) = 0;
    FIELD(std::int64_t, timeEnd) = 0;
    FIELD(std::int64_t, bonusTimeEnd) = 0;       // until then each piece counts twice
    FIELD(int, totalScores) = 0;                 // the whole team's
    FIELD(int, hasRewardNotReceived) = 0;        // 1: the player has something to claim
    FIELD(std::vector<int>, orderBoughts);       // a pack with 0 is still on offer
};

struct TeamCollectionMemberData {
    RECORD(TeamCollectionMemberData)
    FIELD(PlayerSortData, memberData);
    FIELD(int, rank) = 0;  // from 1
    FIELD(int, score) = 0;
};

struct TeamCollectionReward {
    RECORD(TeamCollectionReward)
    FIELD(int, scores) = 0;                      // of the whole team
    FIELD(std::vector<RewardData>, rewards);     // what a chest brings stands in the configuration
};

struct TeamCollectionData {
    RECORD(TeamCollectionData)
    FIELD(int, eventId) = 0;
    FIELD(std::int64_t, timeEnd) = 0;
    FIELD(std::int64_t, bonusTimeEnd) = 0;
    FIELD(int, totalScores) = 0;
    FIELD(bool, topRewardReceived) = false;
    FIELD(std::vector<int>, rewardsReceived);    // a chest each, 1: claimed, 2: his former team had reached it
    FIELD(TeamBasicInfo, teamInfo);
    FIELD(std::vector<TeamCollectionMemberData>, members);  // the best first
    FIELD(std::vector<TeamCollectionReward>, rewards);      // the lowest first

    static MultipleRewardData GetTeamCollectionReward(int index);
    static std::vector<RewardData> GetTeamCollectionTopMemberReward();  // one a place
    static std::vector<RewardData> GetBonusOfferReward(int index);
};

struct PlayerBuyOfferData {
    RECORD(PlayerBuyOfferData)
    FIELD(int, time) = 0;  // minutes of double score
    FIELD(PlayerSortData, playerData);
};

PLAIN_REQUEST(CSGetTeamCollectionEventInfo, "cs_get_team_collection_event_info")
PLAIN_REQUEST(CSGetTeamCollectionData, "cs_get_team_collection_data")

struct CSClaimTeamCollectionItem : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimTeamCollectionItem, CSMessageWaitLoginSuccess, "cs_claim_team_collection_item")
    FIELD(int, scores) = 0;
};

// The edition goes along: a claim that is repeated late must not take the next edition's chest.
struct CSClaimTeamCollectionReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimTeamCollectionReward, CSMessageWaitLoginSuccess, "cs_claim_tc_reward")
    FIELD(int, eventId) = 0;
    FIELD(int, index) = 0;
};

struct CSClaimTCTopMemberReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimTCTopMemberReward, CSMessageWaitLoginSuccess, "cs_claim_tc_top_member_reward")
    FIELD(int, eventId) = 0;
    FIELD(int, index) = 0;
};

PLAIN_REQUEST(CSTCGetUserBuyOffer, "cs_tc_get_user_buy_offer")

struct SCGetTeamCollectionEventInfo : SCMessage {
    SERVER_MESSAGE(SCGetTeamCollectionEventInfo, "sc_get_team_collection_event_info")
    FIELD(std::optional<TeamCollectionEventInfo>, eventInfo);
    void OnData() override;
};

struct SCGetTeamCollectionData : SCMessage {
    SERVER_MESSAGE(SCGetTeamCollectionData, "sc_get_team_collection_data")
    FIELD(std::string, data);  // compressed JSON of a TeamCollectionData
    void OnData() override;
};

struct SCTCGetUserBuyOffer : SCMessage {
    SERVER_MESSAGE(SCTCGetUserBuyOffer, "sc_tc_get_user_buy_offer")
    FIELD(std::vector<PlayerBuyOfferData>, playersBuyOffer);
    void OnData() override;
};

}  // namespace talmo
