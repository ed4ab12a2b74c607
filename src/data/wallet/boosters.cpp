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
using Live = LiveBoosters;

namespace {

struct BoosterRow {
    Booster type;
    int Live::*count;
    int Live::*tutorial;
    std::string_view logItem;
    Signal<>& countChanged;
};

// In the order in which tutorials hand them out.
const BoosterRow kBoosters[] = {
    {Booster::SizeUp, &Live::sizeUp, &Live::sizeUpTUTComplete, CurrencyManager::SizeUpBooster,
     DataManager::OnSizeUpAmountChangedEvent},
    {Booster::Magnet, &Live::magnet, &Live::magnetTUTComplete, CurrencyManager::MagnetBooster,
     DataManager::OnMagnetAmountChangedEvent},
    {Booster::Compass, &Live::compass, &Live::compassTUTComplete, CurrencyManager::CompassBooster,
     DataManager::OnCompassAmountChangedEvent},
    {Booster::Freeze, &Live::freeze, &Live::freezeTUTComplete, CurrencyManager::FreezeBooster,
     DataManager::OnFreezeAmountChangedEvent},
    {Booster::SpeedUp, &Live::speedUp, &Live::speedUpTUTComplete, CurrencyManager::SpeedUpBooster,
     DataManager::OnSpeedUpAmountChangedEvent},
    {Booster::Lightning, &Live::lighting, &Live::lightingTUTComplete, CurrencyManager::LightningBooster,
     DataManager::OnLightningAmountChangedEvent},
    {Booster::Chrono, &Live::chrono, &Live::chronoTUTComplete, CurrencyManager::ChronoBooster,
     DataManager::OnChronoAmountChangedEvent},
};

const BoosterRow* RowOf(Booster type) {
    for (const BoosterRow& row : kBoosters)
        if (row.type == type) return &row;
    return nullptr;
}

bool IsInGame(Booster type) { return type != Booster::Lightning && type != Booster::Chrono; }

}  // namespace

int DataManager::GetBoosterQuantityByType(Booster type) const {
    const BoosterRow* row = RowOf(type);
    return row ? boosters_.*row->count : 0;
}

void DataManager::SetBoosterQuantityByType(Booster type, int count) {
    const BoosterRow* row = RowOf(type);
    if (!row) return;
    boosters_.*row->count = count;
    row->countChanged();
}

int DataManager::GetCoinValueOfBooster() { return GameConfigService::GetBoosterCoinPriceX3() / 3; }

void DataManager::AddBooster(Booster type, int value, SourceSinkTypeEnum source, std::int64_t valueBefore,
                             std::int64_t valueAfter, const ResourceDetail& detail, bool saveData) {
    const BoosterRow* row = RowOf(type);
    if (!row) return;
    Insights::logResource({value, source, row->logItem, valueBefore, valueAfter, detail});
    Insights::logResource({value * GetCoinValueOfBooster(), source, CurrencyManager::Coin_Booster, 0, 0, detail});
    SetBoosterQuantityByType(type, GetBoosterQuantityByType(type) + value);
    if (IsInGame(type)) {
        if (GetBoosterQuantityByType(type) < 0) SetBoosterQuantityByType(type, 0);
        UpdateBoosterQuantityAction();
    }
    if (saveData) SaveData_Server();
}

void DataManager::AddBooster(Booster type, int value, SourceSinkTypeEnum source, const ResourceDetail& detail,
                             bool saveData) {
    const std::int64_t before = GetBoosterQuantityByType(type);
    AddBooster(type, value, source, before, before + value, detail, saveData);
}

void DataManager::AddBoosterQuantity(Booster type, int value, SourceSinkTypeEnum source,
                                     const ResourceDetail& detail, bool saveData) {
    if (IsInGame(type)) AddBooster(type, value, source, detail, saveData);
    const int worth = value * GameConfigService::GetBoosterCoinPrice();
    Insights::logResource({worth, source, CurrencyManager::Coin_Booster, 0, 0, detail});
}

// --- Unlimited use

void DataManager::AddTime(std::string& endTime, std::string_view logItem, int seconds, const DateTime& now,
                          SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData) {
    Insights::logResource({seconds, source, logItem, 0, 0, detail});
    endTime = DateTimeExtension::Prolonged(endTime, now, seconds);
    if (saveData) SaveData_Server();
}

void DataManager::AddLightningTimeBooster(int seconds, const DateTime& now, SourceSinkTypeEnum source,
                                          const ResourceDetail& detail, bool saveData) {
    AddTime(LightningTime(), CurrencyManager::LightningUnlimitedBooster, seconds, now, source, detail, saveData);
}

void DataManager::AddChronoTimeBooster(int seconds, const DateTime& now, SourceSinkTypeEnum source,
                                       const ResourceDetail& detail, bool saveData) {
    AddTime(ChronoTime(), CurrencyManager::ChronoUnlimitedBooster, seconds, now, source, detail, saveData);
}

int DataManager::GetLightningTimeSecondLeft() const {
    return DateTimeExtension::SecondsLeft(boosters_.lightingTime, SystemRealTime::DateTimeNow());
}
int DataManager::GetChronoTimeSecondLeft() const {
    return DateTimeExtension::SecondsLeft(boosters_.chronoTime, SystemRealTime::DateTimeNow());
}

// --- Tutorials

bool DataManager::HasToShowBoosterTUT(Booster type) const {
    const BoosterRow* row = RowOf(type);
    return !row || boosters_.*row->tutorial == 1;
}

std::optional<RewardData> DataManager::GetBoosterTUTReward(int level) const {
    const auto& config = OrlekConfig::Instance<GameConfig>();
    const auto inLevel = Split(config.BOOSTER_TUT_RW_COMPLETE, ',');
    const auto preLevel = Split(config.PREBOOSTER_TUT_RW_COMPLETE, ',');
    std::size_t place[2] = {};
    for (const BoosterRow& row : kBoosters) {
        const auto& amounts = IsInGame(row.type) ? inLevel : preLevel;
        const std::size_t index = place[IsInGame(row.type)]++;
        if (boosters_.*row.tutorial != 0 || LevelUnlockBooster(row.type) != level) continue;
        if (index >= amounts.size()) {
            Log::Error("PARSE ERROR: " + config.BOOSTER_TUT_RW_COMPLETE);
            return std::nullopt;
        }
        return RewardData(RewardItemType(row.type), ParseInt(amounts[index]).value_or(1));
    }
    return std::nullopt;
}

void DataManager::SetBoosterTUTComplete(Booster type) {
    if (const BoosterRow* row = RowOf(type)) boosters_.*row->tutorial = 2;
}

void DataManager::SetBoosterTUTGetRewardComplete(const std::string& rewardType) {
    const auto type = ParseEnum<Booster>(rewardType);
    if (const BoosterRow* row = type ? RowOf(*type) : nullptr) boosters_.*row->tutorial = 1;
}

}  // namespace talmo
