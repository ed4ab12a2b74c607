#pragma once
// How hard the next generated level is: that follows from how the player's last three went.
#include "engine/core/type.h"

namespace talmo {

struct PlayerSkillForRenerateLevel;

ENUM(MapType, Easy, Medium, Hard, VeryHard)
ENUM(SkillType, LowSkill, MediumSkkill, HighSkill)

namespace GenerateLevel {

SkillType GetSkill(const PlayerSkillForRenerateLevel& record);
// Among the levels that the first version makes, every fifth is only hard, and every tenth very hard.
MapType GetNewMapType(int level, SkillType skill, int previous, bool isFirstVersion = false);

}  // namespace GenerateLevel
}  // namespace talmo
