// How levels are made now: presets of the wanted classes first, largest first; then smaller ones, until there is more
// than enough to grow on; then whatever still fits.
#include "generator/generate_level.h"

#include "engine/core/trace.h"
#include "gameplay/hole/growth.h"
#include "generator/level_draft.h"

namespace talmo {
namespace {

// The count must exceed the number before a class gives up, so 5 lets six placements fail.
constexpr std::array MAX_PLACEMENT_ATTEMPTS_BY_TYPE = {20, 15, 10, 5, 5, 5, 5, 5};  // by class

// The size must be above Small, since nothing here stops at the lowest class.
FoodSize Smaller(FoodSize size) { return FoodSize(int(size) - 1); }

std::string SizeText(GridSize size) { return std::to_string(size.width) + "x" + std::to_string(size.height); }

// Makes a single level: the steps of Make fill the members one after another, and later steps read
// what earlier ones left. One seeded dice_ serves them all, so an added, dropped or moved draw
// changes what comes after it for the same seed.
class NewLevel {
public:
    explicit NewLevel(const LevelOrder& order);
    GeneratedLevel Make();

private:
    void InitMapType();
    void GenerateTile();
    void GenerateItems();
    void InitializePresetQuantities(const PresetConfig& row);
    void TrySpawnLargestPreset();
    void TryFillLargestPreset();
    void TryFillSmallerPresets(int fillPercent);
    void FillComplete();

    // One preset of this class, as large as there is room for. With a ring it lies at its class's distance from the middle.
    bool TrySpawnPresetWithType(FoodSize size, bool hasRing);
    bool TryPlacePreset(const PD& preset, bool hasRing);
    void UpdateItemsIdWithSizeDictionary(const PD& preset);
    std::optional<GridBlock> FindPlace(GridSize size, std::optional<Ring> ring);
    const std::vector<GridBlock>& PlacesFromCorner(GridSize size);
    std::vector<std::string> GetObjectiveHasHighestQuantity() const;

    const LevelOrder& order_;
    GeneratorConfig config_;
    Dice dice_;
    PresetMenu menu_;
    LevelDraft draft_;
    MapGenerateDataConfig mapConfig_;
    MapType currentMapType_ = MapType::Medium;

