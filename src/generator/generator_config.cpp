/*
 * Turns the texts of the game configuration into typed tables once, in the constructor, and
 * afterwards answers lookups by level, map type and food size from them. The parsers throw on
 * malformed text, and Read then parses the built-in text for the same key instead. Gaps, hole
 * sizes and positions have their own way to cope and do not pass through Read. Several lookups use
 * the enum value as an index, so the order of entries in those texts matters.
 */
#include "generator/generator_config.h"

#include <cmath>
#include <limits>

#include "data/config/game_config.h"
#include "engine/core/log.h"
#include "foundation/codec/json_float_list_parser.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

constexpr GridSize kSmallestMap{10, 10}, kLargestMap{64, 64};  // beyond them no phone would play it

int Int(std::string_view text) {
    if (auto number = ParseInt(text)) return *number;
    throw FormatError("'" + std::string(text) + "' is no number");
}

// A count of 0 accepts any number of pieces. With a count of 2, "3x4x5" split at 'x' throws.
std::vector<int> Ints(std::string_view text, char separator, std::size_t count = 0) {
    std::vector<int> numbers;
    for (std::string_view piece : Split(text, separator)) numbers.push_back(Int(piece));
    if (count != 0 && numbers.size() != count) throw FormatError("'" + std::string(text) + "' holds too few or too many");
    return numbers;
}

template <class Parse>
auto ParseEach(std::string_view text, char separator, Parse parse) {
    // The call inside decltype is never run; it only gives the element type.
    std::vector<decltype(parse(text))> list;
    for (std::string_view piece : Split(text, separator)) list.push_back(parse(piece));
    return list;
}

// What the key says, or else what it would without the remote service.
template <class Parse>
auto Read(const GameConfig& config, std::string GameConfig::*key, Parse parse) {
    try {
        return parse(config.*key);
    } catch (const std::exception& error) {
        Log::Error("Config Error: " + std::string(error.what()));
        // This second parse is not guarded, so an exception from it leaves the constructor. The
        // built-in texts have to parse.
        return parse(GameConfig::BuiltIn().*key);
    }
}

template <class T>
const T& EntryOrLast(const std::vector<T>& list, int place) {
    // A place past the end gives the last entry: place 5 in a list of 3 reads index 2. The list
    // must not be empty, because size() - 1 would then wrap to a huge index.
    return list[std::min(std::size_t(place), list.size() - 1)];
}

GridSize Between(GridSize lowest, GridSize size, GridSize highest) {
    return {std::clamp(size.width, lowest.width, highest.width), std::clamp(size.height, lowest.height, highest.height)};
}

// Out-of-range numbers move to the nearest type, so 7 reads as 3, while text that is no number
// throws.
MapType ParseMapType(std::string_view text) { return MapType(std::clamp(Int(text), 0, 3)); }

}  // namespace

// --- Texts ----------------------------------------------------------------------------------------

LevelRange GeneratorConfig::ParseLevelRange(std::string_view text) {
    const std::vector<int> ends = Ints(text, '-');
    // "10-20" gives both ends, and "50" alone runs from 50 without an upper end. Lookups through
    // HoldsAbove leave out the lower end, so "0-10" and "10-20" can stand side by side with level
    // 10 only in the first.
    return {ends[0], ends.size() > 1 ? ends[1] : std::numeric_limits<int>::max()};
}

GridSize GeneratorConfig::ParseSize(std::string_view text) {
    const std::vector<int> sides = Ints(text, 'x', 2);
    return {sides[0], sides[1]};
}

