/*
 * Moves the forced map version one step on with a click, then runs the handler for the server's
 * checksum request as if that request had just come in.
 */
#include "editor/devtools/change_map_version_testing.h"

#include <numeric>

#include "data/ids/build_constant.h"
#include "data/save/data_manager.h"
#include "net/sync/level_messages.h"

namespace talmo::ChangeMapVersionTesting {

void OnButtonClick() {
    // From -1 and with a MapDataVersion of 2, the clicks give 0, 1, 2 and then -1 again.
    testingMapVersion = testingMapVersion < BuildConstant::MapDataVersion ? testingMapVersion + 1 : -1;
    if (DataManager::IsNull()) return;  // the editor has no player before its first test play

    constexpr int kReportedLevels = 6;
    ScLevelMd5DataReq asIfAsked;
    std::vector<int>& levels = asIfAsked.levels.emplace(kReportedLevels);
    // At level 12 the list becomes 12 to 17.
    std::iota(levels.begin(), levels.end(), DataManager::Instance().CurrentLevel());
    asIfAsked.OnData();
}

std::string Label() { return IsTesting() ? "Ver " + std::to_string(testingMapVersion) : "Default"; }

}  // namespace talmo::ChangeMapVersionTesting
