// How levels were made first: a chain of presets in which each one tells what is missing next. Larger food waits for
// enough smaller food to grow on; when all wanted kinds are there, the board is filled up.
#include "data/ids/data_service.h"
#include "engine/core/trace.h"
#include "foundation/text/split.h"
#include "generator/generate_level.h"
#include "generator/level_draft.h"

namespace talmo {
namespace {

constexpr int kClasses = 4;  // Small to Huge
using PerClass = std::array<int, kClasses>;

// One way to ask for kinds of food: how many of each class, and of which class the most numerous are taken.
struct Wish {
    std::array<std::pair<int, int>, kClasses> sizeConfig{};  // least, and one more than the most
    std::string highestClass;
    int highestCount = 0;
};

// Gives all fifteen wishes or none, so one bad entry makes DrawWish take the built-in list. Bars
// part the wishes, commas the classes from Small up, and underscores the two ends: "1_3,2_4,1"
// gives {1, 3}, {2, 4} and {1, 1}, and Huge keeps {0, 0}.
std::vector<Wish> ReadWishes(const GameConfig& config) {
    constexpr std::size_t kWishes = 15;
    std::vector<Wish> wishes;
    const auto counts = Split(config.GENERATE_LEVEL_OBJECTIVE_CONFIGS_NEW, '|'), rules = Split(config.OBJECTIVE_HIGHEST_NUM_BY_TYPE, '|');
    for (std::size_t i = 0; i < std::min({kWishes, counts.size(), rules.size()}); ++i) {
        Wish wish;
        const auto classes = Split(counts[i], ',');
        for (std::size_t k = 0; k < std::min(classes.size(), wish.sizeConfig.size()); ++k) {
            const std::vector<int> ends = SplitInts(classes[k], '_');
            if (ends.empty()) return {};
            wish.sizeConfig[k] = {ends.front(), ends.back()};
        }
        const auto rule = Split(rules[i], '_');
        const auto count = rule.size() == 2 ? ParseInt(rule[1]) : std::nullopt;
        if (!count) return {};
        wish.highestClass = rule[0];
        wish.highestCount = std::max(*count, 0);
        wishes.push_back(std::move(wish));
    }
    return wishes.size() == kWishes ? wishes : std::vector<Wish>();
}

std::vector<int> ReadThresholds(const GameConfig& config) {
    const std::vector<int> exp = SplitInts(config.EXP_NEED_TO_GET_NEXT_ITEM, ',');
    // FindNext reads the first three thresholds, so a shorter list is replaced as a whole.
    return exp.size() >= 3 ? exp : SplitInts(GameConfig::BuiltIn().EXP_NEED_TO_GET_NEXT_ITEM, ',');
}

std::vector<std::string> ReadNames(const GameConfig& config) {
    std::vector<std::string> names;
    for (const std::string* list : {&config.PRESET_ITEMS_SMALL, &config.PRESET_ITEMS_MEDIUM, &config.PRESET_ITEMS_LARGE, &config.PRESET_ITEMS_HUGE})
        for (std::string_view name : SplitFilled(*list, ',')) names.emplace_back(name);
    return names;
}

// Makes one level and is then spent: the draft and the counters are filled by Make and not set
// back. The order is kept by reference, so it has to outlive the object.
class FirstLevel {
public:
    explicit FirstLevel(const LevelOrder& order)
        : order_(order), config_(order.config, true), dice_(order.seed), menu_(order.presets, ReadNames(order.config), order.level),
          expRequired_(ReadThresholds(order.config)) {}
    GeneratedLevel Make();

private:
    // The first four share their numbers with FoodSize, which lets Make and FindNext cast between
    // the two; a change to one order needs the same change in the other.
    enum class Step { Small, Medium, Large, Huge, Fill, Finish };

    void GenerateTile(GridSize size, int theme);
    void DrawWish();
    Step Spawn(FoodSize size);
    Step FindNext(FoodSize placed);
    Step SpawnAllItemRequired() const;
    Step FillMap();
    bool TryPlaceBlock(const PD& preset);
    void TakeItems(const PD& preset, FoodSize placed);
    // Counts different kinds, not pieces: ten pieces of one kind meet a need of 1 but not of 2.
    bool IsMet(FoodSize size) const { return need_[std::size_t(size)] <= int(objectives_[std::size_t(size)].size()); }
    std::vector<std::string> GetObjectiveHighestValue(std::vector<std::string> ids, int highest, int need);
    std::vector<std::string> ChooseObjectives();
    void GiveTheme(int theme);

