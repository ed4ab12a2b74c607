#include "level/manager/level_manager.h"

#include <charconv>

#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/config/orlek_config.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {
namespace {

std::vector<std::string> Split(const std::string& text, char at) {  // empty parts are dropped
    std::vector<std::string> parts;
    for (std::size_t start = 0; start < text.size();) {
        std::size_t end = std::min(text.find(at, start), text.size());
        if (end > start) parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

std::string Trim(const std::string& text) {
    std::size_t first = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
    return first == text.npos ? "" : text.substr(first, last - first + 1);
}

// "SizeUp,Magnet" and "3,9", pair by pair; what does not read drops its own pair.
void AddPairs(const std::string& names, const std::string& levels, std::vector<LevelManager::BoosterUnlock>& into) {
    auto nameList = Split(names, ','), levelList = Split(levels, ',');
    for (std::size_t i = 0; i < std::min(nameList.size(), levelList.size()); ++i) {
        auto type = ParseEnum<Booster_PowerUp_Type>(Trim(nameList[i]));
        int level = 0;
        std::string text = Trim(levelList[i]);
        bool isNumber = std::from_chars(text.data(), text.data() + text.size(), level).ptr == text.data() + text.size();
        bool isNew = type && std::none_of(into.begin(), into.end(), [&](auto& known) { return known.type == *type; });
        if (isNew && isNumber && !text.empty()) into.push_back({*type, level});
    }
}

template <class... Args>
void Do(const std::function<void(Args...)>& step, std::type_identity_t<Args>... args) {
    if (step) step(args...);
}

}  // namespace

int LevelManager::GetMaxLevelUnlocked() { return DataManager::Instance().GetMaxLevelUnlocked(); }

std::vector<LevelManager::BoosterUnlock> LevelManager::BoosterTypeUnlockDictionary() {
    const GameConfig& config = OrlekConfig::Instance<GameConfig>();
    std::vector<BoosterUnlock> table;
    std::string variant = Trim(ScLevelsHelper::GetAbVariant());
    bool matched = false;
    if (!variant.empty()) {
        for (const std::string& record : Split(config.BOOSTER_AB_CONFIGS, ';')) {
            auto parts = Split(record, '|');
            if (parts.size() < 3 || Trim(parts[0]) != variant) continue;
            matched = true;
            AddPairs(parts[1], parts[2], table);
        }
    }
    if (!matched) AddPairs(config.BOOSTER_TYPE_UNLOCK_LIST, config.BOOSTER_LEVEL_CONFIG_NEW, table);
    std::stable_sort(table.begin(), table.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
    return table;
}

int LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type type) {
    for (const BoosterUnlock& unlock : BoosterTypeUnlockDictionary())
        if (unlock.type == type) return unlock.level;
    return 0;
}

bool LevelManager::NeedToShowBoosterUnlockTUT(int level, Booster_PowerUp_Type type) {
    return level == GetLevelUnlockBooster(type) && DataManager::Instance().HasToShowBoosterTUT(type);
}

void LevelManager::CompleteLevel(int level, int streakCache, int stars, bool save) {
    DataManager& data = DataManager::Instance();
    LivesManager::DoSomethingAfterCompleteLevel();
    Do(afterWin.attribution, level, stars);
    if (level % (level < 100 ? 5 : 50) == 0) Do(afterWin.attributionMark, "af_complete_level_" + std::to_string(level));

    data.WinStreak() = streakCache;
    if (GameConfigService::WinStreakUnlocked() && streakCache <= 2) ++data.WinStreak();

    Do(afterWin.levelResult);
    Do(afterWin.difficulty);
    Do(afterWin.levelPlayInfo);
    Do(afterWin.balloonStreak);
    CSCompleteLevel report;
    report.level = data.CurrentLevel();
    report.star = stars;
    report.tryTime = afterWin.tryTimes();
    report.Send();
    Do(afterWin.clearTries);
    Do(afterWin.eventSchedule);

    // From here on the next level is open.
    data.SetCurrentLevel(data.CurrentLevel() + 1);
    if (stars >= 1) {
        int before = data.StarsLeft();
        Constant::CurrencyManager::AddStar(
            stars, SourceSinkTypeEnum::WinGame, before, before + stars,
            {"In Game", "Earn " + std::to_string(stars) + " stars after winning the level"}, false);
    }

    Do(afterWin.chests, stars);
    Do(afterWin.goldenTreasure);
    Do(afterWin.race);
    Do(afterWin.hiddenTreasure);
    Do(afterWin.pinBall);
    if (OrlekConfig::Instance<GameConfig>().BATTLE_PASS_LEVEL_UNLOCK < data.CurrentLevel()) Do(afterWin.seasonPass);
    Do(afterWin.party);
    Do(afterWin.starTournament);
    Do(afterWin.teamCollection);
    Do(afterWin.piggyBank);
    Do(afterWin.duel);
    Do(afterWin.spaceJump);
    Do(afterWin.towerClimb);

    if (save) data.SaveData_Server();
    EventManager::Instance().OnTUT(0);
    Do(afterWin.sessionLog);
}

// --- The skill rating's difference ------------------------------------------------------------------

CsGetEloDif::CsGetEloDif(int level, int levels, int configValue) : level(level), configValue(configValue) {
    if (configValue == 0) return;
    levelList.emplace();
    // With a gap of 1 every level is a coin level and the search would never end.
    constexpr int kLastLevel = 100'000;
    for (int number = 0; int(levelList->size()) < levels && number < kLastLevel; ++number)
        if (!GameConfigService::IsBonusCoinLevel(number)) levelList->push_back(number);
}

void ScGetEloDif::OnData() {
    if (overrideInfo) overrideInfo->inCase = 2;
    OnGetEloDifEvent.RaiseGuarded(level, eloDif, apply, overrideInfo);
}

}  // namespace talmo
