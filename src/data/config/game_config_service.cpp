/*
 * Answers questions about the configuration by reading GameConfig::Now() and splitting its texts
 * at the call, so a new configuration counts from the next call on. The theme replacements and the
 * treasure hunt handler are the exception: they are built at first use and stay for the run. The
 * coin bonus of a level comes from its type, and the type depends on whether the level is a coin
 * map. Pieces that can't be read are skipped or replaced by a fallback instead of raising an
 * error.
 */
#include "data/config/game_config_service.h"

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/ids/data_service.h"
#include "engine/core/time.h"
#include "foundation/common/core_extensions.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"

namespace talmo {

DESCRIBE(ConfigObjectProps)

namespace {

// A piece that is no number repeats the one before it, the first one counts as 0.
std::vector<int> RepeatingInts(std::string_view text, char separator) {
    // "0_8_x_38" gives 0, 8, 8, 38: the list keeps its length, so later entries stay at their
    // places.
    std::vector<int> numbers;
    for (std::string_view piece : Split(text, separator))
        numbers.push_back(ParseInt(piece).value_or(numbers.empty() ? 0 : numbers.back()));
    return numbers;
}

bool Contains(const std::vector<int>& numbers, int number) {
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

// Every `gap` levels from `start` on; a gap of 0 or less switches the rule off.
bool IsEvery(int gap, int start, int level) { return gap > 0 && level >= start && (level - start) % gap == 0; }

}  // namespace

namespace GameConfigService {

// --- Plain keys and unlock checks

int ExclusiveValue() { return GameConfig::Now().EXCLUSIVE_VALUE; }
int GetBoosterCoinPrice() { return GameConfig::Now().BOOSTER_PRICE; }
int GetBoosterCoinPriceX3() { return GameConfig::Now().BOOSTER_PRICE_X3; }
int GetLightningPowerExp() {
    // The local value wins once a ConfigObjectProps instance has been created.
    return ConfigObjectProps::UseLocalConfig ? ConfigObjectProps::LightningExp : GameConfig::Now().LIGHTNING_POWER_EXP;
}
int GetChronoPowerSeconds() { return GameConfig::Now().CHRONO_POWER_SECONDS; }
int WinStreakUnlockLevel() { return GameConfig::Now().LEVEL_UNLOCK_WIN_STREAK; }
bool IsRatePopupUnlocked(int level) { return level >= GameConfig::Now().RATE_POPUP_LEVEL_UNLOCK; }
bool IsRatePopupCheat1To4Stars() { return GameConfig::Now().RATE_POPUP_CHEAT_1TO4; }
std::optional<RewardData> HasRatePopupReward() {
    const int coins = GameConfig::Now().RATE_POPUP_REWARD_COIN;
    return coins > 0 ? std::optional(RewardData(RewardItemType::Coin, coins)) : std::nullopt;
}

// --- Stars

StarConfigPair GetStarPair(float timeLeftPercent) {
    // The last pair that fits wins, so kStarPairs has to run from the lowest percentage to the
    // highest. If none fits, the default-constructed pair is returned.
    StarConfigPair best;
    for (const StarConfigPair& pair : kStarPairs)
        if (float(pair.timeLeftPercent) <= timeLeftPercent) best = pair;
    return best;
}

// --- Boosters

std::optional<int> BoosterDuration(Booster_PowerUp_Type type) {
    if (!ItemConfig::IsBoosterInGame(RewardItemType(type))) return std::nullopt;
    // These seconds stand if the text doesn't name the booster or gives it no positive number.
    int seconds = type == Booster_PowerUp_Type::Compass ? 15 : 10;
    for (std::string_view piece : SplitFilled(GameConfig::Now().BOOSTER_DURATION_CONFIG, ',')) {
        const auto parts = SplitFilled(piece, ':');
        const int wanted = parts.size() >= 2 ? ParseInt(parts[1]).value_or(0) : 0;
        // The trim is needed because the list has blanks after its commas. If a name occurs twice,
        // the later entry wins.
        if (wanted > 0 && Trim(parts[0]) == NameOf(type)) seconds = wanted;
    }
    return seconds;
}

int GetBoosterSellNum() { return ParseInt(Split(GameConfig::Now().BOOSTER_NUM_PRICE, '_')[0]).value_or(3); }

int GetBoosterCoinPriceXn() {
    const auto pieces = Split(GameConfig::Now().BOOSTER_NUM_PRICE, '_');
    // A count without a price, such as "5", leaves this empty and the price of three is used.
    const auto price = pieces.size() > 1 ? ParseInt(pieces[1]) : std::nullopt;
    return price.value_or(GetBoosterCoinPriceX3());
}

// --- Levels

LevelType GetLevelType(int level) {
    const GameConfig& config = GameConfig::Now();
    // Asked first, so a coin map is normal even if a list names its level.
    if (config.BONUS_COIN_MAP_OVERRIDE_LEVEL_TYPE && IsBonusCoinLevel(level)) return LevelType::Normal;
    if (level < config.START_HANDLE_LEVEL_TYPE) return LevelType::Normal;
    // Lists go before gaps: a level 30 in the hard list is hard, although the super hard gap would
    // hit it too. Within both kinds super hard is asked first, because with the default gaps every
    // super hard level also fits the hard rule.
    if (Contains(SplitInts(config.SUPER_HARD_LEVEL_LIST, ','), level)) return LevelType::SuperHard;
    if (Contains(SplitInts(config.HARD_LEVEL_LIST, ','), level)) return LevelType::Hard;
    if (IsEvery(config.SUPER_HARD_LEVEL_GAP, config.SUPER_HARD_LEVEL_START, level)) return LevelType::SuperHard;
    if (IsEvery(config.HARD_LEVEL_GAP, config.HARD_LEVEL_START, level)) return LevelType::Hard;
    return LevelType::Normal;
}

bool IsBonusCoinLevel(int level) {
    const int gap = GameConfig::Now().COIN_MAP_GAP;
    // The fallback of 20 also prevents a division by zero. Level 0 counts as a coin map, since 0
    // leaves no remainder.
    return level % (gap > 0 ? gap : 20) == 0 || Contains(CoinMapLevelList(), level);
}

std::vector<int> CoinMapLevelList() { return SplitInts(GameConfig::Now().COIN_MAP_LEVEL_LIST, ','); }

int GetCoinBonusByLevel(int level) { return GetCoinBonusByLevelType(GetLevelType(level)); }

int GetCoinBonusByLevelType(LevelType type) {
    const auto coins = Split(GameConfig::Now().REWARD_CLEAR_LEVEL, '_');
    const std::size_t place = std::size_t(type);
    // With "10_15_20" the place 1 earns 15 and the place 3 earns 0.
    return place < coins.size() ? ParseInt(coins[place]).value_or(0) : 0;
}

// --- Themes

std::vector<int> UnlockThemeLevelList() { return RepeatingInts(GameConfig::Now().LEVEL_UNLOCK_THEME, '_'); }

int GetDownloadNextTheme(int currentLevel) {
    const auto levels = UnlockThemeLevelList();
    // Takes the first larger entry, so the list must rise. With "0_8_23_38_58", level 10 finds 23
    // at index 2 and the answer is 3, counted from 1. From level 58 on nothing is left and the
    // answer is 0.
    const auto next = std::find_if(levels.begin(), levels.end(), [=](int level) { return level > currentLevel; });
    return next == levels.end() ? 0 : int(next - levels.begin()) + 1;
}

bool GetTileMapThemeOverrideInfo(TileThemeOverride& info) {
    info = {};
    const auto pieces = SplitFilled(GameConfig::Now().TILE_OVERRIDE_CONFIG, '_');  // "null" has one piece
    if (pieces.size() < 3) return false;
    const auto theme = ParseInt(pieces[0]), first = ParseInt(pieces[1]), last = ParseInt(pieces[2]);
    // Filled even when a piece is no number: "4_x_9" leaves 4, 0, 9 and returns false. Callers
    // must go by the result and not by the contents.
    info = {theme.value_or(0), first.value_or(0), last.value_or(0)};
    return theme && first && last;
}

namespace {
using ThemeMap = std::map<int, int>;

ThemeMap ReadReplacements(std::string_view text) {
    ThemeMap themes;
    for (std::string_view piece : SplitFilled(text, ',')) {
        const auto parts = SplitFilled(piece, '>');
        const auto from = parts.size() >= 2 ? ParseInt(parts[0]) : std::nullopt;
        const auto to = parts.size() >= 2 ? ParseInt(parts[1]) : std::nullopt;
        // Incomplete pairs are dropped, and for a theme listed twice the later pair holds.
        if (from && to) themes[*from] = *to;
    }
    return themes;
}

// Looks up once and doesn't follow chains: with "1>2,2>3" theme 1 becomes 2, not 3.
int Replace(const ThemeMap& themes, int theme) {
    const auto found = themes.find(theme);
    return found == themes.end() ? theme : found->second;
}
}  // namespace

// A test's themes hold for the whole run, whatever is fetched later.
int GetItemThemeAbReplace(int theme) {
    static const ThemeMap themes = ReadReplacements(GameConfig::Now().AB_TEST_REPLACE_ITEM);
    return Replace(themes, theme);
}
int GetTileThemeAbReplace(int theme) {
    static const ThemeMap themes = ReadReplacements(GameConfig::Now().AB_TEST_REPLACE_TILE);
    return Replace(themes, theme);
}
std::string GetItemThemeAbReplace(std::string_view itemId) {
    bool ok = false;
    const int theme = DataService::GetItemThemeInt(itemId, ok);
    // An id without a readable theme comes back unchanged.
    return ok ? DataService::ReplaceItemIdTheme(itemId, GetItemThemeAbReplace(theme)) : std::string(itemId);
}

const talmo::TreasureHuntConfigHandler& TreasureHuntConfigHandler() {
    // Built from the configuration in force at the first call; later fetches don't reach it.
    static const talmo::TreasureHuntConfigHandler handler(
        GameConfig::Now().TREASURE_HUNT_UNLOCK_LEVEL, GameConfig::Now().TREASURE_HUNT_ITEM_PROPS, GameConfig::Now().TREASURE_HUNT_EXP_LIST);
    return handler;
}

}  // namespace GameConfigService

// --- Treasure hunt

TreasureHuntConfigHandler::TreasureHuntConfigHandler(int unlockLevel, std::string_view props,
                                                     std::string_view expList)
    : UnlockLevel(unlockLevel), ExpList(RepeatingInts(expList, ',')) {
    const auto pieces = SplitFilled(props, '|');
    auto readRange = [&](std::size_t place, int& min, int& max) {
        const auto ends = place < pieces.size() ? SplitFilled(pieces[place], ',') : std::vector<std::string_view>();
        // A range that is absent or has one end leaves the members at their initial values. An end
        // that is no number does so for itself alone.
        if (ends.size() < 2) return;
        min = ParseInt(ends[0]).value_or(min);
        max = ParseInt(ends[1]).value_or(max);
    };
    readRange(0, ItemAmountMin, ItemAmountMax);
    readRange(1, ItemScaleMin, ItemScaleMax);
    if (pieces.size() > 2) DurationHours = ParseInt(pieces[2]).value_or(0);
}

// "3,5" asks for Range(3, 6), while the scale below passes its upper end as it is.
int TreasureHuntConfigHandler::GetRandomAmount() const { return Random::Range(ItemAmountMin, ItemAmountMax + 1); }

float TreasureHuntConfigHandler::GetRandomScale(int precision) const {
    return CoreExtensions::Round(Random::Range(float(ItemScaleMin), float(ItemScaleMax)), precision);
}

int TreasureHuntConfigHandler::GetExp(int level) const {
    // Levels past the end get the last number, and negative ones get 0 before the conversion to an
    // unsigned index. The list needs at least one entry, as its size less one is the limit.
    return level < 0 ? 0 : ExpList[std::min<std::size_t>(level, ExpList.size() - 1)];
}

void ConfigObjectProps::OnCreate() {
    SingletonDontDestroy::OnCreate();
    // A duplicate leaves here, before it can overwrite the shared values of the first instance.
    if (!IsInstance()) return;
    UseLocalConfig = true;
    LightningExp = lightningExp;
}

}  // namespace talmo
