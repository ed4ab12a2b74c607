/*
 * Works out when boosters unlock, books a won level, and handles the messages about the rating
 * difference. The unlock table is built anew from the configuration on each question, so it
 * follows a changed configuration. CompleteLevel depends on its order: the report and the count of
 * tries belong to the level just won and are dealt with before the level number rises. Two statics
 * hook into other code at start: one resets the tries on a takeover, the other lends out
 * GetLevelUnlockBooster.
 */
#include "level/manager/level_manager.h"

#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/lives/lives_manager.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/sdk/f_player_info_repo.h"
#include "data/wallet/constant.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"
#include "level/manager/elo_messages.h"
#include "level/manager/try_times.h"
#include "level/manager/win_streak_config.h"
#include "net/events/live_event.h"
#include "net/sync/level_messages.h"
#include "net/teams/team_event_manager.h"

namespace talmo {
namespace {

// "SizeUp,Magnet" and "3,9", pair by pair; what does not read drops its own pair.
void AddPairs(std::string_view names, std::string_view levels, std::vector<LevelManager::BoosterUnlock>& into) {
    const auto nameList = Split(names, ','), levelList = Split(levels, ',');
    // The shorter list sets the limit: "SizeUp,Magnet" with "3" gives SizeUp at 3 and nothing for
    // Magnet.
    for (std::size_t i = 0; i < std::min(nameList.size(), levelList.size()); ++i) {
        auto type = ParseEnum<Booster_PowerUp_Type>(Trim(nameList[i]));
        auto level = ParseInt(levelList[i]);
        // The first entry of a type stays; a later one for the same type is dropped.
        bool isNew = type && std::none_of(into.begin(), into.end(), [&](auto& known) { return known.type == *type; });
        if (isNew && level) into.push_back({*type, *level});
    }
}

[[maybe_unused]] const SignalToken takenOver = DataManager::OnTakeOverEvent.Add([](const TakeOver& takeOver) {
    // The tries were counted for one level, so they are void once the data taken over stands at
    // another.
    if (!takeOver.hasStayed && takeOver.before.gameData->level != takeOver.now.gameData->level) TryTimes::Set(0);
});

const Fill levelUnlockBooster(LevelUnlockBooster, &LevelManager::GetLevelUnlockBooster);

}  // namespace

int LevelManager::GetMaxLevelUnlocked() { return DataManager::Instance().CurrentLevel(); }

std::vector<LevelManager::BoosterUnlock> LevelManager::BoosterTypeUnlockDictionary() {
    const GameConfig& config = GameConfig::Now();
    std::vector<BoosterUnlock> table;
    const std::string stored = ScLevelsHelper::GetAbVariant();
    const std::string_view variant = Trim(stored);
    bool matched = false;
    if (!variant.empty()) {
        // A record has the form variant|names|levels. Those with fewer parts are skipped, and
        // several for the same variant add up.
        for (std::string_view record : SplitFilled(config.BOOSTER_AB_CONFIGS, ';')) {
            auto parts = SplitFilled(record, '|');
            if (parts.size() < 3 || Trim(parts[0]) != variant) continue;
            // Set even if none of the pairs read, so a variant with a record of its own does not
            // get the general lists.
            matched = true;
            AddPairs(parts[1], parts[2], table);
        }
    }
    if (!matched) AddPairs(config.BOOSTER_TYPE_UNLOCK_LIST, config.BOOSTER_LEVEL_CONFIG_NEW, table);
    // Stable, so boosters that unlock at the same level keep their configured order.
    std::stable_sort(table.begin(), table.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
    return table;
}

int LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type type) {
    for (const BoosterUnlock& unlock : BoosterTypeUnlockDictionary())
        if (unlock.type == type) return unlock.level;
    // Zero means that the type is not in the table.
    return 0;
}

bool LevelManager::NeedToShowBoosterUnlockTUT(int level, Booster_PowerUp_Type type) {
    return level == GetLevelUnlockBooster(type) && DataManager::Instance().HasToShowBoosterTUT(type);
}

void LevelManager::CompleteLevel(int level, int streakCache, int stars, bool save) {
    DataManager& data = DataManager::Instance();
    LivesManager::DoSomethingAfterCompleteLevel();
    AfterWin::attribution(level, stars);
    // Marks 5, 10 and so on up to 95, then 100, 150, 200.
    if (level % (level < 100 ? 5 : 50) == 0) AfterWin::attributionMark("af_complete_level_" + std::to_string(level));

    // The stored streak is overwritten by the one passed in, then raised by one. At the maximum,
    // or before streaks are unlocked, it stays as passed in.
    data.Game().winStreak = streakCache;
    if (GameConfigService::WinStreakUnlocked() && streakCache < WinStreakConfig::MaxStreak) ++data.Game().winStreak;

    AfterWin::levelResult();
    AfterWin::learn();
    LiveEvents::Tell(&LiveEvent::atWin);
    CSCompleteLevel report;
    report.level = data.CurrentLevel();
    report.star = stars;
    report.tryTime = TryTimes::Get();
    report.Send();
    // Must be read before the tries are reset in the next step.
    WinStreakConfig::LastLevelWinAtFirstTry = TryTimes::Get() == 1;
    TryTimes::Set(0);
    AfterWin::eventSchedule();

    // From here on the next level is open.
    FPlayerInfoRepo::SetMaxPassedLevel(data.CurrentLevel());
    data.Game().level = data.CurrentLevel() + 1;
    if (stars >= 1) {
        // Taken before the stars are added, as AddStar is told the balance before and after: 7 and
        // 3 earned give 7 and 10.
        int before = data.StarsLeft();
        Constant::CurrencyManager::AddStar(
            stars, SourceSinkTypeEnum::WinGame, before, before + stars,
            {"In Game", "Earn " + std::to_string(stars) + " stars after winning the level"}, false);
    }

    LiveEvents::WinLevel(stars);

    // Comes after streak, level and stars have changed, so one save holds them all.
    if (save) data.SaveData_Server();
    EventManager::Instance().OnTUT(0);
    TeamEventManager::Instance().CompleteLevelAction();
}

// --- The skill rating's difference ------------------------------------------------------------------

CsGetEloDif::CsGetEloDif(int level, int levels, int configValue) : level(level), configValue(configValue) {
    // With 0 the list stays unset, which differs from the empty list sent when every level is a
    // coin level.
    if (configValue == 0) return;
    levelList.emplace();
    if (GameConfig::Now().COIN_MAP_GAP == 1) return;  // every level is a coin level
    // Counts from 0, not from the given level. If only level 1 is a coin level, three levels give
    // 0, 2 and 3.
    for (int number = 0; int(levelList->size()) < levels; ++number)
        if (!GameConfigService::IsBonusCoinLevel(number)) levelList->push_back(number);
}

void ScGetEloDif::OnData() {
    // Set before the signal is raised, so that the listeners already see it.
    if (overrideInfo) overrideInfo->inCase = 2;
    OnGetEloDifEvent.RaiseGuarded(level, eloDif, apply, overrideInfo);
}

}  // namespace talmo
