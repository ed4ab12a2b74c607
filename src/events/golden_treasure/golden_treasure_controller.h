#pragma once
// In each edition the boards hold things of one kind. Those of won levels count, and each milestone that they reach is paid
// at once. The home screen plays it all afterwards.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "foundation/time/date_time.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct SCGoldenTreasureData : SCMessage {
    SERVER_MESSAGE(SCGoldenTreasureData, "sc_golden_treasure")
    FIELD(int, eventIndex) = 0;  // of the edition
    FIELD(int, timeLeft) = 0;    // seconds
    FIELD(int, itemType) = 0;
    void OnData() override;
};

// Asks which edition runs.
PLAIN_REQUEST(CSGoldenTreasureData, "cs_golden_treasure")

struct GoldenTreasureMilestoneData {
    int require = 0;  // points since the edition's start
    int chest = 0;    // a ChestType; 0: the rewards as they are
    std::vector<RewardData> rewards;

    MultipleRewardData InChest() const;
};

class GoldenTreasureController {
public:
    static constexpr std::string_view Name = "golden_treasure";

    static int LevelUnlock();
    static const std::vector<GoldenTreasureMilestoneData>& MilestoneData();
    static int GetNextMilestoneIndex(int score);  // -1: all are reached

    static bool InEventTime();
    static bool Joined();
    static bool IsCompleteEvent();
    static bool IsInEvent();
    static std::string ItemId();
    static int ItemType();
    static int GetTimeLeftTotalSecond();
    static DateTime End();
    // The server needs a moment to begin it. Until then the bar stays, whatever else changes: only it asks.
    static std::int64_t SecondsToNextEdition();

    static void TakeStatus(const SCGoldenTreasureData& status);
    static void CheckAndResetAll_JoinEvent();  // when an edition is told, and before each level
    static void DoSomethingAfterCompleteLevel();

    // --- What the home screen hasn't played yet
    static int BankedScore();
    static int ShownScore();      // the player's own less that
    static bool HasAnimation();   // some is left
    static void Play(int score);  // it has come so far
    static void ReleaseRewards(int milestone);  // the counters show them from now on
    static void ReleaseAll();

    static void ReadConfiguration();  // once a run, unless somebody asks
    static void Forget();
};

}  // namespace talmo
