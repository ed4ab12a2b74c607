/*
 * Keeps the level texts from the server as files, finds them again and reports the stored set at
 * the start. Saving runs from LevelDataSaver through one shared SetQueue to workers, which write
 * into the plain level folder. Reading prefers the folder of the configured variant and falls back
 * to the plain one. The check at the start waits for initialisation, compares the app's version
 * with the stored one, clears old texts after an update and then sends its request.
 */
#include "level/download/server_levels.h"

#include <atomic>
#include <condition_variable>
#include <deque>

#include "data/ids/build_constant.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "data/config/orlek_main.h"
#include "engine/core/files.h"
#include "engine/core/threads.h"
#include "foundation/text/split.h"
#include "level/map/create_map_service.h"
#include "net/sync/level_messages.h"

namespace talmo {

DESCRIBE(CheckVersionLevelMono)
namespace {

namespace fs = std::filesystem;

constexpr const char* kLastVersion = "LAST_VERSION";
constexpr const char* kVersionOfLevel = "VERSION_OF_LEVEL";

// The saver is a temporary and may be gone before the files are written; the queue holds all that
// the workers need.
const Fill saveLevels(LevelTexts::save, [](std::map<int, std::string> texts) { LevelDataSaver(4).SaveLevelsAsync(texts); });

fs::path LevelFolder(std::string_view variant = "") { return Files::DataFolder() / ("LevelData" + std::string(variant)); }

// The version is fixed at 0, so a level has one file in a folder and a newer text replaces the
// older.
fs::path FileIn(const fs::path& folder, int level) {
    return folder / CreateMapService::NormalizeServerLevelTextName(level, 0, true);
}

// The value comes from outside and becomes part of a path.
std::string LevelSetVariant() {
    // Letters, digits, '_' and '-' pass, so "B" leads to the folder "LevelDataB". A value with a
    // dot or a slash, and "None", give an empty variant, which means the plain folder. The
    // unsigned char matters, as isalnum is undefined for negative values.
    const std::string& value = GameConfig::Now().AB_LEVELS_VALUE;
    bool isPlain = std::all_of(value.begin(), value.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-';
    });
    return isPlain && value != "None" ? value : "";
}

// "1.2.10" is above "1.2.9".
std::vector<int> ParseVersion(std::string_view text) {
    // Two to four parts are accepted, and a text that yields fewer numbers than it has parts is
    // refused. Vectors compare part by part, and a longer one wins over its own beginning: "1.2.0"
    // is above "1.2".
    std::vector<int> numbers = SplitInts(text, '.');
    if (numbers.size() < 2 || numbers.size() > 4 || numbers.size() != Split(text, '.').size())
        throw std::runtime_error("'" + std::string(text) + "' is no version");
    return numbers;
}

// --- Saving ---------------------------------------------------------------------------------------

// One set of level texts, written by a few workers that each take the next file until none is left.
struct LevelSet {
    std::vector<std::pair<int, std::string>> texts;
    int workers;
    std::function<void()> onComplete;
    std::atomic<std::size_t> next = 0;
    // Workers of this set that have not finished; the one that brings it to 0 ends the set.
    std::atomic<int> working = 0;

    void WriteNextOnes() {
        // The atomic counter gives each index to one worker. Each worker stops at its first index
        // past the end, so 3 texts and 4 workers leave next at 7.
        for (std::size_t i = next++; i < texts.size(); i = next++) {
            std::string path = FileIn(LevelFolder(), texts[i].first).string(), level = std::to_string(texts[i].first);
            // A failed file is logged and the worker goes on, so the set still completes.
            if (Files::Replace(path, texts[i].second))
                Log::Info("Data for level " + level + " saved successfully at path '" + path + "'");
            else
                Log::Error("Error saving data for level " + level + ": the file cannot be written");
        }
    }
};

// Two sets at once would write the same files.
class SetQueue {
public:
    // The running set stays at the front until Finish removes it, so a size of 1 after the push
    // means that nothing was running. Start is called under the lock that Finish also takes, so
    // Workers::Run must not run the job on the calling thread.
    void Add(std::shared_ptr<LevelSet> set) {
        std::lock_guard lock(mutex_);
        waiting_.push_back(std::move(set));
        if (waiting_.size() == 1) Start(waiting_.front());
    }

private:
    void Start(const std::shared_ptr<LevelSet>& set) {
        // Set before the first job starts, or a quick worker could count down to 0 while others
        // are still to be started. There must be at least one worker, since only a worker ends the
        // set and lets the next begin.
        set->working = set->workers;
        for (int i = 0; i < set->workers; ++i) {
            Workers::Run([this, set] {
                set->WriteNextOnes();
                if (--set->working == 0) Finish(*set);
            });
        }
    }
    // Runs on the last worker of the set, whose job keeps the set alive after it leaves the queue.
    void Finish(LevelSet& set) {
        {
            std::lock_guard lock(mutex_);
            waiting_.pop_front();
            if (!waiting_.empty()) Start(waiting_.front());
        }
        // Called outside the lock, so the callback may itself save another set. The next waiting
        // set has already been started by then.
        if (set.onComplete) set.onComplete();
    }

