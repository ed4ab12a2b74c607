/*
 * Builds what one play of a level has to spawn, then offers a comparison of two such results. The
 * constructor's order matters: free cells are worked out from the tiles, coins and event items are
 * drawn onto those cells, and the counts to catch are capped by the items that were loaded. The
 * comparison goes through timer, type, counts, tiles and items, and logs the differences in tiles
 * and items for whoever runs the tool.
 */
#include "level/board/level_map_data_handler.h"

#include "data/config/game_config_service.h"
#include "data/ids/data_service.h"
#include "engine/core/time.h"
#include "foundation/common/core_extensions.h"
#include "level/groups/group_data_service.h"
#include "level/items/item_transform_data.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// Removing the drawn element keeps later draws from the same list from getting it again. The list
// must not be empty.
template <class T>
T TakeRandom(std::vector<T>& from) {
    auto at = from.begin() + Random::Range(0, int(from.size()));
    T taken = *at;
    from.erase(at);
    return taken;
}

Vec3 RandomRotation() {
    float x = float(Random::Range(0, 360)), y = float(Random::Range(0, 360)), z = float(Random::Range(0, 360));
    return {x, y, z};
}

// Somewhere on the tile, in the air: it falls into place when the board is shown.
Vec3 RandomPlace(int cellX, int cellZ, float tileSize, float lowest, float highest) {
    // With a tile size of 4, cell 2 is centred on 8 and gives an x from 6 to 10.
    float half = tileSize / 2;
    float x = tileSize * cellX + Random::Range(-half, half);
    float y = Random::Range(lowest, highest);
    return {x, y, tileSize * cellZ + Random::Range(-half, half)};
}

// The whole must not be zero, which both callers see to. 1 of 3 gives 33.
int Percent(std::size_t part, std::size_t whole) {
    return GroupDataService::RoundToInt(float(part) * 100 / float(whole));
}

}  // namespace

LevelMapDataHandler::LevelMapDataHandler(const LevelMapDataBase& map)
    : timer(map.timer), startLevel(map.startLevel), mapType(map.mapType) {
    for (const auto& [id, tiles] : map.mapTiles)
        for (const TilePosData& tile : tiles)
            tilesData.emplace_back(id, tile.dir, tile.pos[0], tile.pos[1], tile.pos[2]);
    // Different ids can share one raw id, so their counts are added up rather than overwritten.
    for (const auto& [id, count] : map.itemRequire) itemRequire[DataService::GetRawId(id)] += count;

    std::vector<Cell> cells = FindFreeCells(map.tileSize);
    // Both calls take the cells by value, so coins don't use up cells for event items. The two may
    // share a cell, but their height ranges don't overlap.
    if (map.coinDataProps) PlaceCoins(*map.coinDataProps, cells, map.tileSize);
    PlaceEventItems(cells, map.tileSize);
    AddMapItems(map);
}

// Coins and event items lie on normal tiles; the middle one is the hole's.
std::vector<LevelMapDataHandler::Cell> LevelMapDataHandler::FindFreeCells(float tileSize) const {
    std::vector<Cell> cells;
    for (const TileData& tile : tilesData) {
        if (!DataService::IsNormalTile(tile.id)) continue;
        // With a tile size of 4, a tile at x = 8, z = -4 becomes cell (2, -1). Rounding absorbs
        // small errors from the division.
        Vec3 place = tile.posData.Vec3Pos() / tileSize;
        Cell cell{GroupDataService::RoundToInt(place.x), GroupDataService::RoundToInt(place.z)};
        if (cell.x != 0 || cell.z != 0) cells.push_back(cell);
    }
    return cells;
}

void LevelMapDataHandler::PlaceCoins(const CoinDataProps& coins, std::vector<Cell> cells, float tileSize) {
    // Stops at the drawn amount or when the cells run out, whichever comes first, so no two coins
    // share a cell unless two tiles do.
    for (int amount = coins.GetRandomAmount(); amount > 0 && !cells.empty(); --amount) {
        Cell cell = TakeRandom(cells);
        Vec3 place = RandomPlace(cell.x, cell.z, tileSize, CoinYMin, CoinYMax);
        Vec3 rotation = RandomRotation();
        float scale = float(Random::Range(coins.scaleMin, coins.scaleMax));
        coinTransformsData.push_back(
            std::make_shared<ItemTransformData>(std::string(DataService::CoinItemId), place, rotation, Vec3(scale)));
    }
}

void LevelMapDataHandler::PlaceEventItems(std::vector<Cell> cells, float tileSize) {
    std::vector<std::pair<std::string, int>> drawn;
    for (const EventItem* item : LiveEvents::ItemsToSpawn()) drawn.emplace_back(item->id(), item->drawAmount());
    // The kinds draw from the same shrinking list, so earlier ones go first: with 5 cells and
    // amounts of 3 and 4, the second kind gets 2.
    for (const auto& [id, amount] : drawn) {
        for (int i = 0; i < amount && !cells.empty(); ++i) {
            Cell cell = TakeRandom(cells);
            Vec3 place = RandomPlace(cell.x, cell.z, tileSize, EventItemYMin, EventItemYMax);
            Vec3 rotation = RandomRotation();
            float scale = GameConfigService::TreasureHuntConfigHandler().GetRandomScale(3);
            eventItemTransformsData.push_back(std::make_shared<ItemTransformData>(id, place, rotation, Vec3(scale)));
        }
    }
}

