#pragma once
// The pinball event: balls are caught in levels and spent at a table. Each pull scores points, points fill a ladder of
// milestones, and each milestone pays a prize. What a pull brings is known before the ball moves: a milestone begins with
// a list of rolls whose sum comes close to it.
#include "data/save/event_records.h"
#include "events/pinball/rules/pin_ball_rewards.h"
#include "foundation/time/date_time.h"
#include "net/messages/message.h"

namespace talmo {

struct SCGetPinBallData : SCMessage {
    SERVER_MESSAGE(SCGetPinBallData, "sc_get_pin_ball_data")
    FIELD(std::int64_t, timeStart) = 0;  // of this edition, epoch ms
    FIELD(double, avr_session) = 0;
    FIELD(double, avr_level) = 0;
    FIELD(std::int64_t, timeLeft) = 0;   // ms
    void OnData() override;
};

// All that one pull has changed, for whoever shows it.
struct PinBallPull {
    int point = 0;                // where the ball's way leads
    int result = 0;               // for all balls that were spent
    int ballsLeft = 0;            // before its prizes
    std::vector<int> milestones;  // passed, the oldest first
    PinBallData after;
};

class PinBallController {
public:
    static constexpr std::string_view Name = "pinball";
    static constexpr std::string_view ItemId = "e.200.0";

    static inline double Avr_Session = 0;  // how often a day the player starts the game
    static inline double Avr_Level = 0;    // how many levels he wins each time
    static inline DateTime TimeEnd;        // by the server's clock

    static PinBallData& Data();
    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();
    static int GetMaxProgress();
    static bool NotReachedMaxProgressYet() { return Data().progress < GetMaxProgress(); }
    static bool InEvent() { return GetTimeLeft() > 0 && NotReachedMaxProgressYet(); }
    static bool HasNotice() { return InEvent() && (Data().ball > 0 || Data().showGuide == 0); }

    static void TakeStatus(const SCGetPinBallData& status);
    // Spends the balls and pays what the pull brings, all in one save.
    static PinBallPull Pull(int balls);

    // --- Levels
    static std::pair<int, int> GetBallCanSpawn();  // the upper one is excluded
    static void DoSomethingAfterCompleteLevel();

    // --- Milestones and their rolls (rolls.cpp)
    static int GetRandomMilestone(int progress);
    static std::pair<int, int> GetLevelRequireConfig(bool isFirst);
    static int GetLevelRequired(int progress, double avr_session, double avr_level);
    static std::vector<int> GetRollsFromMilestone(int milestone, int mileStoneIndex, int levelRequired);
    static int GetRandomBaseScore();
    static int GetRandomMultiplier(int index);
    static std::vector<int> GetValidTotalScore();  // what a roll can be, ascending

    // --- Prizes (pin_ball_rewards.cpp)
    static std::optional<std::vector<int>> GetHighestValueMilestone();
    static std::optional<PinBallMultipleRewardData> GetConfigRewardDatas(std::string_view config, int index);
    static std::optional<PinBallMultipleRewardData> GetPinBallRewardDatas(int index);
    static void ClaimReward(int progressIndex, bool isSave);

private:
    static void BeginMilestone();
    static std::vector<int> DrawRolls();
};

}  // namespace talmo
