#pragma once
// Every number of the level generator that the remote configuration may change. What does not read there, or could not
// end in a level, is taken from the built-in text.
#include "gameplay/items/item_props.h"
#include "generator/map_type.h"
#include "generator/tile_map.h"

namespace talmo {

struct GameConfig;

struct LevelRange {
    int low = 0, high = 0;
    bool HoldsAbove(int level) const { return low < level && level <= high; }  // without the lower end
    bool Holds(int level) const { return low <= level && level <= high; }
};

struct MapGenerateDataConfig {
    LevelRange levelRange;
    MapType mapType = MapType::Easy;
    GridSize tileMapSize, itemSize;
    std::vector<FoodSize> presetPool;
};

struct PresetConfig {
    LevelRange levelRange;
    MapType mapType = MapType::Easy;
    std::vector<int> presetQuantity;  // by class
    int fillPercent = 0;              // so much more than the growth needs
};

enum class PositionType { Close, Medium, Far };
struct Ring {
    int inner = 0;
    std::optional<int> outer;
};

struct BombConfig {
    float chance = 0, presetShare = 0;
    int most = 0, fewestInPreset = 0, mostInPreset = 0;
};

class GeneratorConfig {
public:
    explicit GeneratorConfig(const GameConfig& config, bool isFirstVersion = false);

    MapGenerateDataConfig GetMapConfig(int level, MapType type) const;
    std::vector<PresetConfig> GetPresetConfigs(int level, MapType type) const;  // one of them is drawn
    int GetTimer(MapType type) const;                                          // seconds
    PositionType GetPositionType(int level, FoodSize size, Dice& dice) const;
    Ring GetPostionRange(PositionType type) const;
    GridSize GetMaxSizeOfPreset(FoodSize size) const;
    GridSize GetMinSizeOfPreset(FoodSize size) const;
    int GetObjectiveTarget(MapType type) const;
    const BombConfig& GetBombs(MapType type) const;

    int themes = 0;
    bool fillsUp = true;
    GapsConfig gaps;
    std::array<int, 8> zaduSizeWithType;  // the hole level that eats a class
    std::vector<std::string> objectiveBlackList;

    // The parsers; they throw FormatError.
    static LevelRange ParseLevelRange(std::string_view text);
    static GridSize ParseSize(std::string_view text);
    static std::vector<MapGenerateDataConfig> ParseLevelConfig(std::string_view text);
    static std::vector<PresetConfig> ParsePresetConfig(std::string_view text);
    static std::vector<BombConfig> ParseBombConfig(std::string_view text);
    static GapsConfig ParseGaps(std::string_view text);  // none when it does not read
    static std::array<int, 8> ParseFoodSizeConfig(std::string_view text);

private:
    struct PositionWeights {
        LevelRange levelRange;
        std::vector<std::array<int, 3>> byClass;
    };
    static std::vector<PositionWeights> ParsePositions(std::string_view text);

    std::vector<MapGenerateDataConfig> mapPool_;
    std::vector<PresetConfig> presetRows_, builtInPresetRows_;
    std::vector<PositionWeights> positions_;
    std::vector<Ring> rings_;
    std::vector<GridSize> largest_, smallest_;
    std::vector<std::pair<int, int>> quantityCaps_;
    std::vector<BombConfig> bombs_;
    std::array<float, 4> minutes_;
};

}  // namespace talmo
