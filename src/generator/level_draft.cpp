/*
 * Builds up one level on a shared map: the cells that may hold items, the items of each placed
 * preset, what must be eaten, and the bombs. Place feeds both the map and a tally of each kind,
 * and objectives and bombs are worked out from the two. That gives the calls their order: map
 * tiles before SetItemArea, that before Place, the presets before SetObjectives, and the
 * objectives before GenerateBomb. The walls read in SetItemArea are kept and serve again for the
 * bombs.
 */
#include "generator/level_draft.h"

#include <cmath>

#include "data/ids/data_service.h"
#include "engine/core/trace.h"
#include "foundation/text/any_text.h"
#include "gameplay/hole/growth.h"
#include "level/items/item_transform_data.h"

namespace talmo {

// --- The ground -----------------------------------------------------------------------------------

void LevelDraft::SetItemArea(Grid grid) {
    constexpr int kPointsPerCell = 12;
    constexpr float kOutermost = 0.25f;  // a berry, seen from its cell's middle
    itemGrid = std::move(grid);
    const GridSize area = itemGrid.Size();
    walls_ = HoleReach::Walls::Of(*map);
    // Nothing is placed yet that could be counted, so the hole's growth is estimated from the
    // ground: an area of 20x20 stands for 4800 points.
    const HoleReach reach(walls_, LevelConfig::GetLevel(area.Area() * kPointsPerCell), 0);
    for (int x = 0; x < area.width; ++x) {
        for (int y = 0; y < area.height; ++y) {
            Vec3 place{float(x) + 0.5f - float(area.width) / 2, 0, float(y) + 0.5f - float(area.height) / 2};
            // Pushes the point away from the middle on both axes. In a width of 10, cell 0 has its
            // middle at -4.5 and is tested at -4.75; the middle column of an odd width is at 0 and
            // keeps its x.
            place += kOutermost * glm::sign(place);
            if (itemGrid.At(x, y) == Grid::Free && !reach.Takes(place, 1)) itemGrid.At(x, y) = Grid::Taken;
        }
    }
}

void LevelDraft::SetCoinTiles(GridSize area) {
    map->coinTiles.clear();
    // Both ends are included, so a width of 10 gives the 11 columns from -5 to 5, and so does a
    // width of 11.
    for (int x = -(area.width / 2); x <= area.width / 2; ++x)
        for (int z = -(area.height / 2); z <= area.height / 2; ++z) map->coinTiles.push_back({x, z});
    map->evenItemTiles = map->coinTiles;
}

// --- Presets --------------------------------------------------------------------------------------

void LevelDraft::Place(const PD& preset, const GridBlock& block) {
    itemGrid.PlaceBlock(block);
    const auto middle = [](int low, int size, int all) { return float(size) * 0.5f + float(low) - float(all) * 0.5f; };
    const GridSize area = itemGrid.Size();
    // Cells count from a corner, places from the middle: a block 5 wide at x 3, in an area 20
    // wide, has its middle at 2.5 + 3 - 10 = -4.5.
    const Vec3 center{middle(block.x, block.size.width, area.width), 0, middle(block.y, block.size.height, area.height)};
    AddItemFormToDictionary(preset.GetItemsTransform(center.x, center.y, center.z));
    levelPresetDatas.push_back({center, block.size});
    for (const auto& [id, data] : preset.d) {
        // Presets can share a kind: its count adds up over them, while score and level are those
        // of the preset placed last.
        Kind& kind = kinds_[id];
        kind.score = data[0];
        kind.level = data[2];
        kind.count += preset.CountOf(id);
    }
}

void LevelDraft::AddItemFormToDictionary(const Dict<std::vector<std::string>>& places) {
    for (const auto& [id, poses] : places) {
        auto& list = map->items[id];
        for (const std::string& pose : poses) list.push_back({pose, ""});
    }
}

// --- Objectives -----------------------------------------------------------------------------------

int LevelDraft::HighestHoleLevel() const {
    // What is eaten at one level may open the next, so the sum is made anew until it no longer
    // lifts the level. If food of level 1 is enough to reach level 3, food of levels 2 and 3
    // counts in the next round. The level only rises and the clamp bounds the points, so the loop
    // ends.
    for (int level = 1;;) {
        std::int64_t exp = 0;
        for (const auto& [id, kind] : kinds_)
            if (kind.level <= level) exp += std::int64_t(kind.score) * kind.count;
        const int grown = LevelConfig::GetLevel(int(std::clamp<std::int64_t>(exp, 0, 1'000'000)));
        if (grown <= level) return level;
        level = grown;
    }
}

bool LevelDraft::CanBeEaten(std::string_view itemId) const {
    const Kind* kind = kinds_.Find(itemId);
    return kind && kind->count > 0 && kind->level <= HighestHoleLevel();
}

void LevelDraft::SetObjectives(const std::vector<std::string>& itemIds) {
    map->itemRequire.Clear();
    for (const std::string& id : itemIds)
        if (CanBeEaten(id)) map->itemRequire[id] = kinds_.Find(id)->count;
    if (!map->itemRequire.IsEmpty()) return;
    const std::pair<std::string, Kind>* most = nullptr;
    for (const auto& entry : kinds_)
        if (CanBeEaten(entry.first) && (!most || entry.second.count > most->second.count)) most = &entry;
    if (most) map->itemRequire[most->first] = most->second.count;
}

// --- Bombs ----------------------------------------------------------------------------------------

constexpr float kBombRoom = 1;  // it rolls a little, and leans towards the hole

std::vector<LevelDraft::Wanted> LevelDraft::WantedItems() const {
    std::vector<Wanted> wanted;
    // Both lookups rely on SetObjectives having filled this list: it takes only kinds with a count
    // above zero, and Place has put those on the map as well.
    for (const auto& [id, count] : map->itemRequire)
        for (const auto& item : *map->items.Find(id))
            wanted.push_back({ItemTransformData(id, "", item[0]).GetPos(), kinds_.Find(id)->level});
    return wanted;
}

// Where a bomb leaves the hole a way to all that is wanted; none when no such place is found soon.
std::optional<Vec3> LevelDraft::FairPlace(const LevelPresetData& block, const std::vector<Wanted>& wanted, HoleReach& reach, Dice& dice) {
    constexpr int kTries = 16;
    const Vec3 half{float(block.presetSize.width) / 2, 0, float(block.presetSize.height) / 2};
    for (int tries = 0; tries < kTries; ++tries) {
        const Vec3 bomb{dice.Range(block.positon.x - half.x, block.positon.x + half.x), dice.Range(1.75f, 2.5f),
                        dice.Range(block.positon.z - half.z, block.positon.z + half.z)};
        const auto isOnIt = [&](const Wanted& item) { return std::hypot(item.place.x - bomb.x, item.place.z - bomb.z) < kBombRoom; };
        if (std::ranges::any_of(wanted, isOnIt)) continue;
        const auto isTaken = [&](const Wanted& item) { return reach.Takes(item.place, item.level + 1); };  // with some room to spare
        reach.AddBomb(bomb);
        // A bomb that passes stays in reach, so later ones are judged together with it; one that
        // fails is taken out again.
        if (std::ranges::all_of(wanted, isTaken)) return bomb;
        reach.RemoveLastBomb();
    }
    return {};
}

void LevelDraft::GenerateBomb(const BombConfig& bombs, Dice& dice) {
    Log::Trace("Has bomb ratio: " + ToText(bombs.chance));
    Log::Trace("preset bomb ratio: " + ToText(bombs.presetShare));
    if (dice.Range(0.0f, 1.0f) > bombs.chance) return;
    Log::Trace("Hassss Bombbbbb!");
    Log::Trace("Num of preset: " + std::to_string(levelPresetDatas.size()));
    std::vector<LevelPresetData> chosen, left = levelPresetDatas;
    const auto choose = [&] {
        std::swap(dice.OneOf(left), left.back());
        chosen.push_back(left.back());
        left.pop_back();
    };
    // Halves go to the even number in the default rounding mode: a share of 0.5 of 5 blocks is 2.5
    // and gives 2.
    for (float n = std::nearbyint(bombs.presetShare * float(left.size())); n > 0 && !left.empty(); --n) choose();
    Log::Trace("Num of preset has bomb: " + std::to_string(chosen.size()));

    const std::vector<Wanted> wanted = WantedItems();
    HoleReach reach(walls_, HighestHoleLevel(), kBombRoom);
    std::vector<std::string> poses;
    // The list can grow inside this loop, so it is walked by index, and the block is a copy that
    // doesn't depend on where the elements lie.
    for (std::size_t i = 0; i < chosen.size(); ++i) {
        const LevelPresetData block = chosen[i];
        const std::size_t before = poses.size();
        for (int count = dice.Range(bombs.fewestInPreset, bombs.mostInPreset + 1); count > 0 && int(poses.size()) < bombs.most; --count) {
            const std::optional<Vec3> place = FairPlace(block, wanted, reach, dice);
            if (!place) {
                // Only a block that got no bomb at all is replaced. One that already has some just
                // ends up with fewer.
                if (poses.size() == before && !left.empty()) choose();  // another block takes its turn
                break;
            }
            ItemTransformData bomb(std::string(DataService::BombItemId), *place, Vec3(0), Vec3(1));
            bomb.RefreshTransformDataJsonByCache();
            poses.push_back(bomb.transformDataJson);
        }
    }
    Log::Trace("Max bomb: " + std::to_string(bombs.most));
    Log::Trace("Bomb per spawm: " + std::to_string(bombs.fewestInPreset) + " - " + std::to_string(bombs.mostInPreset));
    Log::Trace("bomb spawm: " + std::to_string(poses.size()));
    if (poses.empty()) return;
    Dict<std::vector<std::string>> items;
    // Bombs join the items on the map but not kinds_, so they don't count as food.
    items[DataService::BombItemId] = std::move(poses);
    AddItemFormToDictionary(items);
}

}  // namespace talmo