void LevelMapDataHandler::AddMapItems(const LevelMapDataBase& map) {
    // With another version the handler still has its tiles, coins and event items, but no map
    // items, and its counts stay uncapped.
    if (map.version != 0 && map.version != 1) {
        Log::Error("Version " + std::to_string(map.version) +
                   " cannot found! Cannot handle LevelMapDataHandler constructor...");
        return;
    }
    itemTransformsData = map.GetItems();
    if (map.version != 1 || mapType == LevelMapDataBase::MapType::BonusCoin) return;
    // No level may ask for more than its groups place.
    Dict<int> placed;
    for (const auto& item : itemTransformsData) ++placed[DataService::GetRawId(item->id)];
    // A level that asks for 5 and places 3 ends up asking for 3. A kind that isn't placed drops to
    // 0, because looking it up in placed creates a zero entry.
    for (auto& [id, count] : itemRequire) count = std::min(count, placed[id]);
}

// --- Comparing ------------------------------------------------------------------------------------

bool LevelMapDataHandler::AreStringDictionariesEqual(const Dict<int>& a, const Dict<int>& b) {
    return CoreExtensions::AreDicStringIntEquals(a, b);
}

// A failed part doesn't end the comparison, so the flags and percent are filled in whatever the
// result. The start level, coins and event items are left out.
bool LevelMapDataHandler::Match(const LevelMapDataHandler& other, bool& eTimer, bool& eMapType, bool& eItemRequire,
                                bool& eTile, bool& eItem, int& percent) const {
    eTimer = std::abs(timer - other.timer) < 0.0001f;
    eMapType = mapType == other.mapType;
    eItemRequire = AreStringDictionariesEqual(itemRequire, other.itemRequire);
    eTile = tilesData.size() == other.tilesData.size();
    if (!eTile) Log::Error(std::to_string(tilesData.size()) + " - " + std::to_string(other.tilesData.size()));
    for (std::size_t i = 0; i < tilesData.size() && eTile; ++i) {
        // Tiles may be in a different order in the two levels. The loop ends at the first tile
        // without an equal, so just that one is logged.
        eTile = std::any_of(other.tilesData.begin(), other.tilesData.end(),
                            [&](const TileData& tile) { return tile.IsEqual(tilesData[i]); });
        if (!eTile) Log::Warning(Json::Write(tilesData[i]));
    }
    eItem = MatchItems(other, percent);
    if (!eItem) {
        Log::Error(std::to_string(itemTransformsData.size()) + " - " + std::to_string(other.itemTransformsData.size()));
        Log::Error(Json::Write(itemTransformsData));
        Log::Error(Json::Write(other.itemTransformsData));
    }
    return eTimer && eMapType && eItemRequire && eTile && eItem;
}

bool LevelMapDataHandler::MatchItems(const LevelMapDataHandler& other, int& percent) const {
    const Items &mine = itemTransformsData, &others = other.itemTransformsData;
    auto describe = [](const Items& items) {
        Dict<int> counts;
        for (const auto& item : items) ++counts[item->id];
        std::string text;
        for (const auto& [id, count] : counts) text += id + "\t" + std::to_string(count) + "\n";
        return text;
    };
    if (mine.size() != others.size()) {
        std::size_t larger = std::max(mine.size(), others.size());
        percent = Percent(larger - std::min(mine.size(), others.size()), std::max<std::size_t>(larger, 1));
        Log::Error(describe(mine) + "\n" + describe(others));
        return false;
    }
    std::size_t matched = 0;
    for (const auto& item : mine) {
        const ItemTransformData* nearest = nullptr;
        float smallest = 999999;
        bool found = false;
        for (const auto& candidate : others) {
            if (candidate->id != item->id) continue;
            // Whether an item matches is decided without the middle part of the difference. The
            // full difference below serves to pick the nearest candidate for the warning.
            found = found || candidate->GetTheMaxDiff(*item, true, false, true) < 0.1f;
            float difference = candidate->GetTheMaxDiff(*item, true, true, true);
            if (difference >= smallest) continue;
            smallest = difference;
            nearest = candidate.get();
        }
        matched += found;
        // If no candidate has the item's id, nearest stays null and the warning shows the starting
        // value of 999999.
        if (!found)
            Log::Warning(item->ToString() + "\n" + (nearest ? nearest->ToString() : "") +
                         "\nMin diff: " + std::to_string(smallest));
    }
    // Two empty lists have no share to compute, so percent is -1, yet the result is true because 0
    // of 0 matched.
    percent = mine.empty() ? -1 : Percent(matched, mine.size());
    return matched == mine.size();
}

}  // namespace talmo
