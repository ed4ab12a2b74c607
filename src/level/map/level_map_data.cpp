/*
 * Reads levels from compressed text, checks them, lists their items and renames their ids.
 * ReadLevel unpacks and parses the text and then asks the record's FindDamage whether its values
 * can be worked with; FindFault starts from that and adds what a level needs to be played. Both
 * return a reason, or an empty string when there is nothing to report. The common base handles
 * tiles, objectives and settings, and each version supplies its own way to list and rename items.
 * Renaming builds a new table and merges the entries whose ids become the same.
 */
#include "level/map/level_map_data.h"

#include "data/config/game_config_service.h"
#include "data/ids/data_service.h"
#include "engine/core/time.h"
#include "foundation/codec/json_compress.h"
#include "foundation/common/core_extensions.h"
#include "foundation/text/c_log.h"
#include "level/groups/group_data_service.h"
#include "level/items/item_transform_data.h"
#include "level/map/tile_outline.h"

namespace talmo {
namespace {

// One is added so that max itself can be drawn: 2 and 4 ask for Range(2, 5). The largest int is
// passed as it is, because adding to it would overflow. When min is above max, the complaint is
// logged and min returned.
int Draw(int min, int max, const char* complaint) {
    if (max >= min) return Random::Range(min, max < std::numeric_limits<int>::max() ? max + 1 : max);
    CLog::LogError(complaint + std::to_string(min) + " > " + std::to_string(max));
    return min;
}

// Returns the complaint for the first tile whose position is refused, and an empty string when
// there is none.
std::string FindTileDamage(const LevelMapDataBase::TileTable& tiles) {
    for (const auto& [id, places] : tiles)
        for (const TilePosData& tile : places)
            if (!GroupDataService::IsPlace(tile.pos)) return std::string("a tile") + GroupDataService::kNoPlace;
    return "";
}

std::string FindHoleDamage(int startLevel) {
    constexpr int kLargest = 100;  // far beyond any level
    return startLevel > kLargest ? "its hole can't start above level " + std::to_string(kLargest) : "";
}

// Ids that become the same have their counts added.
template <class NewId>
Dict<int> RenameCounts(const Dict<int>& counts, NewId newId) {
    Dict<int> renamed;
    // Results go into a separate table, so each id is renamed just once. With a turned into b and
    // b into a, the two counts change places instead of running together.
    for (const auto& [id, count] : counts) renamed[newId(id)] += count;
    return renamed;
}

// Ids that become the same have their lists joined.
template <class T, class NewId>
Dict<std::vector<T>> RenameLists(const Dict<std::vector<T>>& lists, NewId newId) {
    Dict<std::vector<T>> renamed;
    for (const auto& [id, list] : lists) {
        auto& joined = renamed[newId(id)];
        joined.insert(joined.end(), list.begin(), list.end());
    }
    return renamed;
}

// The returned function refers to the table, which must outlive it. Ids that the table doesn't
// name stay as they are, and the lookup takes one step: with a to b and b to c, a becomes b.
auto ByTable(const Dict<std::string>& table) {
    return [&table](const std::string& id) {
        const std::string* found = table.Find(id);
        return found ? *found : id;
    };
}

// Turns the reason from ReadLevel into a log entry and a null pointer, so a caller never gets a
// half-read record.
template <class Record>
std::shared_ptr<Record> ReadPacked(std::string_view packed) {
    auto record = std::make_shared<Record>();
    const std::string damage = ReadLevel(packed, *record);
    if (!damage.empty()) Log::Error("A level does not read: " + damage);
    return damage.empty() ? record : nullptr;
}

}  // namespace

// The values are checked only after the text has parsed; a parse error is returned in place of
// that check.
template <class Level>
std::string ReadLevel(std::string_view text, Level& level) {
    const JsonError error = Json::Read(JsonCompress::Decompress(text), level);
    return error ? error.Text() : level.FindDamage();
}
// The template's body is in this source file, so other files can link only to the types listed
// here. A further level type needs a line of its own.
template std::string ReadLevel(std::string_view, LevelMapData&);
template std::string ReadLevel(std::string_view, LevelMapDataVer1&);
template std::string ReadLevel(std::string_view, Editor_LevelMapData&);

int CoinDataProps::GetRandomAmount() const { return Draw(amountMin, amountMax, "Min > Max?? "); }
int CoinDataProps::GetRandomScale() const { return Draw(scaleMin, scaleMax, "Min > Max?? "); }

// --- Every version --------------------------------------------------------------------------------

std::shared_ptr<LevelMapDataBase> LevelMapDataBase::Fallback(const Dict<std::string>& itemIds,
                                                             const Dict<std::string>& tileIds) const {
    // All changes go to the clone, and this map keeps its ids. RewriteItemIds is left to the
    // version, since each stores its items differently.
    auto result = Clone();
    result->itemRequire = RenameCounts(itemRequire, ByTable(itemIds));
    result->mapTiles = RenameLists(mapTiles, ByTable(tileIds));
    result->RewriteItemIds(itemIds);
    return result;
}

// The first tile id with a theme other than 0 decides; 0 comes back when no tile has one.
int LevelMapDataBase::GetTileTheme() const {
    for (const auto& [id, tiles] : mapTiles) {
        bool ok;
        int theme = DataService::GetItemThemeInt(id, ok);
        if (ok && theme != 0) return theme;
    }
    return 0;
}

void LevelMapDataBase::ReplaceTileMapTheme(int newTheme) {
    // Two tile ids that differ only by theme can become one here, and their positions are then
    // joined in one list.
    mapTiles = RenameLists(mapTiles,
                           [&](const std::string& id) { return DataService::ReplaceTileIdTheme(id, newTheme); });
}

std::string LevelMapDataBase::FindDamage() const {
    if (std::string damage = FindTileDamage(mapTiles); !damage.empty()) return damage;
    // Written as a negated range so that a NaN, which fails every comparison, is refused as well.
    if (!(tileSize >= 0.25f && tileSize <= 100)) return "its tiles have no sound size";
    return FindHoleDamage(startLevel);
}

// Checks run from broken values to a level that reads but can't be played, and the first reason
// found is returned. Objectives and time are demanded of Normal maps only; tiles, items and the
// hole's place are demanded of all.
std::string LevelMapDataBase::FindFault() const {
    if (std::string damage = FindDamage(); !damage.empty()) return damage;
    if (mapTiles.IsEmpty()) return "it has no tiles";
    if (mapType == MapType::Normal &&
        std::none_of(itemRequire.begin(), itemRequire.end(), [](const auto& wanted) { return wanted.second > 0; }))
        return "it has no objectives";
    if (mapType == MapType::Normal && !(timer > 0)) return "it has no time";
    if (GetItemIdList().empty()) return "it has no items";
    // The hole starts at the origin, so at least one floor tile has to cover that point.
    const bool isHoleOnFloor = std::ranges::any_of(mapTiles, [](const auto& entry) {
        return IsFloor(entry.first) && std::ranges::any_of(entry.second, [](const TilePosData& tile) { return tile.IsItemInRangeXZ(Vec3(0)); });
    });
    return isHoleOnFloor ? "" : "its hole starts beside the board";
}

// --- Version 0 ------------------------------------------------------------------------------------

std::shared_ptr<LevelMapDataBase> LevelMapData::Clone() const {
    auto copy = std::make_shared<LevelMapData>(*this);
    if (!copy->coinDataProps) copy->coinDataProps.emplace();
    return copy;
}

bool LevelMapData::HasBomb() const {
    return std::any_of(items.begin(), items.end(), [](const auto& entry) {
        return DataService::GetPrefix(entry.first) == DataService::PrefixBomb;
    });
}

std::vector<std::string> LevelMapData::GetItemIdList() const {
    std::vector<std::string> ids;
    for (const auto& [id, entries] : items) ids.push_back(id);
    return ids;
}

Dict<int> LevelMapData::GetItemAmountDic() const {
    Dict<int> amounts;
    for (const auto& [id, entries] : items) amounts[id] = int(entries.size());
    return amounts;
}

// An entry holds the transform first and the uid second, while the constructor takes the uid
// before the transform. Parts that a short entry lacks are passed as empty strings.
std::vector<std::shared_ptr<ItemTransformData>> LevelMapData::GetItems() const {
    std::vector<std::shared_ptr<ItemTransformData>> all;
    for (const auto& [id, entries] : items)
        for (const auto& entry : entries)
            all.push_back(std::make_shared<ItemTransformData>(id, entry.size() > 1 ? entry[1] : "",
                                                              entry.empty() ? "" : entry[0]));
    return all;
}

void LevelMapData::RewriteItemIds(const Dict<std::string>& itemIds) { items = RenameLists(items, ByTable(itemIds)); }

// Building the items is itself the test: the list is thrown away, and an exception on the way
// becomes the reason. This must stay ahead of other uses of GetItems, which don't catch it.
std::string LevelMapData::FindDamage() const {
    try {
        GetItems();
    } catch (const std::exception& error) {
        return std::string("an item has no place: ") + error.what();
    }
    return LevelMapDataBase::FindDamage();
}

// The amount and objective flags are set in every case. When the maps differ in their number of
// items, the comparison stops there with percent at 0 and eItems false.
bool LevelMapData::IsEqual(const LevelMapData& other, bool& eItemAmount, bool& eItemRequire, bool& eItems,
                           int& percent) const {
    Dict<int> amounts = GetItemAmountDic(), otherAmounts = other.GetItemAmountDic();
    percent = 0;
    eItems = false;
    eItemAmount = CoreExtensions::AreDicStringIntEquals(amounts, otherAmounts);
    eItemRequire = CoreExtensions::AreDicStringIntEquals(itemRequire, other.itemRequire);
    if (!eItemAmount)
        Log::Warning("Item amount\n " + Json::Write(amounts) + "\n\n" + Json::Write(otherAmounts));
    if (!eItemRequire)
        Log::Warning("Item require\n" + Json::Write(itemRequire) + "\n\n" + Json::Write(other.itemRequire));

    auto mine = GetItems(), others = other.GetItems();
    if (mine.size() != others.size()) {
        Log::Error(std::to_string(mine.size()) + " - " + std::to_string(others.size()));
        return false;
    }
    // An item counts as matched when some item of the other map is equal to it within the
    // tolerance given, wherever it stands in the list.
    auto matched = std::count_if(mine.begin(), mine.end(), [&](const auto& a) {
        return std::any_of(others.begin(), others.end(),
                           [&](const auto& b) { return b->IsEqual(*a, true, false, true, 0.33f); });
    });
    // The share is taken of this map's items: 3 matched out of 4 give 75. The check for an empty
    // list avoids dividing by zero, and a map without items also leaves eItems false.
    if (!mine.empty()) percent = GroupDataService::RoundToInt(float(matched) * 100 / float(mine.size()));
    eItems = !mine.empty() && matched == std::ptrdiff_t(mine.size());
    if (eItems) return eItemAmount && eItemRequire;
    Log::Warning("Items: " + std::to_string(mine.size()) + " - " + std::to_string(others.size()));
    return false;
}

// --- Version 1 ------------------------------------------------------------------------------------

void LevelMapDataVer1::HandleDynamicItem(DynamicLevelType) { Log::Warning("Handle Dynamic tại đây!"); }

// Several groups may hold the same item id, so their amounts are added: groups of 3 and 6 give 9.
Dict<int> LevelMapDataVer1::GetItemAmountDic() const {
    Dict<int> amounts;
    for (const auto& group : groupsDataNormBasic.ToDataNormList()) amounts[group->id] += group->GetAmount();
    return amounts;
}

std::vector<ItemTransformData> LevelMapDataVer1::GetItemTransformDataHasAlloc() const {
    return groupsDataNormBasic.GetItemTransformDataHasAlloc();
}

std::vector<std::shared_ptr<ItemTransformData>> LevelMapDataVer1::GetItems() const {
    std::vector<std::shared_ptr<ItemTransformData>> all;
    for (ItemTransformData& item : GetItemTransformDataHasAlloc()) {
        // The uid is the item's index in the result, taken before it is appended, so the first one
        // gets "0". It stays the same only while the groups keep their order.
        item.uid = std::to_string(all.size());
        all.push_back(std::make_shared<ItemTransformData>(std::move(item)));
    }
    return all;
}

// Clones share their groups with the map they came from. Without the copy, Fallback would rename
// the items of that map too.
void LevelMapDataVer1::RewriteItemIds(const Dict<std::string>& itemIds) {
    groupsDataNormBasic.CopyGroups();
    groupsDataNormBasic.Fallback(itemIds);
}

// The groups are checked first, and the common checks run only when these report nothing.
std::string LevelMapDataVer1::FindDamage() const {
    const std::string damage = groupsDataNormBasic.FindDamage();
    return damage.empty() ? LevelMapDataBase::FindDamage() : damage;
}

std::string LevelMapDataVer1::FindFault() const {
    if (std::string fault = LevelMapDataBase::FindFault(); !fault.empty()) return fault;
    // One objective with at least one item on the board is enough, and the amounts aren't
    // compared: wanting 5 with 1 placed passes. Both ids are reduced by GetRawId first, so they
    // needn't be identical.
    const Dict<int> placed = GetItemAmountDic();
    const auto isThere = [&](const auto& wanted) {
        return wanted.second > 0 && std::ranges::any_of(placed, [&](const auto& item) {
            return item.second > 0 && DataService::GetRawId(item.first) == DataService::GetRawId(wanted.first);
        });
    };
    return mapType == MapType::Normal && std::ranges::none_of(itemRequire, isThere) ? "none of its objectives is there" : "";
}

// Objectives and groups are renamed in the same call, because objectives are matched to placed
// items by id.
void LevelMapDataVer1::NormalizeItemIdByConfig() {
    itemRequire = RenameCounts(itemRequire, [](const std::string& id) {
        return GameConfigService::GetItemThemeAbReplace(id);
    });
    groupsDataNormBasic.NormalizeItemIdByConfig();
}

std::shared_ptr<LevelMapDataVer1> LevelMapDataVer1::FromText(std::string_view text) {
    return ReadPacked<LevelMapDataVer1>(text);
}

// --- The editor's ---------------------------------------------------------------------------------

void Editor_LevelMapData::NormalizeItemIdByConfig() {
    itemRequire = RenameCounts(itemRequire, [](const std::string& id) {
        return GameConfigService::GetItemThemeAbReplace(id);
    });
    groupsDataNorm.NormalizeItemIdByConfig();
}

// Uses the same normalization for objectives as the conversion to the game's forms does.
void Editor_LevelMapData::NormalizeItemIdOnSave() {
    itemRequire = RenameCounts(itemRequire, DataService::NormalizeIdByConfigOnSaveData);
    groupsDataNorm.NormalizeItemIdByConfigOnSave();
}

std::string Editor_LevelMapData::FindDamage() const {
    constexpr int kFarthest = 2'000;  // cells
    // The farther of the two axes counts, so (2000, -2000) is still accepted and (0, 2001) is not.
    // Widening to 64 bits comes before abs, because the smallest int has no positive counterpart
    // in 32 bits.
    const auto isFar = [](const Vec3Int& cell) { return std::max(std::abs(std::int64_t(cell.x)), std::abs(std::int64_t(cell.z))) > kFarthest; };
    if (std::string damage = groupsDataNorm.FindDamage(); !damage.empty()) return damage;
    if (std::string damage = FindTileDamage(mapTiles); !damage.empty()) return damage;
    // A size of 0, the default of this form, passes here, though the check for the game's versions
    // refuses it.
    if (tileSize > 0 && !(tileSize >= 0.25f && tileSize <= 100)) return "its tiles have no sound size";  // old files name none
    if (std::ranges::any_of(coinTiles, isFar) || std::ranges::any_of(evenItemTiles, isFar)) return "a marker lies farther out than any board";
    return FindHoleDamage(startLevel);
}

// Gives null after logging the reason, so callers have to test the result before use.
std::shared_ptr<Editor_LevelMapData> Editor_LevelMapData::FromText(std::string_view text) {
    return ReadPacked<Editor_LevelMapData>(text);
}

}  // namespace talmo