// Records are split at '/', each a range, '_' and entries split at '#'. In
// "0-10_1|20x30|18x28|0,2" the fields are the map type, the map size, the item size and the food
// sizes. Each entry becomes a row of its own, in text order, which counts because GetMapConfig
// takes the first match.
std::vector<MapGenerateDataConfig> GeneratorConfig::ParseLevelConfig(std::string_view text) {
    std::vector<MapGenerateDataConfig> rows;
    for (std::string_view record : Split(text, '/')) {
        const auto parts = Split(record, '_');
        if (parts.size() != 2) throw FormatError("a map pool record has a range and its entries");
        for (std::string_view entry : Split(parts[1], '#')) {
            const auto fields = Split(entry, '|');
            if (fields.size() != 4) throw FormatError("a map pool entry has four fields");
            MapGenerateDataConfig row;
            row.levelRange = ParseLevelRange(parts[0]);
            row.mapType = ParseMapType(fields[0]);
            row.tileMapSize = Between(kSmallestMap, ParseSize(fields[1]), kLargestMap);
            // Items keep off the outermost tiles, where the hole can't go around them.
            row.itemSize = Between({3, 3}, ParseSize(fields[2]), {row.tileMapSize.width - 2, row.tileMapSize.height - 2});
            for (int size : Ints(fields[3], ','))
                if (size >= 0 && size <= int(FoodSize::XXXXL)) row.presetPool.push_back(FoodSize(size));
            rows.push_back(std::move(row));
        }
    }
    return rows;
}

// A record is a range followed by '_' parts, each a map type and then any number of rows after
// '|'. "0-10_1|3,2,20|4,1,10" gives two rows for type 1, the first with quantities 3 and 2 and a
// fill of 20 percent.
std::vector<PresetConfig> GeneratorConfig::ParsePresetConfig(std::string_view text) {
    std::vector<PresetConfig> rows;
    for (std::string_view record : Split(text, '#')) {
        const auto parts = Split(record, '_');
        for (std::size_t part = 1; part < parts.size(); ++part) {
            const auto fields = Split(parts[part], '|');
            for (std::size_t row = 1; row < fields.size(); ++row) {
                std::vector<int> numbers = Ints(fields[row], ',');
                const int fillPercent = numbers.back();
                // The last number is the fill percentage and must go before the rest is moved into
                // the quantities, or it would count as one more class.
                numbers.pop_back();
                rows.push_back({ParseLevelRange(parts[0]), ParseMapType(fields[0]), std::move(numbers), fillPercent});
            }
        }
    }
    return rows;
}

GapsConfig GeneratorConfig::ParseGaps(std::string_view text) {
    try {
        const auto parts = Split(text, '|');
        if (parts.size() != 2) return {};
        const auto sizes = Split(parts[1], '_');
        if (sizes.size() != 2) return {};
        // From "1_4|2x2_5x5" the 4 and both sizes are kept; the 1 only has to be a number.
        const GapsConfig gaps{Ints(parts[0], '_', 2)[1], ParseSize(sizes[0]), ParseSize(sizes[1])};
        // Both sides of the smallest gap must be positive, and the largest must cover the smallest
        // and stay within the largest map. Anything else gives the default GapsConfig, as
        // unreadable text does.
        const bool isSound = gaps.smallest.width > 0 && gaps.smallest.height > 0 && gaps.largest.Fits(gaps.smallest) &&
                             kLargestMap.Fits(gaps.largest);
        return isSound ? gaps : GapsConfig();
    } catch (const FormatError&) {
        return {};
    }
}

std::array<int, 8> GeneratorConfig::ParseFoodSizeConfig(std::string_view text) {
    constexpr std::array DEFAULT_ZADU_SIZES = {2, 4, 6, 8, 10, 11, 12, 13};
    std::array<int, 8> levels = DEFAULT_ZADU_SIZES;
    const auto entries = Split(text, ',');
    bool reads = false;
    for (std::size_t size = 0; size < std::min(entries.size(), levels.size()); ++size) {
        const auto level = ParseInt(entries[size]);
        // A bad entry keeps the default at its own place and does not shift the others: "3,x,7"
        // gives 3, 4, 7, then 8 and so on. Entries past the eighth are ignored.
        if (!level || *level < 0 || *level > 1000) continue;
        levels[size] = *level;
        reads = true;
    }
    if (!reads) Log::Warning("Using default hole sizes due to config error");
    return levels;
}

