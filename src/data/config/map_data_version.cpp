/*
 * Picks the level-file format in force; a negative remote value means no override, so 0 is a valid
 * one.
 */
#include "data/config/game_config.h"
#include "data/ids/build_constant.h"

namespace talmo::BuildConstant {

int MapDataVersionFinal() {
    if (ChangeMapVersionTesting::IsTesting()) return ChangeMapVersionTesting::testingMapVersion;
    const int remote = GameConfig::Now().LEVEL_MAP_DATA_VERSION_OVERRIDE;
    return remote >= 0 ? remote : MapDataVersion;
}

}  // namespace talmo::BuildConstant