    // Stays Small when no class is wanted, and then TryFillSmallerPresets has nothing to do.
    FoodSize highestPresetSize_ = FoodSize::Small;
    // experience_ goes by the class of the food itself, not by that of the preset it came with.
    std::map<FoodSize, int> presetMustPlaceByConfig_, experience_, placeFailByType_;
    // The presets belong to the library in the order, which has to outlive this object.
    std::map<FoodSize, std::vector<const PD*>> presetPlaced_;
    std::map<FoodSize, Dict<int>> itemsIdWithSize_;
    // Depends on the size of the item area but not on what is taken, so an entry stays good while
    // the board fills.
    std::map<GridSize, std::vector<GridBlock>> places_;
};

}  // namespace

GeneratedLevel GenerateNewLevelManager::GenerateLevel(const LevelOrder& order) { return NewLevel(order).Make(); }

NewLevel::NewLevel(const LevelOrder& order)
    : order_(order), config_(order.config), dice_(order.seed), menu_(order.presets, order.presets.Names(), order.level) {}

GeneratedLevel NewLevel::Make() {
    const int theme = dice_.Range(0, config_.themes);
    InitMapType();

    const Grid ground = TileMap::GetMapTilesMatrix(mapConfig_.tileMapSize, config_.gaps, dice_);
    TileMap tiles(theme);
    tiles.GenerateMapFromMatrix(ground);
    tiles.Decorate(ground.Size(), dice_);
    tiles.NormalizeTiles();
    draft_.map->mapTiles = tiles.DicTilesToData();

    // Needs the map tiles set just above, because the draft reads the walls from them to find the
    // cells that the hole can't reach.
    draft_.SetItemArea(ground.CutCenter(mapConfig_.itemSize));
    GenerateItems();
    FillComplete();
    return {draft_.map, currentMapType_};
}

void NewLevel::InitMapType() {
    // The type comes first: map sizes, timer, preset rows, objectives and bombs are all looked up
    // by it.
    currentMapType_ = GenerateLevel::GetNewMapType(order_.level, GenerateLevel::GetSkill(order_.skill), order_.skill.previosMapType);
    mapConfig_ = config_.GetMapConfig(order_.level, currentMapType_);
    std::ranges::sort(mapConfig_.presetPool, std::greater());
    draft_.map->timer = float(config_.GetTimer(currentMapType_));
    draft_.SetCoinTiles(mapConfig_.itemSize);
}

// --- Presets --------------------------------------------------------------------------------------

void NewLevel::GenerateItems() {
    std::vector<PresetConfig> rows = config_.GetPresetConfigs(order_.level, currentMapType_);
    const PresetConfig& row = dice_.OneOf(rows);
    InitializePresetQuantities(row);
    // The middle cell is taken before the first preset is placed, so that none covers it.
    draft_.itemGrid.PlaceCenterBlock({1, 1});
    TrySpawnLargestPreset();
    Log::Trace("<color=green>START FILL!!!</color>");
    TryFillLargestPreset();
    TryFillSmallerPresets(row.fillPercent);
    if (!config_.fillsUp) return;
    // Earlier steps may have used up the failures allowed for this class, which would end the loop
    // below at once. Each success takes cells, so the loop comes to an end.
    placeFailByType_[FoodSize::Small] = 0;
    while (TrySpawnPresetWithType(FoodSize::Small, false)) continue;
}

void NewLevel::InitializePresetQuantities(const PresetConfig& row) {
    std::string text;
    // Goes from the smallest class up, so the last one accepted is the largest. A class counts
    // only if it has a quantity and is in the pool: with quantities 0, 3, 2 and the third class
    // not in the pool, the second becomes the highest.
    for (std::size_t size = 0; size < row.presetQuantity.size(); ++size) {
        if (row.presetQuantity[size] <= 0 || std::ranges::find(mapConfig_.presetPool, FoodSize(size)) == mapConfig_.presetPool.end())
            continue;
        highestPresetSize_ = FoodSize(size);
        presetMustPlaceByConfig_[highestPresetSize_] = row.presetQuantity[size];
        text += " " + std::string(NameOf(highestPresetSize_)) + ":" + std::to_string(row.presetQuantity[size]);
    }
    Log::Trace("Preset must placed:" + text);
}

// A class that finds no room stays short.
void NewLevel::TrySpawnLargestPreset() {
    // The map is sorted by class and walked backwards, so the largest presets choose while the
    // board is still empty.
    for (auto wanted = presetMustPlaceByConfig_.rbegin(); wanted != presetMustPlaceByConfig_.rend(); ++wanted) {
        const auto& [size, count] = *wanted;
        while (int(presetPlaced_[size].size()) < count && TrySpawnPresetWithType(size, true)) continue;
    }
}

void NewLevel::TryFillLargestPreset() {
    std::vector<const PD*> placed = presetPlaced_[highestPresetSize_];
    std::vector<const PD*> kinds = placed;
    std::ranges::sort(kinds);
    // One preset is repeated only if those placed are all different: A, B, C gets one of them
    // again, A, B, A gets nothing. Sorting brings equal pointers together for that test. The draw
    // uses the list in order of placing, because the sorted one follows memory addresses and could
    // give another result for the same seed.
    if (!placed.empty() && std::ranges::adjacent_find(kinds) == kinds.end()) TryPlacePreset(*dice_.OneOf(placed), true);
}

void NewLevel::TryFillSmallerPresets(int fillPercent) {
    // For each class, the food of the classes below it should give the required points plus
    // fillPercent: with 200 needed and 50 percent, 300 are enough. After a successful placement
    // the same class is checked again; otherwise the next smaller one follows. Each turn fills
    // cells or lowers the class, so the loop ends.
    for (FoodSize size = highestPresetSize_; size > FoodSize::Small;) {
        const int needed = LevelConfig::GetTotalExpRequire(config_.zaduSizeWithType[std::size_t(size)]);
        std::int64_t below = 0;
        for (const auto& [smaller, exp] : experience_)
            if (smaller < size) below += exp;
        const bool isEnough = (float(fillPercent) / 100 + 1) * float(needed) <= float(below);
        if (isEnough || !TrySpawnPresetWithType(Smaller(size), false)) size = Smaller(size);
    }
}

bool NewLevel::TrySpawnPresetWithType(FoodSize size, bool hasRing) {
    const GridSize smallest = config_.GetMinSizeOfPreset(size);
    // Both sides shrink together: from 6x5 down to a smallest of 4x3 the rooms are 6x5, 5x4 and
    // 4x3. A room that the grid can't offer is passed over without a draw or a counted failure.
    for (GridSize room = config_.GetMaxSizeOfPreset(size); room.Fits(smallest); --room.width, --room.height) {
        if (!draft_.itemGrid.HasMinimumEmptySpace(room)) continue;
        // Failures add up over calls, so a class that failed too often is given up even if a
        // smaller room is left.
        if (placeFailByType_[size] > MAX_PLACEMENT_ATTEMPTS_BY_TYPE[std::size_t(size)]) return false;
        const PD* preset = menu_.Pick(size, room, dice_);
        if (preset && TryPlacePreset(*preset, hasRing)) return true;
    }
    return false;
}

bool NewLevel::TryPlacePreset(const PD& preset, bool hasRing) {
    // The class is that of the largest food inside, not the one in the preset's name. Failures and
    // placed presets are booked under it.
    const FoodSize size = preset.GetMaxFoodSizeAndLevelRequireOfZadu().first;
    std::optional<Ring> ring;
    if (hasRing) ring = config_.GetPostionRange(config_.GetPositionType(order_.level, size, dice_));
    const auto place = FindPlace(preset.Size(), ring);
    if (!place) {
        ++placeFailByType_[size];
        return false;
    }
    Log::Info("Placed: " + preset.name);
    draft_.Place(preset, *place);
    menu_.OnPlaced(preset.Size());
    presetPlaced_[size].push_back(&preset);
    for (const auto& [smaller, exp] : preset.GetPresetExp()) experience_[smaller] += exp;
    UpdateItemsIdWithSizeDictionary(preset);
    return true;
}

// Objectives are chosen among these.
void NewLevel::UpdateItemsIdWithSizeDictionary(const PD& preset) {
    // Food counts under its own class whichever preset brought it, so small items in a large
    // preset can become an objective if Small is wanted too.
    for (const auto& [counted, wanted] : presetMustPlaceByConfig_)
        for (const auto& [id, count] : preset.GetItemsWithFoodSize(counted))
            if (std::ranges::find(config_.objectiveBlackList, id) == config_.objectiveBlackList.end())
                itemsIdWithSize_[counted][id] += count;
}

// --- Where they lie -------------------------------------------------------------------------------

// From the corner outward, and towards the middle of each diagonal.
const std::vector<GridBlock>& NewLevel::PlacesFromCorner(GridSize size) {
    std::vector<GridBlock>& places = places_[size];
    // A size larger than the area has no places; its list stays empty and is simply built again at
    // the next call.
    if (!places.empty()) return places;
    const GridSize area = draft_.itemGrid.Size();
    for (int x = 0; x + size.width <= area.width; ++x)
        for (int y = 0; y + size.height <= area.height; ++y) places.push_back({x, y, size});
    const auto fromMiddle = [&](const GridBlock& block) {
        return std::abs(float(size.width / 2 + block.x) - float(area.width) / 2) +
               std::abs(float(size.height / 2 + block.y) - float(area.height) / 2);
    };
    // Diagonals come first, then closeness to the middle. For 2x2 in an area of 10x10, (3,3) and
    // (0,6) share a diagonal, but their distances are 2 and 6, so (3,3) goes first. Ties keep the
    // order of building, with the smaller x ahead.
    std::ranges::stable_sort(places, [&](const GridBlock& a, const GridBlock& b) {
        return a.x + a.y != b.x + b.y ? a.x + a.y < b.x + b.y : fromMiddle(a) < fromMiddle(b);
    });
    return places;
}

std::optional<GridBlock> NewLevel::FindPlace(GridSize size, std::optional<Ring> ring) {
    // A copy, since the ring and the swaps below change the list and the kept one must stay whole
    // and sorted.
    std::vector<GridBlock> places = PlacesFromCorner(size);
    const GridSize area = draft_.itemGrid.Size();
    if (ring) {
        std::erase_if(places, [&](const GridBlock& block) {
            const float x = float(area.width) / 2 - float(block.x + size.width / 2);
            const float y = float(area.height) / 2 - float(block.y + size.height / 2);
            const float distance = x * x + y * y, inner = float(ring->inner);
            // Squares are compared, and both borders belong to the ring. In an area of 20x20 with
            // a ring from 3 to 6, a 4x4 block at (4,8) is 4 away: 16 lies between 9 and 36, so it
            // stays. Without an outer border there is no upper limit.
            return distance < inner * inner || (ring->outer && distance > float(*ring->outer) * float(*ring->outer));
        });
    }
    // A few swaps, so that the order doesn't show.
    for (int swaps = std::min(int(places.size()) / 3, 20); swaps > 0; --swaps) std::swap(dice_.OneOf(places), dice_.OneOf(places));
    const auto place = std::ranges::find_if(places, [this](const GridBlock& block) { return draft_.itemGrid.CanPlaceBlock(block); });
    return place == places.end() ? std::nullopt : std::optional(*place);
}

// --- The end --------------------------------------------------------------------------------------

void NewLevel::FillComplete() {
    std::string pool;
    for (FoodSize size : mapConfig_.presetPool) pool += (pool.empty() ? "" : ",") + std::string(NameOf(size));
    Log::Trace("<color=green>SPAWN DONE!!!</color>");
    Log::Trace("LEVEL GENERATE INFO:\nLevel Type: " + std::string(NameOf(currentMapType_)) + "\nTilemap Size: " +
               SizeText(mapConfig_.tileMapSize) + "\nItem Range: " + SizeText(mapConfig_.itemSize) +
               "\nValid Preset Type: " + pool + "\n");
    // Bombs are placed around what is asked for, so the objectives have to be set before them.
    draft_.SetObjectives(GetObjectiveHasHighestQuantity());
    draft_.GenerateBomb(config_.GetBombs(currentMapType_), dice_);
}

// Of each class as many kinds as presets were wanted: those whose number is nearest to a good one.
std::vector<std::string> NewLevel::GetObjectiveHasHighestQuantity() const {
    const int target = config_.GetObjectiveTarget(currentMapType_);
    std::vector<std::string> objectives;
    for (auto wanted = presetMustPlaceByConfig_.rbegin(); wanted != presetMustPlaceByConfig_.rend(); ++wanted) {
        const auto placed = itemsIdWithSize_.find(wanted->first);
        if (placed == itemsIdWithSize_.end()) continue;
        auto kinds = placed->second.Entries();
        // With a target of 10, the counts 15, 8 and 12 become 12, 8, 15: 8 and 12 are equally
        // near, and the larger goes first. If two presets of the class were wanted, 12 and 8 are
        // taken.
        std::ranges::stable_sort(kinds, [&](const auto& a, const auto& b) {
            const int distanceA = std::abs(a.second - target), distanceB = std::abs(b.second - target);
            return distanceA != distanceB ? distanceA < distanceB : a.second > b.second;
        });
        std::string text;
        for (const auto& [id, count] : kinds) text += (text.empty() ? "[" : ", [") + id + ", " + std::to_string(count) + "]";
        Log::Trace("Sorted " + std::string(NameOf(wanted->first)) + " items: " + text);
        for (int i = 0; i < std::min(wanted->second, int(kinds.size())); ++i) objectives.push_back(kinds[std::size_t(i)].first);
    }
    return objectives;
}

}  // namespace talmo
