#pragma once
// A level stands still as long as anyone has a reason: a popup, a lesson, an offer. Each sets its own and clears it.
#include "engine/core/type.h"

namespace talmo {

ENUM(PauseConditionType, PauseByTut = 0, PausePopupOpening = 1, BuyBoosterPopupOpening = 2, ClaimBoosterAfterBuy = 3,
     NoMoreLivePopupOpening = 4, RemoveAdsPopup = 5, IntroducePopup = 6, MiniShopPopup = 7)

namespace PauseController {

void SetPauseCondition(PauseConditionType type, bool isActive);
bool GetPauseCondition(PauseConditionType type);
bool Pausing();
void SetPausing(bool all);  // every reason at once; the level itself isn't touched
bool PauseByTUT();
void ResetAllPauseProperties();
void CheckAndResetPauseValue();
void SetTimescaleForGame(bool isPause);  // only while a level is shown
void LogAll();

}  // namespace PauseController
}  // namespace talmo
