#pragma once
// The tower climb: dice that lie in levels carry the player up a tower, against others. The server keeps the race and rolls;
// what happens here between two of its answers is changed here as well.
#include <functional>
#include <optional>

#include "data/catalogue/reward_data.h"
#include "engine/core/signal.h"
#include "events/tower_climb/rules/tower_climb_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/claims.h"
#include "net/events/live_event.h"

namespace talmo {

class TowerClimbController {
public:
    static constexpr std::string_view Name = "tower_climb";
    static constexpr std::string_view ItemId = "e.700.0";
    static constexpr int kAnswerSeconds = 2;

    static inline int Status = -1;  // 0: may join, 1: has joined; anything else means there is no event
    static inline DateTime TimeEnd;
    static inline std::optional<TowerClimbData> Data;

    // Somebody pushed the player down while he was away. He is told once.
    struct KnockOut {
        int floor;
        TowerClimbPlayerData by;
    };
    static inline std::optional<KnockOut> LastKnockOut;

    // A roll that the player waits for, as it changes the race.
    struct Rolled {
        int face, dice, from, to;
        std::vector<int> pushed;  // codes
    };
    static inline Signal<> OnData;  // a newer race
    static inline Signal<const TowerClimbHistory&> OnHistory;
    static inline Signal<const Rolled&> OnRolled;

    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();
    static bool InEventTime() { return GetTimeLeft() > 0; }
    static bool IsWin();
    static bool IsLose();
    static bool RaceFinished() { return IsWin() || IsLose(); }
    static bool InRace();
    static const TowerClimbPlayerData* FirstAtTop();  // of the others

    static std::vector<int> GetRewardCanClaimByIndex();
    static bool HasRewardToClaim() { return !GetRewardCanClaimByIndex().empty(); }
    static std::optional<MultipleRewardData> GetRewardDataByConfig(int index);
    static int GetRewardProgress();  // the first reward that isn't claimed; their number when all are

    static bool IsShowButton();
    static bool IsShowNotice();

    // --- Levels
    static std::pair<int, int> GetItemCanSpawn();

    // --- What the player does. The answer may come late or never; then `onAnswer` isn't called.
    using OnAnswer = std::function<void(const CSSCResponse&)>;
    static void AskStatus() { CSTowerClimbStatus().Send(); }  // the data follow, if there is a race
    static void AskData() { CSGetTowerClimbData().Send(); }
    static void Roll(int dice, OnAnswer onAnswer);
    static void GiveUpRoll() { awaited_.reset(); }  // a result that still comes is paid, but no longer shown
    static void ClaimReward(int index, Claims::OnEnd onEnd);
    static void FinishRace();

    static std::optional<EventPoints> Points();

    static void TakeStatus(const SCGetTowerClimbStatus& status);
    static void TakeData(TowerClimbData data);
    static void TakeResult(const SCRollTowerClimb& result);
    static void Forget();

private:
    struct Awaited {
        int dice;
    };
    static inline std::optional<Awaited> awaited_;
};

}  // namespace talmo
