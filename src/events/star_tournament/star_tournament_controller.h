#pragma once
// The star tournament: whoever joins is ranked among others by the stars that he catches in the levels he wins. After a day the
// ranks are final, the first ones get a chest, and the next tournament can be joined while the event lasts.
#include <optional>

#include "engine/core/signal.h"
#include "events/star_tournament/star_tournament_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/rank_prizes.h"
#include "net/events/live_event.h"

namespace talmo {

class StarTournamentController {
public:
    static constexpr std::string_view Name = "star_tournament";
    static constexpr std::string_view ItemId = "e.400.0";

    static inline int EventStatus = -1;    // -1: the server hasn't told, 0: may join, 1: in a tournament
    static inline DateTime TimeEnd;        // of the event, by the server's clock
    static inline DateTime PhaseTimeEnd;   // of the present tournament
    static inline std::optional<StarTournamentData> Data;
    static inline int LastRank = -1;       // when the player last saw it
    static inline Signal<> OnTournamentData;  // one came from the server

    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();  // seconds
    static std::int64_t GetPhaseTimeLeft();
    static bool InEventTime() { return GetTimeLeft() > 0; }
    static bool InTour() { return InEventTime() && EventStatus == 1 && Data && GetPhaseTimeLeft() > 0; }
    static bool HasRewardToClaim();
    static bool IsShowNotice();
    static bool IsShowButton();

    using Tournament = std::optional<StarTournamentData>;  // which may be missing
    static const StarTournamentPlayerData* GetMyData(const Tournament& tournament);
    static std::optional<MultipleRewardData> GetMyRewardData(const Tournament& tournament);
    static std::optional<MultipleRewardData> GetStarTournamentRewardDataByConfig(int rank);

    // --- From the server
    static void TakeStatus(const SCGetStarTournamentStatus& status);
    static void TakeTournament(StarTournamentData data);
    static void Forget();

    static std::optional<EventPoints> Points();

    // --- What the player does
    static bool IsClaiming(int rank);
    static void ClaimReward(int rank, Claims::OnEnd onEnd);
    static void FinishTour();

    static std::pair<int, int> GetItemCanSpawn();

private:
    static void SetStatus(int status);
};

}  // namespace talmo
