/*
 * Holds the board that is being edited: the level's numbers and markers, the tiles by cell and the
 * groups in their order. Changes that could make the level unreadable are tested first, mostly on
 * copies or on the saved form of the data, and Refuse reports what is wrong. A refused change
 * leaves the board as it was, and an accepted one ends in Touch. While editing, the tiles live in
 * the dictionary; the level's own tile list is filled just for a test.
 */
#include "editor/document/create_map_data.h"

#include "data/ids/data_service.h"
#include "editor/document/editor_items.h"
#include "foundation/common/core_extensions.h"
#include "level/groups/group_data_service.h"
#include "level/map/tile_outline.h"

namespace talmo {

namespace {

constexpr int kUsualTime = 180;  // seconds

// The order of OutlineTileType matters here: what comes before InnerCorner counts as floor.
bool IsFilledTile(const std::string& id) { return DataService::GetRawTileGoType(id) < int(OutlineTileType::InnerCorner); }

// Looks for the very same object, not for equal content, and gives the end when the group is not
// on the board.
auto RowOf(std::vector<CreateMapData::Group>& groups, const CreateMapGroup& group) {
    return std::ranges::find(groups, &group, &CreateMapData::Group::get);
}

}  // namespace

CreateMapData::CreateMapData() {
    ClearAll();
    // This must follow ClearAll, which puts default coin values in the same place.
    level.coinDataProps = CoinDataProps(5, 10, 1, 3);
}

void CreateMapData::ClearAll() {
    // The map type is carried over the reset, so a cleared board stays of its kind.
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

// True means that there is damage and that the message has gone out, so a caller can simply stop.
bool CreateMapData::Refuse(const std::string& damage) {
    if (!damage.empty()) refused("Thay đổi này làm level không đọc lại được: " + damage);
    return !damage.empty();
}

bool CreateMapData::Translate(float right, float away) {
    const int x = int(right), z = int(away);
    // The shifted level and tiles are built beside the real ones, so that a refusal further down
    // has nothing to undo.
    Editor_LevelMapData moved = level;
    for (auto* markers : {&moved.coinTiles, &moved.evenItemTiles})
        for (Vec3Int& cell : *markers) cell = {cell.x + x, cell.y, cell.z + z};
    Tiles tiles;
    // The tile is a copy, and its new cell becomes the key in a second dictionary. Shifting within
    // the old one could overwrite a neighbour that has not moved yet.
    for (auto [cell, tile] : mapTileDictionary_) {
        tile.Translate(x, z);
        tiles[tile.posData] = tile;
        moved.mapTiles[tile.id].push_back(tile.ToTileData().posData);
    }
    // Move stands last because it shifts the groups as soon as it agrees; nothing after it may
    // fail. It takes world units: 3 cells with a tile size of 2 are 6.
    if (Refuse(moved.FindDamage()) || !Move(groups_, Vec3(right, 0, away) * level.tileSize)) return false;
    // The tiles were listed for FindDamage alone and go again before this becomes the level.
    moved.mapTiles = {};
    level = std::move(moved);
    mapTileDictionary_ = std::move(tiles);
    Touch();
    return true;
}

// --- Tiles and markers ----------------------------------------------------------------------------

bool CreateMapData::HasPlaceFor(Editor_TilePosData cell) const {
    // The test level has this one tile and nothing else, so the answer is about the cell and not
    // about the rest of the board.
    Editor_LevelMapData tried;
    tried.mapTiles["m"].push_back(Editor_MapTileData("m", 0, cell, level.tileSize).ToTileData().posData);
    return !Refuse(tried.FindDamage());
}

void CreateMapData::SetNewTile(const Editor_MapTileData& tile) {
    Editor_MapTileData& there = mapTileDictionary_[tile.posData];
    // Painting the same tile again is no change and does not reach Touch.
    if (there == tile) return;
    there = tile;
    Touch();
}

void CreateMapData::RemoveTile(Editor_TilePosData cell) {
    if (mapTileDictionary_.erase(cell)) Touch();
}

std::vector<Vec3Int>& CreateMapData::Markers(TileEditType kind) {
    // Any kind other than CoinMap ends in the second list, so callers must pass a marker kind.
    return kind == TileEditType::CoinMap ? level.coinTiles : level.evenItemTiles;
}

void CreateMapData::SetNewRrTile(TileEditType kind, Editor_TilePosData cell) {
    std::vector<Vec3Int>& markers = Markers(kind);
    const Vec3Int marker(cell.x, 0, cell.z);
    // A cell has at most one marker of a kind.
    if (std::ranges::find(markers, marker) != markers.end()) return;
    markers.push_back(marker);
    Touch();
}

void CreateMapData::RemoveRrTile(TileEditType kind, Editor_TilePosData cell) {
    if (std::erase_if(Markers(kind), [&](const Vec3Int& marker) { return marker.x == cell.x && marker.z == cell.z; })) Touch();
}

void CreateMapData::NormalizeTiles(const std::string& theme) {
    // Outline tiles do not count as floor, neither as neighbours here nor for the new outline
    // below.
    const auto isFloor = [this](Editor_TilePosData cell) {
        const auto tile = mapTileDictionary_.find(cell);
        return tile != mapTileDictionary_.end() && IsFilledTile(tile->second.id);
    };
    const auto isThin = [&](const auto& entry) {
        int neighbours = 0;
        for (const auto& side : {Editor_TilePosData::up, Editor_TilePosData::down, Editor_TilePosData::left, Editor_TilePosData::right})
            neighbours += isFloor(entry.first.Add(side));
        // A free strip one cell wide wears away from its ends until nothing is left, while a block
        // of 2 by 2 stays: each of its cells has two neighbours.
        return neighbours < 2;
    };
    while (std::erase_if(mapTileDictionary_, isThin)) {}  // what is taken away may leave others thin

    std::set<Editor_TilePosData> floor;
    for (const auto& [cell, tile] : mapTileDictionary_)
        if (IsFilledTile(tile.id)) floor.insert(cell);
    // A map type of value 2 turns type 3 into "m.203.0" whatever the theme is; with value 0 the id
    // is "m.3." and the theme.
    const int padding = int(level.mapType) * 100;
    for (const OutlineTile& tile : OutlineOf(floor)) {
        const std::string id = "m." + std::to_string(int(tile.type) + padding) + "." + (padding ? "0" : theme);
        // An outline tile that the editor does not have is passed over, and its cell stays as it
        // was.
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
    // The start lies one cell outside the board's box, so it is surely blank. The search may use a
    // rim of one cell around the box, from -1 to 5 for tiles from 0 to 4, and so gets round the
    // whole board.
    std::vector<Editor_TilePosData> next{{low.x - 1, low.z - 1}};
    while (!next.empty()) {
        const Editor_TilePosData cell = next.back();
        next.pop_back();
        // A cell that was reached before fails to insert and is dropped, which is what brings the
        // search to an end.
        if (cell.x < low.x - 1 || cell.z < low.z - 1 || cell.x > high.x + 1 || cell.z > high.z + 1 || mapTileDictionary_.contains(cell) ||
            !outside.insert(cell).second)
            continue;
        // Steps go over the four sides, so a gap that touches the outside just at a corner still
        // counts as a hole.
        for (const auto& side : {Editor_TilePosData::up, Editor_TilePosData::down, Editor_TilePosData::left, Editor_TilePosData::right})
            next.push_back(cell.Add(side));
    }
    // What is neither tile nor reached is enclosed: in a ring of 3 by 3 this fills the middle
    // cell.
    for (int x = low.x; x <= high.x; ++x)
        for (int z = low.z; z <= high.z; ++z)
            if (!outside.contains({x, z}) && !mapTileDictionary_.contains({x, z})) SetNewTile({id, 0, {x, z}, level.tileSize});
}

// --- Groups ---------------------------------------------------------------------------------------

CreateMapData::Group CreateMapData::CreateNewGroup(GroupData data, const CreateMapGroup* after) {
    // Without `after`, or when it is not on the board, the new group goes to the end; otherwise it
    // goes right behind it.
    auto at = after ? RowOf(groups_, *after) : groups_.end();
    if (at != groups_.end()) ++at;
    Touch();
    return *groups_.insert(at, std::make_shared<CreateMapGroup>(std::move(data)));
}

// The added groups are tested in their saved form, then the items of the whole board are counted
// with them. When a group is changed, inPlaceOf keeps its old items out of the sum, since its
// changed copy is already among the added ones.
std::string CreateMapData::FindDamage(const std::vector<GroupData>& added, const CreateMapGroup* inPlaceOf) const {
    GroupsDataNorm saved;
    for (const GroupData& data : added) saved.Add(data->Normalize());
    if (std::string damage = saved.FindDamage(); !damage.empty()) return damage;
    std::int64_t items = 0;
    for (const GroupData& data : added) items += CreateMapGroup::CountItems(*data);
    for (const Group& group : groups_)
        if (group.get() != inPlaceOf) items += group->CountItems();
    return GroupsDataNormBasic::FindCrowd(items);
}

std::vector<CreateMapData::Group> CreateMapData::Place(const std::vector<GroupData>& data, const CreateMapGroup* after) {
    std::vector<Group> placed;
    // All the groups are tested together before the first is placed, so either all of them come or
    // none.
    if (Refuse(FindDamage(data))) return placed;
    for (const GroupData& one : data) {
        placed.push_back(CreateNewGroup(one, after));
        // Each group goes behind the one placed just before it. Behind a fixed `after`, A, B and C
        // would end up as C, B, A.
        if (after) after = placed.back().get();
    }
    return placed;
}

bool CreateMapData::Change(CreateMapGroup& group, const std::function<void(ItemGroupDataBase&)>& change) {
    constexpr int kMostItems = 5000;  // more would bring the editor to a halt
    // `change` runs twice, first on this clone and then on the group itself, so it must do the
    // same both times.
    const GroupData tried = group.itemGroupData->Clone();
    change(*tried);
    if (Refuse(FindDamage({tried}, &group))) return false;
    // A group that is already too large may still be changed as long as it does not grow: 6000 to
    // 5500 passes, 4000 to 5500 is refused.
    if (const int items = CreateMapGroup::CountItems(*tried); items > kMostItems && items > group.CountItems()) {
        refused("Một group không được quá " + std::to_string(kMostItems) + " item!");
        return false;
    }
    change(*group.itemGroupData);
    group.RefreshGroup();
    Touch();
    return true;
}

// Only their places change, so only those are asked for: a drag stays smooth.
bool CreateMapData::Move(const std::vector<Group>& groups, Vec3 way) {
    // All groups are checked before the first one moves, so a refusal leaves none of them shifted.
    for (const Group& group : groups) {
        if (GroupDataService::IsPlace(group->itemGroupData->positionCenter + way)) continue;
        // The saved form is made just to find the words for the message; the move is refused
        // whatever it says.
        const auto saved = group->itemGroupData->Normalize();
        saved->TranslateOffset(way);
        Refuse(saved->FindDamage());
        return false;
    }
    // Rounding to three decimals keeps small float errors from adding up over the many steps of a
    // drag.
    for (const Group& group : groups) group->MoveTo(CoreExtensions::RoundFloat(group->itemGroupData->positionCenter + way, 3));
    Touch();
    return true;
}

void CreateMapData::DestroyGroup(const CreateMapGroup& group) {
    // The group has to be on the board, because erase cannot take the end of the list.
    groups_.erase(RowOf(groups_, group));
    Touch();
}

void CreateMapData::MoveToTop(const CreateMapGroup& group) {
    const auto row = RowOf(groups_, group);
    // The others keep their order: with A, B, C and C chosen the list becomes C, A, B.
    std::rotate(groups_.begin(), row, row + 1);
    Touch();
}

// --- Numbers and objectives -----------------------------------------------------------------------

bool CreateMapData::SetNumber(int& number, int wanted) {
    if (number == wanted) return true;
    // The number has to be a part of `level`, for it is changed in place and the level is then
    // tested as a whole. A refused value is put back.
    const int before = std::exchange(number, wanted);
    if (Refuse(level.FindDamage())) {
        number = before;
        return false;
    }
    Touch();
    return true;
}

// Only what every player finds on the board counts.
Dict<int> CreateMapData::CountKinds() const {
    Dict<int> kinds;
    // Groups whose ids share a raw id are added up under it.
    for (const Group& group : groups_)
        if (group->IsInVersion1()) kinds[DataService::GetRawId(group->itemGroupData->id)] += int(group->ItemInGamesList().size());
    return kinds;
}

std::vector<Editor_ItemRequire> CreateMapData::Objectives() const {
    const auto find = [](const Dict<int>& counts, std::string_view id) {
        const int* count = counts.Find(id);
        return count ? *count : 0;
    };
    const Dict<int> kinds = CountKinds();
    std::vector<Editor_ItemRequire> rows;
    // Kinds on the board come first, wanted or not: 12 pieces without an objective give a row of
    // 12 and 0. Objectives for kinds that are not there follow.
    for (const auto& [id, onMap] : kinds) rows.emplace_back(onMap, ItemRequire(id, find(level.itemRequire, id)));
    for (const auto& [id, amount] : level.itemRequire)
        if (amount > 0 && !kinds.Has(id)) rows.emplace_back(find(kinds, DataService::GetRawId(id)), ItemRequire(id, amount));
    return rows;
}

std::vector<Editor_ItemRequire> CreateMapData::RefreshRequireDic() {
    const Dict<int> kinds = CountKinds();
    // Objectives of kinds that have left the board are dropped here, before the rows are made, so
    // they do not show up in the answer.
    if (std::erase_if(level.itemRequire.Entries(), [&](const auto& wanted) { return !kinds.Has(DataService::GetRawId(wanted.first)); })) Touch();
    return Objectives();
}

// They keep the order in which the designer sees them: the player does too.
void CreateMapData::SetRequire(const std::string& id, int amount) {
    // The amount goes in first, so that Objectives already has it when the order is rebuilt. Kinds
    // on the board are then entered even with 0, while a 0 for a missing kind falls away.
    level.itemRequire[id] = amount;
    Dict<int> inOrder;
    for (const auto& [onMap, wanted] : Objectives()) inOrder[wanted.id] = wanted.amount;
    level.itemRequire = std::move(inOrder);
    Touch();
}

}  // namespace talmo
