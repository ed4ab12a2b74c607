/*
 * Keeps the daily gift's calendar: it reads the days from the configuration, tells what can be
 * claimed, and pays it. The saved state is the number of days taken, the time of the last claim
 * and whether that day's bonus has gone. Both ways of claiming end in Pay, after the saved state
 * has been moved on, so that one save holds the gift together with the mark that it was taken.
 * Days are compared by DayOf, which lets a day begin at a configured hour instead of midnight.
 */
#include "home/daily/daily_login_controller.h"

#include "app/counters/pending_rewards.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "home/chests/coded_rewards.h"
#include "level/manager/level_manager.h"

namespace talmo::DailyLogin {
namespace {

using Controller = DailyLoginController;

DailyLoginData& Saved() { return DataManager::Instance().Events().dailyLoginData; }
DateTime Now() { return SystemRealTime::DateTimeUtcNow(); }
DateTime LastClaim() { return DateTime(1970, 1, 1).AddMilliseconds(double(Saved().lastTimeClaim)); }

// With DAILY_LOGIN_TIME at 5, 04:59 still belongs to the day before and 05:00 opens a new one.
std::int64_t DayOf(DateTime time) { return time.AddHours(-GameConfig::Now().DAILY_LOGIN_TIME).Ticks() / TimeSpan::kDay; }

std::optional<MultipleRewardData> ReadDay(std::string_view text) {
    const std::size_t mark = text.find('#');
    if (mark == text.npos) return std::nullopt;
    const auto box = ParseInt(text.substr(0, mark));
    auto rewards = CodedRewards::Read(text.substr(mark + 1));
    if (!box || !rewards) return std::nullopt;
    // Card packs go before the rewards are counted: a day of one pack and one other gift, with box
    // 0 and no secret, ends up with no box.
    std::erase_if(*rewards, [](const RewardData& reward) { return reward.GetRewardItemType() == RewardItemType::CardPack; });
    const bool isWrapped = *box == 1 || rewards->size() > 1 || Controller::IsSecret();
    // Box 2 wins over the other reasons for wrapping. An empty name means that the day has no box.
    return MultipleRewardData(*box == 2 ? "PurpleBox" : isWrapped ? "RedBox" : "", std::move(*rewards));
}

}  // namespace

int Controller::GetLevelUnlock() { return GameConfig::Now().DAILY_LOGIN_LEVEL_UNLOCK; }
bool Controller::IsUnlocked() { return LevelManager::GetMaxLevelUnlocked() >= GetLevelUnlock(); }
bool Controller::IsSecret() { return GameConfig::Now().DAILY_LOGIN_SECRET; }

std::vector<MultipleRewardData> Controller::GetRewardDatas() {
    const std::string& list = GameConfig::Now().DAILY_LOGIN_CONFIG;
    std::vector<MultipleRewardData> days;
    if (list.empty()) return days;
    for (std::string_view text : Split(list, '|')) {
        auto day = ReadDay(text);
        // One unreadable day voids the whole list. Leaving it out would shift the later days
        // against the saved progress, which is an index into them.
        if (!day) return {};
        days.push_back(std::move(*day));
    }
    return days;
}

// --- Days -------------------------------------------------------------------------------------------

std::int64_t Controller::Today() { return DayOf(Now()); }
bool Controller::IsSameDay(DateTime last, DateTime now) { return DayOf(last) == DayOf(now); }
bool Controller::IsNewDay(DateTime last, DateTime now) { return DayOf(last) < DayOf(now); }
bool Controller::IsNextDay(DateTime last, DateTime now) { return DayOf(last) + 1 == DayOf(now); }

std::int64_t Controller::GetTimeEndOfDay() {
    const std::int64_t passed = Now().AddHours(-GameConfig::Now().DAILY_LOGIN_TIME).Ticks() % TimeSpan::kDay;
    // Rounded up, so half a second left gives 1 and not 0. The result runs from 1 to a full day's
    // seconds.
    return (TimeSpan::kDay - passed + TimeSpan::kSecond - 1) / TimeSpan::kSecond;  // once they are over it is another day
}

// --- What waits ---------------------------------------------------------------------------------------

bool Controller::HasDailyRewardToClaim() {
    if (!SystemRealTime::GetServerTimeSuccess() || !IsUnlocked() || Saved().progress >= GetTotalDayToClaim()) return false;
    // Zero stands for no claim so far.
    return Saved().lastTimeClaim == 0 || IsNewDay(LastClaim(), Now());
}

bool Controller::HasDailyRewardAdsToClaim() {
    // The second part is for who has taken today's plain gift. It holds on the calendar's last day
    // too, when progress has reached the end and the first part is false.
    return HasDailyRewardToClaim() || (IsSameDay(LastClaim(), Now()) && !Saved().claimedX2Today);
}

bool Controller::HasDailyLogin() {
    const int days = GetTotalDayToClaim();
    // Progress can exceed the days when the configured list has become shorter.
    if (!SystemRealTime::GetServerTimeSuccess() || Saved().progress > days || days == 0) return false;
    // With the last day taken, the calendar stays while that day's bonus can still be had.
    return Saved().progress < days || HasDailyRewardAdsToClaim();
}

RewardStatus Controller::GetStatusOfReward(int index) {
    const int progress = Saved().progress;
    // Once today's gift is taken, progress already counts it. With progress 3, index 2 is
    // LastClaimed and 3 is None; on the next day 2 is Claimed and 3 is CanClaim.
    if (IsSameDay(LastClaim(), Now())) {
        if (index == progress - 1) return RewardStatus::LastClaimed;
        return index < progress ? RewardStatus::Claimed : RewardStatus::None;
    }
    if (index == progress) return RewardStatus::CanClaim;
    return index < progress ? RewardStatus::Claimed : RewardStatus::None;
}

void Controller::CheckAndResetData(bool saveToServer) {
    DailyLoginData& saved = Saved();
    if (!SystemRealTime::GetServerTimeSuccess() || saved.progress >= GetTotalDayToClaim() || saved.lastTimeClaim == 0) return;
    if (!IsNewDay(LastClaim(), Now())) return;
    // After a claim on Monday, Wednesday counts as skipped if the configuration resets; otherwise
    // progress stays and just the bonus mark is cleared.
    const bool isSkipped = !IsNextDay(LastClaim(), Now()) && GameConfig::Now().DAILY_LOGIN_RESET;
    // Returns without a save when nothing would change. This also ends repeated calls after a
    // reset, since the time of the last claim stays old until the next claim.
    if (!saved.claimedX2Today && !(isSkipped && saved.progress > 0)) return;
    if (isSkipped) saved.progress = 0;
    saved.claimedX2Today = false;
    if (saveToServer) DataManager::Instance().SaveData_Server();
    else DataManager::Instance().SaveData_Local(true);
}

// --- Claiming -----------------------------------------------------------------------------------------

std::optional<MultipleRewardData> Controller::ClaimNext(int times) {
    if (!HasDailyRewardToClaim()) return std::nullopt;
    // Must come before the time is overwritten: afterwards the last claim is today, and neither a
    // skipped day nor an old bonus mark would be noticed.
    CheckAndResetData(false);
    Saved().lastTimeClaim = SystemRealTime::EpochMilliseconds();
    Saved().claimedX2Today = times > 1;
    // Pays the day at the old progress, but the increment is done before Pay begins and so is part
    // of its save.
    return Pay(Saved().progress++, times);
}

std::optional<MultipleRewardData> Controller::ClaimByAds() {
    // Either way the day brings two gifts in total: doubled now, or a single one on top of that
    // already taken, whose index is progress - 1.
    if (HasDailyRewardToClaim()) return ClaimNext(2);
    if (!HasDailyRewardAdsToClaim()) return std::nullopt;
    Saved().claimedX2Today = true;
    return Pay(Saved().progress - 1, 1);
}

std::optional<MultipleRewardData> Controller::Pay(int day, int times) {
    const auto days = GetRewardDatas();
    if (day < 0 || day >= std::ssize(days)) return std::nullopt;
    MultipleRewardData reward = days[std::size_t(day)];
    // Multiplied in 64 bits, so that a large quantity can't overflow before it is bounded.
    for (RewardData& one : reward.rewardDatas) one.quantity = MathUtils::BoundedInt(std::int64_t(one.quantity) * times);
    PendingRewards::AddResourceToCacheUI(reward);
    DataManager& player = DataManager::Instance();
    player.AddMultipleReward(reward, SourceSinkTypeEnum::DailyLogin, "DAILY_LOGIN",
                             "Claim reward of day " + std::to_string(day + 1), false);
    player.SaveData_Server();
    return reward;
}

}  // namespace talmo::DailyLogin
