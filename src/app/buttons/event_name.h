#pragma once
#include "engine/core/type.h"

namespace talmo {

// The live events by the numbers under which the device remembers them. Their names are their titles too.
ENUM(EventName, None = -1, Zedora_Didoduvo, Travel_Frenzy, Zerurir_Pass, Vadova_Vuzoziro, Garden_Treasure,
     Flower_Raise_Streak, Divor_Avuz, Sweet_Pinball, Star_Treasure, Level_Treasure, Balloon_Battle, Team_Collection,
     Treasure_Hunt, DailyLogin, Tower_Climb, Collection)

}  // namespace talmo
