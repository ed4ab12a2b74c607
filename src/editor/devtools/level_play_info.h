#pragma once
// How a level was played: when the hole grew, when the level was won, and what was used.
#include "data/catalogue/item_types.h"
#include "engine/core/type.h"

namespace talmo {

struct LevelPlayInfo {
    RECORD(LevelPlayInfo)
    FIELD_AS(int, level, "l") = 0;
    FIELD_AS(float, completeDuration, "cd") = 0;                // seconds of play; 0: not won
    FIELD_AS(std::vector<int>, expPerLevelList, "ex");          // the steps of growth that held
    FIELD_AS(std::vector<float>, levelUpCompletionList, "ll");  // the first one is of hole level 2
    FIELD_AS(Dict<int>, boosterUsedDic, "b");

    void OnLevelUp(int holeLevel, float time);  // a level that was leapt over has the time 0
    void OnUsePowerUpBoosters(Booster_PowerUp_Type type, int amount) { boosterUsedDic[NameOf(type)] += amount; }
    std::string ToJson() const;
    std::string ToRawData(bool richText) const;
};

}  // namespace talmo
