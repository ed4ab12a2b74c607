#pragma once
// Each won level carries the player one place up. Each one that begins stakes a balloon, which only a win gives back; with the
// last one he falls to the milestone below. A milestone's chest is paid once an edition, as he gets there.
#include "data/catalogue/reward_data.h"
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

// What the popup has to tell about the last level.
struct StreakShow {
    bool isReward = false;   // a win reached a milestone
    int beforeBalloon = -1;  // -1: as it is
    int before2Balloon = -1; // after a loss; the same where nothing was lost
    int fromP = -1, toP = -1;
    bool firstTimeJoin = false;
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
    static bool CanJoinEvent();
    static bool IsInEvent();
    static int GetTimeLeftTotalSecond();
    static bool IsMaxStreak();
    static const FlowerRiseData* InAStreak();  // the milestone on which the player stands
    static bool CanGetRewardNow();
    static bool CanLostBalloon();  // one is at stake in this level, or the way down

    static void TakeStatus(const SCMountainStreakData& status);
    static void JoinEventSuccess();
    static void ResetBalloonAndPosInCache();

    static void DoSomethingAfterPlay();  // a level has begun
    static void DoSomethingAfterCompleteLevel_PlayerWin();
    static void AddBalloon(int quantity);

    // --- For the popup
    static inline StreakShow show;
    static void SetFromAndTo(int fromP, int toP);
    static void SetFromAndToAfterWin();   // from the place that the popup showed last
    static void SetFromAndToAfterLoss();  // from the place before the fall
    static void SaveCacheDataForAnim();
    static void OnPopupShown();           // the place as it is now was seen

    static void ReadConfiguration();  // at first use, and for each edition
    static void Forget();

private:
    static void DecreaseBalloon();
    static void GetRewardReal();
};

}  // namespace talmo
