#pragma once
#include "engine/core/type.h"

namespace talmo {

// What kind of customer the player is; selects the ad rules.
ENUM(SegmentEnum, Leviathan_Payers, Whale_Payers, Dolphin_Payers, Minow_Payers, IAA_User_Type_0,
     IAA_User_Type_1, IAA_User_Type_2, IAA_User_Type_3, IAA_User_Type_4)

}  // namespace talmo
