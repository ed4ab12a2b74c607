#pragma once
// The race: some players start together, each won level is a point, and who has enough of them first takes one of the prizes.
// The server keeps the race, its ranks and its points; the game asks for them anew after each login.
#include <optional>

#include "engine/core/signal.h"
#include "events/race/race_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/rank_prizes.h"
#include "net/events/live_event.h"

namespace talmo {

class RaceController {
public:
    static constexpr std::string_view Name = "race";

    static inline int EventStatus = -1;  // -1: the server hasn't told, 0: may join, 1: in a race
    static inline DateTime TimeEnd;      // by the server's clock
    static inline int MaxWin = 5;        // levels to win
    static inline std::optional<talmo::RaceData> RaceData;
    static inline std::optional<talmo::RaceData> SeenRace;  // as the player last saw it: from there its drills go on
    static inline Signal<> OnRaceData;   // a race came from the server

    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();  // seconds
    static bool InEventTime() { return GetTimeLeft() > 0; }
    static bool InRace() { return InEventTime() && EventStatus == 1 && !IsFinished(RaceData); }
    static bool HasRace() { return HasRace(RaceData); }
    static bool IsShowButton();
    static bool IsNotice();

    // --- Of a race, which may be missing
    using Race = std::optional<talmo::RaceData>;
    static const RacePlayerData* GetMyData(const Race& race);
    static bool IsWin(const Race& race);
    static bool IsFinished(const Race& race);  // all prizes are taken
    static bool IsLose(const Race& race);

    static int MaxReward() { return RaceData ? int(RaceData->rewards.size()) : 0; }
    static std::optional<MultipleRewardData> GetRaceRewardDataByConfig(int rank);

    // --- From the server
    static void TakeStatus(const SCGetRaceStatus& status);
    static void TakeRace(talmo::RaceData race);
    static std::optional<EventPoints> Points();
    static void Forget();

    // --- What the player does. The answer may come late or never.
    static void ClaimReward(int rank, Claims::OnEnd onEnd);
    static void FinishRace();

private:
    static bool HasRace(const Race& race) { return race && !race->players_data.empty() && !race->rewards.empty(); }
};

}  // namespace talmo
