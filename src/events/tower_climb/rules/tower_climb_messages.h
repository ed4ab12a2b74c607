#pragma once
#include <memory>
#include <optional>

#include "data/save/player_cards.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct TowerClimbPlayerData {
    RECORD(TowerClimbPlayerData)
    FIELD(int, rank) = 0;  // from 0
    FIELD(PlayerSortData, data);
    FIELD(int, floor) = 0;
};

struct TowerClimbRewardData {
    RECORD(TowerClimbRewardData)
    FIELD(int, floor) = 0;
    FIELD(int, claim) = 0;  // 1: claimed
};

// The race, as the server sent it last.
struct TowerClimbData {
    RECORD(TowerClimbData)
    FIELD(std::shared_ptr<TowerClimbPlayerData>, myData);
    FIELD(std::vector<TowerClimbPlayerData>, playerData);  // the others, in their order
    FIELD(std::vector<TowerClimbRewardData>, rewardData);  // one a checkpoint, from below
    FIELD(int, totalPlayer) = 0;
    FIELD(int, lastStep) = -1;  // to which the player was pushed while he was away
    FIELD(std::shared_ptr<TowerClimbPlayerData>, playerKickData);  // by whom
    FIELD(int, dice) = 0;

    bool IsWhole() const { return myData && !rewardData.empty(); }
    int CheckPointFloor() const { return rewardData.empty() ? 100 : rewardData.front().floor; }
    int TotalFloor() const { return rewardData.empty() ? 1000 : rewardData.back().floor; }
};

struct TowerClimbPlayerHistory {
    RECORD(TowerClimbPlayerHistory)
    FIELD(PlayerSortData, data);
    FIELD(int, kick) = 0;  // 0: the player pushed him, else he pushed the player
    FIELD(int, floor) = 0;  // where the loser landed
};

struct TowerClimbHistory {
    RECORD(TowerClimbHistory)
    FIELD(std::vector<TowerClimbPlayerHistory>, historyData);
};

PLAIN_REQUEST(CSTowerClimbStatus, "cs_get_tower_climb_status")
PLAIN_REQUEST(CSGetTowerClimbData, "cs_get_tower_climb_data")
PLAIN_REQUEST(CSJoinTowerClimb, "cs_join_tower_climb")

struct CSChangeDiceTowerClimb : CSMessageWaitLoginSuccess {
    MESSAGE(CSChangeDiceTowerClimb, CSMessageWaitLoginSuccess, "cs_change_dice_tower_climb")
    FIELD(int, dice) = 0;
};

struct CSClaimTowerClimbReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSClaimTowerClimbReward, CSMessageWaitLoginSuccess, "cs_claim_tower_climb_reward")
    FIELD(int, index) = 0;
};

PLAIN_REQUEST(CSGetTowerClimbHistory, "cs_get_tower_climb_history")
PLAIN_REQUEST(CSFinishTowerClimb, "cs_finish_tower_climb")

struct CSRollTowerClimb : CSMessageWaitLoginSuccess {
    MESSAGE(CSRollTowerClimb, CSMessageWaitLoginSuccess, "cs_roll_tower_climb")
    FIELD(int, dice) = 0;
    FIELD(int, floor) = 0;  // on which the player stands
};

struct SCGetTowerClimbStatus : SCMessage {
    SERVER_MESSAGE(SCGetTowerClimbStatus, "sc_get_tower_climb_status")
    FIELD(int, status) = 0;
    FIELD(std::int64_t, timeLeft) = 0;  // ms
    void OnData() override;
};

struct SCGetTowerClimbData : SCMessage {
    SERVER_MESSAGE(SCGetTowerClimbData, "sc_get_tower_climb_data")
    FIELD(std::string, data);  // compressed JSON of a TowerClimbData
    void OnData() override;
};

struct SCGetTowerClimbHistory : SCMessage {
    SERVER_MESSAGE(SCGetTowerClimbHistory, "sc_get_tower_climb_history")
    FIELD(std::string, history);  // compressed JSON of a TowerClimbHistory
    void OnData() override;
};

// What a roll brought. It comes again, with the same id, until the game has confirmed it.
struct SCRollTowerClimb : SCMessage {
    SERVER_MESSAGE(SCRollTowerClimb, "sc_roll_tower_climb")
    FIELD(int, step) = 0;                // the face times the dice, also where the top cuts the way short
    FIELD(std::vector<int>, playerko);   // codes of those who were pushed down
    void OnData() override;
};

}  // namespace talmo
