#pragma once
// The team collection: all members of a team catch pieces for one bar. Three chests open on its way, and when the edition is
// over the best members get a prize.
#include <optional>

#include "engine/core/signal.h"
#include "events/team_collection/team_collection_messages.h"
#include "net/claims/claims.h"
#include "net/events/live_event.h"

namespace talmo {

class TeamCollectionController {
public:
    static constexpr std::string_view Name = "team_collection";
    static constexpr std::string_view ItemId = "e.600.0";
    static constexpr int PackCount = 3;

    static inline std::optional<TeamCollectionEventInfo> InfoData;  // none: no edition for this player
    static inline Signal<const TeamCollectionData&> GetTeamCollectionData;
    static inline Signal<const std::vector<PlayerBuyOfferData>&> TCGetUserBuyOffer;

    static int GetLevelUnlock();
    static bool InEvent();
    static bool InEventTime();
    static std::int64_t SecondsUntil(std::int64_t end);  // whole ones, negative once it is over
    static std::int64_t GetTimeLeft();
    static std::int64_t GetTimeBonusLeft();  // of double score
    static bool IsX2Bonus();
    static int Total();  // the team's score, or -1
    static bool IsShowNotice();
    static bool IsShowButton();

    // --- An edition invites until he joins; whoever has something to claim counts as joined.
    static std::string JoinedEdition();  // by its end, as text
    static bool HasJoined();
    static void Join();
    static bool IsInvitationDue();

    // --- From the server
    static void TakeInfo(std::optional<TeamCollectionEventInfo> info);
    static void TakeData(const TeamCollectionData& data);
    static std::optional<EventPoints> Points();
    static void AskForInfo() { CSGetTeamCollectionEventInfo().Send(); }

    // --- Levels
    static int GetItemCanSpawn();
    static void DoSomethingAfterCompleteLevel();

    // --- What the player claims. Only what was granted ends with `onEnd`; of a refusal he has been told.
    static void ClaimChest(int eventId, int index, Claims::OnEnd onEnd);
    static void ClaimTopReward(int eventId, int place, Claims::OnEnd onEnd);

    // --- What the event sells. One that the server hasn't heard of yet is bought all the same.
    static std::string IdOfPack(int pack);
    static bool CanBuy(int pack);
    static bool IsOffer();
    static void MarkBought(int pack);

    static std::vector<RewardData> GetTeamCollectionRewardByConfig(std::string_view config, int index);

private:
    static inline std::optional<int> ownScore_;  // in this edition, once it was told
    static inline int scoreInTotal_ = 0;         // of that, what the team's total held when it was told
};

}  // namespace talmo
