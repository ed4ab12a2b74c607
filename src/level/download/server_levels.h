#pragma once
// Level texts that came from the game server: one file a level in the player's data folder.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSCheckAllLevels : CSMessageWaitLoginSuccess {
    MESSAGE(CSCheckAllLevels, CSMessageWaitLoginSuccess, "cs_check_all_levels")
    FIELD(int, map_version) = 0;
    FIELD(std::string, app_version);
    FIELD(int, last_version) = 0;
    FIELD(int, original_version) = 0;
    FIELD(int, max_level_of_client) = 0;
    FIELD(int, max_level_get_from_server) = 0;
    FIELD(std::string, md5_text_levels);
    FIELD(std::string, ab_levels_value);
    FIELD(std::string, user_type);
    CSCheckAllLevels();
};

struct LevelItem {
    RECORD(LevelItem)
    FIELD(int, level) = 0;
    FIELD(std::optional<std::string>, levelData);
};

// Level sets arrive as "sc_levels"; this older form is known and left alone.
struct SCUpdateAllLevels : SCMessage {
    SERVER_MESSAGE(SCUpdateAllLevels, "sc_update_all_levels")
    FIELD(int, map_version) = 0;
    FIELD(int, last_version) = 0;
    FIELD(std::vector<LevelItem>, levels_data);
    FIELD(std::string, md5_text_levels);
    FIELD(std::string, ab_levels_value);
    FIELD(bool, delete_all_old_txts) = false;
    FIELD(std::vector<LevelItem>, ab_levels_data);
    void OnData() override {}
};

struct CsLevelError : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelError, CSMessageWaitLoginSuccess, "cs_level_error")
    FIELD(int, last_version) = 0;
    FIELD(int, level) = 0;
    CsLevelError();
};

// Writes level sets off the main thread, a few files at a time and one set after the other.
class LevelDataSaver {
public:
    explicit LevelDataSaver(int maxConcurrentTasks) : maxConcurrentTasks_(maxConcurrentTasks) {}
    // `onComplete` runs on a worker when every file is written or has failed.
    void SaveLevelsAsync(const std::map<int, std::string>& levelsData, std::function<void()> onComplete = {});
    void SaveLevelsAsync(const std::vector<LevelItem>& levelsData, int myLevel, std::function<void()> onComplete = {});

private:
    int maxConcurrentTasks_;
};

namespace LevelManager {

std::string GetFileLevelABTest(int level, int version);
std::string LoadLevelDataByFileDownLoadFromServer(int level, int version);  // empty when there is none

}  // namespace LevelManager

// Tells the server once at the start which level set the device holds. A new version of the app drops the old one.
class CheckVersionLevelMono : public Component {
    COMPONENT(CheckVersionLevelMono, Component);

    static void CheckVersion();
    static void AskForLevels(const std::string& abLevelsValue);  // which the server has and the device lacks
    static void ClearLevelData();
    static int CountItemInFolder(const std::string& folder);
    static int GetMaxLevelsFromServer();
    static int GetMaxLevelText();   // the highest stored level
    static int GetMaxLevelsOfClient();

protected:
    void OnStart() override;

private:
    Task CheckWhenReady();
    static inline int maxLevelText_ = -1;
};

}  // namespace talmo
