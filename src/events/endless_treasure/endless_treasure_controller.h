#pragma once
// An offer that is a chain of boxes: some are free, some are paid for, and only the current one can be taken. It runs in a
// window that the remote configuration sets; a new window begins the chain anew.
#include <functional>

#include "events/endless_treasure/endless_treasure_constant.h"
#include "foundation/time/date_time.h"

namespace talmo::EndlessTreasureController {

inline constexpr const char* Name = "endless_treasure";

int GetLevelUnlock();  // the largest number while the configuration can't be read
DateTime StartDateTime();
DateTime EndDateTime();
bool InEventTime();
bool IsShowButton();
std::int64_t GetTimeLeft();  // seconds
bool HasRewardUnClaim();     // the current box is free

void CheckAndJoinNewEvent();  // while it shows: before its configuration is here an older one would end the chain

int CurrentIndex();
EndlessTreasureItemData BoxAt(int index);
// Credits the current box, which is free, and moves on, in one save.
void TakeFreeBox();

}  // namespace talmo::EndlessTreasureController
