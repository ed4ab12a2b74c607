/*
 * Turns the remote configuration's texts into thresholds, step sizes and band tables, and finds
 * the band for a skill difference. The thresholds are read once and stay for the run of the app,
 * while the service is read again when the configuration record changes. Missing or unreadable
 * numbers fall back to defaults or to zero, so callers get usable values, and a difference without
 * a band gives a null row, which callers take as no relief.
 */
#include "gameplay/difficulty/level_custom_service.h"

#include "data/config/game_config.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/text/split.h"

namespace talmo {
namespace LevelCustomConfig {
namespace {

// The last two of the first text are sent along and not used.
const std::vector<int> kDefaults = {50, 2000, 4, 30, 2, 50, 50, 3, 35, 60};
// Places 0 to 6 come from the first text, 7 to 9 from the second.
constexpr std::size_t kInFirst = 7;

// The place is not checked and must be below the number of defaults.
int ValueAt(std::size_t place) {
    static const std::vector<int> values = Read(GameConfig::Now());
    return values[place];
}

}  // namespace

// If either text is empty, both keep their defaults. Otherwise each text counts by itself: one
// with too few entries is ignored whole, while a single bad entry keeps its own default. A second
// text of "5,x,7" gives 5, 35 and 7.
std::vector<int> Read(const GameConfig& config) {
    std::vector<int> values = kDefaults;
    if (config.LC_1_CONFIG.empty() || config.LC_2_CONFIG.empty()) return values;
    const auto take = [&](std::string_view text, std::size_t from, std::size_t to) {
        const auto entries = SplitFilled(text, ',');
        if (entries.size() < to - from) return;
        for (std::size_t i = from; i < to; ++i) values[i] = ParseInt(entries[i - from]).value_or(values[i]);
    };
    take(config.LC_1_CONFIG, 0, kInFirst);
    take(config.LC_2_CONFIG, kInFirst, values.size());
    return values;
}

int Case1LevelUnlock() { return ValueAt(0); }
int Case1RichCoin() { return ValueAt(1); }
int Case1RichBooster() { return ValueAt(2); }
int Case1LevelsCheckElo() { return ValueAt(3); }
int Case1LevelsNeedToStartIncrease() { return ValueAt(4); }
int Case2FailsNeedToStart() { return ValueAt(7); }
int Case2IncreasePercentage() { return ValueAt(8); }
int Case2TimeBonus() { return ValueAt(9); }

}  // namespace LevelCustomConfig

std::optional<LevelCustomInfo> LevelCustomParams::InfoOf(bool isRich) const {
    // Both lists must be complete, even though one is used; a row that fails this gives no relief
    // to either kind of player.
    if (customParams.size() < 2 || customParams[0].size() < 5 || customParams[1].size() < 5) return std::nullopt;
    // The bool is the index: list 0 is for the others, list 1 for the rich.
    const std::vector<int>& numbers = customParams[isRich];
    return LevelCustomInfo{numbers[0], numbers[1], numbers[2], numbers[3], numbers[4]};
}

LevelCustomV2Config LevelCustomV2Config::Read(std::string_view text) {
    const auto entries = SplitFilled(text, ',');
    // All zero means that no config point moves a value, as a step of size 0 changes nothing.
    if (entries.size() < 3) return {};
    const auto number = [&](int place) { return ParseInt(entries[std::size_t(place)]).value_or(0); };
    return {number(0), number(1), number(2)};
}

// --- The service ----------------------------------------------------------------------------------

namespace {

BandTable ReadTable(const std::string& text) {
    BandTable table;
    // An error is logged and not passed on. In an empty table no band is found, so the level stays
    // as it is.
    if (JsonError error = Json::Read(text, table)) Log::Error("A difficulty table does not read: " + error.Text());
    return table;
}

}  // namespace

LevelCustomService LevelCustomService::Read(const GameConfig& config) {
    LevelCustomService service;
    service.version = config.LEVEL_CUSTOM_VER;
    if (service.version != 2) {
        service.params = ReadTable(config.LEVEL_CUSTOM_CONFIG);
        return service;
    }
    service.normal = ReadTable(config.LEVEL_CUSTOM_CONFIG_V2_NORM);
    service.hard = ReadTable(config.LEVEL_CUSTOM_CONFIG_V2_HARD);
    service.v2ConfigNormal = LevelCustomV2Config::Read(config.LC_V2_NORM_CONFIG);
    service.v2ConfigHard = LevelCustomV2Config::Read(config.LC_V2_HARD_CONFIG);
    LevelCustomV2Config& bound = service.v2ConfigUpperBound = LevelCustomV2Config::Read(config.LC_V2_UPPER_BOUND_VALUES);
    // A text that is too short reads as zeros, and a bound of 0 would press the relief down to
    // nothing; hence these stand-by values.
    if (bound.baseAmountOffset <= 0) bound.baseAmountOffset = 4;
    if (bound.basePercentageOffset <= 0) bound.basePercentageOffset = 50;
    if (bound.baseBonusTimeOffset <= 0) bound.baseBonusTimeOffset = 120;
    service.blockPerfectWinStreak = config.LC_V2_BLOCK_WS;
    return service;
}

// Each fetch brings a new configuration record, and the old ones are kept: its address tells whether it changed.
const LevelCustomService& LevelCustomService::Current() {
    static const GameConfig* readFrom = nullptr;
    static LevelCustomService service;
    const GameConfig& config = GameConfig::Now();
    // The first call compares with null and so always reads. A later read overwrites the same
    // object: the returned reference then shows new values, and row pointers taken from its tables
    // no longer hold.
    if (std::exchange(readFrom, &config) != &config) service = Read(config);
    return service;
}

const LevelCustomParams* LevelCustomService::GetLevelCustomParamsInList(int eloDif, const BandTable& table) {
    // Takes the first row that fits, so the table must run from the highest elo to the lowest.
    // With rows 200, 100 and 0, a difference of 150 finds the row of 100, and -5 finds none.
    const auto row = std::ranges::find_if(table, [&](const LevelCustomParams& row) { return row.elo <= eloDif; });
    return row == table.end() ? nullptr : &*row;
}

int LevelCustomService::GetEloDifMinCap(bool isNormal, int eloDif) const {
    const LevelCustomParams* row = GetLevelCustomParamsInList(eloDif, TableOf(isNormal));
    // Differences within one band give the same number: with rows 200, 100 and 0, both 150 and 199
    // give 100. Without a band it is 0.
    return row ? row->elo : 0;
}

}  // namespace talmo
