#pragma once
#include "data/catalogue/reward_data.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct SpaceJumpPlayerData {
    RECORD(SpaceJumpPlayerData)
    FIELD(int, code) = 0;
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, frame_id) = 0;
    FIELD(int, streak) = 0;  // levels won in a row; who fell keeps the number that he had
};

struct SpaceJumpRewardData {
    RECORD(SpaceJumpRewardData)
    FIELD(std::vector<RewardData>, rewards);
    FIELD(std::string, chest);
    FIELD(int, claim) = 0;

    int GrandPrize() const { return rewards.empty() ? 0 : rewards[0].quantity; }
    // For one of so many who share it; each amount is rounded up.
    MultipleRewardData ToMultipleRewardData(int sharers) const;
};

// A run: the player, those who started with him, and what there is to win.
struct SpaceJumpData {
    RECORD(SpaceJumpData)
    FIELD(SpaceJumpPlayerData, myData);
    FIELD(std::vector<SpaceJumpPlayerData>, botData);
    FIELD(SpaceJumpRewardData, rewardData);

    int GroupSize() const { return int(botData.size()) + 1; }
    std::vector<SpaceJumpPlayerData> GetBotsWithStreakValue(int streak) const;
};

PLAIN_REQUEST(CSGetSpaceJumpStatus, "cs_get_space_jump_status")

struct SCGetSpaceJumpStatus : SCMessage {
    SERVER_MESSAGE(SCGetSpaceJumpStatus, "sc_get_space_jump_status")
    FIELD(int, status) = 0;
    FIELD(std::int64_t, timeLeft) = 0;      // ms until the event ends
    FIELD(std::int64_t, cooldownLeft) = 0;  // ms until the player may join again
    FIELD(int, coinValue) = 0;
    void OnData() override;
};

PLAIN_REQUEST(CSJoinSpaceJump, "cs_join_space_jump")
PLAIN_REQUEST(CSGetSpaceJumpData, "cs_get_space_jump_data")

struct SCGetSpaceJumpData : SCMessage {
    SERVER_MESSAGE(SCGetSpaceJumpData, "sc_get_space_jump_data")
    FIELD(std::string, data);  // compressed JSON of a SpaceJumpData
    void OnData() override;
};

PLAIN_REQUEST(CSStartSpaceJumpLevel, "cs_start_space_jump_level")

struct CSWinSpaceJumpLevel : CSMessageWaitLoginSuccess {
    MESSAGE(CSWinSpaceJumpLevel, CSMessageWaitLoginSuccess, "cs_win_space_jump_level")
    FIELD(int, win) = 0;
};

PLAIN_REQUEST(CSClaimSpaceJumpReward, "cs_claim_space_jump_reward")

}  // namespace talmo
