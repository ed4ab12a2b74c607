#pragma once
// The player's season pass: wins bring keys, keys fill tiers, and each reached tier pays on the free track and, once it is
// bought, on the premium one. The server says which pass runs and until when; all else happens on the device.
//
// Every change is checked first, then made as a whole, then saved once: the app may end at any moment. What was paid for
// while no pass runs waits in the record for the next one.
#include <optional>

#include "data/save/progress_records.h"
#include "engine/core/signal.h"
#include "events/season_pass/quorell_pass_config.h"
#include "net/messages/gated_message.h"

namespace talmo {

ENUM(QuorellPassStatus, Locking = 0, Completed = 10, Claimed = 20)

PLAIN_REQUEST(CsQuorellPassInfo, "cs_quorell_pass_info")

struct ScQuorellPassInfo : SCMessage {
    SERVER_MESSAGE(ScQuorellPassInfo, "sc_quorell_pass_info")
    FIELD(std::string, eId);           // "12_2025"
    FIELD(std::int64_t, expired) = 0;  // epoch ms
    void OnData() override;
};

namespace QuorellPass {

using QuorellPassConfig::Progress;
using QuorellPassConfig::Track;

inline constexpr std::string_view Name = "season_pass";
inline constexpr std::string_view ProductId = "quorell_pass_9_99", UltimateProductId = "quorell_pass_ultimate_11.99";

// --- How things stand
QuorellPassData& Data();
bool IsJoinedEvent();
Progress Now();
std::int64_t SecondsLeft();
QuorellPassStatus StatusOf(Track track, int tier);
int GetUnclaimedRewards(int tiers = -1);  // on both tracks, of the first so many tiers
bool HasFinalChestReward();
bool HasRewardToClaim();

std::string KeyPicture();  // in the colours of its month

// --- What is possible now
int LevelUnlock();
bool IsUnlocked();
bool CanClaimReward();  // the link is there, and a pass
bool CanIncreaseKeys();
bool CanShowButton();
bool CanActiveGolden();

// --- What the player does. Empty where nothing could be claimed.
std::vector<RewardData> Claim(Track track, int tier);
std::vector<RewardData> ClaimAll();
std::optional<RewardData> OpenChest();
struct SkipOffer { int keys, cost; };
SkipOffer OfferSkip();  // of the tier that is being filled
enum class Skip { Done, Ended, NoLink, NotEnoughCoins };
Skip SkipTier(SkipOffer offer);  // as it was shown, whatever has come meanwhile
void IncreaseKeysForce(int keys);  // without a win; saves
void CompleteLevel();  // keys and chest steps of a won level; the win saves them

// What a purchase changes; whoever grants it saves.
void TakePurchase(bool isUltimate);

// --- The pass's life
void CheckExpired(bool saveData = true);
void RequestJoinNewEvent(bool saveData = true);  // leaves this one, with all that is unclaimed
// A new pass has been joined that the player hasn't looked at yet.
bool ShowFirstTimeFlag();
void SetShowFirstTimeFlag(bool isNew);

inline Signal<> OnGoldenActiveEvent, OnFinishedEvent, OnClaimRewardEvent, OnJoinNewQuorellPassEvent, OnQuitCurrentQuorellPassEvent;
inline Signal<int /*keys before*/, int /*gained*/> OnIncreaseKey;

}  // namespace QuorellPass
}  // namespace talmo
