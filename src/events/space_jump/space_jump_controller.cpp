/*
 * Keeps the player's run in step with the server. A status of 1 makes it ask for the run's data,
 * and each told run replaces the one before. A level counts only after the server has confirmed
 * its start; its outcome then goes out through the kept requests, and the server's answer to that
 * fetches the run again. The level number guards this path: it grows whenever a level starts, ends
 * or is dropped, so that a late answer can't make another level count.
 */
#include "events/space_jump/space_jump_controller.h"

#include <cmath>

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/script/state.h"
#include "foundation/codec/json_compress.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/claims.h"
#include "net/claims/kept_requests.h"
#include "net/events/live_event.h"
#include "net/session/future.h"

namespace talmo {
namespace {

using Jump = SpaceJumpController;
constexpr int kAnswerSeconds = 2;
constexpr const char* kOutcome = "space_jump level";  // of the counted level, among the kept requests

// The share depends on who else arrived, which nobody tells once it is paid: the claim holds the rewards themselves.
const Claims::Kind prize{{
    .of = std::string(Jump::Name),
    .pay = [](const OpenClaim& claim) {
        // Pays what the claim has stored and not what Data says, since the run may be gone by
        // then.
        DataManager::Instance().AddReward(claim.rewards, SourceSinkTypeEnum::SpaceJumpPopup, "Win Space Jump", "Max streak", false);
    },
    .ask = [] { CSGetSpaceJumpStatus().Send(); },
}};

// The run moves on once the server has heard how the level ended.
const KeptRequests::Listener heard("cs_win_space_jump_level", [](const CSSCResponse&, const std::string&) { CSGetSpaceJumpData().Send(); });

// A streak of -1 means that no run was told. The player isn't among the bots, hence the 1 added to
// those still in.
const StateValue state("spaceJump", [] {
    Value::Map run;
    run["status"] = Value(Jump::Status());
    run["counts"] = Value(Jump::StartStreak);
    run["streak"] = Value(Jump::Data ? Jump::Data->myData.streak : -1);
    run["stillIn"] = Value(Jump::Data ? int(Jump::Data->GetBotsWithStreakValue(Jump::Data->myData.streak).size()) + 1 : 0);
    return Value(std::move(run));
});

}  // namespace

// --- What the server tells --------------------------------------------------------------------------

MultipleRewardData SpaceJumpRewardData::ToMultipleRewardData(int sharers) const {
    // Splits every reward evenly and rounds up, so nobody gets nothing: 3000 among 7 gives 429
    // each. The number of sharers includes the player and must be at least 1.
    std::vector<RewardData> share = rewards;
    for (RewardData& reward : share) reward.quantity = int(std::ceil(float(reward.quantity) / float(sharers)));
    return MultipleRewardData(chest, std::move(share)).RewardFixed();
}

// Matches the streak exactly; bots that are further on or fell earlier are not included.
std::vector<SpaceJumpPlayerData> SpaceJumpData::GetBotsWithStreakValue(int streak) const {
    std::vector<SpaceJumpPlayerData> found;
    std::copy_if(botData.begin(), botData.end(), std::back_inserter(found), [=](const auto& bot) { return bot.streak == streak; });
    return found;
}

void SCGetSpaceJumpStatus::OnData() { Jump::TakeStatus(*this); }

// Unpacks the run and hands it to TakeData only when it is complete. An empty text leaves the
// present run as it is; a broken one throws before anything has changed.
void SCGetSpaceJumpData::OnData() {
    const std::string text = data.empty() ? "" : JsonCompressing::Decompressing(data);
    if (text.empty()) return;
    Log::Info("Space jump: " + text);
    Value parts;
    SpaceJumpData run;
    JsonError error = Json::Parse(text, parts);
    if (!error) error = Json::Read(parts, run);
    if (error) throw std::runtime_error("Space jump: " + error.Text());
    for (const char* part : {"myData", "botData", "rewardData"})
        if (parts[part].IsNull()) throw std::runtime_error(std::string("Space jump: a run without ") + part);
    // Entries with code 0 are dropped before anyone counts the bots, as they would otherwise make
    // the shares smaller.
    std::erase_if(run.botData, [](const auto& bot) { return bot.code == 0; });
    Jump::TakeData(std::move(run));
}

void SpaceJumpController::TakeStatus(const SCGetSpaceJumpStatus& status) {
    status_ = status.status;
    TimeEndEvent = SystemRealTime::EndAfter(status.timeLeft);
    TimeCoolDownEnd = SystemRealTime::EndAfter(status.cooldownLeft);
    CoinValue = status.coinValue;
    // In a run the prize is settled by TakeData, once the streak is known. In any other status
    // there is none to claim.
    if (status_ == 1) CSGetSpaceJumpData().Send();
    else Claims::SettlePrize(Name, false);
    LiveEvents::changed.RaiseGuarded();
}

void SpaceJumpController::TakeData(SpaceJumpData data) {
    // Stored first, because GetRewardCanClaim and the listeners below read it.
    Data = std::move(data);
    status_ = 1;
    Claims::SettlePrize(Name, GetRewardCanClaim().has_value());
    OnDataEvent.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

void SpaceJumpController::Forget() {
    status_ = -1;
    Data.reset();
    StartStreak = false;
    streakBeforeWin_.reset();
    // An answer still under way for the forgotten level no longer matches and is ignored.
    ++level_;
}

// --- State ------------------------------------------------------------------------------------------

int SpaceJumpController::Status() { return status_ == 2 && GetTimeCoolDownLeft() <= 0 ? 0 : status_; }
int SpaceJumpController::GetLevelUnlock() { return GameConfig::Now().SJ_LEVEL_UNLOCK; }
std::int64_t SpaceJumpController::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEndEvent); }
std::int64_t SpaceJumpController::GetTimeCoolDownLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeCoolDownEnd); }
bool SpaceJumpController::InMatch() { return InEventTime() && Status() == 1; }

