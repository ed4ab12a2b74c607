// What stands in for rooms that are still to be built. Whoever fills one of these hooks takes it out here.
#include "data/save/data_manager.h"
#include "gameplay/run/in_game_manager.h"
#include "level/loading/in_game_assets_data.h"
#include "level/map/level_map_data.h"
#include "level/neighbours.h"

namespace talmo {
namespace {

// Beyond the designed levels they come round again, until levels can be made on the device.
const Fill generateLevel(LevelNeighbours::generateLevel, [](std::shared_ptr<LevelMapDataBase>& made) -> Task {
    const std::vector<TextAsset>& designed = InGameManager::Instance().inGameAssetsData->localLevelList;
    if (designed.empty()) co_return;
    const int level = DataManager::Instance().CurrentLevel() - 1;
    made = LevelMapDataVer1::FromText(designed[std::size_t(level) % designed.size()].Text());
    co_return;
});

}  // namespace
}  // namespace talmo
