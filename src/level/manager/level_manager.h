#pragma once
// Which levels and boosters are open, and all that follows from a won level.
#include <vector>

#include "data/catalogue/item_types.h"
#include "engine/core/hook.h"

namespace talmo {

// What a won level sets off, in this order; live events have steps of their own (LiveEvent::atWin, afterWin).
namespace AfterWin {
inline Hook<void(int level, int stars)> attribution{"AfterWin::attribution"};      // "af_level_achieved"
inline Hook<void(std::string name)> attributionMark{"AfterWin::attributionMark"};  // every fifth level, later every fiftieth
inline Hook<void()> levelResult{"AfterWin::levelResult"};                          // "cs_level_result"
inline Hook<void()> learn{"AfterWin::learn"};                                      // how hard the next levels may be
inline Hook<void()> eventSchedule{"AfterWin::eventSchedule"};
}  // namespace AfterWin

namespace LevelManager {

int GetMaxLevelUnlocked();

struct BoosterUnlock {
    Booster_PowerUp_Type type;
    int level;
};
std::vector<BoosterUnlock> BoosterTypeUnlockDictionary();  // by level
int GetLevelUnlockBooster(Booster_PowerUp_Type type);      // 0 when the configuration doesn't name it
bool NeedToShowBoosterUnlockTUT(int level, Booster_PowerUp_Type type);

// `streakCache` is the win streak that the player had when the level began.
void CompleteLevel(int level, int streakCache, int stars, bool save);

}  // namespace LevelManager

}  // namespace talmo