// A prize waits when the streak has reached MAX_STREAK and the claim mark is still 0. The rewards
// are undivided here; ClaimReward works out the real share.
std::optional<MultipleRewardData> SpaceJumpController::GetRewardCanClaim() {
    if (!Data || Data->myData.streak < MAX_STREAK || Data->rewardData.claim != 0) return std::nullopt;
    return Data->rewardData.ToMultipleRewardData(1);
}

bool SpaceJumpController::IsShowNotice() {
    return (Status() == 0 && InEventTime()) || (Status() == 1 && GetRewardCanClaim());
}

// Also shown during the cool-down, and after the event's end for as long as a prize waits.
bool SpaceJumpController::IsShowEventButton() {
    return (Status() != -1 && InEventTime()) || (Status() == 1 && GetRewardCanClaim());
}

// --- What the player does ---------------------------------------------------------------------------

void SpaceJumpController::ClaimReward(Claims::OnEnd onEnd) {
    // Needs a told run. All bots with the full streak share with the player, who is the 1 added:
    // three such bots make four sharers.
    const int sharers = int(Data->GetBotsWithStreakValue(MAX_STREAK).size()) + 1;
    CSClaimSpaceJumpReward request;
    Claims::Send({std::string(Name), "", "prize", Data->rewardData.ToMultipleRewardData(sharers).rewardDatas}, request, kAnswerSeconds,
                 [=](const Claims::Ending& ending) {
                     // The caller hears of the ending while Data still holds the run, which is
                     // dropped only after a granted claim.
                     const bool isSeen = onEnd(ending);
                     if (ending.isGranted) Data.reset();
                     return isSeen;
                 });
}

void SpaceJumpController::EndLostRun() {
    Data.reset();
    status_ = 0;
    LiveEvents::changed.RaiseGuarded();
}

// --- Levels -----------------------------------------------------------------------------------------

void SpaceJumpController::DoSomethingBeforeStartNewLevel() {
    StartStreak = false;
    streakBeforeWin_.reset();
    // The answer below carries this number. If the player has finished or left the level by then,
    // level_ has moved on and the answer is ignored.
    const int level = ++level_;
    // Outside a run, or with the prize already won, the level is played without counting.
    if (!InMatch() || (Data && Data->myData.streak >= MAX_STREAK)) return;
    if (KeptRequests::IsOpen(kOutcome)) KeptRequests::SendAgain();  // it belongs to the level before
    CSStartSpaceJumpLevel().SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [level](const CSSCResponse& answer) {
        if (!answer.success || level != level_) return;
        StartStreak = true;
        KeptRequests::KeepForNextStart(kOutcome, CSWinSpaceJumpLevel());  // who leaves the level has lost it
    });
}

// False when the level doesn't count, or no longer.
bool SpaceJumpController::ReportOutcome(bool isWon) {
    // This also catches a level whose start was confirmed but whose event or run has ended since;
    // DropLevel then forgets the outcome kept for it.
    if (!CanLostSomething()) {
        DropLevel();
        return false;
    }
    ++level_;
    StartStreak = false;
    CSWinSpaceJumpLevel report;
    report.win = isWon;
    KeptRequests::Send(kOutcome, report, !isWon);  // a won level is saved with all that it brings
    return true;
}

void SpaceJumpController::DoSomethingAfterCompleteLevel() {
    if (!ReportOutcome(true)) return;
    // The run still has the streak from before this win. When the server tells a higher one, say 4
    // after 3, HasNewWin becomes true.
    if (Data) streakBeforeWin_ = Data->myData.streak;
}

bool SpaceJumpController::LoseLevel() {
    if (!ReportOutcome(false)) return false;
    // The status changes at once, without waiting for the server. Data stays for the popup until
    // EndLostRun.
    status_ = 0;
    return true;
}

void SpaceJumpController::DropLevel() {
    // Raised even if the level didn't count yet, so that a confirmation still under way comes too
    // late. Only a counted level has an outcome to forget.
    ++level_;
    if (std::exchange(StartStreak, false)) KeptRequests::Forget(kOutcome);
}

bool SpaceJumpController::HasNewWin() { return streakBeforeWin_ && Data && Data->myData.streak > *streakBeforeWin_; }
bool SpaceJumpController::TakeNewWin() {
    const bool isNew = HasNewWin();
    if (isNew) streakBeforeWin_.reset();
    return isNew;
}

}  // namespace talmo