    const LevelOrder& order_;
    GeneratorConfig config_;
    Dice dice_;
    PresetMenu menu_;
    std::vector<int> expRequired_;
    LevelDraft draft_;
    MapType currentMapType_ = MapType::Medium;
    Wish wish_;
    // need_ is how many kinds of each class are wanted, drawn in DrawWish; exp_ sums what the
    // placed presets give, with Huge left at 0.
    PerClass need_{}, exp_{};
    std::array<std::vector<std::string>, kClasses> objectives_;
    FoodSize target_ = FoodSize::Small;  // what smaller presets are placed for; Small: nothing
    int placeFalse_ = 0, tileFill_ = 0;
};

}  // namespace

GeneratedLevel GenerateLevelManager::GenerateLevel(const LevelOrder& order) { return FirstLevel(order).Make(); }

// Chance comes from dice_, seeded once, so the order of the draws is part of the result: one draw
// more or fewer changes what comes after it for the same seed.
GeneratedLevel FirstLevel::Make() {
    constexpr GridSize kMapSizes[] = {{26, 18}, {28, 20}, {30, 22}, {32, 24}};
    const int theme = dice_.Range(0, config_.themes);
    Log::Trace("Theme: " + std::to_string(theme));
    const int previous = order_.skill.previosMapType;
    currentMapType_ = GenerateLevel::GetNewMapType(order_.level, GenerateLevel::GetSkill(order_.skill), previous, true);
    Log::Trace("PreviosMap: " + std::string(NameOf(MapType(previous))));
    Log::Trace("MapType: " + std::string(NameOf(currentMapType_)));
    draft_.map->timer = float(config_.GetTimer(currentMapType_));

    const GridSize size = kMapSizes[std::size_t(currentMapType_)], area{size.width - 2, size.height - 2};
    GenerateTile(size, theme);
    draft_.SetCoinTiles(area);
    draft_.SetItemArea(Grid(area));
    // Taken before the first preset is placed, so the 3 by 3 middle stays free of them.
    draft_.itemGrid.PlaceCenterBlock({3, 3});

    DrawWish();
    Step step = Step::Small;
    while (step != Step::Finish) step = step == Step::Fill ? FillMap() : Spawn(FoodSize(int(step)));
    Log::Trace("Fill: " + ToText(float(tileFill_) / float(area.Area())));
    // Waits for the full board, since kinds are ranked by the pieces placed, and comes before
    // GiveTheme, since objectives_ holds the ids as the presets gave them.
    draft_.SetObjectives(ChooseObjectives());
    draft_.GenerateBomb(config_.GetBombs(currentMapType_), dice_);
    GiveTheme(theme);
    int uid = 0;
    // Numbered after GiveTheme has merged the lists, so that each number occurs once on the whole
    // board.
    for (auto& [id, items] : draft_.map->items)
        for (auto& item : items) item[1] = std::to_string(uid++);
    Log::Trace("LevelTime: " + ToText(draft_.map->timer));
    return {draft_.map, currentMapType_};
}

void FirstLevel::GenerateTile(GridSize size, int theme) {
    TileMap tiles(theme);
    // Both ends are included: width 26 gives x from -13 to 13, which is 27 columns.
    for (int x = -(size.width / 2); x <= size.width / 2; ++x)
        for (int z = -(size.height / 2); z <= size.height / 2; ++z) tiles.Put(x, z);
    tiles.Decorate(size, dice_);
    tiles.NormalizeTiles();
    draft_.map->mapTiles = tiles.DicTilesToData();
}

void FirstLevel::DrawWish() {
    // The ends are excluded: the second map type draws wish 5, 6, 7 or 8.
    constexpr std::pair<int, int> kWishesOf[] = {{0, 5}, {5, 9}, {9, 12}, {12, 15}};  // by map type
    std::vector<Wish> wishes = ReadWishes(order_.config);
    if (wishes.empty()) wishes = ReadWishes(GameConfig::BuiltIn());
    const auto [first, end] = kWishesOf[std::size_t(currentMapType_)];
    wish_ = wishes[std::size_t(dice_.Range(first, end))];
    for (int size = kClasses - 1; size >= 0; --size) {
        const auto [least, end] = wish_.sizeConfig[std::size_t(size)];
        // The end is excluded, and an empty range gives its least: {1, 3} draws 1 or 2, {2, 2}
        // gives 2.
        need_[std::size_t(size)] = dice_.Range(least, end);
    }
}

// --- The chain ------------------------------------------------------------------------------------

FirstLevel::Step FirstLevel::Spawn(FoodSize size) {
    const GridSize room = size < FoodSize::Large ? GridSize{2, 2} : GridSize{3, 3};
    constexpr GridSize kAnySize{64, 64};
    // Failures add up over all calls, and the sixth ends the search for good. Leaving the loop by
    // either test leads on to Finish, as FillMap asks for the same limit and for room of 3 by 3.
    while (placeFalse_ <= 5 && draft_.itemGrid.HasMinimumEmptySpace(room)) {
        const PD* preset = menu_.Pick(size, kAnySize, dice_);
        if (preset && TryPlaceBlock(*preset)) {
            TakeItems(*preset, size);
            return FindNext(size);
        }
        ++placeFalse_;
    }
    return Step::Fill;
}

bool FirstLevel::TryPlaceBlock(const PD& preset) {
    const GridSize area = draft_.itemGrid.Size();
    std::vector<GridBlock> places;
    for (int x = 0; x + preset.w <= area.width; ++x)
        for (int y = 0; y + preset.h <= area.height; ++y)
            if (GridBlock block{x, y, preset.Size()}; draft_.itemGrid.CanPlaceBlock(block)) places.push_back(block);
    // Has to come before OneOf, which would read the first element of an empty list.
    if (places.empty()) return false;
    draft_.Place(preset, dice_.OneOf(places));
    menu_.OnPlaced(preset.Size());
    tileFill_ += preset.Size().Area();
    return true;
}

// The kinds that may become objectives, and what the hole can grow on.
void FirstLevel::TakeItems(const PD& preset, FoodSize placed) {
    // A preset also counts for the classes below its own: a Large one can bring Small and Medium
    // kinds and their exp.
    for (int size = 0; size <= int(placed); ++size) {
        std::vector<std::string>& known = objectives_[std::size_t(size)];
        const auto isNew = [&](const std::string& id) {
            return std::ranges::find(known, id) == known.end() &&
                   std::ranges::find(config_.objectiveBlackList, id) == config_.objectiveBlackList.end();
        };
        for (const auto& [id, count] : preset.GetItemsWithFoodSize(FoodSize(size)))
            if (isNew(id)) known.push_back(id);
        if (size < int(FoodSize::Huge)) exp_[std::size_t(size)] += preset.GetPresetExp()[FoodSize(size)];
    }
}

FirstLevel::Step FirstLevel::FindNext(FoodSize placed) {
    using enum FoodSize;
    const auto next = [this](FoodSize size, FoodSize target = Small) {
        target_ = target;
        return Step(int(size));
    };
    // A target holds for one placement: it is cleared here, and stays so unless the branch taken
    // sets it again through next.
    const FoodSize target = std::exchange(target_, Small);
    bool isDone = true;
    // Only classes above the one just placed are looked at; a lack in that class or below is found
    // by SpawnAllItemRequired. After Huge the loop is empty, so the switch sees Large at most.
    for (int size = int(placed) + 1; size <= int(Huge); ++size) isDone = isDone && IsMet(FoodSize(size));
    if (isDone) return SpawnAllItemRequired();

    // Thresholds are met by sums from Small upward. With thresholds 10, 30 and 60 and exp 12, 10
    // and 0, a Medium preset is followed by Medium or Small with Large as target, because 22 is
    // short of 30.
    const int upToMedium = exp_[0] + exp_[1], upToLarge = upToMedium + exp_[2];
    const bool isReadyForHuge = upToLarge >= expRequired_[2];
    switch (placed) {
        case Small:
            if (exp_[0] < expRequired_[0]) return next(Small);
            if (target == Large && upToMedium >= expRequired_[1]) return next(Large);
            return target == Huge && isReadyForHuge ? next(Huge) : next(Medium);
        case Medium:
            if (upToMedium < expRequired_[1]) return next(dice_.Range(0, 2) == 0 ? Medium : Small, Large);
            return target == Huge && isReadyForHuge ? next(Huge) : next(Large);
        default:
            if (isReadyForHuge) return next(Huge);
            const int drawn = dice_.Range(0, 3);
            // One in three for each class. Large needs no target, since placing it leads back to
            // this branch anyway.
            return drawn == 0 ? next(Large) : next(drawn == 1 ? Medium : Small, Huge);
    }
}

FirstLevel::Step FirstLevel::SpawnAllItemRequired() const {
    // The largest class that lacks kinds comes first. Once nothing lacks, the answer is Fill,
    // which is also how FillMap gets its turn again after each preset it asked for.
    for (int size = kClasses - 1; size >= 0; --size)
        if (!IsMet(FoodSize(size))) return Step(size);
    return Step::Fill;
}

FirstLevel::Step FirstLevel::FillMap() {
    target_ = FoodSize::Small;
    const float filled = float(tileFill_) / float(draft_.itemGrid.Size().Area());
    // The negated comparison is also true for a percentage that is not a number, so filling ends
    // then as well.
    if (placeFalse_ > 5 || !draft_.itemGrid.HasMinimumEmptySpace({3, 3}) || !(filled <= order_.config.GENERATE_FILL_PERCENT))
        return Step::Finish;
    // Draws 1 to 6: Small has three chances in six, Medium two and Large one; Huge is not used for
    // filling.
    const int drawn = dice_.Range(1, 7);
    return drawn <= 3 ? Step::Small : drawn <= 5 ? Step::Medium : Step::Large;
}

// --- The end --------------------------------------------------------------------------------------

std::vector<std::string> FirstLevel::GetObjectiveHighestValue(std::vector<std::string> ids, int highest, int need) {
    if (need <= 0) return {};
    const auto countOf = [this](const std::string& id) { return draft_.map->items[id].size(); };
    if (highest != 0) std::ranges::stable_sort(ids, std::greater(), countOf);
    const std::size_t sorted = std::min(ids.size(), std::size_t(highest));
    for (std::size_t i = sorted; i < ids.size(); ++i) std::swap(ids[i], ids[std::size_t(dice_.Range(int(i), int(ids.size())))]);
    // With six kinds, highest 2 and need 4, the two most numerous stay and two others are drawn;
    // with highest 5 and need 3, all five stay.
    ids.resize(std::min(ids.size(), std::max(sorted, std::size_t(need))));
    return ids;
}

std::vector<std::string> FirstLevel::ChooseObjectives() {
    Log::Trace("Objective Select: " + wish_.highestClass + "_" + std::to_string(wish_.highestCount));
    std::vector<std::string> all;
    for (int size = 0; size < kClasses; ++size) {
        const std::string name(NameOf(FoodSize(size)));
        const auto ids = GetObjectiveHighestValue(objectives_[std::size_t(size)], name == wish_.highestClass ? wish_.highestCount : 0,
                                                  need_[std::size_t(size)]);
        Log::Trace(name + "Objective: " + std::to_string(ids.size()));
        all.insert(all.end(), ids.begin(), ids.end());
    }
    return all;
}

// Kinds that differ by their theme alone become one, and are asked for as one.
void FirstLevel::GiveTheme(int theme) {
    LevelMapData& map = *draft_.map;
    PlacedItems items;
    Dict<int> required;
    for (auto& [id, placed] : map.items) {
        const std::string themed = DataService::IsFood(id) ? DataService::ReplaceItemIdTheme(id, theme) : id;
        auto& list = items[themed];
        std::ranges::move(placed, std::back_inserter(list));
        // Zero only holds the place: a later kind may still join the list, so the counts are taken
        // after the loop. If kinds of 4 and 3 pieces merge and just one was asked for, the level
        // now asks for 7.
        if (map.itemRequire.Has(id)) required[themed] = 0;
    }
    for (auto& [id, count] : required) count = int(items.Find(id)->size());
    map.items = std::move(items);
    map.itemRequire = std::move(required);
}

}  // namespace talmo
