#pragma once
// Each won level carries the player one place up. Each one that begins stakes a balloon, which only a win gives back; with the
// last one he falls to the milestone below. A milestone's chest is paid once an edition, as he gets there.
#include "data/catalogue/reward_data.h"
#include "foundation/time/date_time.h"
#include "net/messages/message.h"

namespace talmo {

struct SCMountainStreakData : SCMessage {
    SERVER_MESSAGE(SCMountainStreakData, "sc_mountain_streak")
    FIELD(int, eventIndex) = 0;  // of the edition
    FIELD(int, timeLeft) = 0;    // seconds
    void OnData() override;
};

struct FlowerRiseData {  // a milestone
    int streak = 0;      // its place
    int chestIndex = 0;  // a ChestType
    std::vector<RewardData> rewards;

    MultipleRewardData InChest() const;
};

// What a level has changed, for the popup.
struct StreakChange {
    int from = 0, to = 0;                // places
    int balloons = 1, balloonsLeft = 1;  // the same where none was lost
    bool isReward = false;               // a milestone was reached, and paid
};

class IndependenceStreakController {
public:
    static constexpr std::string_view Name = "balloon_streak";
    static constexpr int maxBalloon = 3;

    static int LevelUnlock();
    static const std::vector<FlowerRiseData>& StreakData();
    static const FlowerRiseData* At(int place);  // the milestone there, or none
    static int GetMaxStreak();

    static bool InEventTime();
    static bool IsInEvent();
    static int GetTimeLeftTotalSecond();
    static DateTime End();
    static bool IsMaxStreak();
    static const FlowerRiseData* InAStreak();  // the milestone on which the player stands
    static bool CanGetRewardNow();
    static bool CanLostBalloon();  // one is at stake in this level, or the way down

    static void TakeStatus(const SCMountainStreakData& status);
    static void JoinEventSuccess();
    static void ResetBalloonAndPosInCache();

    static void DoSomethingAfterPlay();  // a level has begun
    static void GiveBackStake();
    static void DoSomethingAfterCompleteLevel_PlayerWin();
    static std::optional<StreakChange> TakeReward();  // once, when the last win has reached a milestone
    static std::optional<StreakChange> Loss();        // none when nothing was at stake
    static void AddBalloon(int quantity);

    static StreakChange Standing();  // as it is now; from here the popup goes on
    static void ReadConfiguration();  // at first use, and for each edition
    static void Forget();

private:
    static void DecreaseBalloon();
    static void GetRewardReal();
};

}  // namespace talmo
