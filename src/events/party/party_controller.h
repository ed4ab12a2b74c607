#pragma once
// The party: whoever joins has some minutes to catch the party items of a phase, then claims its chest and the next
// phase begins. The server keeps the party; what happens here between two logins is changed here as well.
#include <optional>

#include "events/party/party_messages.h"
#include "foundation/time/date_time.h"
#include "net/claims/claims.h"
#include "net/events/live_event.h"

namespace talmo {

class PartyController {
public:
    static constexpr std::string_view Name = "party";
    static constexpr std::string_view ItemId = "e.300.0";
    static constexpr int kPhases = 3;

    static inline std::optional<talmo::PartyData> PartyData;
    static inline DateTime TimeEndPhase;  // by the server's clock
    static inline DateTime TimeEnd;

    static int GetLevelUnlock();
    static std::int64_t GetTimeLeft();
    static std::int64_t GetTimeOfPhaseLeft();
    static bool HasEvent();
    static bool IsFinished();
    static bool InEvent();
    static bool InParty();
    static int GetCurrenPhase();  // the first one that isn't claimed, or -1
    static std::optional<int> ChestsOpened();  // none while there is nothing of the player's in it
    static bool HasRewardToClaim();
    static bool IsShowNotice();
    static bool IsShowEventButton();
    static std::optional<MultipleRewardData> GetPartyRewardDataByConfig(int index);

    static void TakeStatus(talmo::PartyData status);

    static std::optional<EventPoints> Points();

    static void ClaimReward(Claims::OnEnd onEnd);
    static void EndLostParty();

    static std::pair<int, int> GetItemCanSpawn();
    static bool HasAllRewards() { return PartyData && PartyData->rewards.size() == kPhases; }
};

}  // namespace talmo
