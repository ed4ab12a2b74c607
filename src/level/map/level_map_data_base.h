#pragma once
// What every kind of level file holds.
#include <memory>
#include <string>
#include <vector>

#include "level/map/tile_data.h"

namespace talmo {

enum class DynamicLevelType;
class ItemTransformData;

struct CoinDataProps {
    RECORD(CoinDataProps)
    FIELD_AS(int, amountMin, "aMin") = 3;
    FIELD_AS(int, amountMax, "aMax") = 5;
    FIELD_AS(int, scaleMin, "sMin") = 1;
    FIELD_AS(int, scaleMax, "sMax") = 3;

    CoinDataProps() = default;
    CoinDataProps(int amountMin, int amountMax, int scaleMin, int scaleMax)
        : amountMin(amountMin), amountMax(amountMax), scaleMin(scaleMin), scaleMax(scaleMax) {}
    int GetRandomAmount() const;
    int GetRandomScale() const;
};

struct LevelMapDataBase {
    RECORD(LevelMapDataBase)
    ENUM_IN_CLASS(MapType, Normal = 0, BonusCoin = 1)
    using TileTable = Dict<std::vector<TilePosData>>;
    virtual ~LevelMapDataBase() = default;

    FIELD(TileTable, mapTiles);
    FIELD(Dict<int>, itemRequire);  // the objectives: how many of each item
    FIELD(float, timer) = 0;        // seconds
    FIELD(int, startLevel) = 1;     // of the hole
    FIELD(float, tileSize) = 1;
    FIELD(std::optional<CoinDataProps>, coinDataProps) = CoinDataProps();
    FIELD(MapType, mapType) = MapType::Normal;
    FIELD(std::int64_t, version) = 1;

    virtual std::shared_ptr<LevelMapDataBase> Clone() const = 0;
    // A copy whose ids are those of the templates that were found.
    std::shared_ptr<LevelMapDataBase> Fallback(const Dict<std::string>& itemIds,
                                               const Dict<std::string>& tileIds) const;
    virtual void HandleDynamicItem(DynamicLevelType type) = 0;
    virtual bool HasBomb() const = 0;
    virtual std::vector<std::string> GetItemIdList() const = 0;
    virtual Dict<int> GetItemAmountDic() const = 0;
    // Every item in the order of the file, numbered where the file gives no numbers.
    virtual std::vector<std::shared_ptr<ItemTransformData>> GetItems() const = 0;
    int GetTileTheme() const;  // the first that is not 0
    void ReplaceTileMapTheme(int newTheme);

    // What no reader can work with, as a file has it that was cut off or written by hand; empty when nothing is.
    virtual std::string FindDamage() const;
    // Why the record cannot be played; empty when it can. A level that is still being made may have such a fault.
    virtual std::string FindFault() const;

protected:
    virtual void RewriteItemIds(const Dict<std::string>& itemIds) = 0;
};

}  // namespace talmo
