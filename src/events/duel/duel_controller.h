#pragma once
// The duel: whoever eats more balloons than his opponent until the phase ends wins its chest and goes on to the next one. A tie
// is a loss, after which one may join again. All of it is the server's word, kept only while the app runs: what the player may
// do follows from the last status and data alone, so a lost answer costs no more than asking again.
#include <optional>

#include "events/duel/duel_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/claims.h"
#include "net/claims/wish.h"
#include "net/events/live_event.h"

namespace talmo {

ENUM(DuelPopupStatus, NotJoinYet = 0, FindingOp = 1, Playing = 2, EndPhaseWin = 3, EndPhaseLost = 5, End = 10,
     Loading = 11)  // the server has yet to say how things stand

class DuelController {
public:
    static constexpr std::string_view Name = "duel";
    static constexpr std::string_view ItemId = "e.500.0";
    static constexpr int kPhases = 3;

    static inline DateTime timeEnd;       // of the event, by the server's clock
    static inline int eventStatus = -1;   // see ScGetDuelStatus; -1: not told yet
    static inline std::optional<std::vector<DuelRewardData>> rewardDataList;  // one a phase
    static inline std::optional<DuelData> data;
    static inline DateTime phaseTimeEnd;
    static inline int CurrentPhaseIndex = 0;
    static inline std::optional<DuelScores> OldScore;  // as the player saw them last in this phase

    static int GetLevelUnlock();
    static TimeSpan GetTimeLeft();
    static TimeSpan GetPhaseTimeLeft();
    static bool InEventTime() { return GetTimeLeft() > TimeSpan(); }
    static bool InPhaseTime() { return GetPhaseTimeLeft() > TimeSpan(); }
    static bool IsValidStatus() { return eventStatus >= 0; }
    static bool IsJoined() { return eventStatus == 1; }
    static bool ClaimedAllRewards();
    static bool HasRewardUnClaim();
    static bool InEvent();
    static bool IsEventEnded();
    static bool HasOpponent() { return data && data->other.info.code != 0; }
    static bool IsShowButton();
    static bool IsNotice();
    static DuelPopupStatus Status();
    static bool NeedsNews();  // an answer is missing, or the phase is over and the final scores aren't here yet
    static std::optional<MultipleRewardData> GetRewardAtPhase(int index);

    static void TakeStatus(const ScGetDuelStatus& status);
    static void TakeData(DuelData news);
    static std::optional<EventPoints> Points();
    static void Forget();

    // --- What the player does
    static void GetEventStatus() { CsGetDuelStatus().Send(); }
    static void Join(Wish::OnEnd onEnd);
    static void CheckDuelReward();  // a phase is won and its chest still locked: the server shall look again
    static void FinishPhase();
    static void ClaimReward(int index, Claims::OnEnd onEnd);

    // --- Levels
    static std::pair<int, int> GetItemCanSpawn();

private:
    static std::vector<RewardData> GetDuelRewardDataByConfig(int index);

    static inline bool isSearching_ = false;
    static inline bool isFinal_ = false;  // the data are from after the phase's end
};

}  // namespace talmo
