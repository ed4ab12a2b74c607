#include "gameplay/level_result.h"

#include "data/config/game_config.h"
#include "data/config/orlek_config.h"

namespace talmo {

LevelResultData::LevelResultData() : user_type(OrlekConfig::Instance<GameConfig>().USER_TYPE) {}

}  // namespace talmo
