#include "editor/document/create_map_data.h"

#include "data/ids/data_service.h"
#include "editor/document/editor_items.h"
#include "level/map/tile_outline.h"

namespace talmo {

namespace {

constexpr int kUsualTime = 180;  // seconds

bool IsFilledTile(const std::string& id) { return DataService::GetRawTileGoType(id) < int(OutlineTileType::InnerCorner); }

auto RowOf(std::vector<CreateMapData::Group>& groups, const CreateMapGroup& group) {
    return std::ranges::find(groups, &group, &CreateMapData::Group::get);
}

}  // namespace

CreateMapData::CreateMapData() {
    ClearAll();
    level.coinDataProps = CoinDataProps(5, 10, 1, 3);
}

void CreateMapData::ClearAll() {
    const auto mapType = level.mapType;
    level = {};
    level.mapType = mapType;
    level.timer = level.estimatedTime = kUsualTime;
    level.startLevel = 1;
    level.tileSize = 1;
    level.coinDataProps.emplace();
    mapTileDictionary_.clear();
    groups_.clear();
    Touch();
}

void CreateMapData::Translate(float right, float away) {
    const int x = int(right), z = int(away);
    for (auto& [cell, tile] : std::exchange(mapTileDictionary_, {})) {
        tile.Translate(x, z);
        mapTileDictionary_[tile.posData] = tile;
    }
    for (auto* markers : {&level.coinTiles, &level.evenItemTiles})
        for (Vec3Int& cell : *markers) cell = {cell.x + x, cell.y, cell.z + z};
    for (const Group& group : groups_) group->MoveTo(group->itemGroupData->positionCenter + Vec3(right, 0, away) * level.tileSize);
    Touch();
}

// --- Tiles and markers ----------------------------------------------------------------------------

void CreateMapData::SetNewTile(const Editor_MapTileData& tile) {
    Editor_MapTileData& there = mapTileDictionary_[tile.posData];
    if (there == tile) return;
    there = tile;
    Touch();
}

void CreateMapData::RemoveTile(Editor_TilePosData cell) {
    if (mapTileDictionary_.erase(cell)) Touch();
}

std::vector<Vec3Int>& CreateMapData::Markers(TileEditType kind) {
    return kind == TileEditType::CoinMap ? level.coinTiles : level.evenItemTiles;
}

void CreateMapData::SetNewRrTile(TileEditType kind, Editor_TilePosData cell) {
    std::vector<Vec3Int>& markers = Markers(kind);
    const Vec3Int marker(cell.x, 0, cell.z);
    if (std::ranges::find(markers, marker) != markers.end()) return;
    markers.push_back(marker);
    Touch();
}

void CreateMapData::RemoveRrTile(TileEditType kind, Editor_TilePosData cell) {
    if (std::erase_if(Markers(kind), [&](const Vec3Int& marker) { return marker.x == cell.x && marker.z == cell.z; })) Touch();
}

void CreateMapData::NormalizeTiles(const std::string& theme) {
    const auto isFloor = [this](Editor_TilePosData cell) {
        const auto tile = mapTileDictionary_.find(cell);
        return tile != mapTileDictionary_.end() && IsFilledTile(tile->second.id);
    };
    const auto isThin = [&](const auto& entry) {
        int neighbours = 0;
        for (const auto& side : {Editor_TilePosData::up, Editor_TilePosData::down, Editor_TilePosData::left, Editor_TilePosData::right})
            neighbours += isFloor(entry.first.Add(side));
        return neighbours < 2;
    };
    while (std::erase_if(mapTileDictionary_, isThin)) {}  // what is taken away may leave others thin

    std::set<Editor_TilePosData> floor;
    for (const auto& [cell, tile] : mapTileDictionary_)
        if (IsFilledTile(tile.id)) floor.insert(cell);
    const int padding = int(level.mapType) * 100;
    for (const OutlineTile& tile : OutlineOf(floor)) {
        const std::string id = "m." + std::to_string(int(tile.type) + padding) + "." + (padding ? "0" : theme);
        if (std::ranges::find(EditorItems::Tiles(), id) != EditorItems::Tiles().end())
            mapTileDictionary_[tile.cell] = {id, tile.dir, tile.cell, level.tileSize};
    }
    Touch();
}

void CreateMapData::FillInnerBlankTiles(const std::string& id) {
    if (mapTileDictionary_.empty()) return;
    Editor_TilePosData low = mapTileDictionary_.begin()->first, high = low;
    for (const auto& [cell, tile] : mapTileDictionary_) {
        low = {std::min(low.x, cell.x), std::min(low.z, cell.z)};
        high = {std::max(high.x, cell.x), std::max(high.z, cell.z)};
    }
    // What can be reached from beside the board is no hole.
    std::set<Editor_TilePosData> outside;
    std::vector<Editor_TilePosData> next{{low.x - 1, low.z - 1}};
    while (!next.empty()) {
        const Editor_TilePosData cell = next.back();
        next.pop_back();
        if (cell.x < low.x - 1 || cell.z < low.z - 1 || cell.x > high.x + 1 || cell.z > high.z + 1 || mapTileDictionary_.contains(cell) ||
            !outside.insert(cell).second)
            continue;
        for (const auto& side : {Editor_TilePosData::up, Editor_TilePosData::down, Editor_TilePosData::left, Editor_TilePosData::right})
            next.push_back(cell.Add(side));
    }
    for (int x = low.x; x <= high.x; ++x)
        for (int z = low.z; z <= high.z; ++z)
            if (!outside.contains({x, z}) && !mapTileDictionary_.contains({x, z})) SetNewTile({id, 0, {x, z}, level.tileSize});
}

// --- Groups ---------------------------------------------------------------------------------------

CreateMapData::Group CreateMapData::CreateNewGroup(std::shared_ptr<ItemGroupDataBase> data, const CreateMapGroup* after) {
    auto group = std::make_shared<CreateMapGroup>(std::move(data));
    AddGroupData(group, after);
    return group;
}

void CreateMapData::AddGroupData(Group group, const CreateMapGroup* after) {
    auto at = after ? RowOf(groups_, *after) : groups_.end();
    if (at != groups_.end()) ++at;
    groups_.insert(at, std::move(group));
    Touch();
}

void CreateMapData::DestroyGroup(const CreateMapGroup& group) {
    groups_.erase(RowOf(groups_, group));
    Touch();
}

void CreateMapData::MoveToTop(const CreateMapGroup& group) {
    const auto row = RowOf(groups_, group);
    std::rotate(groups_.begin(), row, row + 1);
    Touch();
}

// --- Objectives -----------------------------------------------------------------------------------

// Only what every player finds on the board counts.
std::vector<Editor_ItemRequire> CreateMapData::RefreshRequireDic() {
    Dict<int> placed;
    for (const Group& group : groups_)
        if (group->IsInVersion1() && !group->ItemInGamesList().empty())
            placed[DataService::GetRawId(group->itemGroupData->id)] += int(group->ItemInGamesList().size());
    std::vector<Editor_ItemRequire> rows;
    Dict<int> wanted;
    for (const auto& [id, onMap] : placed) {
        const int* before = level.itemRequire.Find(id);
        wanted[id] = before ? *before : 0;
        rows.emplace_back(onMap, ItemRequire(id, wanted[id]));
    }
    level.itemRequire = std::move(wanted);
    return rows;
}

void CreateMapData::SetRequire(const std::string& id, int amount) {
    level.itemRequire[id] = amount;
    Touch();
}

}  // namespace talmo
