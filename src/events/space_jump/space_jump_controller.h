#pragma once
// The space jump: fifty players start together, and each counted win is a jump to the next ground. One lost level ends the
// run; who wins seven in a row shares the prize. The server keeps the run and tells how the others fare.
#include <functional>
#include <optional>

#include "engine/core/signal.h"
#include "events/space_jump/space_jump_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/claims.h"

namespace talmo {

class SpaceJumpController {
public:
    static constexpr std::string_view Name = "space_jump";
    static constexpr int MAX_STREAK = 7;

    static inline DateTime TimeEndEvent, TimeCoolDownEnd;  // by the server's clock
    static inline int CoinValue = 3000;                    // what the event announces
    static inline std::optional<SpaceJumpData> Data;       // the run, as the server told it last
    static inline bool StartStreak = false;                // the level that is played counts for the run

    static inline Signal<> OnDataEvent;                    // a run was told

    // -1: not known yet, 0: may join, 1: in a run, 2: has to wait after a claimed prize.
    static int Status();

    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();
    static std::int64_t GetTimeCoolDownLeft();
    static bool InEventTime() { return GetTimeLeft() > 0; }
    static bool InMatch();
    static bool CanLostSomething() { return InMatch() && StartStreak; }
    static std::optional<MultipleRewardData> GetRewardCanClaim();
    static bool IsShowNotice();
    static bool IsShowEventButton();

    static void TakeStatus(const SCGetSpaceJumpStatus& status);
    static void TakeData(SpaceJumpData data);
    static void Forget();

    // --- What the player does
    static void ClaimReward(Claims::OnEnd onEnd);  // his share
    static void EndLostRun();  // its end was shown

    // --- Levels
    static void DoSomethingBeforeStartNewLevel();
    static void DoSomethingAfterCompleteLevel();
    static bool LoseLevel();    // true when that ended the run
    static void DropLevel();    // it never began
    static bool HasNewWin();    // the last level has brought the player further, and he hasn't seen it yet
    static bool TakeNewWin();   // true once

private:
    static bool ReportOutcome(bool isWon);

    static inline int status_ = -1;
    static inline int level_ = 0;                       // tells apart the levels that ask whether they count
    static inline std::optional<int> streakBeforeWin_;  // of a reported win that wasn't shown yet
};

}  // namespace talmo
