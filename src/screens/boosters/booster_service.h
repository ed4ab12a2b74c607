#pragma once
// What the player reads about a booster.
#include "data/catalogue/item_types.h"
#include "engine/core/words.h"

namespace talmo::BoosterService {

struct BoosterInfo {
    Words name;
    Words description;  // with how long it works
};
BoosterInfo GetInfo(Booster_PowerUp_Type type);

}  // namespace talmo::BoosterService
