/*
 * Picks the relief for a level and keeps the counters behind it. The server's answer for a level
 * arrives by event and is kept in a session object; choosing never waits for it, so a level that
 * starts before the answer gets no server or band relief. Saved fails of earlier sessions come
 * first, then the server's own relief, then the band tables. Ends of levels feed back: a fail
 * raises counters and config points, a perfect win lowers the points, and a win clears the fails
 * and the answers, so that skill is asked anew.
 */
#include "gameplay/difficulty/level_custom_controller.h"

#include <cmath>
#include <map>

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "gameplay/difficulty/config_points.h"
#include "gameplay/difficulty/level_custom_service.h"
#include "gameplay/level_result.h"
#include "gameplay/level_run.h"
#include "level/manager/elo_messages.h"
#include "level/manager/level_manager.h"

namespace talmo::LevelCustomController {
namespace {

constexpr double kRequestTimeout = 5;  // seconds

// A null overrideInfo leaves the relief to the band tables.
struct ServerSkill {
    int eloDif = 0;
    Relief overrideInfo;
};

// Of one play session.
struct Session {
    std::map<int, ServerSkill> skills;     // by level
    std::map<int, int> applies;            // by level; they outlast a win
    // -1 while no request is pending.
    int askedLevel = -1;
    double askedAt = 0;
    int fails = 0;
    bool hasCarriedOver = false;
};

// Hooks the learning into AfterWin while statics are initialised, so no code here has to call it.
const Fill learnFromWin(AfterWin::learn, &OnLevelCompleted);

void OnReply(int level, int eloDif, int apply, Relief overrideInfo);

// The first call also subscribes to the events, once for the run of the app. A restart assigns a
// fresh Session to the same object: references to it stay good, but pointers into its maps do not.
Session& ThisSession() {
    static Session session;
    static const bool listens = [] {
        DataManager::OnRestartGameEvent.Add([] { session = {}; });
        ScGetEloDif::OnGetEloDifEvent.Add(&OnReply);
        return true;
    }();
    (void)listens;
    return session;
}

void OnReply(int level, int eloDif, int apply, Relief overrideInfo) {
    Session& session = ThisSession();
    // Ends the wait, so that SkillFor may send again once this answer has been cleared.
    session.askedLevel = -1;
    session.skills[level] = {eloDif, std::move(overrideInfo)};
    session.applies[level] = apply;
}

// What an earlier session left behind is counted apart from the present one.
LevelCustomData& Record() {
    LevelCustomData& data = DataManager::Instance().Game().levelCustomData;
    // The first call in a session moves the saved fails over: sfc 3 and psf 2 become sfc 0 and psf
    // 5. It must come before sfc is raised, or a fail of this session would count as an earlier
    // one; hence the functions here reach the data through Record.
    if (!std::exchange(ThisSession().hasCarriedOver, true)) data.psf += std::exchange(data.sfc, 0);
    return data;
}

// Null until the server has answered; asks it if need be.
const ServerSkill* SkillFor(int level) {
    // The returned pointer goes into the session's map and holds until a win or a restart clears
    // it. Asking for another level sends at once; asking for the same one again sends after the
    // timeout, measured in unscaled time.
    Session& session = ThisSession();
    if (const auto known = session.skills.find(level); known != session.skills.end()) return &known->second;
    const bool isUnderWay =  // what waits for the login waits as long as that takes
        session.askedLevel == level &&
        (!DataManager::Instance().LoginSuccess() || Time::UnscaledNow() < session.askedAt + kRequestTimeout);
    if (!isUnderWay) {
        session.askedLevel = level;
        session.askedAt = Time::UnscaledNow();
        CsGetEloDif(level, LevelCustomConfig::Case1LevelsCheckElo(), ConfigType()).Send();
    }
    return nullptr;
}

// For who lost often in earlier sessions.
Relief GetCase2CustomRuntimeInfo() {
    auto relief = std::make_shared<LevelCustomRuntimeInfo>();
    // -1 stands for all kinds; LevelRelief::Apply replaces it by their number.
    relief->itemTypesAffected = -1;
    relief->increasePercentage = LevelCustomConfig::Case2IncreasePercentage();
    relief->timeBonus = LevelCustomConfig::Case2TimeBonus();
    relief->inCase = 1;
    return relief;
}

std::optional<LevelCustomInfo> InfoFor(int eloDif, const BandTable& table, bool isRich) {
    const LevelCustomParams* row = LevelCustomService::GetLevelCustomParamsInList(eloDif, table);
    return row ? row->InfoOf(isRich) : std::nullopt;
}

Relief FromInfo(const LevelCustomInfo& info) {
    auto relief = std::make_shared<LevelCustomRuntimeInfo>();
    relief->decreaseAmount = info.decreaseAmount;
    relief->itemTypesAffected = info.itemTypesAffected;
    relief->timeBonus = info.timeBonus;
    return relief;
}

// More for each fail, less for each perfect win.
Relief ByFails(const LevelCustomService& service, const Player& player) {
    // A player below the lowest band gets no relief.
    const auto info = InfoFor(player.eloDif, service.params, player.isRich);
    if (!info) return nullptr;
    Relief relief = FromInfo(*info);
    // Each perfect win halves the base, and fails up to the threshold add nothing. With base 20,
    // linear 10, one perfect win, four fails and a threshold of 2 this is 0.5 * 20 + 2 * 10 = 30.
    const float fails = float(std::max(0, player.sessionFails - LevelCustomConfig::Case1LevelsNeedToStartIncrease()));
    const float percentage = std::exp2(-float(player.data.pw)) * float(info->baseIncreasePercentage) +
                             fails * float(info->linearIncreasePercentage);
    relief->increasePercentage = int(std::clamp(percentage, -50.0f, 50.0f));
    return relief;
}

// Moved by the band's config point, one step of one kind at a time.
Relief ByConfigPoint(const LevelCustomService& service, const Player& player, bool isNormalLevel) {
    // The choice may differ from the level's own type, so table, config point and step sizes below
    // all follow choice.isNormal.
    const auto choice = ConfigPoints::GetPerfectWinSteak(player.data, isNormalLevel, player.isRich, player.eloDif);
    const auto info = InfoFor(player.eloDif, service.TableOf(choice.isNormal), player.isRich);
    if (!info) return nullptr;
    const Steps steps = GetFieldPointsByConfigPoint(
        ConfigPoints::GetConfigPoint(player.data, choice.isNormal, player.isRich, player.eloDif));
    const LevelCustomV2Config& size = choice.isNormal ? service.v2ConfigNormal : service.v2ConfigHard;
    const LevelCustomV2Config& bound = service.v2ConfigUpperBound;
    // Multiplied in 64 bits, so that a large point cannot overflow before the clamp. The clamp
    // needs lowest <= highest, which holds because LevelCustomService::Read replaces bounds that
    // are not positive.
    const auto move = [](int from, int steps, int size, std::int64_t lowest, int highest) {
        return int(std::clamp<std::int64_t>(from + std::int64_t(steps) * size, lowest, highest));
    };

    Relief relief = FromInfo(*info);
    relief->decreaseAmount = move(info->decreaseAmount, steps.amount, size.baseAmountOffset, 0, bound.baseAmountOffset);
    relief->timeBonus = move(info->timeBonus, steps.time, size.baseBonusTimeOffset, std::numeric_limits<int>::min(),
                             bound.baseBonusTimeOffset);
    // Percentage steps compound instead of adding up: with base 30 and size 20, two steps up give
    // 30 * 1.2 * 1.2 = 43.2, so 43, and one step down gives 30 * 0.8 = 24.
    const double factor = 1 + (steps.percentage < 0 ? -1 : 1) * size.basePercentageOffset / 100.0;
    const double percentage = info->baseIncreasePercentage * std::pow(factor, std::abs(steps.percentage));
    relief->increasePercentage = int(std::clamp(std::nearbyint(percentage), 0.0, double(bound.basePercentageOffset)));
    // Travels with the relief to the end of the level, so that the result is credited to the band
    // and table chosen here, even if the player's riches change meanwhile.
    relief->clientCache = std::make_shared<LevelCustomRuntimeInfoClientCache>();
    relief->clientCache->isRich = player.isRich;
    relief->clientCache->eloDif = service.GetEloDifMinCap(choice.isNormal, player.eloDif);
    relief->clientCache->isNormalLevel = choice.isNormal;
    relief->clientCache->isHardLevelConvertFromWinStreak = choice.isConverted;
    return relief;
}

// With a win the player begins anew.
void ReleaseCache(LevelCustomData& data) {
    Session& session = ThisSession();
    // Only the answers go. The session's applies and the perfect wins in pw stay.
    session.skills.clear();
    session.askedLevel = -1;
    session.fails = data.sfc = data.psf = 0;
}

}  // namespace

int ConfigType() { return GameConfig::Now().LEVEL_CUSTOM_TYPE; }

bool IsRichPlayer() {
    if (DataManager::IsNull()) return false;
    DataManager& player = DataManager::Instance();
    const BoosterData& owned = player.Game().boosterData;
    // Coins or boosters alone suffice, and either must exceed its limit: with limits of 2000 and
    // 4, exactly 2000 coins and 4 boosters are not rich.
    const int boosters = owned.sizeUp + owned.magnet + owned.compass + owned.freeze + owned.speedUp;
    return player.Coin() > LevelCustomConfig::Case1RichCoin() || boosters > LevelCustomConfig::Case1RichBooster();
}

void GetEloDif() {
    // The result is dropped; the call is made to have the answer stored before
    // GetRuntimeLevelCustomInfo looks for it.
    if (ConfigType() != 0 && !DataManager::IsNull()) SkillFor(DataManager::Instance().CurrentLevel());
}

int SessionFails() { return ThisSession().fails; }
int PreSessionFails() { return Record().psf; }

// --- Choosing -------------------------------------------------------------------------------------

Relief GetRuntimeLevelCustomInfo(bool isGenerateLevel) {
    LevelCustomData& data = Record();
    // Stands before the check for generated levels, so those get this relief too. With a limit of
    // 3 it starts at the fourth fail.
    if (data.psf > LevelCustomConfig::Case2FailsNeedToStart()) return GetCase2CustomRuntimeInfo();
    if (isGenerateLevel) return nullptr;
    const int level = DataManager::Instance().CurrentLevel();
    const ServerSkill* skill = SkillFor(level);
    if (!skill) Log::Warning("Chưa get được elo dif!");
    if (!skill || ThisSession().applies[level] == 0) return nullptr;
    // A copy, because LevelRelief::Apply writes to the relief and the stored answer must stay as
    // sent. It comes before the level check, so the server can also help on levels where bands do
    // not yet count.
    if (skill->overrideInfo) return std::make_shared<LevelCustomRuntimeInfo>(*skill->overrideInfo);
    if (level <= LevelCustomConfig::Case1LevelUnlock()) return nullptr;
    return FromBands(LevelCustomService::Current(), {data, IsRichPlayer(), skill->eloDif, SessionFails()},
                     GameConfigService::GetLevelType(level));
}

Relief FromBands(const LevelCustomService& service, const Player& player, LevelType type) {
    // Versions other than 2 go by fails, matching LevelCustomService::Read, which fills either
    // params or the normal and hard tables.
    return service.version == 2 ? ByConfigPoint(service, player, type == LevelType::Normal) : ByFails(service, player);
}

// The three fields add up to the point. Going up, percentage moves first, then amount, then time;
// going down, time moves first. So 4 gives {2, 1, 1}, 1 gives {1, 0, 0} and -4 gives {-1, -1, -2}.
Steps GetFieldPointsByConfigPoint(int configPoint) {
    const int n = std::abs(configPoint);
    if (configPoint >= 0) return {(n + 2) / 3, (n + 1) / 3, n / 3};
    return {-(n / 3), -((n + 1) / 3), -((n + 2) / 3)};
}

// --- Learning -------------------------------------------------------------------------------------

void OnLevelFailed() {
    if (DataManager::Instance().CurrentLevel() <= LevelCustomConfig::Case1LevelUnlock()) return;
    LevelCustomData& data = Record();
    ++ThisSession().fails;
    // Raised beside the session's own count because this one is saved: the next session finds it
    // and adds it to psf.
    ++data.sfc;
    LevelRun* run = LevelRun::Current();
    const auto relief = run ? run->ResultData().level_custom : nullptr;
    if (!relief) return;
    // One point up makes the next relief of this band larger. ByFails sets no cache, so the
    // pointer can be null here.
    ConfigPoints::AddConfigPoint(data, relief->clientCache.get(), 1);
    ConfigPoints::ResetPerfectWinStreak(data, relief->clientCache.get());
}

void OnLevelCompleted() {
    LevelCustomData& data = Record();
    if (LevelRun* run = LevelRun::Current()) {
        const LevelResultData& result = run->ResultData();
        // Without a run, or with a win that was not perfect, nothing is learned, but the fails are
        // still cleared below.
        if (result.IsPerfectWinOnCustomizingLevel()) {
            ++data.pw;
            ConfigPoints::AddConfigPoint(data, result.level_custom->clientCache.get(), -1);
            ConfigPoints::AddPerfectWinStreak(data, result.level_custom->clientCache.get());
        }
    }
    ReleaseCache(data);
}

}  // namespace talmo::LevelCustomController
