#pragma once
// A level while it is being made: its ground, the presets on it, and what makes it fair.
#include "gameplay/hole/hole_reach.h"
#include "generator/dice.h"
#include "generator/generator_config.h"
#include "generator/presets/preset.h"
#include "level/map/level_map_data.h"

namespace talmo {

// One placed block.
struct LevelPresetData {
    Vec3 positon{0};  // its middle
    GridSize presetSize;
};

class LevelDraft {
public:
    LevelDraft() : map(std::make_shared<LevelMapData>()) {}

    // Items lie on an area in the middle of the ground. A round hole does not reach into the corners of its walls: the
    // larger it can grow, the more of them stays free.
    void SetItemArea(Grid grid);
    void SetCoinTiles(GridSize area);

    void Place(const PD& preset, const GridBlock& block);
    void AddItemFormToDictionary(const Dict<std::vector<std::string>>& places);

    // Whoever eats all that fits grows enough to eat this kind too.
    bool CanBeEaten(std::string_view itemId) const;
    // Each kind is wanted whole. Without one that can be eaten, the most numerous food is wanted.
    void SetObjectives(const std::vector<std::string>& itemIds);
    // Bombs fall where nothing lies that is asked for: who must eat everything there could not pass them.
    void GenerateBomb(const BombConfig& bombs, Dice& dice);

    std::shared_ptr<LevelMapData> map;
    Grid itemGrid;
    std::vector<LevelPresetData> levelPresetDatas;

private:
    struct Kind {
        int score = 0, level = 0, count = 0;
    };
    struct Wanted {
        Vec3 place{0};
        int level = 0;
    };
    int HighestHoleLevel() const;
    std::vector<Wanted> WantedItems() const;
    static std::optional<Vec3> FairPlace(const LevelPresetData& block, const std::vector<Wanted>& wanted, HoleReach& reach, Dice& dice);

    Dict<Kind> kinds_;
    HoleReach::Walls walls_;
};

}  // namespace talmo