    std::mutex mutex_;
    std::deque<std::shared_ptr<LevelSet>> waiting_;
};

void Save(std::vector<std::pair<int, std::string>> texts, int workers, std::function<void()> onComplete) {
    // Never deleted, so workers still busy while the program ends find it intact.
    static auto* queue = new SetQueue;
    auto set = std::make_shared<LevelSet>();
    set->texts = std::move(texts);
    set->workers = workers;
    set->onComplete = std::move(onComplete);
    queue->Add(std::move(set));
}

}  // namespace

void LevelDataSaver::SaveLevelsAsync(const std::map<int, std::string>& levelsData, std::function<void()> onComplete) {
    Save({levelsData.begin(), levelsData.end()}, maxConcurrentTasks_, std::move(onComplete));
}

// Keeps the levels from myLevel on that carry a text: with myLevel at 10, level 9 is dropped and
// 10 is kept. If none remain, the empty set still passes through the queue and onComplete is
// called.
void LevelDataSaver::SaveLevelsAsync(const std::vector<LevelItem>& levelsData, int myLevel,
                                     std::function<void()> onComplete) {
    std::vector<std::pair<int, std::string>> texts;
    for (const LevelItem& item : levelsData)
        if (item.levelData && item.level >= myLevel) texts.emplace_back(item.level, *item.levelData);
    Save(std::move(texts), maxConcurrentTasks_, std::move(onComplete));
}

// --- Reading --------------------------------------------------------------------------------------

std::string LevelManager::GetFileLevelABTest(int level, int) {
    fs::path candidate = FileIn(LevelFolder(LevelSetVariant()), level);
    std::error_code tooLong;  // the variant may be a name that no file can have
    // On an error exists gives false, which leads to the plain folder. That path is returned
    // whether or not its file exists.
    return (fs::exists(candidate, tooLong) ? candidate : FileIn(LevelFolder(), level)).string();
}

std::string LevelManager::LoadLevelDataByFileDownLoadFromServer(int level, int version) {
    return Files::Read(GetFileLevelABTest(level, version)).value_or("");
}

// --- The check at the start -----------------------------------------------------------------------

CSCheckAllLevels::CSCheckAllLevels()
    : app_version(BuildConstant::AppVersion), last_version(Preferences::GetInt(kVersionOfLevel)) {}
CsLevelError::CsLevelError() : last_version(Preferences::GetInt(kVersionOfLevel)) {}

void CheckVersionLevelMono::OnStart() {
    StartTask(CheckWhenReady());
}

// The check reads the configuration and the saved data, so it waits until initialisation is
// complete and then for one more frame.
Task CheckVersionLevelMono::CheckWhenReady() {
    co_await Until(OrlekMain::InitComplete);
    co_await NextFrame();
    CheckVersion();
}

void CheckVersionLevelMono::CheckVersion() {
    std::vector<int> appVersion = ParseVersion(BuildConstant::AppVersion);
    bool isFirstStart = !Preferences::Has(kLastVersion);
    // Compared as numbers, so going from "1.2.9" to "1.2.10" is an update. A lower version than
    // the stored one is not, and then the stored one stays.
    bool isUpdate = !isFirstStart && appVersion > ParseVersion(Preferences::GetText(kLastVersion));
    if (isFirstStart || isUpdate) {
        Preferences::SetText(kLastVersion, BuildConstant::AppVersion);
        Preferences::SetInt(kVersionOfLevel, BuildConstant::versionOfLevel);
        DataManager& data = DataManager::Instance();
        if (const auto& apk = data.ClientData().apkInfo) {
            apk->original_version_of_level = BuildConstant::versionOfLevel;
            apk->last_version_of_level = BuildConstant::versionOfLevel;
        }
        data.SaveData_Server();
        // A first start records the versions too but leaves the folder alone.
        if (isUpdate) ClearLevelData();
    } else if (Preferences::GetInt(kVersionOfLevel) < BuildConstant::versionOfLevel) {
        // The app is not newer but brings a higher level version: the number is raised and the
        // stored texts stay.
        Preferences::SetInt(kVersionOfLevel, BuildConstant::versionOfLevel);
    }

    // Comes last, because the request reads the stored level version and counts the files, and
    // both may just have changed.
    AskForLevels("None");
}

