/*
 * Hands out the map for the player's current level, read back from the preferences when one was
 * stored for that level number and otherwise generated on a worker thread. Both generator
 * namespaces go through GetLevel and differ only in their preference keys and their generating
 * function. GetLevel is a coroutine, so its result is ready only once the task has finished. A map
 * is stored, and its type recorded in the player's skill data, only after it was seen to ask for
 * something.
 */
#include "generator/generate_level.h"

#include <algorithm>
#include <future>

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "engine/script/state.h"
#include "foundation/codec/json_compress.h"
#include "gameplay/run/in_game_manager.h"
#include "generator/map_type.h"
#include "level/loading/download_theme_controller.h"
#include "level/loading/in_game_assets_data.h"
#include "level/neighbours.h"

namespace talmo {
namespace {

struct Cache {
    const char* level;
    const char* data;

    // Null for another level's, and for what can't be played.
    std::shared_ptr<LevelMapData> Read(int forLevel) const {
        const std::string text = Preferences::GetText(data);
        if (Preferences::GetInt(level) != forLevel || text.empty()) return nullptr;
        try {
            auto map = std::make_shared<LevelMapData>();
            // Each way of failing is thrown, so that one handler logs it and returns null, which
            // makes GetLevel generate the level afresh.
            if (JsonError error = Json::Read(JsonCompress::Decompress(text), *map)) throw std::runtime_error(error.Text());
            if (std::string fault = map->FindFault(); !fault.empty()) throw std::runtime_error(fault);
            if (map->itemRequire.IsEmpty()) throw std::runtime_error("nothing is asked for");
            return map;
        } catch (const std::exception& error) {
            Log::Error(std::string("The level that was made before does not read: ") + error.what());
            return nullptr;
        }
    }
    void Write(int forLevel, const std::string& packed) const {
        Preferences::SetInt(level, forLevel);
        Preferences::SetText(data, packed);
    }
};

struct Made {
    GeneratedLevel level;
    std::string packed;
};

// Without a preset the designed levels come round again.
std::shared_ptr<LevelMapDataBase> DesignedLevel(int level) {
    if (InGameManager::IsNullUnchecked()) return nullptr;
    const std::vector<TextAsset>& designed = InGameManager::Instance().inGameAssetsData->localLevelList;
    // Levels count from 1: with 50 designed levels, level 50 takes index 49 and level 51 index 0
    // again.
    return designed.empty() ? nullptr : LevelMapDataVer1::FromText(designed[std::size_t(level - 1) % designed.size()].Text());
}

// The caller's pointer is held by reference across frames, so it must outlive the task. It can
// still be null at the end, when generation failed and there is no designed level.
Task GetLevel(Cache cache, GeneratedLevel (*generate)(const LevelOrder&), std::shared_ptr<LevelMapDataBase>& made) {
    if (!DownloadThemeController::IsDownloadPresetSuccess) DownloadThemeController::Instance().CheckAndDownloadPresets();
    co_await Until([] { return DownloadThemeController::IsDownloadPresetSuccess; });
    DataManager& player = DataManager::Instance();
    if ((made = cache.Read(player.CurrentLevel()))) {
        co_await EndOfFrame();
        co_return;
    }

    static PresetLibrary library;
    co_await library.LoadAllNameOfPreset();
    // Read once and kept, so that the order, the fallback and the stored number agree even if the
    // current level changes during the frames below.
    const int level = player.CurrentLevel();
    auto order = std::make_shared<LevelOrder>(
        LevelOrder{level, player.Game().playerSkill.Finished(), GameConfig::Now(), library, Random::Bits()});
    // The lambda shares ownership of the order, which therefore lives as long as the work does.
    // Packing is done here too, to keep compression off the frame.
    std::future<Made> work = std::async(std::launch::async, [order, generate] {
        Made result{generate(*order), {}};
        result.packed = JsonCompress::Compress(Json::Write(*result.level.map));
        return result;
    });
    // It is long done by then. A number of frames that is always the same keeps runs with the same seed the same.
    constexpr int kFrames = 12;
    for (int frame = 0; frame < kFrames; ++frame) co_await NextFrame();
    // Blocks if the work is not done yet, and rethrows whatever the worker threw.
    const Made result = work.get();
    if (result.level.map->itemRequire.IsEmpty()) {
        Log::Error("No level could be made.");
        made = DesignedLevel(level);
        co_return;
    }
    cache.Write(level, result.packed);
    player.Game().playerSkill.previosMapType = int(result.level.mapType);
    made = result.level.map;
}

const StateValue madeLevel("madeLevel", [] {  // how hard the last generated level was made
    const int made = DataManager::IsNull() ? 0 : DataManager::Instance().Game().playerSkill.previosMapType;
    // A stored number outside the map types is clamped before the cast, so -1 is named like 0.
    return Value(NameOf(MapType(std::clamp(made, 0, int(MapType::VeryHard)))));
});

// The configuration is asked at each call. As each generator has its own keys, switching does not
// pick up the other's stored map.
const Fill generateLevel(LevelNeighbours::generateLevel, [](std::shared_ptr<LevelMapDataBase>& made) {
    return GameConfig::Now().USE_NEW_GENERATE_LEVEL ? GenerateNewLevelManager::GetGenerateLevel(made)
                                                   : GenerateLevelManager::GetGenerateLevel(made);
});

}  // namespace

Task GenerateNewLevelManager::GetGenerateLevel(std::shared_ptr<LevelMapDataBase>& made) {
    // Inside this member function the plain name finds GenerateNewLevelManager's own
    // GenerateLevel, and below likewise the older one.
    return GetLevel({"CURRENT_GENERATE_LEVEL_NEW", "CURRENT_GENERATE_LEVEL_DATA_NEW"}, &GenerateLevel, made);
}

Task GenerateLevelManager::GetGenerateLevel(std::shared_ptr<LevelMapDataBase>& made) {
    return GetLevel({"CURRENT_GENERATE_LEVEL", "CURRENT_GENERATE_LEVEL_DATA"}, &GenerateLevel, made);
}

}  // namespace talmo
