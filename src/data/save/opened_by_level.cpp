// What the configuration opens for this player's level.
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"

namespace talmo::GameConfigService {

bool WinStreakUnlocked() { return DataManager::Instance().CurrentLevel() >= WinStreakUnlockLevel(); }
bool ZaduLv3Unlocked() {
    return DataManager::Instance().CurrentLevel() >= GameConfig::Now().LEVEL_UNLOCK_ZADU_LEVEL_3_ADS;
}
bool IsForcePlay() {
    // Without a DataManager there is no level to compare, so the answer is false. The limit itself
    // still counts: with a limit of 5, level 5 is forced and level 6 is not.
    return !DataManager::IsNull() &&
        DataManager::Instance().CurrentLevel() <= GameConfig::Now().FORCE_PLAY_LEVEL_EQUAL_UNDER;
}

}  // namespace talmo::GameConfigService
