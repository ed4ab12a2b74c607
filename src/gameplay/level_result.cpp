/*
 * Stamps a new result with the user type configured at that moment.
 */
#include "gameplay/level_result.h"

#include "data/config/game_config.h"

namespace talmo {

LevelResultData::LevelResultData() : user_type(GameConfig::Now().USER_TYPE) {}

}  // namespace talmo
