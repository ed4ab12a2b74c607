#pragma once
#include "data/catalogue/reward_data.h"
#include "data/save/cosmetics.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct RacePlayerData {
    RECORD(RacePlayerData)
    FIELD(int, code) = 0;
    FIELD(std::string, name);
    FIELD(int, avatarId) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, frameId) = 0;
    FIELD(std::int64_t, frameExpiration) = 0;
    FIELD(int, rank) = 0;   // from 0, as the server gives it
    FIELD(int, point) = 0;  // levels won in this race
    FIELD(NameStyleData, nameStyleData) = {0, 0};
};

struct RaceRewardData {
    RECORD(RaceRewardData)
    FIELD(std::vector<RewardData>, rewardData);  // what a prize brings stands in the configuration
    FIELD(std::string, chest);
};

struct RaceData {
    RECORD(RaceData)
    FIELD(std::vector<RacePlayerData>, players_data);  // the same order all the time
    FIELD(std::vector<RaceRewardData>, rewards);       // one for each prize
};

PLAIN_REQUEST(CSJoinRace, "cs_join_race")
PLAIN_REQUEST(CSGetRaceDataCompress, "cs_get_race_data_compress")
PLAIN_REQUEST(CSWinRaceLevel, "cs_win_race_level")

struct CSGetRaceReward : CSMessageWaitLoginSuccess {
    MESSAGE(CSGetRaceReward, CSMessageWaitLoginSuccess, "cs_get_race_reward")
    FIELD(int, reward_index) = 0;
};

PLAIN_REQUEST(CSFinishRace, "cs_finish_race")
PLAIN_REQUEST(CSGetRaceStatus, "cs_get_race_status")

struct SCGetRaceStatus : SCMessage {
    SERVER_MESSAGE(SCGetRaceStatus, "sc_get_race_status")
    FIELD(std::int64_t, timeLeft) = 0;  // ms
    FIELD(int, status) = 0;
    FIELD(int, maxWin) = 0;
    void OnData() override;
};

struct SCGetRaceDataCompress : SCMessage {
    SERVER_MESSAGE(SCGetRaceDataCompress, "sc_get_race_data_compress")
    FIELD(std::string, data);  // compressed JSON of a RaceData
    void OnData() override;
};

}  // namespace talmo
