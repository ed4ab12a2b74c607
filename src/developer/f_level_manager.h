#pragma once
// Tells the game server how a level stands, as it may be asked for one day; and the levels in the folder that such a server
// fills. Play scripts call these.
#include <functional>
#include <string>
#include <vector>

#include "net/sync/level_custom_info.h"

namespace talmo::FLevelManager {

std::string GetFilePath(int level, const std::string& extension);
std::vector<int> GetAllLevels();

void VerifyLevel(const std::string& levelData, std::function<void(bool isKnown)> onResult);
void OnLevelReady();
void OnLevelStart(std::shared_ptr<LevelCustomRuntimeInfo> customInfo);
void OnPurchaseSuccess(const std::string& currency, double price);

}  // namespace talmo::FLevelManager
