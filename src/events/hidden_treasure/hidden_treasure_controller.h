#pragma once
// Hidden treasure: rakes caught in levels dig up a board, square by square. Five boards, each with a chest at its end. What
// the player has lies in his own record; the server only tells when the event runs.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "data/save/event_records.h"
#include "foundation/time/date_time.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSGetHiddenTreasureData : CSMessageWaitLoginSuccess {
    MESSAGE(CSGetHiddenTreasureData, CSMessageWaitLoginSuccess, "cs_get_hidden_treasure_data")
    FIELD(int, isFinished) = 0;
};

struct SCGetHiddenTreasureData : SCMessage {
    SERVER_MESSAGE(SCGetHiddenTreasureData, "sc_get_hidden_treasure_data")
    FIELD(std::int64_t, timeLeft) = 0;   // ms until the event ends
    FIELD(int, status) = 0;              // 0: there is no event
    FIELD(std::int64_t, startTime) = 0;  // epoch ms; the same for a whole edition
    void OnData() override;
};

namespace HiddenTreasureController {

constexpr const char* Name = "hidden_treasure";
constexpr const char* ItemId = "e.100.0";
constexpr int kPhases = 5;

int GetLevelUnlock();
std::int64_t GetTimeLeft();
bool InEventTime();
// All is dug and claimed; once its time is over, also when no rake and no chest is left.
bool IsEventFinished();
DateTime End();                     // of the boards: never while a rake or a chest is left
std::optional<int> BoardsCleared();  // none while there is nothing to lose
bool HasRewardToClaim();
bool IsShowNotice();
bool IsShowButton();

void GetEvent();  // asks the server, at each visit home
void TakeStatus(const SCGetHiddenTreasureData& status);
void Forget();

int GetItemsCanSpawn();
void DoSomethingAfterCompleteLevel();

std::optional<MultipleRewardData> GetPhaseRewardData(int index);
// Pays the chest of a finished phase that waits, and returns it.
std::optional<MultipleRewardData> ClaimPhaseReward(int index);

}  // namespace HiddenTreasureController
}  // namespace talmo