std::vector<GeneratorConfig::PositionWeights> GeneratorConfig::ParsePositions(std::string_view text) {
    return ParseEach(text, '#', [](std::string_view record) {
        const auto fields = Split(record, '|');
        PositionWeights weights{ParseLevelRange(fields[0]), {}};
        for (std::size_t i = 1; i < fields.size(); ++i) {
            std::array<int, 3>& triple = weights.byClass.emplace_back();
            const auto numbers = Split(fields[i], ',');
            if (numbers.size() != triple.size()) throw FormatError("three weights are needed");
            // The upper limit keeps the sum of three weights in GetPositionType far from
            // overflowing an int.
            for (std::size_t k = 0; k < triple.size(); ++k) triple[k] = std::clamp(Int(Trim(numbers[k])), 0, 1'000'000);
        }
        return weights;
    });
}

// "25,6,50,1_3" reads as a chance of 0.25, at most 6 bombs, a preset share of 0.5 and 1 to 3 bombs
// in a preset.
std::vector<BombConfig> GeneratorConfig::ParseBombConfig(std::string_view text) {
    auto records = ParseEach(text, '|', [](std::string_view record) {
        const auto fields = Split(record, ',');
        if (fields.size() != 4) throw FormatError("bombs have four fields");
        const std::vector<int> perPreset = Ints(fields[3], '_', 2);
        BombConfig bombs;
        bombs.chance = float(Int(fields[0])) / 100;
        bombs.most = Int(fields[1]);
        bombs.presetShare = float(Int(fields[2])) / 100;
        bombs.fewestInPreset = std::clamp(perPreset[0], 0, 100);
        bombs.mostInPreset = std::clamp(perPreset[1], 0, 100);
        return bombs;
    });
    // GetBombs would quietly reuse the last record for a missing map type. Throwing makes Read
    // take the built-in text instead.
    if (records.size() < 4) throw FormatError("bombs have a record for each kind of map");
    return records;
}

// --- All of them ----------------------------------------------------------------------------------

GeneratorConfig::GeneratorConfig(const GameConfig& config, bool isFirstVersion)
    : themes(config.maxTheme),
      fillsUp(config.GENERATE_FILL_FULL),
      gaps(ParseGaps(config.GENERATE_LEVEL_MAP_ZADU)),
      zaduSizeWithType(ParseFoodSizeConfig(config.FOOD_SIZE_CONVERT)),
      mapPool_(Read(config, &GameConfig::GENERATE_LEVEL_MAP_POOL_CONFIG, &ParseLevelConfig)),
      presetRows_(Read(config, &GameConfig::GENERATE_LEVEL_MAP_OBJECTIVE_CONFIG, &ParsePresetConfig)),
      builtInPresetRows_(ParsePresetConfig(GameConfig::BuiltIn().GENERATE_LEVEL_MAP_OBJECTIVE_CONFIG)),
      bombs_(Read(config, isFirstVersion ? &GameConfig::LEVEL_GENERATE_BOMB_CONFIG : &GameConfig::GENERATE_LEVEL_BOMB_CONFIG,
                  &ParseBombConfig)),
      minutes_{config.GENERATE_LEVEL_EASY_TIME, config.GENERATE_LEVEL_MEDIUM_TIME, config.GENERATE_LEVEL_HARD_TIME,
               config.GENERATE_LEVEL_VERY_HARD_TIME} {
    try {
        // Assigned only after the whole text has parsed, so a failure leaves the list empty, never
        // half filled.
        positions_ = ParsePositions(config.OBJECTIVE_POSITION);
    } catch (const std::exception&) {
        // Every distance is as likely then.
    }
    const auto sizes = [](std::string_view text) {
        return ParseEach(text, ',', [](std::string_view size) { return Between({1, 1}, ParseSize(size), kLargestMap); });
    };
    largest_ = Read(config, &GameConfig::PRESET_MAX_SIZE, sizes);
    smallest_ = Read(config, &GameConfig::PRESET_MIN_SIZE, sizes);
    for (std::string_view id : SplitFilled(config.OBJECTIVE_BLACK_LIST_KEY, '_')) objectiveBlackList.emplace_back(id);
    for (std::string_view ring : Split(config.TYPE_OF_POSITION, ',')) {
        const std::vector<int> ends = SplitInts(ring, '-');
        // An empty piece still adds a default ring, so that the rings after it keep the index of
        // their PositionType. "3-8" is bounded on both sides, "9" has no outer end.
        if (ends.empty()) rings_.push_back({});
        else rings_.push_back({ends[0], ends.size() > 1 ? std::optional(ends[1]) : std::nullopt});
    }
    for (std::string_view cap : Split(config.OBJECTIVE_QUANTITY_CAP, ',')) {
        const std::vector<int> ends = SplitInts(cap, '-');
        // A cap without exactly two numbers becomes 200 to 300, which GetObjectiveTarget turns
        // into 250.
        quantityCaps_.push_back(ends.size() == 2 ? std::pair(ends[0], ends[1]) : std::pair(200, 300));
    }
}

