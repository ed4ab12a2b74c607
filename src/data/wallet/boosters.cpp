/*
 * Keeps the player's boosters: their counts, their unlimited use and the state of their tutorials.
 * One table ties each type to its fields in the game record, and the methods look up the row and
 * work on those fields. Changes of a count log first, then write the count and raise the change
 * event, and save to the server last, if asked to. A tutorial moves from 0 to 1 when its reward is
 * given and to 2 when it is done. A type without a row changes nothing.
 */
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

namespace CurrencyManager = Constant::CurrencyManager;
using Booster = Booster_PowerUp_Type;

namespace {

// With the field as a template argument, each one gets a function of the same plain type, which
// the table can hold. The reference it returns serves for reading and for writing.
template <int BoosterData::*value>
int& InLevel(GameData& game) { return game.boosterData.*value; }
template <int PreBoosterData::*value>
int& PreLevel(GameData& game) { return game.preBoosterData.*value; }

// Rows without unlimited use leave the last two members at their defaults; the null unlimitedUntil
// is what the time methods check.
struct BoosterRow {
    Booster type;
    int& (*count)(GameData& game);
    int& (*tutorial)(GameData& game);
    std::string_view logItem;
    std::string PreBoosterData::*unlimitedUntil = nullptr;
    std::string_view unlimitedLogItem = {};
};

// In the order in which tutorials hand them out.
const BoosterRow kBoosters[] = {
    {Booster::SizeUp, InLevel<&BoosterData::sizeUp>, InLevel<&BoosterData::sizeUpTUTComplete>,
     CurrencyManager::SizeUpBooster},
    {Booster::Magnet, InLevel<&BoosterData::magnet>, InLevel<&BoosterData::magnetTUTComplete>,
     CurrencyManager::MagnetBooster},
    {Booster::Compass, InLevel<&BoosterData::compass>, InLevel<&BoosterData::compassTUTComplete>,
     CurrencyManager::CompassBooster},
    {Booster::Freeze, InLevel<&BoosterData::freeze>, InLevel<&BoosterData::freezeTUTComplete>,
     CurrencyManager::FreezeBooster},
    {Booster::SpeedUp, InLevel<&BoosterData::speedUp>, InLevel<&BoosterData::speedUpTUTComplete>,
     CurrencyManager::SpeedUpBooster},
    {Booster::Lightning, PreLevel<&PreBoosterData::lighting>, PreLevel<&PreBoosterData::lightingTUTComplete>,
     CurrencyManager::LightningBooster, &PreBoosterData::lightingTime, CurrencyManager::LightningUnlimitedBooster},
    {Booster::Chrono, PreLevel<&PreBoosterData::chrono>, PreLevel<&PreBoosterData::chronoTUTComplete>,
     CurrencyManager::ChronoBooster, &PreBoosterData::chronoTime, CurrencyManager::ChronoUnlimitedBooster},
};

// Null for a type that has no row, so callers check before use. The row lives in a static table
// and its address stays valid.
const BoosterRow* RowOf(Booster type) {
    for (const BoosterRow& row : kBoosters)
        if (row.type == type) return &row;
    return nullptr;
}

// Lightning and Chrono belong to preBoosterData and have their own list of tutorial amounts; the
// others belong to boosterData.
bool IsInGame(Booster type) { return type != Booster::Lightning && type != Booster::Chrono; }

}  // namespace

int DataManager::GetBoosterQuantityByType(Booster type) const {
    const BoosterRow* row = RowOf(type);
    // The row's function takes a GameData that can be changed, even though it is only read here.
    return row ? row->count(*record_.gameData) : 0;
}

void DataManager::SetBoosterQuantityByType(Booster type, int count) {
    const BoosterRow* row = RowOf(type);
    if (!row) return;
    row->count(Game()) = count;
    // Raised after the count is written, so that a listener that asks for it gets the new one.
    OnBoosterAmountChangedEvent(type);
}

// A whole-number division that drops the rest: a price of 1000 for three makes 333 for one.
int DataManager::GetCoinValueOfBooster() { return GameConfigService::GetBoosterCoinPriceX3() / 3; }

// The values before and after go to the log alone; the new count is worked out from the record
// itself. A negative value takes boosters away.
void DataManager::AddBooster(Booster type, int value, SourceSinkTypeEnum source, std::int64_t valueBefore,
                             std::int64_t valueAfter, const ResourceDetail& detail, bool saveData) {
    const BoosterRow* row = RowOf(type);
    if (!row) return;
    Insights::logResource({value, source, row->logItem, valueBefore, valueAfter, detail});
    Insights::logResource({MathUtils::BoundedInt(std::int64_t(value) * GetCoinValueOfBooster()), source, CurrencyManager::Coin_Booster, 0, 0, detail});
    // Added in 64 bits, because the sum of two large counts could overflow an int before
    // BoundedInt sees it.
    SetBoosterQuantityByType(type, MathUtils::BoundedInt(std::int64_t(GetBoosterQuantityByType(type)) + value));
    if (IsInGame(type)) {
        // Taking 3 from a count of 2 first writes -1 and then corrects it to 0. The change event
        // is raised for both, so a listener may briefly see the negative count.
        if (GetBoosterQuantityByType(type) < 0) SetBoosterQuantityByType(type, 0);
        UpdateBoosterQuantityAction();
    }
    if (saveData) SaveData_Server();
}