void CheckVersionLevelMono::AskForLevels(const std::string& abLevelsValue) {
    // The constructor has already filled in the app's version and the stored level version.
    CSCheckAllLevels check;
    check.map_version = BuildConstant::MapDataVersionFinal();
    check.original_version = BuildConstant::versionOfLevel;
    check.max_level_get_from_server = GetMaxLevelsFromServer();
    check.md5_text_levels = Preferences::GetText("MD5_TEXT_LEVELS");
    check.ab_levels_value = abLevelsValue;
    check.user_type = GameConfig::Now().USER_TYPE;
    check.Send();
}

void CheckVersionLevelMono::ClearLevelData() {
    fs::path folder = LevelFolder();
    if (!fs::exists(folder)) {
        Log::Warning("Folder does not exist.");
        return;
    }
    try {
        // The paths are gathered first, since it is unspecified whether a directory iterator
        // notices files removed while it runs. Subfolders are left alone.
        std::vector<fs::path> files;
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.is_regular_file()) files.push_back(entry.path());
        for (const fs::path& file : files) {
            // A removal that throws ends the loop and leaves the remaining files. The error is
            // caught below, so the request to the server still goes out.
            fs::remove(file);
            Log::Info("File deleted: " + file.string());
        }
        Log::Info("All files deleted in folder: " + folder.string());
    } catch (const std::exception& error) {
        Log::Error(std::string("Error deleting files: ") + error.what());
    }
}

int CheckVersionLevelMono::CountItemInFolder(const std::string& folder) {
    if (!fs::exists(folder)) {
        Log::Warning("Folder does not exist.");
        return 0;
    }
    std::error_code error;
    // On an error the iterator equals the end, so the count below comes to 0.
    const auto entries = fs::directory_iterator(folder, error);
    if (error) Log::Error("Error getting item count: " + error.message());
    return int(std::distance(begin(entries), end(entries)));
}

// This is a count and not the highest number: files for levels 5, 6 and 300 give 3.
int CheckVersionLevelMono::GetMaxLevelsFromServer() { return CountItemInFolder(LevelFolder().string()); }

int CheckVersionLevelMono::GetMaxLevelText() {
    // A result found once is kept for the rest of the run. A missing folder or an exception gives
    // 0 without being kept, so the next call looks again.
    if (maxLevelText_ != -1) return maxLevelText_;
    if (!fs::exists(LevelFolder())) {
        Log::Warning("Folder does not exist.");
        return 0;
    }
    try {
        int highest = 0;
        for (const auto& entry : fs::directory_iterator(LevelFolder())) {
            const std::string name = entry.path().filename().string();
            // Takes what follows the last space, up to the first dot: "Level 12.txt" gives 12.
            // Without a space rfind gives npos, and adding 1 wraps to 0, so the whole name is
            // used. What is no number counts as 0.
            const std::string number = name.substr(name.rfind(' ') + 1);
            highest = std::max(highest, ParseInt(number.substr(0, number.find('.'))).value_or(0));
        }
        return maxLevelText_ = highest;
    } catch (const std::exception& error) {
        Log::Error(std::string("Error getting item count: ") + error.what());
        return 0;
    }
}

int CheckVersionLevelMono::GetMaxLevelsOfClient() {
    fs::path folder = Files::ContentFolder() / "resources/LevelNew";
    if (!fs::exists(folder)) return 0;
    auto entries = fs::directory_iterator(folder);
    // Counts by name alone, so a folder with "Level" in its name counts too.
    return int(std::count_if(begin(entries), end(entries), [](const auto& entry) {
        return entry.path().filename().string().find("Level") != std::string::npos;
    }));
}

}  // namespace talmo
