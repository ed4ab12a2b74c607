/*
 * Keeps the duel as the server last described it and derives from that what the player may see and
 * do. A status message goes to TakeStatus, which settles open claims and, for a player who has
 * joined, asks for the duel's data; TakeData then brings the scores and the end of the phase.
 * Joining, finishing and claiming only send requests, and their results come back along the same
 * path. LiveEvents::changed tells the views after each step.
 */
#include "events/duel/duel_controller.h"

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "engine/script/state.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/session/login_state.h"
#include "net/claims/claims.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/link/net_monobehavior.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"

namespace talmo {
namespace {

using Duel = DuelController;

constexpr int kAnswerSeconds = 5;
constexpr double kClocksDiffer = 0.5;  // seconds, between the game's and the server's

const Claims::Kind chests{{
    .of = std::string(Duel::Name),
    .pay = [](const OpenClaim& claim) {
        DataManager::Instance().AddReward(claim.rewards, SourceSinkTypeEnum::Duel, "Duel", "Reward from duel chest " + claim.step, false);
    },
    .ask = &Duel::GetEventStatus,
}};

const StateValue standing("duel", [] {
    Value value;
    value["status"] = std::string(NameOf(Duel::Status()));
    value["phase"] = Duel::CurrentPhaseIndex;
    // -1 means that there is no duel data, which a score of 0 doesn't.
    value["mine"] = Duel::data ? Duel::data->score : -1;
    value["theirs"] = Duel::data ? Duel::data->other.score : -1;
    value["rival"] = Duel::data ? Duel::data->other.info.code : 0;
    std::string list;  // "210": claimed, to be claimed, locked
    for (const DuelRewardData& reward : Duel::rewardDataList.value_or(std::vector<DuelRewardData>())) list += std::to_string(reward.status);
    value["chests"] = "c" + list;
    value["notice"] = Duel::IsNotice();
    return value;
});

// The end time in milliseconds identifies an edition, so a claim stored in an earlier one can be
// told apart.
std::string Edition() { return std::to_string(DateTimeExtension::UtcDateTimeToMilSecond(Duel::timeEnd)); }

}  // namespace

// --- What the server tells --------------------------------------------------------------------------

void ScGetDuelStatus::OnData() { Duel::TakeStatus(*this); }
void ScGetDuelData::OnData() { Duel::TakeData({score, other, endPhase}); }

void ScOpponentScore::OnData() {
    // A score can arrive after FinishPhase has dropped the duel. There is nothing to add it to
    // then.
    if (!Duel::data) return;
    Duel::data->other.score = score;
    LiveEvents::changed.RaiseGuarded();
}

// An answer may come twice or never: what follows from it the status tells.
void ScFinishDuel::OnData() { Duel::GetEventStatus(); }

void DuelController::TakeStatus(const ScGetDuelStatus& status) {
    eventStatus = status.status;
    timeEnd = DateTimeExtension::UtcDateTimeFromMilSecond(status.timeEnd);
    rewardDataList = ReadPacked<std::vector<DuelRewardData>>(status.rewards, "Duel rewards");
    // Rewards from the configuration replace the server's phase by phase. A phase without
    // configured rewards keeps what the server sent.
    for (int i = 0; rewardDataList && i < std::ssize(*rewardDataList); ++i)
        if (auto configured = GetDuelRewardDataByConfig(i); !configured.empty()) (*rewardDataList)[std::size_t(i)].rewardDatas = std::move(configured);
    CurrentPhaseIndex = status.phase;
    // This has to follow the new timeEnd and reward list, as both decide over the claims. With an
    // unreadable list a claim stays open. Otherwise a claim for step "2" is granted if chest 2 is
    // marked as claimed, and refused if it isn't or doesn't exist.
    Claims::Settle(Name, [](const OpenClaim& claim) {
        if (!rewardDataList) return Claims::Fate::Open;
        const auto phase = std::size_t(std::stoi(claim.step));
        if (claim.edition != Edition()) return Claims::Fate::Granted;  // the next one comes only when all is claimed
        return phase < rewardDataList->size() && (*rewardDataList)[phase].RewardClaimed() ? Claims::Fate::Granted : Claims::Fate::Refused;
    });
    if (IsJoined()) {
        // Reports are settled only when this answer reaches TakeData. A player who hasn't joined
        // gets no such answer, so the other branch settles them at once.
        CsGetDuelData().Send();
    } else {
        data.reset();
        Reports::Settle(Name);
    }
    LiveEvents::changed.RaiseGuarded();
}

void DuelController::TakeData(DuelData news) {
    data = std::move(news);
    phaseTimeEnd = DateTimeExtension::UtcDateTimeFromMilSecond(data->endPhase);
    // Decided when data arrives, not whenever someone asks. A phase that runs out on the local
    // clock stays unfinished until the server has sent its scores after the end, and NeedsNews
    // reports true until then.
    isFinal_ = GetPhaseTimeLeft().TotalSeconds() < -kClocksDiffer;
    if (IsJoined()) isSearching_ = false;
    Reports::Settle(Name);
    LiveEvents::changed.RaiseGuarded();
}

std::optional<EventPoints> DuelController::Points() {
    // InEvent makes sure that there is data. The pointer leads into it and must not be kept beyond
    // a reset.
    return IsJoined() && InEvent() ? std::optional(EventPoints{&data->score, phaseTimeEnd}) : std::nullopt;
}

void DuelController::Forget() {
    // Not 0, because IsNotice and the invitation take 0 for an event that can be joined.
    eventStatus = -1;
    timeEnd = phaseTimeEnd = {};
    rewardDataList.reset();
    data.reset();
    OldScore.reset();
    CurrentPhaseIndex = 0;
    isSearching_ = isFinal_ = false;
}

std::vector<RewardData> DuelController::GetDuelRewardDataByConfig(int index) {
    const auto phases = Split(GameConfig::Now().DUEL_RW_CONFIG, '|');
    // Phases are separated by '|', so in "a|b" index 1 is "b". An index past the end gives an
    // empty list.
    return index < std::ssize(phases) ? ItemConfig::GetListRewardDataFromStringConfig(phases[std::size_t(index)], ',') : std::vector<RewardData>();
}

// --- State ------------------------------------------------------------------------------------------

int DuelController::GetLevelUnlock() { return GameConfig::Now().DUEL_LEVEL_UNLOCK; }
TimeSpan DuelController::GetTimeLeft() { return timeEnd - SystemRealTime::DateTimeUtcNow(); }
TimeSpan DuelController::GetPhaseTimeLeft() { return phaseTimeEnd - SystemRealTime::DateTimeUtcNow(); }

bool DuelController::ClaimedAllRewards() {
    // False while no list has been read, but true for an empty one, which hides the button.
    return rewardDataList && std::ranges::all_of(*rewardDataList, &DuelRewardData::RewardClaimed);
}
bool DuelController::HasRewardUnClaim() {
    return rewardDataList && std::ranges::any_of(*rewardDataList, &DuelRewardData::RewardCanClaim);
}
bool DuelController::InEvent() { return InEventTime() && InPhaseTime() && IsValidStatus() && data && !ClaimedAllRewards(); }
bool DuelController::IsEventEnded() {
    // With three chests, index 3 means that all phases are through. Without a list only the time
    // decides.
    return (rewardDataList && CurrentPhaseIndex >= std::ssize(*rewardDataList)) || !InEventTime();
}
// A chest that is still to be claimed keeps the button after the event's time is over.
bool DuelController::IsShowButton() { return !ClaimedAllRewards() && ((InEventTime() && IsValidStatus()) || HasRewardUnClaim()); }
bool DuelController::IsNotice() { return (eventStatus == 0 && InEventTime()) || HasRewardUnClaim(); }

DuelPopupStatus DuelController::Status() {
    using enum DuelPopupStatus;
    // The order matters. A search begins before the player counts as joined, so it is tested
    // first, and the scores are compared only once an opponent is known.
    if (isSearching_) return FindingOp;
    if (!IsJoined()) return NotJoinYet;
    if (IsEventEnded()) return End;
    if (!HasOpponent()) return Loading;
    if (!isFinal_) return Playing;
    // A draw counts as lost: 5 against 5 gives EndPhaseLost.
    return data->other.score < data->score ? EndPhaseWin : EndPhaseLost;
}

std::optional<MultipleRewardData> DuelController::GetRewardAtPhase(int index) {
    if (rewardDataList && index >= 0 && index < std::ssize(*rewardDataList)) return (*rewardDataList)[std::size_t(index)].ToMultipleRewardData();
    Log::Error("The duel has no reward for phase " + std::to_string(index));
    return std::nullopt;
}

bool DuelController::NeedsNews() {
    if (!IsJoined() || !Login::Succeeded() || !NetMonobehavior::sessionActive) return false;
    // News is needed while an opponent is awaited, or when the phase has run out and its final
    // scores haven't come.
    return isSearching_ || !HasOpponent() || (!InPhaseTime() && !isFinal_);
}

// --- What the player does ---------------------------------------------------------------------------

void DuelController::Join(Wish::OnEnd onEnd) {
    isSearching_ = true;  // until the opponent is known
    OldScore.reset();
    Joining::Send(*LiveEvents::Find(Name), [=](bool isJoined, const std::string& refusal) {
        // A refusal ends the search here. After a success it goes on until TakeData brings the
        // opponent.
        isSearching_ = isJoined;
        onEnd(isJoined, refusal);
    });
}

void DuelController::CheckDuelReward() {
    const auto phase = std::size_t(CurrentPhaseIndex);
    // Only a won phase whose chest is still locked asks the server. Status() has already ruled out
    // a phase beyond the list, so at() finds its entry.
    if (Status() != DuelPopupStatus::EndPhaseWin || !rewardDataList || !rewardDataList->at(phase).RewardLocking()) return;
    CsCheckDuelReward().SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [](const CSSCResponse& answer) {
        if (answer.success) GetEventStatus();
    });
}

void DuelController::FinishPhase() {
    // Dropped before the request, so InEvent is false until the next duel's data arrives.
    data.reset();
    OldScore.reset();
    CsFinishDuel().Send();
    LiveEvents::changed.RaiseGuarded();
}

void DuelController::ClaimReward(int index, Claims::OnEnd onEnd) {
    const auto chest = GetRewardAtPhase(index);
    // Without such a chest nothing is sent, and onEnd isn't called.
    if (!chest) return;
    CsClaimDuelReward claim;
    claim.index = index;
    // Edition and index are stored with the claim, and TakeStatus later settles it by these two.
    Claims::Send({std::string(Name), Edition(), std::to_string(index), chest->rewardDatas}, claim, kAnswerSeconds, std::move(onEnd));
}

std::pair<int, int> DuelController::GetItemCanSpawn() { return ReadRange(GameConfig::Now().DUEL_ITEMS_SPAWN, {2, 4}); }

}  // namespace talmo