void DataManager::AddBooster(Booster type, int value, SourceSinkTypeEnum source, const ResourceDetail& detail,
                             bool saveData) {
    // Read before anything changes: with 5 held and 3 added, the log gets 5 and 8.
    const std::int64_t before = GetBoosterQuantityByType(type);
    AddBooster(type, value, source, before, before + value, detail, saveData);
}

void DataManager::AddBoosterQuantity(Booster type, int value, SourceSinkTypeEnum source,
                                     const ResourceDetail& detail, bool saveData) {
    if (IsInGame(type)) AddBooster(type, value, source, detail, saveData);
    const int worth = MathUtils::BoundedInt(std::int64_t(value) * GameConfigService::GetBoosterCoinPrice());
    Insights::logResource({worth, source, CurrencyManager::Coin_Booster, 0, 0, detail});
}

// --- Unlimited use

void DataManager::AddTimeBooster(Booster type, int seconds, const DateTime& now, SourceSinkTypeEnum source,
                                 const ResourceDetail& detail, bool saveData) {
    const BoosterRow* row = RowOf(type);
    // Leaves before the log, so a booster without unlimited use causes neither an entry nor a
    // save.
    if (!row || !row->unlimitedUntil) return;
    Insights::logResource({seconds, source, row->unlimitedLogItem, 0, 0, detail});
    // A reference into the record: the assignment below changes the saved end time itself, and a
    // copy would lose it.
    std::string& until = Game().preBoosterData.*row->unlimitedUntil;
    until = DateTimeExtension::Prolonged(until, now, seconds);
    if (saveData) SaveData_Server();
}

int DataManager::GetTimeSecondLeft(Booster type) const {
    const BoosterRow* row = RowOf(type);
    if (!row || !row->unlimitedUntil) return 0;
    return DateTimeExtension::SecondsLeft(record_.gameData->preBoosterData.*row->unlimitedUntil,
                                          SystemRealTime::DateTimeUtcNow());
}

// --- Tutorials

bool DataManager::HasToShowBoosterTUT(Booster type) const {
    const BoosterRow* row = RowOf(type);
    // Only state 1 asks for the tutorial: its reward was given and it hasn't been done. A type
    // without a row gives true as well.
    return !row || row->tutorial(*record_.gameData) == 1;
}

std::optional<RewardData> DataManager::GetBoosterTUTReward(int level) const {
    const auto& config = GameConfig::Now();
    const auto inLevel = Split(config.BOOSTER_TUT_RW_COMPLETE, ',');
    const auto preLevel = Split(config.PREBOOSTER_TUT_RW_COMPLETE, ',');
    // Two running positions, [1] for the in-level list and [0] for the pre-level one. Both amount
    // lists follow the order of the table.
    std::size_t place[2] = {};
    for (const BoosterRow& row : kBoosters) {
        const auto& amounts = IsInGame(row.type) ? inLevel : preLevel;
        // Counted up before the row can be skipped, so that a finished tutorial still takes its
        // place. Magnet reads amount 1 of its list even when SizeUp is done, and Lightning starts
        // at 0 in the other list.
        const std::size_t index = place[IsInGame(row.type)]++;
        if (row.tutorial(*record_.gameData) != 0 || LevelUnlockBooster(row.type) != level) continue;
        // A list with too few amounts ends the search with an error and no reward, and later rows
        // aren't tried.
        if (index >= amounts.size()) {
            Log::Error("PARSE ERROR: " + config.BOOSTER_TUT_RW_COMPLETE);
            return std::nullopt;
        }
        // The cast relies on a booster having the same number in both enums, so they have to be
        // changed together. An amount that can't be parsed counts as 1.
        return RewardData(RewardItemType(row.type), ParseInt(amounts[index]).value_or(1));
    }
    return std::nullopt;
}

void DataManager::SetBoosterTUTComplete(Booster type) {
    // Changes the record in memory only; saving is up to the caller.
    if (const BoosterRow* row = RowOf(type)) row->tutorial(Game()) = 2;
}

void DataManager::SetBoosterTUTGetRewardComplete(const std::string& rewardType) {
    // Reward names that are no booster are passed over. Once the state is 1, GetBoosterTUTReward
    // skips this booster, which keeps the reward from being offered twice.
    const auto type = ParseEnum<Booster>(rewardType);
    if (const BoosterRow* row = type ? RowOf(*type) : nullptr) row->tutorial(Game()) = 1;
}

}  // namespace talmo