MapGenerateDataConfig GeneratorConfig::GetMapConfig(int level, MapType type) const {
    for (const MapGenerateDataConfig& row : mapPool_)
        if (row.levelRange.HoldsAbove(level) && row.mapType == type) return row;
    using enum FoodSize;
    return {{0, std::numeric_limits<int>::max()}, MapType::Easy, {26, 18}, {23, 15}, {Small, Medium, Large, Huge}};
}

std::vector<PresetConfig> GeneratorConfig::GetPresetConfigs(int level, MapType type) const {
    // The rows are not merged: one matching row from the configuration hides all built-in ones. If
    // neither list matches, a single row asking for one preset of the first class is returned, so
    // the result is never empty.
    for (const auto* rows : {&presetRows_, &builtInPresetRows_}) {
        std::vector<PresetConfig> matching;
        std::ranges::copy_if(*rows, std::back_inserter(matching), [&](const PresetConfig& row) {
            return row.levelRange.HoldsAbove(level) && row.mapType == type;
        });
        if (!matching.empty()) return matching;
    }
    return {PresetConfig{.presetQuantity = {1}}};
}

int GeneratorConfig::GetTimer(MapType type) const {
    const float minutes = minutes_[std::size_t(type)];
    // 2.5 minutes give 150 seconds. Zero, negative, NaN and anything above 60 minutes give 180.
    return minutes > 0 && minutes <= 60 ? int(std::nearbyint(minutes * 60)) : 180;
}

PositionType GeneratorConfig::GetPositionType(int level, FoodSize size, Dice& dice) const {
    // The lower end of the range counts here, unlike in the map and preset lookups. The first
    // record that holds the level wins.
    const auto record = std::ranges::find_if(positions_, [&](const auto& weights) { return weights.levelRange.Holds(level); });
    if (record == positions_.end() || record->byClass.size() <= std::size_t(size)) return PositionType(dice.Range(0, 3));
    const std::array<int, 3>& weights = record->byClass[std::size_t(size)];
    // The draw is compared with each weight in turn, less the weights already passed. With weights
    // 5, 3, 2 and 7 drawn, 5 is too small, 2 remain, and 3 covers them, so the result is Medium.
    int drawn = dice.Range(0, weights[0] + weights[1] + weights[2] + 1);
    for (int type = 0; type < 2; ++type) {
        if (weights[std::size_t(type)] >= drawn) return PositionType(type);
        drawn -= weights[std::size_t(type)];
    }
    return PositionType::Far;
}

// This and the next three share the rule of the last entry: with only two rings in the text, Far
// gets the second.
Ring GeneratorConfig::GetPostionRange(PositionType type) const { return EntryOrLast(rings_, int(type)); }
GridSize GeneratorConfig::GetMaxSizeOfPreset(FoodSize size) const { return EntryOrLast(largest_, int(size)); }
GridSize GeneratorConfig::GetMinSizeOfPreset(FoodSize size) const { return EntryOrLast(smallest_, int(size)); }
const BombConfig& GeneratorConfig::GetBombs(MapType type) const { return EntryOrLast(bombs_, int(type)); }

int GeneratorConfig::GetObjectiveTarget(MapType type) const {
    const auto [low, high] = EntryOrLast(quantityCaps_, int(type));
    // Widened before adding, so that two large caps cannot overflow an int.
    return int(std::abs(std::int64_t(low) + high) / 2);
}

}  // namespace talmo
