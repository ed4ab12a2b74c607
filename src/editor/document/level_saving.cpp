// The edited level's way into its files and back.
#include "data/ids/build_constant.h"
#include "data/ids/data_service.h"
#include "editor/document/create_map_data.h"
#include "editor/document/shape_data.h"
#include "engine/core/assets.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/codec/json_extension.h"
#include "foundation/text/with_values.h"
#include "level/map/create_map_service.h"
#include "level/map/level_forms.h"
#include "level/map/tile_outline.h"

namespace talmo {
namespace {

// A level as lines that can be compared in any order.
std::multiset<std::string> Lines(const Editor_LevelMapData& level, std::string_view part) {
    // Floats are written with three decimals, so 1.00004 and 1 give the same line and tiny float
    // noise doesn't count as a change.
    constexpr JsonOptions kRounded{.floatDecimals = 3};
    // A multiset keeps duplicates: two equal tiles against one is a difference, while another
    // order of the same tiles is not.
    std::multiset<std::string> lines;
    if (part == "Map Tile")
        for (const auto& [id, tiles] : level.mapTiles)
            for (const TilePosData& tile : tiles) lines.insert(id + Json::Write(tile, kRounded));
    // An amount of zero or less is left out, so a requirement set to 0 equals one that is absent.
    if (part == "Item Requires")
        for (const auto& [id, amount] : level.itemRequire)
            if (amount > 0) lines.insert(id + " " + std::to_string(amount));
    if (part == "Groups")
        for (const auto& group : level.groupsDataNorm.ToDataNormList()) {
            // Written by the group's runtime type, so the fields of derived groups are compared
            // too.
            Value json = Json::ToValue(group->GetType(), group.get(), kRounded);
            // The uid tells one group object from another and says nothing about the level; left
            // in, equal groups with different uids would count as changed.
            json.Members().Remove("uid");
            lines.insert(Json::Print(json));
        }
    for (const auto& [name, cells] : {std::pair("Coin", &level.coinTiles), std::pair("Event", &level.evenItemTiles)})
        if (part == name)
            for (const Vec3Int& cell : *cells) lines.insert(cell.ToString());
    return lines;
}

// Names the first part that differs, or returns an empty string when the levels match. Single
// values are compared first. The parts whose order doesn't matter go through Lines afterwards.
std::string FindDifference(const Editor_LevelMapData& saved, const Editor_LevelMapData& current) {
    if (saved.mapType != current.mapType) return "Map Type";
    if (saved.timer != current.timer) return "Timer";
    if (saved.startLevel != current.startLevel) return "Start Level";
    if (saved.estimatedTime != current.estimatedTime) return "Estimated Time";
    if (Json::Write(saved.coinDataProps) != Json::Write(current.coinDataProps)) return "Coins";
    // These names must match the ones that Lines tests. An unknown name would give two empty sets,
    // which always count as equal.
    for (const char* part : {"Item Requires", "Map Tile", "Groups", "Coin", "Event"})
        if (Lines(saved, part) != Lines(current, part)) return part;
    return "";
}

template <class Level>
std::string ReadAs(const std::string& text) {
    // The level is thrown away; only the damage that ReadLevel reports matters, and an empty
    // string means that the text is readable.
    Level level;
    return ReadLevel(text, level);
}

// A file of the editor's own wins over the text built into the assets. The name is checked before
// a path is made from it, and a name that fails gives nullopt, just like a level that exists in
// neither place.
std::optional<std::string> FindEditorText(const std::string& level) {
    if (!CreateMapData::IsLevelName(level)) return std::nullopt;
    if (auto own = Files::Read(CreateMapService::GetEditorFilePath(level))) return own;
    return Assets::BuiltInText(CreateMapService::NormalizeELevelTextName(level, 0, false));
}

}  // namespace

bool CreateMapData::IsLevelName(const std::string& text) {
    // The name becomes part of a file path, so it may not leave its folder: "12" and "a.b" pass,
    // "a/b" and "a..b" don't. The length is 1 to 99 bytes. The characters are taken as unsigned
    // because std::iscntrl is undefined for negative values, which UTF-8 letters can have.
    return !text.empty() && text.size() < 100 && text.find_first_of("/\\") == text.npos && text.find("..") == text.npos &&
           std::ranges::none_of(text, [](unsigned char c) { return std::iscntrl(c); });
}

// --- Forms ----------------------------------------------------------------------------------------

Editor_LevelMapData CreateMapData::GenEditorLevel() const {
    // Load empties the tile and group lists of `level` and keeps them in mapTileDictionary_ and
    // groups_ instead. Here they are filled in again, on a copy. If `level` still held its own
    // lists, each tile and group would be saved twice.
    Editor_LevelMapData saved = level;
    for (const auto& [cell, tile] : mapTileDictionary_) saved.mapTiles[tile.id].push_back(tile.ToTileData().posData);
    for (const Group& group : groups_) saved.groupsDataNorm.Add(group->itemGroupData->Normalize());
    return saved;
}

LevelMapDataVer1 CreateMapData::GenLevelMapDataVer1() const { return LevelForms::ToVersion1(GenEditorLevel()); }

LevelMapData CreateMapData::GenLevelMapData() const {
    // ToVersion0 gets the layout of a group through this callback. The normalized group is
    // converted back first, since CreateMapGroup::LayOut works on that form.
    return LevelForms::ToVersion0(GenEditorLevel(), [](const ItemGroupDataNorm& group) {
        return CreateMapGroup::LayOut(*group.Convert());
    });
}

// Replaces the whole document. The order matters: ids are renamed before groups and tiles are made
// from them, and the tile size is settled before positions are divided by it.
void CreateMapData::Load(const Editor_LevelMapData& saved) {
    ClearAll();
    level = saved;
    level.NormalizeItemIdByConfig();
    if (level.estimatedTime == 0) level.estimatedTime = 180;
    // Written as a negation so that NaN is caught along with zero and negative sizes.
    if (!(level.tileSize > 0)) level.tileSize = 1;
    if (!level.coinDataProps) level.coinDataProps.emplace();
    // The exchange leaves the list in `level` empty, because from here on the groups live in
    // groups_ and GenEditorLevel writes them back from there.
    for (const auto& group : std::exchange(level.groupsDataNorm, {}).ToDataBaseList()) {
        group->Uid();  // old files have none
        CreateNewGroup(group);
    }
    for (const auto& [id, tiles] : std::exchange(level.mapTiles, {}))
        for (const TilePosData& tile : tiles) {
            // Files hold positions, the document holds cells. With a tile size of 1.5, x = 4.4999
            // gives 2.9999, which rounds to cell 3; a bare cast to int would cut it to 2.
            const Vec3 cell = glm::round(tile.Vec3Pos() / level.tileSize);
            SetNewTile({id, tile.dir, {int(cell.x), int(cell.z)}, level.tileSize});
        }
}

// --- Checks ---------------------------------------------------------------------------------------

std::string CreateMapData::FindShortObjective() const {
    // Counts are taken from the version 1 form of the level, the same one that SaveData writes.
    const Dict<int> placed = GenLevelMapDataVer1().GetItemAmountDic();
    for (const auto& [id, amount] : level.itemRequire) {
        int onMap = 0;
        // Placed ids are reduced to their raw id and the required id to its saved form, so several
        // placed ids can add up for one requirement. With 5 required and 2 + 1 placed, 3 is less
        // than 5 and the message is returned.
        for (const auto& [item, count] : placed)
            if (DataService::GetRawId(item) == DataService::NormalizeIdByConfigOnSaveData(id)) onMap += count;
        if (amount > onMap)
            return WithValues("Số lượng {0} yêu cầu ({1}) vượt quá số lượng trên map ({2})!",
                        {id, std::to_string(amount), std::to_string(onMap)});
    }
    return "";
}

// Counts the items that lie over no floor tile, seen from above; height plays no part. Without
// floor tiles every item counts. Each item is tested against the floor tiles until one fits, so
// the cost grows with items times tiles.
int CreateMapData::CountItemsOffBoard() const {
    std::vector<TilePosData> floor;
    for (const auto& [cell, tile] : mapTileDictionary_)
        if (IsFloor(tile.id)) floor.push_back(tile.ToTileData().posData);
    int count = 0;
    for (const Group& group : groups_)
        for (const ItemTransformData& item : group->ItemInGamesList())
            count += std::ranges::none_of(floor, [&](const TilePosData& tile) { return tile.IsItemInRangeXZ(item.GetPos()); });
    return count;
}

// A short objective comes first, and items off the board are counted only when there is none.
// SaveData doesn't call this, so a level with such a fault can still be saved.
std::string CreateMapData::FindFault() const {
    if (std::string fault = FindShortObjective(); !fault.empty()) return fault;
    const int off = CountItemsOffBoard();
    return off ? WithValues("Có {0} item có thể đang ở ngoài map! Kiểm tra lại đi", {std::to_string(off)}) : "";
}

// --- Files ----------------------------------------------------------------------------------------

// Each text is read back as it will be one day, before the first old file goes.
std::string CreateMapData::SaveData(const std::string& name) const {
    if (!IsLevelName(name)) return "'" + name + "' không phải tên level!";
    // All three texts are made in memory before a file is touched. The order is fixed: the
    // read-back below pairs files[0], files[1] and files[2] with their level types.
    const struct {
        const char* what;
        std::string path, text;
    } files[] = {{"level ", CreateMapService::GetFilePath(name, 1),
                  JsonCompress::Compress(Json::Write(GenLevelMapDataVer1(), JsonExtension::JsonWriteRoundFloatSettings))},
                 {"level ", CreateMapService::GetFilePath(name, 0), JsonCompress::Compress(Json::Write(GenLevelMapData()))},
                 {"editor level ", CreateMapService::GetEditorFilePath(name), JsonCompress::Compress(Json::Write(GenEditorLevel()))}};
    for (const std::string& damage : {ReadAs<LevelMapDataVer1>(files[0].text), ReadAs<LevelMapData>(files[1].text), ReadAs<Editor_LevelMapData>(files[2].text)})
        if (!damage.empty()) return "Level " + name + " sẽ không đọc lại được: " + damage;
    // The files are replaced one by one and the first failure ends the save, so those before it
    // already hold the new level.
    for (const auto& [what, path, text] : files) {
        if (!Files::Replace(path, text)) return "Không thể lưu " + path + "!";
        Log::Warning(std::string("Save ") + what + name + " data to " + path + ".");
    }
    return "";
}

bool CreateMapData::HasEditorData(const std::string& name) { return FindEditorText(name).has_value(); }

// Returns null both for a level that isn't there and for one that can't be read; the log tells
// which.
std::shared_ptr<Editor_LevelMapData> CreateMapData::LoadEditorData(const std::string& name) {
    const std::string path = CreateMapService::GetEditorFilePath(name);
    const auto text = FindEditorText(name);
    if (!text) {
        Log::Error("File path " + path + " does not exist!!!");
        return nullptr;
    }
    auto level = Editor_LevelMapData::FromText(*text);
    if (!level) Log::Error("Editor_LevelMapData is null! " + path);
    return level;
}

bool CreateMapData::IsCurrentDataSameAsLevel(const std::string& name) const {
    // HasEditorData is asked first, so that a level never saved doesn't put an error in the log.
    const auto saved = HasEditorData(name) ? LoadEditorData(name) : nullptr;
    if (!saved) return false;
    // The saved level goes through Load and GenEditorLevel like the current one, so both carry the
    // same defaults and renamed ids. A saved estimated time of 0, for example, is 180 on both
    // sides and isn't reported.
    CreateMapData asLoaded;
    asLoaded.Load(*saved);
    const std::string difference = FindDifference(asLoaded.GenEditorLevel(), GenEditorLevel());
    if (!difference.empty()) Log::Error(difference + " khác");
    return difference.empty();
}

// Without a cached name, or when nothing is stored under it, only an empty map counts as saved.
bool CreateMapData::IsSaved() const {
    return CachedEditingLevel && HasEditorData(*CachedEditingLevel) ? IsCurrentDataSameAsLevel(*CachedEditingLevel) : IsEmptyMapCurrent();
}

// Reads the file, or else the built-in text, and parses it by version: 1 or 0, others are refused.
// Null means missing, damaged or of an unknown version.
std::shared_ptr<LevelMapDataBase> CreateMapData::LoadMapData(int number, int version) {
    const std::string path = CreateMapService::GetFilePath(std::to_string(number), version);
    Log::Info("Loading " + path + "...");
    auto text = Files::Read(path);
    if (!text) text = Assets::BuiltInText(CreateMapService::NormalizeLevelTextName(number, version, false));
    if (!text) {
        Log::Error("File path " + path + " does not exist!!!");
        return nullptr;
    }
    if (version == 1) return LevelMapDataVer1::FromText(*text);
    if (version != 0) {
        Log::Error("Version " + std::to_string(version) + " cannot found!");
        return nullptr;
    }
    auto level = std::make_shared<LevelMapData>();
    const std::string damage = ReadLevel(*text, *level);
    if (!damage.empty()) Log::Error(path + ": " + damage);
    return damage.empty() ? level : nullptr;
}

}  // namespace talmo
