#pragma once
// Levels without end: where no designed level is left, one is made on the device. It fits how the player's last levels
// went, and stays the same until it is won.
#include "data/config/game_config.h"
#include "data/save/progress_records.h"
#include "engine/core/task.h"
#include "generator/map_type.h"
#include "generator/presets/preset_library.h"
#include "level/map/level_map_data.h"

namespace talmo {

// All that a level follows from: the same order gives the same level, on any thread.
struct LevelOrder {
    int level = 1;
    PlayerSkillForRenerateLevel skill;
    GameConfig config;
    PresetLibrary presets;
    std::uint64_t seed = 0;
};

struct GeneratedLevel {
    std::shared_ptr<LevelMapData> map;
    MapType mapType = MapType::Easy;
};

// Levels as they are made now.
namespace GenerateNewLevelManager {
GeneratedLevel GenerateLevel(const LevelOrder& order);
Task GetGenerateLevel(std::shared_ptr<LevelMapDataBase>& made);
}  // namespace GenerateNewLevelManager

// Levels as they were made first; the remote configuration may return to them.
namespace GenerateLevelManager {
GeneratedLevel GenerateLevel(const LevelOrder& order);
Task GetGenerateLevel(std::shared_ptr<LevelMapDataBase>& made);
}  // namespace GenerateLevelManager

}  // namespace talmo
