#pragma once
// What of a level is still to be put on the board: built once for each play, with the coins and event items
// that this play drew.
#include <memory>
#include <string>
#include <vector>

#include "level/map/level_map_data_base.h"

namespace talmo {

class LevelMapDataHandler {
public:
    static constexpr float CoinYMin = 1, CoinYMax = 1.5f;
    static constexpr float EventItemYMin = 2.75f, EventItemYMax = 3;
    static constexpr float BombYMin = 1.75f, BombYMax = 2.5f;

    explicit LevelMapDataHandler(const LevelMapDataBase& map);

    using Items = std::vector<std::shared_ptr<ItemTransformData>>;
    std::vector<TileData> tilesData;
    Dict<int> itemRequire;  // by raw id; while the level is played, what is left to catch
    Items itemTransformsData;
    Items coinTransformsData;
    Items eventItemTransformsData;
    float timer = 0;
    int startLevel = 1;
    LevelMapDataBase::MapType mapType = LevelMapDataBase::MapType::Normal;

    bool HasCoin() const { return !coinTransformsData.empty(); }

    // For tools: whether two levels are the same to play. `percent` is the share of equal items.
    bool Match(const LevelMapDataHandler& other, bool& eTimer, bool& eMapType, bool& eItemRequire, bool& eTile,
               bool& eItem, int& percent) const;
    static bool AreStringDictionariesEqual(const Dict<int>& a, const Dict<int>& b);

private:
    struct Cell {
        int x, z;
    };
    std::vector<Cell> FindFreeCells(float tileSize) const;
    void PlaceCoins(const CoinDataProps& coins, std::vector<Cell> cells, float tileSize);
    void PlaceEventItems(std::vector<Cell> cells, float tileSize);
    void AddMapItems(const LevelMapDataBase& map);
    bool MatchItems(const LevelMapDataHandler& other, int& percent) const;
};

}  // namespace talmo
