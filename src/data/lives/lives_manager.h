#pragma once
// A level costs a life: it is taken when the level starts, held while it runs, and given back by a win. Lives
// refill one by one on a clock. "Now" is any moment, best
// SystemRealTime::DateTimeUtcNow(): local time is ambiguous in the night when clocks change.
#include <functional>

#include "data/catalogue/source_sink.h"
#include "foundation/time/date_time.h"

namespace talmo::LivesManager {

int GetMaxLives();
int GetLivesQuantity(bool andCache);  // with andCache the held life counts too
bool IsMaxLivesQuantity(bool andCache);
bool LiveInCache();                   // a life is held for the running level
bool CheckCanPlay(DateTime now);

void DoSomethingAfterPlay(DateTime now);  // as a level starts
void DoSomethingAfterCompleteLevel();     // won
void DoSomethingAfterLoseLevel();         // lost or left

void DecreaseLives(int quantity, DateTime timeDecrease);
void IncreaseLives(int quantity, bool saveData);

bool IsUnlimitedLives(DateTime now);
int GetUnlimitedSecondLeft(DateTime now);
void AddUnlimitedLivesTime(std::int64_t second, DateTime timeNow, SourceSinkTypeEnum type, bool saveData);
void CheckAndResetUnlimitedLives(DateTime now, bool saveData);
// Minutes of unlimited lives that were granted, but whose reward animation has not shown them yet.
inline std::int64_t unlimitedMinusCache = 0;

void CheckAndResetLivesQuantity(DateTime now);  // gives the lives that have refilled since the last check
void ChangeMaxLiveQuantity();                   // the maximum may have changed
int GetSecondLeftToNextLives(DateTime now);

// The check before a screen uses the lives. The first two callbacks run when it succeeded, or without a check
// on the device's time when that is allowed and the player is offline; `finally` always runs.
void CheckAndResetAllData(std::function<void()> onComplete, std::function<void(DateTime)> onCompleteWithTime,
                          bool useDeviceTimeOffline, std::function<void()> finally = {});

// The player paid for a refill with coins or an ad. A quantity of -1 fills up to the maximum.
void RefillSuccess(std::function<void()> onRefillSuccess, std::function<void()> onRefillComplete_SuccessOrNot,
                   int quantity);
int GetRefillPrice();
int GetRefillTimeInDay();
void CheckAndResetRefillTimeInDay(DateTime now);

}  // namespace talmo::LivesManager
